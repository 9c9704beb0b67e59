/** Scoring of multi-blind attempts: a point for each solved cube, one less for each other, then the time. */
import { type SolveRecord, timeWithPlusTwoMs } from '../timer-records.ts';

type Attempt = Pick<SolveRecord, 'timeMs' | 'penalty' | 'mbld'>;

export const mbldPoints = ({ mbld }: Pick<SolveRecord, 'mbld'>): number | undefined =>
  mbld && mbld.solved - (mbld.attempted - mbld.solved);

/** No result by its score: fewer than two cubes solved, or fewer solved than not. */
export const isMbldDnf = ({ mbld }: Pick<SolveRecord, 'mbld'>): boolean =>
  mbld !== undefined && (mbld.solved < 2 || 2 * mbld.solved < mbld.attempted);

export const isMbldInvalid = (solve: Attempt): boolean =>
  !solve.mbld || solve.penalty === 'DNF' || solve.penalty === 'DNS' || isMbldDnf(solve);

const unsolved = ({ mbld }: Attempt): number => (mbld ? mbld.attempted - mbld.solved : 0);

/** Orders attempts best first. */
export function compareMbldAttempts(a: Attempt, b: Attempt): number {
  const aInvalid = isMbldInvalid(a);
  const bInvalid = isMbldInvalid(b);
  if (aInvalid || bInvalid) return Number(aInvalid) - Number(bInvalid);
  return (
    (mbldPoints(b) ?? 0) - (mbldPoints(a) ?? 0) ||
    timeWithPlusTwoMs(a) - timeWithPlusTwoMs(b) ||
    unsolved(a) - unsolved(b)
  );
}

/** Where the best valid attempt stands, the earliest of equals; -1 when there is none. */
export function bestMbldAttemptIndex(solves: readonly Attempt[]): number {
  let best: Attempt | undefined;
  let bestIndex = -1;
  solves.forEach((solve, index) => {
    if (isMbldInvalid(solve) || (best && compareMbldAttempts(solve, best) >= 0)) return;
    best = solve;
    bestIndex = index;
  });
  return bestIndex;
}

export const bestMbldAttempt = <T extends Attempt>(solves: readonly T[]): T | undefined =>
  solves[bestMbldAttemptIndex(solves)];
