/** The requests of online rooms. The message of a failure is its code; nothing is tried again here. */
import { asRecord, isRecord, isText } from '../../../base/value-checks.ts';
import { type Fetcher, HttpStatusError, platformFetcher, requestWithTimeout } from '../../../server/request.ts';
import {
  type BattlePlayerPhase,
  demand,
  isPlayerId,
  isRoomCode,
  parseBattleRoom,
  type RoomEvent,
  type RoomPenalty,
  textLike,
} from './room-state.ts';

const BATTLE_REQUEST_TIMEOUT_MS = 12_000;

/**
 * An empty `wcaId` or `iso2` counts as left out, see `fieldsOf`.
 */
export interface PlayerIdentity {
  readonly name: string;
  readonly wcaId?: string | undefined;
  readonly iso2?: string | undefined;
}

export interface BattleCredentials {
  readonly playerId: string;
  /** The proof of membership; it travels in one header and nowhere else. */
  readonly playerToken: string;
}

export interface ApiAccess {
  apiUrl: (path: string) => string;
  fetcher?: Fetcher;
}

/**
 * From 40 to 128 letters, digits, underscores or hyphens, which also keeps it fit for a header.
 */
const isPlayerToken = textLike(/^[\w-]{40,128}$/);

export const isBattleCredentials = (value: unknown): value is BattleCredentials =>
  isRecord(value) && isPlayerId(value.playerId) && isPlayerToken(value.playerToken);

/**
 * Without a token the spread adds nothing, so the header is absent rather than empty. Creating and
 * joining a room go this way, as the player has no token yet.
 */
export const jsonPost = (body: object, token?: string) => ({
  method: 'POST',
  headers: { 'Content-Type': 'application/json', ...(token && { 'X-Battle-Token': token }) },
  body: JSON.stringify(body),
});

/** The reason that a refusal gives, if it gives one. */
export async function refusalOf(response: Response): Promise<string | undefined> {
  // A body that isn't JSON counts as giving no reason instead of failing here.
  const { error } = asRecord(await response.json().catch(() => undefined));
  return isText(error) ? error : undefined;
}

/**
 * Below 500 the reason becomes the whole message, which `fatalRoomError` and the error texts
 * compare word for word. A 404 with the error "room not found" thus differs from a bare 404, which
 * keeps only its status. From 500 on the body is not even read.
 */
async function battleHttpError(response: Response): Promise<Error> {
  const reason = response.status < 500 ? await refusalOf(response) : undefined;
  return reason === undefined ? new HttpStatusError(response.status) : new Error(reason);
}

export function createBattleApiClient({ apiUrl, fetcher = platformFetcher }: ApiAccess) {
  async function send(path: string, request: Omit<RequestInit, 'signal'>): Promise<Response> {
    const options = { ...request, timeoutMs: BATTLE_REQUEST_TIMEOUT_MS };
    const response = await requestWithTimeout(fetcher, apiUrl(`/v1/battle/rooms${path}`), options);
    if (!response.ok) throw await battleHttpError(response);
    return response;
  }
  // The code becomes part of the path, so it is checked before anything is sent. As the function
  // is async, a bad code rejects the promise like any other failure.
  async function sendTo(code: string, path: string, request: Omit<RequestInit, 'signal'>): Promise<Response> {
    if (!isRoomCode(code)) throw new Error('invalid battle room code');
    return send(`/${code}${path}`, request);
  }
  // The player's id goes into the body and the token into the header. `body` is spread last, so a
  // field named `pid` in it would replace the id.
  const post = (code: string, auth: BattleCredentials, action: string, body?: object) =>
    sendTo(code, `/${action}`, jsonPost({ pid: auth.playerId, ...body }, auth.playerToken));

  const roomOf = async (response: Response) => parseBattleRoom(await response.json());
  // One body carries both the credentials and the room. Only the two credential fields are picked
  // out, so whoever stores them doesn't store the room as well.
  async function admissionOf(response: Response) {
    const body: unknown = await response.json();
    const { playerId, playerToken } = demand(body, isBattleCredentials);
    return { state: parseBattleRoom(body), credentials: { playerId, playerToken } };
  }

  // `JSON.stringify` leaves out fields that are undefined, so an empty text is not sent at all.
  const fieldsOf = ({ name, wcaId, iso2 }: PlayerIdentity) => ({
    name,
    wcaId: wcaId || undefined,
    iso2: iso2 || undefined,
  });
  // Builds a request from its name and the shape of its body; the types of the further arguments
  // follow from `bodyOf`. `postNetResult(code, auth, 3, 9500, 'ok')` posts round 3, t 9500 and p
  // "ok" along with the player's id to `/result`, and answers with the room parsed from the
  // response.
  const action =
    <Inputs extends unknown[]>(name: string, bodyOf: (...inputs: Inputs) => object) =>
    (code: string, auth: BattleCredentials, ...inputs: Inputs) =>
      post(code, auth, name, bodyOf(...inputs)).then(roomOf);

  return {
    createNetRoom: (event: RoomEvent, identity: PlayerIdentity) =>
      send('', jsonPost({ event, ...fieldsOf(identity) })).then(admissionOf),
    joinNetRoom: (code: string, identity: PlayerIdentity) =>
      sendTo(code, '/join', jsonPost(fieldsOf(identity))).then(admissionOf),
    getNetRoom: (code: string, auth: BattleCredentials) =>
      sendTo(code, `?pid=${auth.playerId}`, { headers: { 'X-Battle-Token': auth.playerToken } }).then(roomOf),
    postNetStatus: action('status', (ph: BattlePlayerPhase) => ({ ph })),
    postNetSyncStart: action('settings', (syncStart: boolean) => ({ syncStart })),
    postNetAdmin: action('admin', (target: string) => ({ target })),
    postNetKick: action('kick', (target: string) => ({ target })),
    renameNetPlayer: action('name', fieldsOf),
    postNetEvent: action('event', (event: RoomEvent) => ({ event })),
    ensureNetScramble: action('scramble', (event: RoomEvent) => ({ event })),
    postNetResult: action('result', (round: number, t: number, p: RoomPenalty) => ({ round, t, p })),
    nextNetRound: action('next', (round: number, force: boolean = false) => ({ round, force })),
    // Nothing is parsed here, since the caller gets no room back after leaving.
    leaveNetRoom: async (code: string, auth: BattleCredentials): Promise<void> =>
      void (await post(code, auth, 'leave')),
  };
}

export type BattleApiClient = ReturnType<typeof createBattleApiClient>;

/**
 * Null and undefined give an empty text, for which the error texts have a general message.
 */
export const messageOf = (error: unknown): string => (error instanceof Error ? error.message : String(error ?? ''));

/** The reason, where a failure means that the player is no longer in the room. */
export const fatalRoomError = (error: unknown): string | undefined =>
  ['room not found', 'invalid player capability', 'removed from room'].find((text) => text === messageOf(error));
