/**
 * The history as one column of lines: each local day, and under it its solves, newest first.
 *
 * Only the lines that are seen are ever made, since a history can have 100,000 of them.
 */
import type { SolveRecord } from '../timer/timer-records.ts';
import { type DayGroup, groupSolvesByDay } from './local-calendar.ts';

export type HistoryLine =
  | { readonly kind: 'day'; readonly key: string; readonly day: string; readonly count: number }
  /** `index` is the solve's place among all solves, oldest first, whatever is filtered out. */
  | { readonly kind: 'solve'; readonly key: string; readonly solve: SolveRecord; readonly index: number };

/** Where the shown solves stand in the whole list; both hold them in the same order, one newest first. */
function placesOf(shown: readonly SolveRecord[], solves: readonly SolveRecord[]): Uint32Array {
  const places = new Uint32Array(shown.length);
  let index = solves.length - 1;
  shown.forEach((solve, place) => {
    while (solves[index] !== solve) index--;
    places[place] = index--;
  });
  return places;
}

export class HistoryLines {
  readonly count: number;
  readonly #groups: readonly DayGroup<SolveRecord>[];
  /** The line on which each day begins. */
  readonly #starts: Uint32Array;
  readonly #places: Uint32Array;

  /** @param shown solves of the list, newest first */
  constructor(shown: readonly SolveRecord[], solves: readonly SolveRecord[]) {
    this.#groups = groupSolvesByDay(shown);
    this.#places = placesOf(shown, solves);
    this.#starts = new Uint32Array(this.#groups.length);
    let line = 0;
    this.#groups.forEach((group, number) => {
      this.#starts[number] = line;
      line += group.solves.length + 1;
    });
    this.count = line;
  }

  #groupAt(line: number): number {
    let [from, to] = [0, this.#starts.length];
    while (from < to) {
      const middle = (from + to) >> 1;
      if (this.#starts[middle]! <= line) from = middle + 1;
      else to = middle;
    }
    return from - 1;
  }

  isDay(line: number): boolean {
    return this.#starts[this.#groupAt(line)] === line;
  }

  at(line: number): HistoryLine {
    const number = this.#groupAt(line);
    const { day, solves } = this.#groups[number]!;
    const place = line - this.#starts[number]! - 1;
    if (place < 0) return { kind: 'day', key: `day ${solves[0]!.id}`, day, count: solves.length };
    // Each day before this one has taken one line of its own.
    const solve = solves[place]!;
    return { kind: 'solve', key: solve.id, solve, index: this.#places[line - number - 1]! };
  }
}
