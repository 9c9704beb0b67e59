/** What follows from a room. Presence is judged by the room's own clock, never by this device's. */
import { trimmedAverage } from '../../../records/results/solve-results.ts';
import {
  type BattlePlayer,
  type BattleRoomState as Room,
  type RoomEvent,
  type RoomResult,
  type RoomRoundRecord,
  type RoundResults,
  type Table,
  tableOf,
} from './room-state.ts';

/**
 * Compared inclusively below, so a player last seen exactly 15000 ms before the room's `now` still
 * counts as present, and one at 15001 ms does not.
 */
const PRESENCE_WINDOW_MS = 15_000;

export type ListedPlayer = BattlePlayer & { readonly id: string };

export interface RoomRoundView extends RoomRoundRecord {
  readonly live: boolean;
}

export interface SyncStartGate {
  /** A press toggles readiness, and starts nothing. */
  readonly gated: boolean;
  readonly ready: boolean;
  /** How many are not ready yet. */
  readonly waiting: number;
}

/**
 * The number that ranking and averages work with, in ms. A `t` of 9500 with '+2' counts as 11500,
 * and a dnf becomes Infinity, which loses to every finite time.
 */
export const effectiveRoomTime = ({ t, p }: RoomResult): number => (p === 'dnf' ? Infinity : p === '+2' ? t + 2000 : t);

export const roomPlayerEvent = (room: Room, id: string): RoomEvent => room.players[id]?.event ?? room.event;
export const roomPlayerScramble = (room: Room, id: string): string | undefined =>
  room.scrambles[roomPlayerEvent(room, id)];
/**
 * A round without an entry yields an empty table, so callers can look up any id and get undefined
 * instead of failing.
 */
export const currentResults = (room: Room): RoundResults => room.results[room.round] ?? tableOf([]);

/**
 * Players who joined at the same moment are ordered by id, so the order never depends on how the
 * table's keys happen to be laid out.
 */
export const sortedRoomPlayers = (players: Table<BattlePlayer>): ListedPlayer[] =>
  Object.entries(players)
    .map(([id, player]) => ({ id, ...player }))
    .sort((a, b) => a.joined - b.joined || (a.id < b.id ? -1 : 1));

export const isPlayerPresent = ({ seen }: BattlePlayer, now: number): boolean => now - seen <= PRESENCE_WINDOW_MS;
/**
 * Until a start is scheduled everybody takes part; from then on only the ids on the roster do, so
 * a later arrival is not waited for.
 */
export const isRoundParticipant = (room: Room, id: string): boolean =>
  room.startAt === null || room.roundRoster.includes(id);
export const isRoomAdmin = (room: Room, id: string): boolean => room.admin === id;

/**
 * Present players without a result in the current round. A dnf is a result object too, so it
 * finishes the round like any other.
 */
const unfinishedPlayers = (room: Room): ListedPlayer[] =>
  sortedRoomPlayers(room.players).filter(
    (player) => isPlayerPresent(player, room.now) && !currentResults(room)[player.id],
  );

export const pendingRoundCount = (room: Room): number =>
  unfinishedPlayers(room).filter(({ id }) => isRoundParticipant(room, id)).length;

/**
 * With three unfinished players present and one of them ready, `waiting` is 2, and it includes the
 * asking player if that one is not ready.
 */
export function syncStartGate(room: Room, playerId: string): SyncStartGate {
  const candidates = unfinishedPlayers(room);
  // Someone who is alone, or who already has a result, has nobody to be synchronised with and is
  // not gated.
  const hasRivals = candidates.length >= 2 && candidates.some(({ id }) => id === playerId);
  return {
    gated: room.syncStart && room.startAt === null && hasRivals,
    ready: room.players[playerId]?.ph === 'ready',
    waiting: candidates.filter(({ ph }) => ph !== 'ready').length,
  };
}

/**
 * False as soon as a start is scheduled, even for those on the roster: from then on the start is
 * no longer the player's own choice.
 */
export const canStartFreely = (room: Room, id: string): boolean =>
  room.startAt === null && !currentResults(room)[id] && !syncStartGate(room, id).gated;

/** The best of each event, ties and all; the cubes come first, by size, as whole-number keys do in any table. */
export function roomRoundWinners(results: RoundResults, players: Table<BattlePlayer>): string[] {
  const byEvent: Record<string, [id: string, time: number][]> = {};
  for (const [id, result] of Object.entries(results)) {
    const player = players[id];
    // A result can outlast its player's place in the room; without an entry in `players` it can't
    // win.
    if (!player) continue;
    const event = player.event ?? '';
    byEvent[event] = [...(byEvent[event] ?? []), [id, effectiveRoomTime(result)]];
  }
  return Object.values(byEvent).flatMap((group) => {
    // If the whole group is dnf, `best` is Infinity and equals every time, so the second test
    // below keeps such a group without a winner. Times of 11500 and 9500 with '+2' tie, and both
    // win.
    const best = Math.min(...group.map(([, time]) => time));
    return group.filter(([, time]) => time === best && time < Infinity).map(([id]) => id);
  });
}

/** Newest first. */
export function roomRoundHistory(room: Room): RoomRoundView[] {
  const { round, scrambles, players } = room;
  const results = currentResults(room);
  const playerEvents = tableOf(Object.keys(players).map((id) => [id, roomPlayerEvent(room, id)]));
  // `map` makes a new array, so the in-place `reverse` below leaves the room's own history in its
  // order.
  const past = room.history.map((record) => ({ ...record, live: false }));
  const winners = roomRoundWinners(results, players);
  // A round that stays on the screen after the room has moved on is over, and listed once.
  if (past.some((record) => record.round === round)) return past.reverse();
  return [{ round, scrambles, playerEvents, results, winners, live: true }, ...past.reverse()];
}

/**
 * Turned back to oldest first, because `playerRoomStats` takes its averages from the end of the
 * list. Rounds without a result from this player drop out.
 */
export const playerRoundResults = (room: Room, id: string): RoomResult[] =>
  roomRoundHistory(room)
    .reverse()
    .flatMap(({ results }) => results[id] ?? []);

export function playerRoomStats(results: readonly RoomResult[]) {
  const times = results.map(effectiveRoomTime);
  const count = times.length;
  // The minimum of an empty list is Infinity, so no solves and nothing but dnfs both end as an
  // undefined `single`.
  const best = Math.min(...times);
  // Only the latest `size` solves count: with 12 results, `ao5` uses the last five, and `ao50` is
  // undefined.
  const average = (size: number) => (count < size ? undefined : Math.round(trimmedAverage(times.slice(-size))));
  return {
    count,
    single: best < Infinity ? best : undefined,
    ...{ ao5: average(5), ao12: average(12), ao50: average(50), ao100: average(100) },
    mean: count === 0 ? undefined : Math.round(times.reduce((sum, time) => sum + time) / count),
  };
}

export function newerBattleRoom(current: Room | undefined, incoming: Room): Room {
  if (current?.code !== incoming.code) return incoming;
  // The higher revision wins. Equal revisions give 0, so the clock decides: at the same revision,
  // an answer 1000 ms older loses. A full tie goes to `incoming`, which lets `receive` tell by
  // identity that the answer was accepted.
  return (incoming.revision - current.revision || incoming.now - current.now) < 0 ? current : incoming;
}

/** Server time minus local time; one slow answer moves it by a fifth only. */
export function smoothClockOffset(previous: number | undefined, serverMs: number, localMs: number): number {
  const sample = serverMs - localMs;
  // The first sample is taken whole. After that, an offset of 100 and a sample of 600 give 200.
  return previous === undefined ? sample : previous + (sample - previous) * 0.2;
}

/** Equal for two rooms that look alike: every answer has new clock readings, which matter only as presence. */
export const roomLook = (room: Room): string =>
  JSON.stringify({
    ...room,
    revision: 0,
    now: 0,
    players: Object.entries(room.players).map(([id, player]) => [
      id,
      { ...player, seen: isPlayerPresent(player, room.now) },
    ]),
  });
