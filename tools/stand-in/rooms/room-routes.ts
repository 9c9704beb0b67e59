/** Battle rooms, and the grants for their video. There is no video server behind the grants. */
import { randomBytes, randomInt } from 'node:crypto';
import { type Context, Hono } from 'hono';
import { type Fields, fieldsOf, jsonBody, refuse } from '../requests.ts';
import { type Identity, Room } from './room.ts';

const EVENT = /^(222|333|444|555|666|777|333oh|333bld|mega|pyra|clock|skewb|sq1)$/;
const PLAYER_ID = /^[a-z0-9]{6,16}$/;
const CODES = 10_000;
const MAX_VIDEO_PARTICIPANTS = 6;
/**
 * Events that go by another name where scrambles are made. One that is missing here keeps its own
 * name, so mega asks for minx and 444 for 444.
 */
const wcaEventIds: Readonly<Record<string, string>> = { '333bld': '333bf', mega: 'minx', pyra: 'pyram' };

export class Rooms {
  readonly byCode = new Map<string, Room>();
  /** The address that grants name. Without one, video is switched off. */
  videoUrl: string | undefined;

  open(event: string): Room {
    if (this.byCode.size >= CODES) refuse(429, 'too many rooms');
    // This ends because the check above leaves at least one code free, though a fuller map may
    // take more draws. A draw of 42 becomes 0042, so that each code has four digits.
    for (;;) {
      const code = String(randomInt(CODES)).padStart(4, '0');
      if (!this.byCode.has(code)) return this.byCode.set(code, new Room(code, event)).get(code)!;
    }
  }

  find(code: string | undefined): Room {
    return this.byCode.get(code ?? '') ?? refuse(404, 'room not found');
  }
}

const identityOf = (fields: Fields): Identity => ({
  name: fields.text('name', /^\S.{0,199}$/),
  wcaId: fields.optionalText('wcaId', /^\d{4}[A-Z]{4}\d\d$/),
  iso2: fields.optionalText('iso2', /^[A-Za-z]{2}$/),
});

const flag = (value: unknown): boolean => (typeof value === 'boolean' ? value : refuse(400, 'invalid body'));

type Action = (room: Room, id: string, fields: Fields, body: Record<string, unknown>) => unknown;

export function roomRoutes(rooms: Rooms, scrambleOf: (wcaEventId: string) => Promise<string>): Hono {
  // Finds the room first and checks the player's token second, so an unknown code is a 404 and a
  // wrong token a 403. Admitting also renews the player's presence, which is how a plain poll
  // keeps somebody online.
  function admitted(context: Context, code: string | undefined, fields: Fields) {
    const room = rooms.find(code);
    const id = fields.text('pid', PLAYER_ID);
    room.admit(id, context.req.header('X-Battle-Token'));
    return { room, id };
  }

  function welcome(context: Context, room: Room, identity: Identity) {
    // Joining comes first so that the answer already holds the newcomer. The token is handed out
    // here and is no part of room.answer().
    const credentials = room.join(identity);
    return context.json({ ...room.answer(), ...credentials });
  }

  // Each key becomes the last part of a path in the loop below, and its function runs once the
  // player has been admitted. What it returns is awaited and then dropped.
  const actions: Record<string, Action> = {
    status: (room, id, fields) => room.setPhase(id, fields.text('ph', /^(idle|ready|inspecting|solving)$/)),
    settings: (room, id, _, body) => room.setSyncStart(id, flag(body.syncStart)),
    admin: (room, id, fields) => room.makeAdmin(id, fields.text('target', PLAYER_ID)),
    kick: (room, id, fields) => room.kick(id, fields.text('target', PLAYER_ID)),
    name: (room, id, fields) => room.rename(id, identityOf(fields)),
    event: (room, id, fields) => room.setEvent(id, fields.text('event', EVENT)),
    scramble: (room, id, fields) =>
      room.ensureScramble(id, fields.text('event', EVENT), (event) => scrambleOf(wcaEventIds[event] ?? event)),
    result(room, id, fields, { t, p }) {
      // Whole milliseconds below 24 hours: 0 passes and 86_400_000 is refused.
      const isTime = typeof t === 'number' && Number.isInteger(t) && t >= 0 && t < 86_400_000;
      if (!isTime || (p !== 'ok' && p !== '+2' && p !== 'dnf')) refuse(400, 'invalid body');
      // No upper bound is needed, because the room refuses a round that is not its own.
      room.submit(id, fields.integer('round', 1, Infinity), { t, p });
    },
    next: (room, id, fields, body) => room.next(id, fields.integer('round', 1, Infinity), flag(body.force)),
    leave(room, id) {
      room.leave(id);
      // The last one out frees the code for open(). The caller still holds the room object, so the
      // one who left gets an answer as after any other action.
      if (room.players.size === 0) rooms.byCode.delete(room.code);
    },
  };

  const routes = new Hono()
    .post('/v1/battle/rooms', async (context) => {
      const fields = fieldsOf(await jsonBody(context));
      // Identity and event are both checked before open() runs, so a bad request takes up no code.
      const identity = identityOf(fields);
      return welcome(context, rooms.open(fields.text('event', EVENT)), identity);
    })
    .post('/v1/battle/rooms/:code/join', async (context) => {
      const identity = identityOf(fieldsOf(await jsonBody(context)));
      return welcome(context, rooms.find(context.req.param('code')), identity);
    })
    .get('/v1/battle/rooms/:code', (context) => {
      const { room } = admitted(context, context.req.param('code'), fieldsOf(context.req.query()));
      return context.json(room.answer(), 200, { 'Cache-Control': 'no-store' });
    })
    .get('/v1/video/config', (context) =>
      context.json({ enabled: rooms.videoUrl !== undefined, maxParticipants: MAX_VIDEO_PARTICIPANTS }),
    )
    .post('/v1/video/token', async (context) => {
      const fields = fieldsOf(await jsonBody(context));
      const { room, id } = admitted(context, fields.text('code', /^\d{4}$/), fields);
      const url = rooms.videoUrl ?? refuse(404, 'video not configured');
      const token = randomBytes(32).toString('base64url');
      // The generation is renewed on each join and leave, so a grant asked for afterwards names
      // another video room than one given before.
      return context.json({ url, token, room: `${room.code}-${room.videoGeneration}`, identity: id });
    });

  for (const [name, act] of Object.entries(actions)) {
    routes.post(`/v1/battle/rooms/:code/${name}`, async (context) => {
      const body = await jsonBody(context);
      const fields = fieldsOf(body);
      const { room, id } = admitted(context, context.req.param('code'), fields);
      // Fetching a scramble is asynchronous. Without the wait the answer would be built before the
      // scramble is there, and a refusal on the way would miss the error handling of this request.
      await act(room, id, fields, body);
      return context.json(room.answer());
    });
  }
  return routes;
}
