/** Polygons in space, and the tree that cuts one of them into stickers. */
import { centroid, Quat } from './quat.ts';

export class Face {
  /** x, y and z of each point in turn: the largest cubes hold ten thousand of these. */
  readonly #coords: number[] = [];
  readonly length: number;

  constructor(points: readonly Quat[]) {
    for (const { b, c, d } of points) this.#coords.push(b, c, d);
    this.length = points.length;
  }

  get(i: number): Quat {
    return new Quat(0, this.#coords[3 * i]!, this.#coords[3 * i + 1]!, this.#coords[3 * i + 2]!);
  }

  points(): Quat[] {
    const points: Quat[] = [];
    for (let i = 0; i < this.length; i++) points.push(this.get(i));
    return points;
  }

  centermass(): Quat {
    return centroid(this.points());
  }

  rotate(rotation: Quat): Face {
    return new Face(rotation.rotateface(this.points()));
  }

  /** The same polygon, with its first points moved to the end. */
  rotateforward(places = 1): Face {
    return new Face(startingAt(this.points(), places));
  }
}

/** A cyclic list read from another start. */
export const startingAt = <T>(list: readonly T[], start: number): T[] => [
  ...list.slice(start),
  ...list.slice(0, start),
];

/** Every node keeps its whole polygon, so that a plane which misses it misses all below it. */
export class FaceTree {
  readonly #polygon: readonly Quat[];
  left: FaceTree | undefined;
  right: FaceTree | undefined;

  constructor(polygon: readonly Quat[], left?: FaceTree, right?: FaceTree) {
    this.#polygon = polygon;
    this.left = left;
    this.right = right;
  }

  split(plane: Quat): this {
    const parts = plane.cutface(this.#polygon);
    if (!parts) return this;
    this.left = this.left?.split(plane) ?? new FaceTree(parts[0]);
    this.right = this.right?.split(plane) ?? new FaceTree(parts[1]);
    return this;
  }

  /** The leaves in a winding order. It is the order of the stickers of a face, on which piece numbers rest. */
  collect(leaves: Face[], leftFirst: boolean): Face[] {
    const { left, right } = this;
    if (left && right) {
      (leftFirst ? left : right).collect(leaves, false);
      (leftFirst ? right : left).collect(leaves, true);
    } else {
      leaves.push(new Face(this.#polygon));
    }
    return leaves;
  }
}
