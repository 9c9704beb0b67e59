/** Whole numbers as ranges, for sliders with two thumbs and for texts such as "5–7". */

/** Two bounds in order, whichever thumb was dragged past the other. */
export const orderedPair = (a: number, b: number): [low: number, high: number] => (a <= b ? [a, b] : [b, a]);

/** Every whole number from one to another, both included. */
export const integerRange = (from: number, to: number): number[] =>
  Array.from({ length: Math.max(0, to - from + 1) }, (_, index) => from + index);

/** The same for a band, which is kept as a pair. */
export const inclusiveRange = ([lo, hi]: readonly [number, number]): number[] => integerRange(lo, hi);

/** Sorted numbers as runs: 5, 6, 7, 9 as 5 to 7 and 9 to 9. */
export function compressRuns(sorted: readonly number[]): [from: number, to: number][] {
  const runs: [number, number][] = [];
  for (const number of sorted) {
    const last = runs.at(-1);
    if (last && number === last[1] + 1) last[1] = number;
    else runs.push([number, number]);
  }
  return runs;
}
