/**
 * The history as one column of lines: each local day, and under it its solves, newest first.
 *
 * Only the lines that are seen are ever made, since a history can have 100,000 of them.
 */
import type { SolveRecord } from '../records/timer-records.ts';
import type { DayGroup } from '../stats/local-calendar.ts';

export type HistoryLine =
  | { readonly kind: 'day'; readonly key: string; readonly day: string; readonly count: number }
  /** `index` is the solve's place among all solves, oldest first, whatever is filtered out. */
  | { readonly kind: 'solve'; readonly key: string; readonly solve: SolveRecord; readonly index: number };

export class HistoryLines {
  readonly count: number;
  readonly #shown: readonly SolveRecord[];
  /** Each day with the line on which it begins. */
  readonly #days: { day: string; start: number }[] = [];
  /** Where the shown solves stand in the whole list. */
  readonly #places: Uint32Array;

  /**
   * Runs for every letter of a search, so it reads no solve and works out no date.
   *
   * @param shown solves of the list, newest first
   * @param days the whole list by day, oldest first
   */
  constructor(shown: readonly SolveRecord[], days: readonly DayGroup<SolveRecord>[]) {
    const places = new Uint32Array(shown.length);
    let index = days.reduce((sum, { solves }) => sum + solves.length, 0);
    let place = 0;
    for (const { day, solves } of days.toReversed()) {
      const first = place;
      index -= solves.length;
      for (let inDay = solves.length - 1; inDay >= 0 && place < shown.length; inDay--) {
        if (solves[inDay] === shown[place]) places[place++] = index + inDay;
      }
      if (place > first && day !== this.#days.at(-1)?.day) this.#days.push({ day, start: first + this.#days.length });
    }
    this.#shown = shown;
    this.#places = places;
    this.count = shown.length + this.#days.length;
  }

  #dayAt(line: number): number {
    let [from, to] = [0, this.#days.length];
    while (from < to) {
      const middle = (from + to) >> 1;
      if (this.#days[middle]!.start <= line) from = middle + 1;
      else to = middle;
    }
    return from - 1;
  }

  /** The line of a solve; none when it isn't shown. */
  lineOf(id: string): number | undefined {
    const place = this.#shown.findIndex((solve) => solve.id === id);
    if (place < 0) return undefined;
    return place + 1 + this.#days.findLastIndex(({ start }, number) => start - number <= place);
  }

  at(line: number): HistoryLine {
    const number = this.#dayAt(line);
    const { day, start } = this.#days[number]!;
    if (line === start) {
      const end = this.#days[number + 1]?.start ?? this.count;
      return { kind: 'day', key: `day ${this.#shown[line - number]!.id}`, day, count: end - start - 1 };
    }
    // This day and each one before it have taken one line of their own.
    const place = line - number - 1;
    const solve = this.#shown[place]!;
    return { kind: 'solve', key: solve.id, solve, index: this.#places[place]! };
  }
}
