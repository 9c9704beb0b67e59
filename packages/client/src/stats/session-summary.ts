/**
 * The figures of a session that the timer shows at a glance, as texts.
 *
 * A long session is summarized after every solve. `SessionSummarizer` therefore remembers the last list and every
 * window that was a record in it: where a new list begins like the last one, only what follows is worked out. The
 * best window of the unchanged part is the last record that lies within it.
 */
import type { SolveRecord } from '../timer/timer-records.ts';
import { bestMbldAttempt } from './mbld-results.ts';
import {
  addWindowRecords,
  averageOfLast,
  averageRule,
  bestOfLast,
  bestPossibleAverage,
  effectiveTimes,
  formatEventResult,
  formatMbldResult,
  formatPercentOrDash,
  formatSolveTime,
  meanOfLast,
  meanRule,
  meanSdCv,
  roundAverageResult,
  roundedRecord,
  type StatisticValue,
  type WindowRecord,
  type WindowRule,
  worstPossibleAverage,
} from './solve-results.ts';

export interface SessionSummary {
  count: number;
  /** Solves that are neither DNF nor DNS. */
  solved: number;
  best: string;
  worst: string;
  mean: string;
  ao5: string;
  ao12: string;
  ao50: string;
  ao100: string;
  ao1000: string;
  mo3: string;
  bo3: string;
  bestAo5: string;
  bestAo12: string;
  bestAo50: string;
  bestAo100: string;
  bestAo1000: string;
  bestMo3: string;
  bestBo3: string;
  sd: string;
  cv: string;
  bpa5: string;
  wpa5: string;
  bpa12: string;
  wpa12: string;
}

type Solves = readonly SolveRecord[];

class BestWindow {
  readonly #rule: WindowRule;
  readonly #records: WindowRecord[] = [];

  constructor(rule: WindowRule) {
    this.#rule = rule;
  }

  /** @param unchanged how many of the first times are those of the last call */
  update(times: Float64Array, unchanged: number): void {
    const { size } = this.#rule;
    const windowsKept = Math.max(0, unchanged - size + 1);
    while ((this.#records.at(-1)?.start ?? -1) >= windowsKept) this.#records.pop();
    addWindowRecords(this.#records, times, this.#rule, windowsKept);
  }

  valueIn(solves: Solves): StatisticValue {
    const { size } = this.#rule;
    return solves.length < size ? undefined : roundedRecord(solves, size, this.#records.at(-1));
  }
}

const isSameResult = (a: SolveRecord, b: SolveRecord): boolean =>
  a === b || (a.timeMs === b.timeMs && a.penalty === b.penalty);

function commonLength(a: Solves, b: Solves): number {
  const shorter = Math.min(a.length, b.length);
  let length = 0;
  while (length < shorter && isSameResult(a[length] as SolveRecord, b[length] as SolveRecord)) length++;
  return length;
}

function singlesOf(times: Float64Array) {
  let solved = 0;
  let best = Number.POSITIVE_INFINITY;
  let worst = 0;
  let total = 0;
  for (const time of times) {
    if (time !== Number.POSITIVE_INFINITY) solved++;
    if (time < best) best = time;
    if (time > worst) worst = time;
    total += time;
  }
  return { solved, best, worst, mean: total / times.length };
}

/** Keeps the summary of one list of solves that grows and changes. Records are replaced, never changed in place. */
export class SessionSummarizer {
  #solves: Solves = [];
  #times = new Float64Array(0);
  readonly #bestWindows = {
    bestAo5: new BestWindow(averageRule(5)),
    bestAo12: new BestWindow(averageRule(12)),
    bestAo50: new BestWindow(averageRule(50)),
    bestAo100: new BestWindow(averageRule(100)),
    bestAo1000: new BestWindow(averageRule(1000)),
    bestMo3: new BestWindow(meanRule(3)),
  };

  summarize(solves: Solves, event?: string | null): SessionSummary {
    this.#update(solves);
    const windows = this.#bestWindows;
    const text = (value: StatisticValue) => (event ? formatEventResult(event, value) : formatSolveTime(value));
    const averageText = (n: number) => text(averageOfLast(solves, n));
    const bestText = (window: BestWindow) => text(window.valueIn(solves));
    const ifAny = (value: number) => (solves.length > 0 ? value : undefined);
    const { solved, best, worst, mean } = singlesOf(this.#times);
    const spread = meanSdCv(this.#times);
    return {
      count: solves.length,
      solved,
      best: event === '333mbld' ? bestMbldText(solves) : text(ifAny(best)),
      worst: text(ifAny(worst)),
      mean: text(ifAny(roundAverageResult(solves, mean))),
      ao5: averageText(5),
      ao12: averageText(12),
      ao50: averageText(50),
      ao100: averageText(100),
      ao1000: averageText(1000),
      mo3: text(meanOfLast(solves, 3)),
      bo3: text(bestOfLast(solves, 3)),
      bestAo5: bestText(windows.bestAo5),
      bestAo12: bestText(windows.bestAo12),
      bestAo50: bestText(windows.bestAo50),
      bestAo100: bestText(windows.bestAo100),
      bestAo1000: bestText(windows.bestAo1000),
      bestMo3: bestText(windows.bestMo3),
      bestBo3: text(solves.length < 3 ? undefined : best),
      sd: spread ? text(Math.round(spread.sd)) : '—',
      cv: formatPercentOrDash(spread?.cv),
      bpa5: text(bestPossibleAverage(solves, 5)),
      wpa5: text(worstPossibleAverage(solves, 5)),
      bpa12: text(bestPossibleAverage(solves, 12)),
      wpa12: text(worstPossibleAverage(solves, 12)),
    };
  }

  #update(solves: Solves): void {
    const unchanged = commonLength(this.#solves, solves);
    const times = new Float64Array(solves.length);
    times.set(this.#times.subarray(0, unchanged));
    times.set(effectiveTimes(solves.slice(unchanged)), unchanged);
    for (const window of Object.values(this.#bestWindows)) window.update(times, unchanged);
    this.#solves = solves;
    this.#times = times;
  }
}

function bestMbldText(solves: Solves): string {
  const best = bestMbldAttempt(solves);
  return best ? formatMbldResult(best) : 'DNF';
}

/** The summary of a list seen once. */
export const summarizeSession = (solves: Solves, event?: string | null): SessionSummary =>
  new SessionSummarizer().summarize(solves, event);
