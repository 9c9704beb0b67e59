/**
 * Rolling columns beside a long history, of which a few rows are looked at.
 *
 * After every solve the history shows a new list that mostly begins like the last one. A series therefore takes over
 * what the series before it knows, and works out only the windows that reach into what is new.
 */

import { commonLength } from '../records/results/solve-results.ts';
import { parseRollingColumn, type RollingColumn } from '../records/settings/rolling-column-keys.ts';
import type { SolveRecord } from '../records/timer-records.ts';
import { NO_VALUE, type RollingEntry, rollingValues } from './rolling-columns.ts';

type Solves = readonly SolveRecord[];

export class RollingSeries {
  readonly #solves: Solves;
  readonly #size: number;
  /** By the window's start. */
  readonly #values: Float64Array;
  /** The starts of the windows that were better than all before them. */
  readonly #records: number[];

  constructor(solves: Solves, column: RollingColumn, before?: RollingSeries) {
    const known = before ? commonLength(solves, before.#solves) - column.size + 1 : 0;
    const from = Math.max(0, known);
    const added = rollingValues(from > 0 ? solves.slice(from) : solves, column);
    this.#solves = solves;
    this.#size = column.size;
    this.#values = new Float64Array(from + added.length);
    if (before) this.#values.set(before.#values.subarray(0, from));
    this.#values.set(added, from);
    this.#records = before ? before.#records.filter((start) => start < from) : [];

    let best = this.#values[this.#records.at(-1) ?? -1] ?? Number.POSITIVE_INFINITY;
    added.forEach((value, index) => {
      if (value >= best) return;
      best = value;
      this.#records.push(from + index);
    });
  }

  /** What stands beside the solve at this place of the list. */
  at(index: number): RollingEntry {
    const start = index - this.#size + 1;
    const value = this.#values[start];
    return value === undefined ? NO_VALUE : { isPb: this.#records.includes(start), value };
  }
}

/** The series of one history, each made of its predecessor. */
export class RollingSeriesKeeper {
  #series: ReadonlyMap<string, RollingSeries> = new Map();

  follow(solves: Solves, keys: readonly string[]): ReadonlyMap<string, RollingSeries> {
    const series = new Map<string, RollingSeries>();
    for (const key of keys) {
      const column = parseRollingColumn(key);
      if (column) series.set(key, new RollingSeries(solves, column, this.#series.get(key)));
    }
    this.#series = series;
    return series;
  }
}
