/** Pieces with curved cuts. Apart from the other solids, so that only the puzzles that need it fetch the boolean library. */
import { type BufferGeometry, IcosahedronGeometry, Quaternion, Vector3 } from 'three';
import { Brush, type Evaluator, INTERSECTION, SUBTRACTION } from 'three-bvh-csg';
import { cubeOrientationTable } from '../setup/cube-orientations.ts';
import { centroidOf } from './plane-solids.ts';

/** A ball with the middle of a triangle, not a vertex or an edge, in the given direction. */
export function orientedIcosphere(radius: number, direction: Vector3, subdivisions = 5): BufferGeometry {
  const ball = new IcosahedronGeometry(radius, subdivisions);
  const first = [0, 1, 2].map((vertex) => new Vector3().fromBufferAttribute(ball.getAttribute('position'), vertex));
  return ball.applyQuaternion(
    new Quaternion().setFromUnitVectors(centroidOf(first).normalize(), direction.clone().normalize()),
  );
}

export function placedBrush(geometry: BufferGeometry, position = new Vector3()): Brush {
  const brush = new Brush(geometry);
  brush.position.copy(position);
  brush.updateMatrixWorld();
  return brush;
}

/** The part of the block that lies in the balls listed as `inside` and in no other. */
export function carvePiece(
  evaluator: Evaluator,
  block: Brush,
  balls: readonly Brush[],
  inside: readonly number[],
): BufferGeometry {
  evaluator.useGroups = false;
  const within = inside.reduce((solid, ball) => evaluator.evaluate(solid, balls[ball]!, INTERSECTION), block);
  const others = balls.filter((_, ball) => !inside.includes(ball));
  return others.reduce((solid, ball) => evaluator.evaluate(solid, ball, SUBTRACTION), within).geometry.clone();
}

/** Carving is slow, so pieces of one shape are carved once: this copy is turned with the cube, from one point to another. */
export function turnedCopy(solid: BufferGeometry, from: Vector3, to: Vector3): BufferGeometry {
  const turn = cubeOrientationTable.quats.find((quat) => from.clone().applyQuaternion(quat).distanceTo(to) < 1e-6);
  if (!turn) throw new Error('no turn of the cube joins the two places');
  return solid.clone().applyQuaternion(turn);
}
