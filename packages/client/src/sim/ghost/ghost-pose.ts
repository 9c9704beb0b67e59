/** The Ghost Cube's state is how each piece is turned. A layer can move when no piece lies across its cuts. */
import { MathUtils, Quaternion, Vector3 } from 'three';
import type { CubeFace } from '../../base/cube-colors.ts';
import { FACE, FACE_NORMALS } from '../define.ts';
import { rotationAbout } from '../toolbox/pivot-anims.ts';
import { CUT, GHOST_CELLS } from './ghost-cells.ts';
import { formatGhostMove, type GhostMove, isGhostMove } from './ghost-notation.ts';

/**
 * One rotation for each of `GHOST_CELLS`, by the same index, counted from the solved shape.
 */
export type GhostPose = readonly Quaternion[];

/**
 * Serves as a length against the cuts, and as radians in the test for a solved puzzle.
 */
export const TOLERANCE = 1e-5;
/** The face that a slice or a rotation follows. */
const FOLLOWS: Readonly<Partial<Record<string, CubeFace>>> = { M: 'L', E: 'D', S: 'F', x: 'R', y: 'U', z: 'F' };

export const identityGhostPose = (): GhostPose => GHOST_CELLS.map(() => new Quaternion());

export const ghostMoveAxis = ({ family }: GhostMove): Vector3 =>
  new Vector3(...FACE_NORMALS[FACE[FOLLOWS[family] ?? (family[0] as CubeFace)]]!);

/**
 * A positive angle runs anticlockwise seen from the tip of the axis, hence the minus: 90 degrees
 * give -π/2.
 */
export const ghostMoveAngle = ({ degrees }: GhostMove): number => -MathUtils.degToRad(degrees);

/**
 * Heights along the axis of the move: U is CUT and above, Uw begins at -CUT and so adds the
 * middle.
 */
function rangeOf(family: string): [low: number, high: number] {
  if ('xyz'.includes(family)) return [-Infinity, Infinity];
  if ('MES'.includes(family)) return [-CUT, CUT];
  return [family.endsWith('w') ? -CUT : CUT, Infinity];
}

/** The cells that the move turns; nothing when it can't be made. */
export function ghostMoveLayers(pose: GhostPose, move: GhostMove): number[] | undefined {
  if (!isGhostMove(move)) throw new Error('Invalid Ghost move');
  const [low, high] = rangeOf(move.family);
  const turned: number[] = [];
  for (const [cell, { corners }] of GHOST_CELLS.entries()) {
    // Turning the axis back into the cell's own frame gives the same heights as turning each
    // corner forward.
    const axis = ghostMoveAxis(move).applyQuaternion(pose[cell]!.clone().invert());
    const heights = corners.map((corner) => corner.dot(axis));
    const [lowest, highest] = [Math.min(...heights), Math.max(...heights)];
    // A cell wholly in the range turns and one wholly outside stays. One that reaches across a cut
    // by more than the tolerance blocks the move.
    if (lowest >= low - TOLERANCE && highest <= high + TOLERANCE) turned.push(cell);
    else if (highest > low + TOLERANCE && lowest < high - TOLERANCE) return undefined;
  }
  return turned.length > 0 ? turned : undefined;
}

export function alignedCells(pose: GhostPose, move: GhostMove): number[] {
  const cells = ghostMoveLayers(pose, move);
  if (!cells) throw new Error(`Ghost layers are not aligned for ${formatGhostMove(move)}`);
  return cells;
}

/**
 * The turn is multiplied from the left because its axis stands still while the pieces move. Cells
 * that don't turn share their quaternion with the old pose, so neither pose may be changed in
 * place.
 */
export function applyGhostMove(pose: GhostPose, move: GhostMove): GhostPose {
  const cells = alignedCells(pose, move);
  const turn = rotationAbout(ghostMoveAxis(move), ghostMoveAngle(move));
  return pose.map((before, cell) => (cells.includes(cell) ? turn.clone().multiply(before).normalize() : before));
}
