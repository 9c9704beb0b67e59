/** Puzzles small enough to keep a byte for every state: how far it is from a goal. Draws from them are uniform. */

export const UNREACHED = 255;

export interface DistanceTable {
  readonly distances: Uint8Array;
  /** How many states lie at each distance. */
  readonly counts: readonly number[];
}

/** The state that stands `share` of the way, from 0 up to 1, through those from `lo` to `hi` moves away. */
export function stateInBand({ distances, counts }: DistanceTable, lo: number, hi: number, share: number): number {
  let ahead = Math.floor(share * counts.slice(lo, hi + 1).reduce((sum, count) => sum + count, 0));
  for (let state = 0; state < distances.length; state++) {
    if (distances[state]! >= lo && distances[state]! <= hi && ahead-- === 0) return state;
  }
  throw new Error(`no state lies within ${lo}..${hi}`);
}

/** One value of a random source, which fails with `complaint` unless it lies from 0 up to 1. */
export function drawShare(rng: () => number, complaint: string): number {
  const share = rng();
  if (!(Number.isFinite(share) && share >= 0 && share < 1)) throw new Error(complaint);
  return share;
}
