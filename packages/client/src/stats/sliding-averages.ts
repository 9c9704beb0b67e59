/**
 * The trimmed average of every window of a list, without sorting each window anew.
 *
 * A sorted copy of the window slides along: one value leaves, one enters, and what lies between them moves by one
 * place. The sum of the kept middle then changes by one value at each end. Sums of whole numbers are exact; sums of
 * fractions drift, so the result says by how much an average may be off.
 */
export interface SlidingAverages {
  /** The average of the window that begins at each place; endless for a DNF. */
  readonly averages: Float64Array;
  /** How far an average may be from the one worked out alone: 0 where all times are whole. */
  readonly drift: number;
}

const finitePart = (value: number): number => (value === Number.POSITIVE_INFINITY ? 0 : value);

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

function driftOf(times: Float64Array): number {
  let largest = 0;
  let whole = true;
  for (const time of times) {
    if (time === Number.POSITIVE_INFINITY) continue;
    if (time > largest) largest = time;
    if (!Number.isInteger(time)) whole = false;
  }
  return whole ? 0 : 8 * times.length * largest * Number.EPSILON;
}

/** @param trim how many values are dropped at each end; more DNFs than that make the average a DNF */
export function slidingAverages(times: Float64Array, size: number, trim: number): SlidingAverages {
  const averages = new Float64Array(Math.max(0, times.length - size + 1));
  if (averages.length === 0) return { averages, drift: 0 };
  const first = trim;
  const last = size - trim - 1;
  const kept = last - first + 1;
  const window = times.slice(0, size).sort();
  let total = 0;
  let dnfs = 0;
  window.forEach((time, place) => {
    if (time === Number.POSITIVE_INFINITY) dnfs++;
    else if (place >= first && place <= last) total += time;
  });
  averages[0] = dnfs > trim ? Number.POSITIVE_INFINITY : total / kept;
  for (let start = 1; start < averages.length; start++) {
    const leaving = times[start - 1] as number;
    const entering = times[start + size - 1] as number;
    if (leaving !== entering) {
      const from = placeOf(window, leaving);
      let to = placeOf(window, entering);
      if (entering > leaving) {
        to--;
        const low = Math.max(from, first);
        const high = Math.min(to, last);
        if (low <= high) total -= finitePart(window[low] as number);
        window.copyWithin(from, from + 1, to + 1);
        window[to] = entering;
        if (low <= high) total += finitePart(window[high] as number);
      } else {
        const low = Math.max(to, first);
        const high = Math.min(from, last);
        if (low <= high) total -= finitePart(window[high] as number);
        window.copyWithin(to + 1, to, from);
        window[to] = entering;
        if (low <= high) total += finitePart(window[low] as number);
      }
      if (leaving === Number.POSITIVE_INFINITY) dnfs--;
      else if (entering === Number.POSITIVE_INFINITY) dnfs++;
    }
    averages[start] = dnfs > trim ? Number.POSITIVE_INFINITY : total / kept;
  }
  return { averages, drift: driftOf(times) };
}
