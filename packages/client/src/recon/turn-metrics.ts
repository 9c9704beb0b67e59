/** How many turns a solve on a smart cube took, how fast they came, and how much of the time the cube was moving. */
import { effectiveTimeMs, type MoveRecord, type SolveList, type SolveRecord } from '../records/timer-records.ts';
import { groupFaceTurns } from './net-turns.ts';
import { countSliceMerges } from './slice-pairs.ts';

export interface TurnMetrics {
  /** Turns, a slice counted once. */
  readonly stm: number;
  readonly tps: number;
  /** Per cent of the time from the first move to the last that was spent turning. */
  readonly fluency: number | undefined;
}

/** Moves closer than this are halves of one flick, and say nothing of the pace. */
const SHORTEST_TURN_GAP_MS = 40;
const TYPICAL_GAP_PERCENTILE = 0.25;

/** Whatever a gap lasts beyond the solver's own typical one is a pause. */
export function splitTurningAndPausing(moves: readonly MoveRecord[], spanMs: number) {
  const gaps = moves
    .slice(1)
    .map(({ ts }, before) => ts - moves[before]!.ts)
    .filter((gap) => gap > 0)
    .sort((a, b) => a - b);
  if (gaps.length === 0 || !(spanMs > 0)) return undefined;
  const long = gaps.filter((gap) => gap >= SHORTEST_TURN_GAP_MS);
  const telling = long.length > 0 ? long : gaps;
  const turnMs = telling[Math.floor(telling.length * TYPICAL_GAP_PERCENTILE)]!;
  const beyondTypical = gaps.reduce((sum, gap) => sum + Math.max(0, gap - turnMs), 0);
  const pausingMs = Math.min(spanMs, beyondTypical);
  return { turningMs: spanMs - pausingMs, pausingMs, turnMs };
}

function measure(moves: readonly MoveRecord[], timeMs: number): TurnMetrics | undefined {
  if (!Number.isFinite(timeMs) || timeMs <= 0) return undefined;
  const turns = groupFaceTurns(moves);
  if (turns.length === 0) return undefined;
  const stm = turns.length - countSliceMerges(turns);
  const spanMs = moves.at(-1)!.ts - moves[0]!.ts;
  const split = splitTurningAndPausing(moves, spanMs);
  return { stm, tps: stm / (timeMs / 1000), fluency: split && (split.turningMs / spanMs) * 100 };
}

/** A changed solve is a new record, so what is known of one stays true. */
const measured = new WeakMap<SolveRecord, TurnMetrics | undefined>();

export function solveTurnMetrics(solve: SolveRecord): TurnMetrics | undefined {
  if (!solve.moves || solve.moves.length < 2) return undefined;
  if (!measured.has(solve)) measured.set(solve, measure(solve.moves, effectiveTimeMs(solve)));
  return measured.get(solve);
}

export const meanOf = (values: readonly number[]): number | undefined =>
  values.length > 0 ? values.reduce((sum, value) => sum + value, 0) / values.length : undefined;

/** Means over the `n` finished solves that have a log of their moves. */
export function averageTurnMetrics(solves: SolveList) {
  const all = solves.map(solveTurnMetrics).filter((metrics) => metrics !== undefined);
  return {
    n: all.length,
    stm: meanOf(all.map(({ stm }) => stm)),
    tps: meanOf(all.map(({ tps }) => tps)),
    fluency: meanOf(all.flatMap(({ fluency }) => fluency ?? [])),
  };
}
