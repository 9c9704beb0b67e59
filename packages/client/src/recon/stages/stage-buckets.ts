/** Sorts what happened at some time of a solve, such as its rotations, into the solve's stages. */
import type { MoveRecord } from '../../records/timer-records.ts';

/** When each stage ended. The last one, and one that holds the last move, never end. */
export function stageBoundaryTimes(
  endIndices: readonly (number | null | undefined)[],
  moves: readonly MoveRecord[],
): number[] {
  let boundary = 0;
  return endIndices.map((endIdx, stage) => {
    if (stage === endIndices.length - 1) return Number.POSITIVE_INFINITY;
    if (endIdx == null) return boundary;
    boundary = endIdx >= moves.length - 1 ? Number.POSITIVE_INFINITY : (moves[endIdx]?.ts ?? boundary);
    return boundary;
  });
}

export function bucketByBoundaries<Event extends { readonly tMs: number }>(
  events: readonly Event[],
  boundaries: readonly number[],
): Event[][] {
  const buckets = boundaries.map((): Event[] => []);
  // Not found is -1, which names the last bucket.
  for (const event of events) buckets.at(boundaries.findIndex((boundary) => boundary >= event.tMs))?.push(event);
  return buckets;
}
