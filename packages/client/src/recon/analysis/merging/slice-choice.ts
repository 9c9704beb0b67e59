/**
 * Which pairs of opposite face turns were slices.
 *
 * A slice takes the centres with it, and a solver has them home again when a step ends. So within each step the
 * most pairs are chosen that together bring them home, unless the sensor saw the centres go.
 */
import { lazyEach } from '@tavrinel/puzzle-math/lazy.ts';
import type { CubeFace } from '../../../base/cube-colors.ts';
import { faceMapForRotation } from '../../../puzzles/cube/remap-moves.ts';
import { type RotationTrack, rotationEventsInWindow } from '../../gyro/rotation-events.ts';
import type { NetTurn } from '../../net-turns.ts';
import { slicePairMap } from '../../slice-pairs.ts';

/** A pair of turns that is written as a slice. */
export interface MergedPair {
  /** Of its first turn. */
  readonly position: number;
  readonly slice: string;
  readonly rotation: string;
  readonly ts: number;
  readonly endTs: number;
}

interface Candidate extends MergedPair {
  readonly hasEvidence: boolean;
}

export const destinationsOf = lazyEach((rotation: string) => faceMapForRotation(rotation));

/** The slice that the turn at this position makes with the next. */
export const sliceAt = (turns: readonly NetTurn[], position: number) =>
  slicePairMap().get(`${turns[position]?.m} ${turns[position + 1]?.m}`);

/** An orientation lists where each of these centres has got to. */
const HOME = 'UF';

/** Each path lists its pairs from the last to the first. */
type PathsByOrientation = Map<string, readonly Candidate[]>;

/** `candidates` has a place for each turn of the step. */
function chooseInStep(candidates: readonly (Candidate | undefined)[], followsEvidence: boolean): readonly Candidate[] {
  const reached = Array.from({ length: candidates.length + 1 }, (): PathsByOrientation => new Map());
  const offer = (place: number, orientation: string, path: readonly Candidate[]) => {
    if (path.length > (reached[place]!.get(orientation)?.length ?? -1)) reached[place]!.set(orientation, path);
  };
  offer(0, HOME, []);
  candidates.forEach((candidate, place) => {
    for (const [orientation, path] of reached[place]!) {
      if (!(followsEvidence && candidate?.hasEvidence)) offer(place + 1, orientation, path);
      if (!candidate) continue;
      const turned = orientation.replace(/./g, (face) => destinationsOf(candidate.rotation)[face as CubeFace]);
      offer(place + 2, turned, [candidate, ...path]);
    }
  });
  const ends = reached.at(-1)!;
  return ends.get(HOME) ?? [...ends.values()].reduce((best, path) => (path.length > best.length ? path : best));
}

/** `boundaries` are the recorded moves that end a step. */
export function chooseSlices(
  turns: readonly NetTurn[],
  boundaries: ReadonlySet<number>,
  track: RotationTrack | undefined,
): MergedPair[] {
  const crossEndIdx = track && boundaries.size > 0 ? Math.min(...boundaries) : -1;
  const wideEnds = track?.events.flatMap(({ wideEndIdx }) => wideEndIdx ?? []) ?? [];

  function candidateAt({ ts, startIdx, endIdx }: NetTurn, position: number): Candidate | undefined {
    const pair = sliceAt(turns, position);
    const second = turns[position + 1]!;
    if (!pair || boundaries.has(endIdx) || wideEnds.some((end) => end >= startIdx && end <= second.endIdx)) return;
    const hasEvidence = !!track && rotationEventsInWindow(track, ts, second.endTs, pair.rotation).length > 0;
    // A cross is full of opposite turns that are just that.
    if (!hasEvidence && endIdx <= crossEndIdx) return;
    return { position, slice: pair.slice, rotation: pair.rotation, ts, endTs: second.endTs, hasEvidence };
  }

  const steps: (Candidate | undefined)[][] = [[]];
  turns.forEach((turn, position) => {
    steps.at(-1)!.push(candidateAt(turn, position));
    if (boundaries.has(turn.endIdx)) steps.push([]);
  });
  const free = steps.flatMap((step) => chooseInStep(step, false));
  const forced = steps.flatMap((step) => chooseInStep(step, true));
  return forced.length > free.length ? forced : free;
}
