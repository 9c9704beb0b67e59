/**
 * This device's side of the room that the player is in. Requests overlap freely: an answer that is older than the
 * newest, or that outlives its membership, changes nothing.
 *
 * When somebody else moves the room on, the round stays on the screen with its final results until this player follows.
 */
import { repeatWhileVisible, type Wakefulness } from '../page-wakefulness.ts';
import { type BattleApiClient, type BattleCredentials, fatalRoomError } from './battle-api.ts';
import { newerBattleRoom } from './room-rules.ts';
import { type BattleRoomState as Room, type RoomEvent, tableOf } from './room-state.ts';
import type { BattleSession, NetBattle } from './session-store.ts';

const POLL_MS = 1000;

export type RoomCall = (code: string, auth: BattleCredentials) => Promise<Room>;

export interface RoomCallbacks {
  onState(displayed: Room, latest: Room): void;
  onError(error: unknown): void;
  onGone(reason: string): void;
  isTiming(): boolean;
}

export interface ExecuteOptions {
  /** The answer takes the place of a round that is held. */
  advance?: boolean;
  quiet?: boolean;
  onSuccess?: (() => void) | undefined;
  onSettled?: () => void;
}

interface Membership {
  readonly code: string;
  readonly auth: BattleCredentials;
  /** The requests that are sent one at a time, and are on their way. */
  readonly underWay: Set<string>;
  latest?: Room;
  displayed?: Room;
}

function heldRound(held: Room, room: Room): Room {
  const { now, admin, history, scores } = room;
  const players = Object.entries(room.players).map(
    ([id, player]) => [id, { ...(held.players[id] ?? player), seen: player.seen }] as const,
  );
  const final = history.find(({ round }) => round === held.round)?.results;
  const results = { ...held.results, ...(final && { [held.round]: final }), ...room.results };
  return { ...held, now, admin, history, scores, players: tableOf(players), results };
}

export class BattleRoomSession {
  private session: Membership | undefined;

  constructor(private readonly callbacks: RoomCallbacks) {}

  activate(room: Room, { playerId, playerToken }: BattleCredentials): void {
    this.session = { code: room.code, auth: { playerId, playerToken }, underWay: new Set() };
    this.receive(room, true);
  }

  deactivate(): void {
    this.session = undefined;
  }

  receive(answer: Room, force = false): void {
    const { session } = this;
    if (session?.code !== answer.code) return;
    const room = newerBattleRoom(session.latest, answer);
    if (room !== answer && !force) return;
    if (!room.players[session.auth.playerId]) {
      this.end('removed from room');
      return;
    }
    const shown = session.displayed;
    const isHeld = shown && room.round > shown.round && (!force || this.callbacks.isTiming());
    session.latest = room;
    session.displayed = isHeld ? heldRound(shown, room) : room;
    this.callbacks.onState(session.displayed, room);
  }

  /** Lets go of a held round. The room is known already, so the server is not asked. */
  catchUp(): void {
    if (this.session?.latest) this.receive(this.session.latest, true);
  }

  /** Never fails: it answers whether the request went well. */
  async execute(call: RoomCall, options: ExecuteOptions = {}): Promise<boolean> {
    const { session } = this;
    if (!session) return false;
    const isCurrent = () => this.session === session;
    try {
      const room = await call(session.code, session.auth);
      if (isCurrent()) this.receive(room, options.advance);
      if (isCurrent()) options.onSuccess?.();
      return isCurrent();
    } catch (error) {
      if (!isCurrent()) return false;
      const reason = fatalRoomError(error);
      if (reason) this.end(reason);
      else if (!options.quiet) this.callbacks.onError(error);
      return false;
    } finally {
      if (isCurrent()) options.onSettled?.();
    }
  }

  poll(getRoom: RoomCall): Promise<void> {
    return this.executeOnce('poll', getRoom, { quiet: true });
  }

  async advance(next: BattleApiClient['nextNetRound'], force = false): Promise<void> {
    const round = this.session?.displayed?.round;
    if (round === undefined || this.callbacks.isTiming()) return;
    await this.executeOnce('advance', (code, auth) => next(code, auth, round, force), { advance: true });
  }

  ensure(event: RoomEvent, ask: BattleApiClient['ensureNetScramble']): Promise<void> {
    const key = `${this.session?.displayed?.round}:${event}`;
    return this.executeOnce(key, (code, auth) => ask(code, auth, event), { quiet: true });
  }

  private async executeOnce(key: string, call: RoomCall, options: ExecuteOptions): Promise<void> {
    const underWay = this.session?.underWay;
    if (!underWay || underWay.has(key)) return;
    underWay.add(key);
    await this.execute(call, options);
    underWay.delete(key);
  }

  private end(reason: string): void {
    this.deactivate();
    this.callbacks.onGone(reason);
  }
}

export const pollBattleRoom = (session: BattleRoomSession, getRoom: RoomCall, page: Wakefulness): (() => void) =>
  repeatWhileVisible(() => session.poll(getRoom), POLL_MS, page);

async function confirmRoomMember(stored: BattleSession, getRoom: RoomCall): Promise<Room> {
  const room = await getRoom(stored.code, stored);
  if (room.code !== stored.code) throw new Error('invalid player capability');
  if (!room.players[stored.playerId]) throw new Error('removed from room');
  return room;
}

export interface Restoring extends Pick<NetBattle['sessions'], 'load' | 'clear'> {
  /** Whether the outcome is still wanted. */
  current(): boolean;
  getRoom: RoomCall;
  restored(session: BattleSession, room: Room): void;
  error(error: unknown): void;
}

/** Brings back the stored membership, trying until the server answers or the outcome is no longer wanted. */
export async function restoreBattleRoom(restoring: Restoring): Promise<void> {
  const { current, load, clear, getRoom } = restoring;
  if (!current()) return;
  try {
    const stored = await load();
    if (!stored || !current()) return;
    const room = await confirmRoomMember(stored, getRoom);
    if (current()) restoring.restored(stored, room);
  } catch (error) {
    if (!current()) return;
    if (fatalRoomError(error))
      await clear().catch(() => {}); // one that stays is refused again the next time
    else setTimeout(() => restoreBattleRoom(restoring), POLL_MS);
    if (current()) restoring.error(error);
  }
}
