/** The rules of one battle room. */
import { randomBytes, randomUUID } from 'node:crypto';
import { refuse } from '../requests.ts';

const MAX_PLAYERS = 8;
const MAX_ROUNDS = 1000;
/**
 * A player whose last admitted request is longer ago than this is offline, and the round stops
 * waiting for them.
 */
const PRESENCE_MS = 15_000;
const COUNTDOWN_MS = 3000;

export interface Identity {
  name: string;
  wcaId: string | undefined;
  iso2: string | undefined;
}

/**
 * The times are milliseconds since the epoch: joined at entry, seen at the last admitted request,
 * at when ph was last set.
 */
interface Player extends Identity {
  joined: number;
  seen: number;
  ph: string;
  at: number;
  event: string;
}

interface Result {
  t: number;
  p: string;
}

/**
 * A t of 9000 counts as 11000 with '+2', and as Infinity with 'dnf', which #winners drops.
 */
const timeOf = ({ t, p }: Result): number => (p === 'dnf' ? Infinity : p === '+2' ? t + 2000 : t);
const isTiming = ({ ph }: Player): boolean => ph === 'inspecting' || ph === 'solving';

export class Room {
  readonly players = new Map<string, Player>();
  videoGeneration = randomUUID();
  round = 1;
  /** Of everybody who has ever been in it, so that one who was removed can be told so. */
  readonly #tokens = new Map<string, string>();
  readonly #scores = new Map<string, number>();
  readonly #history: object[] = [];
  #revision = 1;
  #lastTold = '';
  #scrambles = new Map<string, string>();
  #results = new Map<string, Result>();
  #roster: string[] = [];
  #admin = '';
  #syncStart = false;
  /**
   * Null until a synchronized round is scheduled, and again after next(). While it is set, the
   * roster decides who takes part in the round.
   */
  #startAt: number | null = null;

  constructor(
    readonly code: string,
    readonly event: string,
  ) {}

  /** The whole room. Time alone may have completed the players who are ready: the last unready one went offline. */
  answer() {
    this.#scheduleStart();
    const room = {
      code: this.code,
      videoGeneration: this.videoGeneration,
      roundRoster: this.#roster,
      event: this.event,
      round: this.round,
      scrambles: Object.fromEntries(this.#scrambles),
      players: Object.fromEntries(this.players),
      results: { [this.round]: Object.fromEntries(this.#results) },
      scores: Object.fromEntries(this.#scores),
      admin: this.#admin,
      syncStart: this.#syncStart,
      startAt: this.#startAt,
    };
    // A poll changes seen, so it is left out of the comparison; otherwise each poll would look
    // like news. The history can be left out because it grows together with the round, which is
    // compared. Nothing was told before the first answer, so that one already raises the revision
    // to 2.
    const told = JSON.stringify(room, (key, value) => (key === 'seen' ? undefined : value));
    if (told !== this.#lastTold) this.#revision++;
    this.#lastTold = told;
    return { ...room, history: this.#history, revision: this.#revision, now: Date.now() };
  }

  join(identity: Identity) {
    if (this.players.size >= MAX_PLAYERS) refuse(409, 'room full');
    // Once a synchronized start is set, the door stays shut while somebody on the roster is online
    // and without a result. Before that, or without synchronized starts, people may enter in the
    // middle of a round.
    if (this.#startAt !== null && this.#pending().length > 0) refuse(409, 'round in progress');
    let { name } = identity;
    // With Ann and Ann (2) in the room, a third Ann becomes Ann (3).
    for (let copy = 2; this.#isTaken(name); copy++) name = `${identity.name} (${copy})`;
    const [playerId, playerToken] = [randomBytes(6).toString('hex'), randomBytes(32).toString('base64url')];
    const now = Date.now();
    this.players.set(playerId, { ...identity, name, joined: now, seen: now, ph: 'idle', at: now, event: this.event });
    this.#tokens.set(playerId, playerToken);
    this.#admin ||= playerId;
    this.videoGeneration = randomUUID();
    return { playerId, playerToken };
  }

  /** Lets a request in, and counts it as a sign of life. */
  admit(id: string, token: string | undefined): void {
    // Tokens outlive their players, so somebody who was kicked passes this line and hears 'removed
    // from room' from the next one instead.
    if (!token || this.#tokens.get(id) !== token) refuse(403, 'invalid player capability');
    this.#player(id).seen = Date.now();
  }

  leave(id: string): void {
    this.players.delete(id);
    // Off the roster, they no longer hold up the round. A result they handed in stays, but cannot
    // win, since #winners finds no player for it.
    this.#roster = this.#roster.filter((other) => other !== id);
    // A Map keeps the order of insertion, so the room passes to whoever has been in it longest.
    // With nobody left the admin is empty, and join() fills it again.
    if (this.#admin === id) this.#admin = [...this.players.keys()][0] ?? '';
    this.videoGeneration = randomUUID();
  }

  /** A status that was overtaken by the result changes nothing. */
  setPhase(id: string, ph: string): void {
    if (!this.#results.has(id)) Object.assign(this.#player(id), { ph, at: Date.now() });
  }

  setSyncStart(id: string, isOn: boolean): void {
    this.#demandAdmin(id);
    // Synchronized starts cannot be switched on once somebody is timing or has finished, since the
    // roster would then be drawn up in the middle of a round. Switching them off is allowed at any
    // time.
    const isActive = this.#results.size > 0 || this.#pending().some(([, player]) => isTiming(player));
    if (isOn && !this.#syncStart && isActive) refuse(409, 'round already active');
    this.#syncStart = isOn;
  }

  makeAdmin(id: string, target: string): void {
    this.#demandAdmin(id, target);
    this.#admin = target;
  }

  kick(id: string, target: string): void {
    this.#demandAdmin(id, target);
    this.leave(target);
  }

  rename(id: string, identity: Identity): void {
    if (this.#isTaken(identity.name, id)) refuse(409, 'name taken');
    Object.assign(this.#player(id), identity);
  }

  setEvent(id: string, event: string): void {
    const player = this.#player(id);
    if (this.#results.has(id)) refuse(409, 'round already submitted');
    if (isTiming(player) || this.#roster.includes(id)) refuse(409, 'player is timing');
    player.event = event;
  }

  /** The first to arrive stays, so that everybody has the same. */
  async ensureScramble(id: string, event: string, make: (event: string) => Promise<string>): Promise<void> {
    if (this.#player(id).event !== event) refuse(409, 'event does not match player');
    // The map is kept from before the wait. If next() replaces it meanwhile, the late scramble
    // lands in the old round's map and not in the new round.
    const scrambles = this.#scrambles;
    if (scrambles.has(event)) return;
    const scramble = await make(event);
    // Asked again after the wait, because another request may have stored its scramble in between.
    if (!scrambles.has(event)) scrambles.set(event, scramble);
  }

  /** Handed in again, it may have another penalty, but no other time. */
  submit(id: string, round: number, result: Result): void {
    const earlier = this.#results.get(id);
    // After 9000 with 'ok', 9000 with '+2' is accepted and 9100 is refused.
    if (round !== this.round || (earlier && earlier.t !== result.t)) refuse(409, 'result rejected');
    if (!earlier && this.#startAt !== null) {
      if (!this.#roster.includes(id)) refuse(409, 'wait for next round');
      if (Date.now() < this.#startAt) refuse(409, 'wait for synchronized start');
    }
    // The phase has to be set before the result is stored, because setPhase ignores a player who
    // has one.
    this.setPhase(id, 'done');
    this.#results.set(id, result);
  }

  next(id: string, round: number, force: boolean): void {
    // When two players ask to leave the same round, the second finds the room already ahead. That
    // is no error: they simply get the new state.
    if (round < this.round) return;
    if (round > this.round) refuse(409, 'round is ahead of room');
    if (!this.#results.has(id)) refuse(409, 'submit a result before advancing');
    if (!force && this.#pending().length > 0) refuse(409, 'players are still solving');
    if (round >= MAX_ROUNDS) refuse(409, 'round limit reached');

    // The winners and the history entry are taken from the round's maps, so both must come before
    // those are replaced below.
    const winners = this.#winners();
    for (const winner of winners) this.#scores.set(winner, (this.#scores.get(winner) ?? 0) + 1);
    this.#history.push({
      round,
      scrambles: Object.fromEntries(this.#scrambles),
      playerEvents: Object.fromEntries([...this.players].map(([other, { event }]) => [other, event])),
      results: Object.fromEntries(this.#results),
      winners,
    });
    this.round++;
    // A new map rather than clear(): an ensureScramble call that is still waiting holds the old
    // one.
    this.#scrambles = new Map();
    this.#results = new Map();
    this.#roster = [];
    this.#startAt = null;
    // This works only after the results are gone, since setPhase skips players who have one.
    for (const other of this.players.keys()) this.setPhase(other, 'idle');
  }

  #player(id: string): Player {
    return this.players.get(id) ?? refuse(403, 'removed from room');
  }

  #demandAdmin(id: string, target = id): void {
    if (this.#admin !== id) refuse(403, 'not admin');
    if (!this.players.has(target)) refuse(404, 'player not in room');
  }

  #isTaken(name: string, except?: string): boolean {
    return [...this.players].some(([id, player]) => id !== except && player.name === name);
  }

  /** Who is present, takes part, and has no result yet. */
  #pending(): [string, Player][] {
    const takesPart = (id: string) => this.#startAt === null || this.#roster.includes(id);
    return [...this.players].filter(
      ([id, { seen }]) => Date.now() - seen <= PRESENCE_MS && takesPart(id) && !this.#results.has(id),
    );
  }

  #scheduleStart(): void {
    if (!this.#syncStart || this.#startAt !== null) return;
    const pending = this.#pending();
    // It takes two present players without a result, all of them ready. They become the roster, so
    // somebody who comes back online later sits this round out.
    if (pending.length < 2 || pending.some(([, { ph }]) => ph !== 'ready')) return;
    this.#roster = pending.map(([id]) => id);
    this.#startAt = Date.now() + COUNTDOWN_MS;
  }

  #winners(): string[] {
    const finishes = [...this.#results].flatMap(([id, result]) => {
      const [event, time] = [this.players.get(id)?.event, timeOf(result)];
      return event && time < Infinity ? [{ id, event, time }] : [];
    });
    // Times are compared within one event, and equal best times all win. Of 9000 with '+2' and
    // 10500 with 'ok' in the same event, the second wins, 10500 against 11000.
    return finishes
      .filter(({ event, time }) => !finishes.some((other) => other.event === event && other.time < time))
      .map(({ id }) => id);
  }
}
