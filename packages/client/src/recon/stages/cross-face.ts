/** Tells a solve again as if the cube had been held with its cross down, which is what all later analyses assume. */
import type { CubeFace } from '../../base/cube-colors.ts';
import { faceMapForRotation, remapAlg, remapMove } from '../../puzzles/cube/remap-moves.ts';
import { CROSS_TO_D_ROTATION } from '../../puzzles/cube/solve-stages.ts';
import type { MoveRecord } from '../../records/timer-records.ts';
import { type CrossIndexRow, pickCrossFace, StageFollower } from './stage-follower.ts';

export interface CrossFaceNormalization {
  readonly scramble: string;
  /** One for one with those that were given. */
  readonly moves: readonly MoveRecord[];
  /** In the scramble's orientation. */
  readonly crossFace: CubeFace | undefined;
  readonly rotation: string;
  readonly changed: boolean;
}

export interface GripOptions {
  /** Taken if it brings the cross down. */
  readonly preferredRotation?: string | undefined;
  /** The preferred rotation is how the cube was really held, and is taken wherever it leaves the cross. */
  readonly measuredGrip?: boolean | undefined;
}

export const crossIndexByFace = (scramble: string, moves: readonly MoveRecord[]): CrossIndexRow[] =>
  new StageFollower(scramble).follow(moves).rows();

function chooseRotation(crossFace: CubeFace | undefined, { preferredRotation, measuredGrip }: GripOptions): string {
  if (preferredRotation !== undefined) {
    if (measuredGrip || (crossFace && faceMapForRotation(preferredRotation)[crossFace] === 'D'))
      return preferredRotation;
  }
  return CROSS_TO_D_ROTATION[crossFace ?? 'D'];
}

export function normalizeReconToCrossFace(
  scramble: string,
  moves: readonly MoveRecord[],
  options: GripOptions = {},
): CrossFaceNormalization {
  const crossFace = pickCrossFace(crossIndexByFace(scramble, moves));
  const unchanged = { scramble, moves, crossFace, rotation: '', changed: false };
  const rotation = chooseRotation(crossFace, options);
  if (moves.length === 0 || !rotation) return unchanged;

  const faces = faceMapForRotation(rotation);
  const turnedScramble = remapAlg(scramble, faces);
  const turnedMoves = moves.flatMap((move) => {
    const m = remapMove(move.m, faces);
    return m === undefined ? [] : { ...move, m };
  });
  if (turnedScramble === undefined || turnedMoves.length < moves.length) return unchanged;
  return { scramble: turnedScramble, moves: turnedMoves, crossFace, rotation, changed: true };
}
