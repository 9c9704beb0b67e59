/** The record of a finished round, its check, and what a list of them says of each player. */
import { isRecord } from '../../base/value-checks.ts';
import { isRecordId, isTimestamp, validateSolveRecord } from '../../records/solve-checks.ts';
import { effectiveTimeMs, type SolveRecord } from '../../records/timer-records.ts';
import {
  activeBattlePlayers,
  battlePlayerIds,
  isBattleEvent,
  isRoundComplete,
  type LocalBattleState,
  lowestTimeIndices,
  MAX_PLAYERS,
  storedPenalty,
} from './battle-state.ts';

export interface LocalBattleAttempt {
  readonly playerId: number;
  readonly solve: SolveRecord;
}

export interface LocalBattleRound {
  readonly id: string;
  readonly ts: number;
  /** Each at the place of its player's id. */
  readonly attempts: readonly LocalBattleAttempt[];
  /**
   * Player ids: several on a tie, empty when nobody has a valid time.
   */
  readonly winners: readonly number[];
}

export interface LocalBattlePlayerStats {
  readonly attempts: number;
  readonly bestMs: number | undefined;
  readonly playerId: number;
  readonly wins: number;
}

const isBattleRoundId = (value: unknown): value is string => isRecordId(value) && value.length <= 512;

/**
 * The indices serve as player ids, which holds only because each attempt stands at the place of
 * its player's id.
 */
const localRoundWinners = (attempts: readonly LocalBattleAttempt[]): number[] =>
  lowestTimeIndices(attempts.map(({ solve }) => solve));

/** Of those who have a result so far. */
export const finishedAttempts = (state: LocalBattleState, roundId: string, ts: number): LocalBattleAttempt[] =>
  activeBattlePlayers(state).flatMap((player) => {
    if (!player.result) return [];
    // Rounded before the test below, so an inspection of 0.4 ms becomes 0 and the field is left
    // out.
    const inspectionMs = Math.round(player.result.inspectionMs);
    // The id joins round and player, as in "r1:0", which keeps solves apart within a round. The
    // scramble kept with the result comes first, since the player may already hold the next one.
    const solve: SolveRecord = {
      id: `${roundId}:${player.id}`,
      event: player.event,
      penalty: storedPenalty(player.penalty),
      scramble: player.resultScramble ?? player.scramble,
      ...(player.resultScrambleSource && { scrambleSource: player.resultScrambleSource }),
      timeMs: player.result.timeMs,
      ts,
      ...(inspectionMs > 0 && { inspectionMs }),
    };
    return { playerId: player.id, solve };
  });

export function buildLocalBattleRound(state: LocalBattleState, id: string, ts: number): LocalBattleRound | undefined {
  // A complete round has a result for each active player, so the attempts have no gaps and their
  // places match the ids, as parseRound demands.
  if (!isBattleRoundId(id) || !isTimestamp(ts) || !isRoundComplete(state)) return undefined;
  const attempts = finishedAttempts(state, id, ts);
  return { id, ts, attempts, winners: localRoundWinners(attempts) };
}

export function validateLocalBattleSolve(value: unknown): SolveRecord | undefined {
  // The record is checked against the event it names itself, once that is known to be one that
  // battles offer.
  const solve = isRecord(value) && isBattleEvent(value.event) ? validateSolveRecord(value, value.event) : undefined;
  return solve?.penalty === 'DNS' ? undefined : solve;
}

/** Stored winners are only checked for their form: the times decide. */
function parseRound(value: unknown): LocalBattleRound | undefined {
  if (!isRecord(value)) return undefined;
  const { id, ts, attempts: stored, winners } = value;
  if (!isBattleRoundId(id) || !isTimestamp(ts)) return undefined;
  if (!Array.isArray(winners) || !winners.every(Number.isInteger)) return undefined;
  if (!Array.isArray(stored) || stored.length < 2 || stored.length > MAX_PLAYERS) return undefined;
  const attempts: LocalBattleAttempt[] = [];
  for (const [playerId, attempt] of stored.entries()) {
    // An attempt out of its place fails the whole round, because other code looks players up by
    // index.
    const solve = isRecord(attempt) && attempt.playerId === playerId && validateLocalBattleSolve(attempt.solve);
    // Solves carry the time stamp of their round, as finishedAttempts writes it.
    if (!solve || solve.ts !== ts) return undefined;
    attempts.push({ playerId, solve });
  }
  // Built anew from the checked parts. With times of 9000 and 8500 and no penalties, a stored
  // winner of 0 becomes 1.
  return { id, ts, attempts, winners: localRoundWinners(attempts) };
}

/** Each entry as a round; nothing in the place of one that fails the check or repeats an id. */
function checkRounds(list: readonly unknown[]): (LocalBattleRound | undefined)[] {
  const [roundIds, solveIds] = [new Set<string>(), new Set<string>()];
  return list.map((value) => {
    const round = parseRound(value);
    if (!round || roundIds.has(round.id)) return undefined;
    // Ids seen in earlier rounds are filtered out and repeats within this round collapse in the
    // set, so either case leaves fewer ids than attempts.
    const ids = new Set(round.attempts.map(({ solve }) => solve.id).filter((id) => !solveIds.has(id)));
    if (ids.size < round.attempts.length) return undefined;
    // Noted only once the round has passed, so a rejected entry does not block a later one that
    // shares its ids.
    roundIds.add(round.id);
    for (const id of ids) solveIds.add(id);
    return round;
  });
}

export const soundRounds = (list: readonly unknown[]): LocalBattleRound[] =>
  checkRounds(list).filter((round) => round !== undefined);

/**
 * The complement of soundRounds: the rejected entries, untouched and in their order.
 */
export const unsoundEntries = (list: readonly unknown[]): unknown[] =>
  checkRounds(list).flatMap((round, index) => (round ? [] : [list[index]]));

/** All of them or nothing. */
export function parseLocalBattleRounds(value: unknown): LocalBattleRound[] | undefined {
  if (!Array.isArray(value)) return undefined;
  const rounds = soundRounds(value);
  return rounds.length === value.length ? rounds : undefined;
}

/**
 * Rounds with fewer players add nothing for an absent one.
 */
export const solvesOfPlayer = (rounds: readonly LocalBattleRound[], playerId: number): SolveRecord[] =>
  rounds.flatMap(({ attempts }) => attempts[playerId]?.solve ?? []);

export const localBattlePlayerStats = (rounds: readonly LocalBattleRound[], count = 4): LocalBattlePlayerStats[] =>
  battlePlayerIds(count).map((playerId) => {
    const solves = solvesOfPlayer(rounds, playerId);
    // Starts from Infinity, which is turned into undefined below if no finite time turns up, as
    // with no attempts.
    const best = solves.reduce((lowest, solve) => Math.min(lowest, effectiveTimeMs(solve)), Infinity);
    // A tie counts as a win for each player who shares it.
    const wins = rounds.filter(({ winners }) => winners.includes(playerId)).length;
    return { attempts: solves.length, bestMs: Number.isFinite(best) ? best : undefined, playerId, wins };
  });

/**
 * Quotes are doubled inside a quoted cell: a"b,c is written as "a""b,c".
 */
const csvCell = (cell: string | number): string =>
  /["\r\n,]/.test(`${cell}`) ? `"${`${cell}`.replaceAll('"', '""')}"` : `${cell}`;

/** With a byte order mark, without which spreadsheets guess the encoding. */
export function buildLocalBattleCsv(rounds: readonly LocalBattleRound[], count: number): string {
  // Wide enough for the largest round: with a count of 2 and one round of four, every row gets
  // columns for four players.
  const ids = battlePlayerIds(rounds.reduce((width, { attempts }) => Math.max(width, attempts.length), count));
  const heads = (n: number) => [`P${n} Event`, `Player${n}(ms)`, `P${n} Penalty`, `P${n} Scramble`];
  // Four blanks stand in for an absent player, as many as there are headings, so that later
  // columns do not shift.
  const cells = (solve?: SolveRecord) =>
    solve ? [solve.event, solve.timeMs, solve.penalty, solve.scramble] : ['', '', '', ''];
  const rows = rounds.map(({ id, ts, attempts }, index) => [
    ...[index + 1, id],
    ...ids.flatMap((playerId) => cells(attempts[playerId]?.solve)),
    new Date(ts).toISOString(),
  ]);
  const header = ['#', 'Round ID', ...ids.flatMap((id) => heads(id + 1)), 'Date'];
  return `\uFEFF${[header, ...rows].map((row) => `${row.map(csvCell).join(',')}\r\n`).join('')}`;
}
