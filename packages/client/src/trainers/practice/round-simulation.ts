/**
 * One competition round played over a list of solves, with its cutoff and time limit, and where it can still end.
 *
 * Results are ms; an endless one is a DNF.
 */
import {
  cutoffAttemptCount,
  maxTimeForTarget,
  roundAttempts,
  roundBestMs,
  roundValueMs,
} from '../../records/results/round-format.ts';
import type { RoundFormat, RoundSettings } from '../../records/settings/timer-settings.ts';
import { effectiveTimeMs, type SolveRecord } from '../../records/timer-records.ts';

export interface RoundAttempt {
  readonly index: number;
  readonly solve: SolveRecord | undefined;
  readonly ms: number | undefined;
  /** "dns": the cumulative limit was used up before it; "ineligible": the cutoff was missed before it. */
  readonly state: 'pending' | 'done' | 'dns' | 'ineligible';
  readonly overLimit: boolean;
}

export interface RoundSimulation {
  readonly format: RoundFormat;
  readonly attempts: number;
  readonly list: readonly RoundAttempt[];
  readonly done: number;
  readonly remaining: number;
  readonly dnsCount: number;
  /** The format's result over the attempts so far. */
  readonly value: number | undefined;
  /** The result that counts: none before the end, and no average or mean of a round that was cut short. */
  readonly official: number | undefined;
  readonly best: number | undefined;
  readonly status: 'idle' | 'running' | 'cut' | 'done';
  readonly endedBy: 'cutoff' | 'limit' | 'format' | undefined;
  readonly cutoffActive: boolean;
  readonly cutoffPhase: number;
  readonly cutoffMade: boolean;
  /** The first ineligible attempt, or -1. */
  readonly cutIndex: number;
  readonly complete: boolean;
  readonly usedMs: number;
  /** What is left of a cumulative limit. */
  readonly budgetMs: number | undefined;
  readonly nextLimitMs: number | undefined;
}

export interface TargetCheck {
  readonly ms: number;
  readonly achieved: boolean;
  readonly impossible: boolean;
  /** The slowest that every remaining attempt may be. */
  readonly needMs: number | undefined;
}

export interface RoundProjection {
  readonly remaining: number;
  /** The best and the worst result still possible. */
  readonly bpa: number;
  readonly wpa: number;
  readonly target: TargetCheck | undefined;
}

const DNF = Number.POSITIVE_INFINITY;

export const isAveraged = (format: RoundFormat): boolean => format === 'ao5' || format === 'mo3';

const positive = (ms: number | null | undefined) => (ms != null && Number.isFinite(ms) && ms > 0 ? ms : undefined);

const resultsOf = (list: readonly RoundAttempt[]): number[] => list.flatMap(({ ms }) => ms ?? []);

/** A failed attempt still took its time; one that was not started took none. */
const timeUsed = (solve: SolveRecord, ms: number): number =>
  Number.isFinite(ms) ? ms : solve.penalty === 'DNS' ? 0 : solve.timeMs;

export function simulateRound(solves: readonly SolveRecord[], config: RoundSettings): RoundSimulation {
  const { format } = config;
  const attempts = roundAttempts(format);
  const cutoffPhase = cutoffAttemptCount(config, attempts);
  const limitMs = positive(config.limitMs);
  const totalMs = config.cumulative ? limitMs : undefined;
  const list: RoundAttempt[] = [];
  let usedMs = 0;
  let cutoffMade = false;
  let endedBy: RoundSimulation['endedBy'];

  for (let index = 0; index < attempts; index++) {
    const solve = solves[index];
    const unjudged = { index, solve, ms: undefined, overLimit: false };
    if (endedBy === 'cutoff') list.push({ ...unjudged, state: 'ineligible' });
    else if (endedBy === 'limit') list.push({ ...unjudged, solve: undefined, ms: DNF, state: 'dns' });
    else if (!solve) list.push({ ...unjudged, state: 'pending' });
    else {
      const allowedMs = totalMs === undefined ? limitMs : totalMs - usedMs;
      const overLimit = allowedMs !== undefined && effectiveTimeMs(solve) >= allowedMs;
      const ms = overLimit ? DNF : effectiveTimeMs(solve);
      list.push({ index, solve, ms, overLimit, state: 'done' });
      usedMs += timeUsed(solve, ms);
      cutoffMade ||= index < cutoffPhase && ms < (config.cutoffMs ?? 0);
      if (!cutoffMade && index === cutoffPhase - 1) endedBy = 'cutoff';
      else if (totalMs !== undefined && usedMs >= totalMs && index < attempts - 1) endedBy = 'limit';
    }
  }

  const count = (wanted: RoundAttempt['state']) => list.filter(({ state }) => state === wanted).length;
  const results = resultsOf(list);
  const [done, remaining, isCut] = [count('done'), count('pending'), endedBy === 'cutoff'];
  const complete = remaining === 0;
  const value = results.length > 0 ? roundValueMs(format, results) : undefined;
  const budgetMs = totalMs === undefined ? undefined : Math.max(0, totalMs - usedMs);
  return {
    ...{ format, attempts, list, done, remaining, dnsCount: count('dns'), value },
    official: complete && (!isAveraged(format) || results.length === attempts) ? value : undefined,
    best: results.length > 0 ? roundBestMs(results) : undefined,
    status: isCut ? 'cut' : complete ? 'done' : done === 0 ? 'idle' : 'running',
    endedBy: endedBy ?? (complete ? 'format' : undefined),
    ...{ cutoffActive: cutoffPhase > 0, cutoffPhase, cutoffMade, cutIndex: isCut ? cutoffPhase : -1 },
    ...{ complete, usedMs, budgetMs, nextLimitMs: budgetMs ?? limitMs },
  };
}

export function projectRound(
  solves: readonly SolveRecord[],
  config: RoundSettings,
  targetMs?: number,
): RoundProjection {
  const { format, list, remaining, complete, official } = simulateRound(solves, config);
  const results = resultsOf(list);
  const valueWith = (ms: number) => roundValueMs(format, [...results, ...Array<number>(remaining).fill(ms)]);
  const [bpa, wpa] = [valueWith(0), valueWith(DNF)];
  const ms = positive(targetMs);
  if (ms === undefined) return { remaining, bpa, wpa, target: undefined };
  const needMs = maxTimeForTarget(valueWith, ms, results.length + remaining);
  // However fast its attempts were, an average that was cut short is no result.
  const impossible = bpa > ms || (complete && official === undefined);
  return { remaining, bpa, wpa, target: { ms, achieved: !impossible && wpa <= ms, impossible, needMs } };
}

/** A round that was begun by hand leaves out the solves that were there before; any other is the latest solves. */
export function roundWindow(
  solves: readonly SolveRecord[],
  { on, format }: RoundSettings,
  earlier: readonly SolveRecord[] | undefined,
): readonly SolveRecord[] {
  if (!on) return [];
  const attempts = roundAttempts(format);
  if (!earlier) return solves.slice(-attempts);
  // This runs at every stop: passing over what both lists begin with spares looking up a long history id by id.
  let shared = 0;
  while (shared < earlier.length && solves[shared]?.id === earlier[shared]!.id) shared++;
  const earlierIds = new Set(earlier.slice(shared).map(({ id }) => id));
  return solves
    .slice(shared)
    .filter(({ id }) => !earlierIds.has(id))
    .slice(0, attempts);
}
