/** Pieces with curved cuts. Apart from the other solids, so that only the puzzles that need it fetch the boolean library. */
import { type BufferGeometry, IcosahedronGeometry, Quaternion, Vector3 } from 'three';
import { Brush, type Evaluator, INTERSECTION, SUBTRACTION } from 'three-bvh-csg';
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
