import { Matrix4, Quaternion, Vector3 } from 'three';
import { FACE, FACE_NORMALS, SIZE } from '../define.ts';
import { cellCoordinates, cellIndex, faceIndexForAxis } from './cube-grid.ts';

const unitScale = Object.freeze(new Vector3(1, 1, 1));
const [direction, undone] = [new Vector3(), new Quaternion()];
const toHalves = (value: number): number => Math.round(2 * value) / 2;

/**
 * One piece of a cube: where it is, how it is turned, and its colours. It draws nothing, so it is no node of the scene,
 * and the 14,000 of an order-50 cube are as light as the 26 of a 3x3x3.
 */
export class Cubelet {
  readonly position = new Vector3();
  readonly quaternion = new Quaternion();
  /** Follows the two above only at `updateMatrix`. */
  readonly matrix = new Matrix4();
  /** Colour keys by the piece's own faces. */
  readonly initialColors: readonly (string | undefined)[];
  readonly colors: (string | undefined)[];
  /** False inside the cube, where a piece has no stickers and belongs to no layer. */
  readonly exist: boolean;
  readonly #vector = new Vector3();
  #index = 0;

  constructor(
    readonly order: number,
    readonly initial: number,
    /** Its number in the renderer's meshes and in the arrays of a setup. */
    readonly instance: number,
  ) {
    const cell = cellCoordinates(initial, order);
    this.initialColors = FACE_NORMALS.map((_, face) =>
      cell[face >> 1] === (face & 1) * (order - 1) ? FACE[face] : undefined,
    );
    this.colors = [...this.initialColors];
    this.exist = this.colors.some(Boolean);
    this.index = initial;
    this.updateMatrix();
  }

  /** From the middle of the cube, in pieces. Setting it snaps to the grid. */
  get vector(): Vector3 {
    return this.#vector;
  }

  set vector({ x, y, z }: Vector3) {
    const middle = (this.order - 1) / 2;
    const vector = this.#vector.set(toHalves(x), toHalves(y), toHalves(z));
    this.#index = cellIndex(vector.x + middle, vector.y + middle, vector.z + middle, this.order);
    this.position.copy(vector).multiplyScalar(SIZE);
  }

  /** The cell that it stands in. */
  get index(): number {
    return this.#index;
  }

  set index(cell: number) {
    this.vector = direction.fromArray(cellCoordinates(cell, this.order)).subScalar((this.order - 1) / 2);
  }

  updateMatrix(): void {
    this.matrix.compose(this.position, this.quaternion, unitScale);
  }

  /** Which of its own faces points the way of this face of the cube. */
  getFace(face: number): number {
    const { x, y, z } = direction.fromArray(FACE_NORMALS[face]!).applyQuaternion(undone.copy(this.quaternion).invert());
    const axis = Math.abs(x) > 0.5 ? 0 : Math.abs(y) > 0.5 ? 1 : 2;
    return faceIndexForAxis(axis, x + y + z > 0);
  }

  getColor(face: number): string {
    const key = this.colors[this.getFace(face)];
    return key && key !== 'remove' ? key : '?';
  }

  /** A colour key, "remove", or nothing for the sticker's own colour. */
  stick(face: number, value?: string): void {
    if (this.initialColors[face]) this.colors[face] = value || this.initialColors[face];
  }
}
