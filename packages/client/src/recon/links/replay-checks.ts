/** A replay comes from a stranger. Beyond what any stored solve must be, it has to be something that can be played. */
import { isRecord } from '../../base/value-checks.ts';
import { isTimerEventId } from '../../catalogue/timer-events.ts';
import { validateSolveRecord } from '../../records/solve-checks.ts';
import type { MoveRecord, SolveRecord } from '../../records/timer-records.ts';

/** Hours of turning, and far more than the longest scramble. */
const MAX_TURNS = 20_000;
/** A day: longer than any solve, and still a time that reads as one. */
export const MAX_REPLAY_MS = 86_400_000;
const MAX_LINES = 64;
const MAX_LINE_LENGTH = 1000;

const isSingleTurn = (token: string): boolean => /^(\d(-\d)?)?[UDFBLRMESXYZ]w?([23]'?|'2?)?$/i.test(token);

/** At least as many turns as any reader can make of a text, found without writing its repetitions out. */
function mostTurnsOf(text: string): number {
  const outer: number[] = [];
  let turns = 0;
  for (const [piece, count] of text.matchAll(/[([]|[)\]a-z]'?(\d*)/gi)) {
    const times = Number(count) || 1;
    if (piece === '(' || piece === '[') {
      outer.push(turns);
      turns = 0;
    } else if (piece[0] === ')' || piece[0] === ']') {
      // Square brackets may be a commutator, which plays what it holds twice.
      turns = (outer.pop() ?? 0) + (turns + 1) * times * (piece[0] === ']' ? 2 : 1);
    } else {
      turns += times;
    }
  }
  return outer.reduce((sum, before) => sum + before + 1, turns);
}

const isPlayableText = (text: string): boolean => mostTurnsOf(text) <= MAX_TURNS;

const isPlayableLog = (moves: readonly MoveRecord[]): boolean =>
  moves.length <= MAX_TURNS && moves.every(({ m, ts }, index) => isSingleTurn(m) && ts >= (moves[index - 1]?.ts ?? 0));

const isReconstruction = (lines: readonly string[]): boolean =>
  lines.length >= 1 &&
  lines.length <= MAX_LINES &&
  lines.every((line) => line.length >= 1 && line.length <= MAX_LINE_LENGTH) &&
  isPlayableText(lines.join('\n'));

export function validateReplaySolve(value: unknown): SolveRecord | undefined {
  const solve = isRecord(value) && isTimerEventId(value.event) && validateSolveRecord(value, value.event);
  if (!solve) return undefined;
  const { scramble, moves = [], gyro, device, reconstruction } = solve;
  if (Math.max(solve.timeMs, moves.at(-1)?.ts ?? 0) > MAX_REPLAY_MS) return undefined;
  const isPlayable = isPlayableText(scramble) && isPlayableLog(moves) && gyro !== '' && device?.model !== '';
  return isPlayable && (!reconstruction || isReconstruction(reconstruction)) ? solve : undefined;
}

/**
 * What leaves the device of a solve: not the owner's comment and tags, and nothing that the receiver would refuse,
 * of which an imported solve may hold some.
 */
export function shareableSolve(solve: SolveRecord): SolveRecord {
  const { comment: _comment, tags: _tags, moves, gyro, device, reconstruction, ...rest } = solve;
  let latestMs = 0;
  const turns = moves?.flatMap(({ m, ts }) => {
    latestMs = Math.max(latestMs, ts);
    return isSingleTurn(m.trim()) ? { m: m.trim(), ts: latestMs } : [];
  });
  const lines = reconstruction?.filter(Boolean) ?? [];
  return {
    ...rest,
    ...(turns && { moves: turns }),
    ...(gyro && { gyro }),
    ...(device?.model && { device }),
    ...(isReconstruction(lines) && { reconstruction: lines }),
  };
}
