/** How long each stage of a solve took, from the moments at which the stages ended. */
import { clampElapsedMs } from '../base/elapsed-time.ts';
import type { SolveRecord } from './timer-records.ts';

export interface StageDuration {
  cumulativeMs: number | undefined;
  durationMs: number | undefined;
  id: 'cross' | 'f2l' | 'oll' | 'pll';
}

/** A missing split gives its time to the next stage; the last stage always ends with the solve. */
export function stageDurations({ stages, timeMs }: Pick<SolveRecord, 'stages' | 'timeMs'>): StageDuration[] {
  if (!stages) return [];
  const total = clampElapsedMs(timeMs);
  const ends = [
    ['cross', stages.cross],
    ['f2l', stages.f2l],
    ['oll', stages.oll],
    ['pll', total],
  ] as const;
  let previous = 0;
  return ends.map(([id, end]) => {
    if (end === undefined || !Number.isFinite(end)) return { cumulativeMs: undefined, durationMs: undefined, id };
    const cumulativeMs = Math.min(total, Math.max(previous, end));
    const durationMs = cumulativeMs - previous;
    previous = cumulativeMs;
    return { cumulativeMs, durationMs, id };
  });
}
