/**
 * A cube whose stickers carry any value: colours, or the flags of a mask.
 *
 * A turn rotates the middles of the stickers in space and looks where they land, so no table of strips is needed.
 * All coordinates are multiples of a half, and exact.
 */

import { FACE, FACE_AXES, FACES, type Face, facePoint, perSticker, stickerIndex, type Vector } from './cube-faces.ts';
import { type CubeImageMove, TURN } from './cube-image-alg.ts';

/** The face whose way each move turns. */
const MOVE_FACE = { ...FACE, M: FACE.L, E: FACE.D, S: FACE.F, x: FACE.R, y: FACE.U, z: FACE.F } as const;
const QUARTERS = { [TURN.clockwise]: 1, [TURN.half]: 2, [TURN.counterClockwise]: 3, [TURN.none]: 0 } as const;

const dot = (a: Vector, b: Vector) => a[0] * b[0] + a[1] * b[1] + a[2] * b[2];

/** A quarter turn clockwise, seen from where the axis points. */
function turnedAbout(axis: Vector, point: Vector): Vector {
  const [a, b, c] = axis;
  const [x, y, z] = point;
  const height = dot(axis, point);
  return [height * a + y * c - z * b, height * b + z * a - x * c, height * c + x * b - y * a];
}

function stickerAt(n: number, point: Vector): number {
  const face = FACES.find((candidate) => dot(FACE_AXES[candidate].normal, point) === n / 2)!;
  const { across, down } = FACE_AXES[face];
  return stickerIndex(n, face, dot(down, point) + (n - 1) / 2, dot(across, point) + (n - 1) / 2);
}

/** The first and the last layer that a move turns, counted from 0 at its face. */
function layersOf({ move, slices }: CubeImageMove, n: number): [number, number] {
  if ('xyz'.includes(move)) return [0, n - 1];
  return 'MES'.includes(move) ? [1, n - 2] : [0, slices - 1];
}

export class FaceTurnModel<T> {
  readonly #n: number;
  readonly #middles: Vector[];
  #values: readonly T[];

  /** `values` holds the six faces one after the other. */
  constructor(n: number, values: readonly T[]) {
    this.#n = n;
    this.#values = values;
    this.#middles = FACES.flatMap((face) => perSticker(n, (r, c) => facePoint(n, face, c + 0.5, r + 0.5)));
  }

  get values(): readonly T[] {
    return this.#values;
  }

  apply(moves: readonly CubeImageMove[]): this {
    for (const move of moves) this.#turn(MOVE_FACE[move.move], layersOf(move, this.#n), QUARTERS[move.turnType]);
    return this;
  }

  #turn(face: Face, [first, last]: [number, number], quarters: number): void {
    const n = this.#n;
    const axis = FACE_AXES[face].normal;
    const turned = this.#values.slice();
    this.#middles.forEach((middle, index) => {
      const layer = Math.min(Math.floor(n / 2 - dot(axis, middle)), n - 1);
      if (layer < first || layer > last) return;
      let point = middle;
      for (let quarter = 0; quarter < quarters; quarter++) point = turnedAbout(axis, point);
      turned[stickerAt(n, point)] = this.#values[index] as T;
    });
    this.#values = turned;
  }
}
