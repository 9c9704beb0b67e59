/**
 * The figures of a session that the timer shows at a glance, as texts.
 *
 * A long session is summarized after every solve. `SessionSummarizer` therefore remembers the last list and every
 * window that was a record in it: where a new list begins like the last one, only what follows is worked out. The
 * best window of the unchanged part is the last record that lies within it.
 */

import { ExactSum } from '../records/results/exact-sum.ts';
import { bestMbldAttempt } from '../records/results/mbld-results.ts';
import {
  addWindowRecords,
  averageOfLast,
  bestOfLast,
  bestPossibleAverage,
  bestSingle,
  commonLength,
  formatEventResult,
  formatMbldResult,
  formatPercentOrDash,
  formatSolveTime,
  meanOfLast,
  roundAverageResult,
  roundedRecord,
  type StatisticValue,
  trimCount,
  type WindowRecord,
  worstPossibleAverage,
} from '../records/results/solve-results.ts';
import { effectiveTimeMs, type SolveRecord } from '../records/timer-records.ts';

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
  readonly #size: number;
  readonly #trim: number;
  readonly #records: WindowRecord[] = [];

  constructor(size: number, trim = trimCount(size)) {
    this.#size = size;
    this.#trim = trim;
  }

  /** @param unchanged how many of the first times are those of the last call */
  update(times: Float64Array, unchanged: number): void {
    const windowsKept = Math.max(0, unchanged - this.#size + 1);
    while ((this.#records.at(-1)?.start ?? -1) >= windowsKept) this.#records.pop();
    addWindowRecords(this.#records, times, this.#size, this.#trim, windowsKept);
  }

  solvesIn(solves: Solves): Solves {
    const start = this.#records.at(-1)?.start;
    return start === undefined ? [] : solves.slice(start, start + this.#size);
  }

  valueIn(solves: Solves): StatisticValue {
    return solves.length < this.#size ? undefined : roundedRecord(solves, this.#size, this.#records.at(-1));
  }
}

/** What can be told from single times, each looked at once. */
class SingleFigures {
  count = 0;
  solved = 0;
  best = Number.POSITIVE_INFINITY;
  worst = 0;
  readonly #total = new ExactSum();
  /** Squares are summed around a time of the list: around 0 they would lose the digits that matter. */
  #center: number | undefined;
  #squares = 0;

  add(time: number): void {
    this.count++;
    if (time < this.best) this.best = time;
    if (time > this.worst) this.worst = time;
    if (time === Number.POSITIVE_INFINITY) return;
    this.solved++;
    this.#total.add(time);
    this.#center ??= time;
    this.#squares += (time - this.#center) ** 2;
  }

  /** Mean and deviation leave DNFs out. */
  get mean(): number {
    return this.#total.value / this.solved;
  }

  get standardDeviation(): number | undefined {
    if (this.#center === undefined || this.solved < 2) return undefined;
    return Math.sqrt(Math.max(0, this.#squares / this.solved - (this.mean - this.#center) ** 2));
  }
}

/** The best single as the app writes it; multi-blind attempts with their score. */
export function bestSingleText(solves: Solves, event?: string | null): string {
  if (event !== '333mbld') return resultText(event, bestSingle(solves));
  const best = bestMbldAttempt(solves);
  return best ? formatMbldResult(best) : 'DNF';
}

const resultText = (event: string | null | undefined, value: StatisticValue): string =>
  event ? formatEventResult(event, value) : formatSolveTime(value);

/** Keeps the summary of one list of solves that grows and changes. Lists are replaced, never changed in place. */
export class SessionSummarizer {
  #solves: Solves = [];
  /** With room for solves to come. */
  #times = new Float64Array(0);
  #singles = new SingleFigures();
  readonly #bestWindows = {
    bestAo5: new BestWindow(5),
    bestAo12: new BestWindow(12),
    bestAo50: new BestWindow(50),
    bestAo100: new BestWindow(100),
    bestAo1000: new BestWindow(1000),
    bestMo3: new BestWindow(3, 0),
  };

  summarize(solves: Solves, event?: string | null): SessionSummary {
    this.#update(solves);
    const windows = this.#bestWindows;
    const text = (value: StatisticValue) => resultText(event, value);
    const averageText = (n: number) => text(averageOfLast(solves, n));
    const bestText = (window: BestWindow) => text(window.valueIn(solves));
    const ifAny = (value: number) => (solves.length > 0 ? value : undefined);
    const { solved, best, worst, mean, standardDeviation } = this.#singles;
    return {
      count: solves.length,
      solved,
      best: event === '333mbld' ? bestSingleText(solves, event) : text(ifAny(best)),
      worst: text(ifAny(worst)),
      mean: text(ifAny(solved < solves.length ? Number.POSITIVE_INFINITY : roundAverageResult(solves, mean))),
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
      sd: standardDeviation === undefined ? '—' : text(Math.round(standardDeviation)),
      cv: formatPercentOrDash(
        standardDeviation !== undefined && mean > 0 ? (standardDeviation / mean) * 100 : undefined,
      ),
      bpa5: text(bestPossibleAverage(solves, 5)),
      wpa5: text(worstPossibleAverage(solves, 5)),
      bpa12: text(bestPossibleAverage(solves, 12)),
      wpa12: text(worstPossibleAverage(solves, 12)),
    };
  }

  /** The solves that made a best average of the last summary; none where there is no such average. */
  bestWindow(size: 5 | 12 | 50 | 100 | 1000): Solves {
    return this.#bestWindows[`bestAo${size}`].solvesIn(this.#solves);
  }

  #update(solves: Solves): void {
    const unchanged = commonLength(this.#solves, solves);
    if (unchanged < this.#solves.length) this.#singles = new SingleFigures();
    if (this.#times.length < solves.length) {
      const longer = new Float64Array(Math.ceil(solves.length * 1.2));
      longer.set(this.#times.subarray(0, unchanged));
      this.#times = longer;
    }
    this.#solves = solves;
    for (let index = unchanged; index < solves.length; index++) {
      this.#times[index] = effectiveTimeMs(solves[index] as SolveRecord);
    }
    const times = this.#times.subarray(0, solves.length);
    for (let index = this.#singles.count; index < times.length; index++) this.#singles.add(times[index] as number);
    for (const window of Object.values(this.#bestWindows)) window.update(times, unchanged);
  }
}

/** The summary of a list seen once. */
export const summarizeSession = (solves: Solves, event?: string | null): SessionSummary =>
  new SessionSummarizer().summarize(solves, event);
