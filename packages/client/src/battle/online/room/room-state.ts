/**
 * An online room as the server tells it, and its check: an answer is believed whole or not at all.
 *
 * Ids and scramble keys are other people's text, so every table here is without a prototype: "constructor" is a
 * player like any other.
 */
import { isBoolean, isFiniteNumber, isRecord, isText, isWholeNumberIn } from '../../../base/value-checks.ts';
import { fromWcaEventId } from '../../../catalogue/wca-event-ids.ts';
import { MAX_SCRAMBLE_LENGTH } from '../../../scramble/official/official-rows.ts';

/**
 * Both the `RoomEvent` type and the `isRoomEvent` check come from this list, so an event added
 * here is accepted by both at once.
 */
export const ROOM_EVENTS = [
  ...['333', '222', '444', '555', '666', '777'],
  ...['333oh', '333bld', 'mega', 'pyra', 'clock', 'skewb', 'sq1'],
] as const;
const PHASES = ['idle', 'ready', 'inspecting', 'solving', 'done'] as const;
const PENALTIES = ['ok', '+2', 'dnf'] as const;
/**
 * Longer text is cut to this length by `readName`, which also reads `wcaId` and `iso2`.
 */
const MAX_NAME_LENGTH = 500;

export type RoomEvent = (typeof ROOM_EVENTS)[number];
export type BattlePlayerPhase = (typeof PHASES)[number];
export type RoomPenalty = (typeof PENALTIES)[number];
export type Table<Value> = Readonly<Record<string, Value>>;

export interface RoomResult {
  /** Without the penalty. */
  readonly t: number;
  readonly p: RoomPenalty;
}
export type RoundResults = Table<RoomResult>;

/** All moments are the server's, in ms. */
export interface BattlePlayer {
  readonly name: string;
  readonly joined: number;
  /**
   * Presence is the distance from this to the room's `now`, so the two must come from the same
   * clock.
   */
  readonly seen: number;
  readonly ph: BattlePlayerPhase;
  /** When `ph` was set. */
  readonly at: number;
  /**
   * When absent, the player solves the room's event, as `roomPlayerEvent` decides.
   */
  readonly event?: RoomEvent;
  readonly wcaId?: string;
  readonly iso2?: string;
}

/**
 * The results are kept with the events and scrambles of their round, since players may have
 * changed their event by the time it is shown.
 */
export interface RoomRoundRecord {
  readonly round: number;
  readonly scrambles: Table<string>;
  readonly playerEvents: Table<RoomEvent>;
  readonly results: RoundResults;
  readonly winners: readonly string[];
}

export interface BattleRoomState {
  readonly code: string;
  /**
   * Decides which of two answers is newer; `now` is consulted only when the revisions are equal.
   */
  readonly revision: number;
  readonly videoGeneration: string;
  /** Who takes part, once a start is scheduled. */
  readonly roundRoster: readonly string[];
  readonly event: RoomEvent;
  readonly round: number;
  /** By event. */
  readonly scrambles: Table<string>;
  readonly players: Table<BattlePlayer>;
  /** By round. */
  readonly results: Table<RoundResults>;
  /** Oldest first. */
  readonly history: readonly RoomRoundRecord[];
  readonly scores: Table<number>;
  /** Empty without a host. */
  readonly admin: string;
  readonly syncStart: boolean;
  /**
   * While null, no start is scheduled and the roster is not consulted, so every player counts as a
   * participant.
   */
  readonly startAt: number | null;
  readonly now: number;
}

/**
 * `fromEntries` defines own properties, so even a "__proto__" key is stored as plain data before
 * the prototype is removed. For a repeated key the last entry wins.
 */
export const tableOf = <Value>(entries: Iterable<readonly [string, Value]>): Table<Value> =>
  Object.setPrototypeOf(Object.fromEntries(entries), null);

/**
 * Pass a pattern without the g or y flag: those keep a position between `test` calls, and the
 * shared check would then answer differently for the same text.
 */
export const textLike =
  (form: RegExp) =>
  (value: unknown): value is string =>
    isText(value) && form.test(value);
/**
 * The cast only satisfies the signature of `includes`. Nothing is converted, so the number 333 is
 * not the event '333'.
 */
const among =
  <Choice>(choices: readonly Choice[]) =>
  (value: unknown): value is Choice =>
    choices.includes(value as Choice);

/**
 * A code is text rather than a number because leading zeros count: '0042' is valid, '42' is not.
 */
export const isRoomCode = textLike(/^[0-9]{4}$/);
export const isPlayerId = textLike(/^[a-z0-9]{6,16}$/);
export const isRoomEvent = among(ROOM_EVENTS);
const isPlayerPhase = among(PHASES);
const isRoomPenalty = among(PENALTIES);
const isFromOne = (value: unknown): value is number => isWholeNumberIn(value, 1);
const isScore = (value: unknown): value is number => isWholeNumberIn(value, 0);
/**
 * Zero passes; negative times and those that are not finite are refused, so the Infinity of a dnf
 * arises only later, in `effectiveRoomTime`.
 */
const isTime = (value: unknown): value is number => isFiniteNumber(value) && value >= 0;

/**
 * '12 34-56' becomes '1234'. Shorter input stays short, so the result still has to pass
 * `isRoomCode`.
 */
export const normalizeRoomCode = (text: string): string => text.replace(/[^0-9]/g, '').slice(0, 4);

/**
 * The converted id is checked against the room's own events, so one that rooms don't offer gives
 * undefined.
 */
export function roomEventFromWcaStyle(id: string): RoomEvent | undefined {
  const event = fromWcaEventId(id);
  return isRoomEvent(event) ? event : undefined;
}

type Reader<Value> = (value: unknown) => Value;

/**
 * The one place where a bad value is refused. The error passes up through all the readers, so no
 * half-read room is ever returned.
 */
export function demand<Value>(value: unknown, fits: (value: unknown) => value is Value): Value {
  if (!fits(value)) throw new Error('invalid battle room response');
  return value;
}

/**
 * Keys are checked as strictly as values, and a single bad entry fails the whole table.
 */
const readTable = <Value>(value: unknown, isKey: (key: unknown) => key is string, read: Reader<Value>) =>
  tableOf(Object.entries(demand(value, isRecord)).map(([key, item]) => [demand(key, isKey), read(item)]));
const readList = <Value>(value: unknown, read: Reader<Value>): Value[] => demand(value, Array.isArray).map(read);
const isScramble = (value: unknown): value is string => isText(value) && value.length <= MAX_SCRAMBLE_LENGTH;
const readScrambles = (value: unknown) => readTable(value, isText, (text) => demand(text, isScramble));
/** Cut rather than refused: nobody's name may lock the others out. */
const readName = (value: unknown) => demand(value, isText).slice(0, MAX_NAME_LENGTH);
const readIds = (value: unknown) => readList(value, (id) => demand(id, isPlayerId));

/**
 * Builds a new object from the known fields, so anything else in the answer is dropped. Where an
 * optional value is absent, its property is left out rather than set to undefined.
 */
function readPlayer(value: unknown): BattlePlayer {
  const { name, joined, seen, ph, at, event, wcaId, iso2 } = demand(value, isRecord);
  return {
    name: readName(name),
    joined: demand(joined, isFiniteNumber),
    seen: demand(seen, isFiniteNumber),
    ph: demand(ph, isPlayerPhase),
    at: demand(at, isFiniteNumber),
    // JSON has null for what is absent.
    ...(event !== null && event !== undefined && { event: demand(event, isRoomEvent) }),
    ...((wcaId ?? '') !== '' && { wcaId: readName(wcaId) }),
    ...((iso2 ?? '') !== '' && { iso2: readName(iso2) }),
  };
}

const readResults = (value: unknown): RoundResults =>
  readTable(value, isPlayerId, (result) => {
    const { t, p } = demand(result, isRecord);
    return { t: demand(t, isTime), p: demand(p, isRoomPenalty) };
  });

/**
 * The ids here are checked for their form only, not against the present players, because a past
 * round may name somebody who has since left.
 */
function readRound(value: unknown): RoomRoundRecord {
  const { round, scrambles, playerEvents, results, winners } = demand(value, isRecord);
  return {
    round: demand(round, isFromOne),
    scrambles: readScrambles(scrambles),
    playerEvents: readTable(playerEvents, isPlayerId, (event) => demand(event, isRoomEvent)),
    results: readResults(results),
    winners: readIds(winners),
  };
}

/**
 * Players are read first because the roster is checked against their ids. The properties after
 * that are independent of one another, and the first that fails ends the reading.
 */
export function parseBattleRoom(value: unknown): BattleRoomState {
  const room = demand(value, isRecord);
  const players = readTable(room.players, isPlayerId, readPlayer);
  const unlisted = new Set<unknown>(Object.keys(players));
  // `delete` answers true only the first time an id is removed, so this refuses strangers and
  // repeats alike: a roster that names one player twice fails at the second mention. Asking
  // changes the answer, so call it once per entry.
  const isListedOnce = (id: unknown): id is string => unlisted.delete(id);
  return {
    code: demand(room.code, isRoomCode),
    revision: demand(room.revision, isFromOne),
    videoGeneration: demand(room.videoGeneration, textLike(/^[a-f0-9-]{36}$/)),
    roundRoster: readList(room.roundRoster, (id) => demand(id, isListedOnce)),
    event: demand(room.event, isRoomEvent),
    round: demand(room.round, isFromOne),
    scrambles: readScrambles(room.scrambles),
    players,
    results: readTable(room.results, textLike(/^[1-9][0-9]*$/), readResults),
    history: readList(room.history, readRound),
    scores: readTable(room.scores, isPlayerId, (score) => demand(score, isScore)),
    admin: room.admin === '' ? '' : demand(room.admin, isPlayerId),
    syncStart: demand(room.syncStart, isBoolean),
    startAt: room.startAt === null ? null : demand(room.startAt, isFiniteNumber),
    now: demand(room.now, isFiniteNumber),
  };
}
