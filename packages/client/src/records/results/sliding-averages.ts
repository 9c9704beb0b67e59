/**
 * The trimmed average of every window of a list, without sorting each window anew.
 *
 * The window slides along in sorted order: one value leaves, one enters. The kept middle then loses the leaving value
 * and gains the entering one, each replaced by the nearest end of the middle where it lies outside. So all that is
 * needed of the order is the values at both ends of the middle.
 */
import { ExactSum } from './exact-sum.ts';

/** A window's values in ascending order. */
interface OrderedWindow {
  at(place: number): number;
  /** Takes the time at one index of the list out and that at another in. */
  replace(leaving: number, entering: number): void;
}

/** The first place in the sorted list whose value is not below this one. */
function placeOf(sorted: Float64Array, value: number): number {
  let low = 0;
  let high = sorted.length;
  while (low < high) {
    const middle = (low + high) >>> 1;
    if ((sorted[middle] as number) < value) low = middle + 1;
    else high = middle;
  }
  return low;
}

/** Moves what lies between the two times by one place: the quickest way while windows are short. */
class SortedWindow implements OrderedWindow {
  readonly #times: Float64Array;
  readonly #sorted: Float64Array;

  constructor(times: Float64Array, size: number) {
    this.#times = times;
    this.#sorted = times.slice(0, size).sort();
  }

  at(place: number): number {
    return this.#sorted[place] as number;
  }

  replace(leaving: number, entering: number): void {
    const sorted = this.#sorted;
    const time = this.#times[entering] as number;
    const from = placeOf(sorted, this.#times[leaving] as number);
    let to = placeOf(sorted, time);
    if (to > from) {
      to--;
      sorted.copyWithin(from, from + 1, to + 1);
    } else {
      sorted.copyWithin(to + 1, to, from);
    }
    sorted[to] = time;
  }
}

/**
 * Counts the window's times by their rank in the whole list, in a binary indexed tree: a step costs the same however
 * long the window is.
 */
class RankedWindow implements OrderedWindow {
  readonly #ranked: Float64Array;
  readonly #ranks: Int32Array;
  readonly #counts: Int32Array;
  readonly #widestStep: number;

  constructor(times: Float64Array, size: number) {
    const ranked = times.slice().sort();
    this.#ranked = ranked;
    this.#ranks = Int32Array.from(times, (time) => placeOf(ranked, time));
    this.#counts = new Int32Array(times.length + 1);
    this.#widestStep = 2 ** Math.floor(Math.log2(times.length));
    for (let index = 0; index < size; index++) this.#count(index, 1);
  }

  #count(index: number, change: number): void {
    const counts = this.#counts;
    for (let node = (this.#ranks[index] as number) + 1; node < counts.length; node += node & -node) {
      counts[node] = (counts[node] as number) + change;
    }
  }

  at(place: number): number {
    const counts = this.#counts;
    let rank = 0;
    let left = place;
    for (let step = this.#widestStep; step > 0; step >>= 1) {
      if (rank + step >= counts.length) continue;
      const count = counts[rank + step] as number;
      if (count > left) continue;
      rank += step;
      left -= count;
    }
    return this.#ranked[rank] as number;
  }

  replace(leaving: number, entering: number): void {
    this.#count(leaving, -1);
    this.#count(entering, 1);
  }
}

const LONGEST_SORTED_WINDOW = 3000;

const clamp = (value: number, low: number, high: number): number => Math.max(low, Math.min(value, high));
const finitePart = (value: number): number => (value === Number.POSITIVE_INFINITY ? 0 : value);

/**
 * The averages by the window's start.
 *
 * @param trim how many values are dropped at each end; more DNFs than that make the average a DNF
 */
export function slidingAverages(times: Float64Array, size: number, trim: number): Float64Array {
  const averages = new Float64Array(Math.max(0, times.length - size + 1));
  if (averages.length === 0) return averages;
  const first = trim;
  const last = size - trim - 1;
  const isShort = size <= LONGEST_SORTED_WINDOW || averages.length === 1;
  const window = isShort ? new SortedWindow(times, size) : new RankedWindow(times, size);
  const middle = new ExactSum();
  for (let place = first; place <= last; place++) middle.add(finitePart(window.at(place)));
  let dnfs = 0;
  for (const time of times.subarray(0, size)) if (time === Number.POSITIVE_INFINITY) dnfs++;

  let low = window.at(first);
  let high = window.at(last);
  for (let start = 0; ; start++) {
    averages[start] = dnfs > trim ? Number.POSITIVE_INFINITY : middle.value / (last - first + 1);
    if (start + 1 === averages.length) return averages;
    const leaving = times[start] as number;
    const entering = times[start + size] as number;
    if (leaving === entering) continue;
    if (leaving === Number.POSITIVE_INFINITY) dnfs--;
    if (entering === Number.POSITIVE_INFINITY) dnfs++;
    middle.add(-finitePart(clamp(leaving, low, high)));
    window.replace(start, start + size);
    low = window.at(first);
    high = window.at(last);
    middle.add(finitePart(clamp(entering, low, high)));
  }
}
