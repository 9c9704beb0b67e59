import { Matrix4, type Texture, Vector3 } from 'three';
import type { CubeFace } from '../../base/cube-colors.ts';
import { FACE, type Triple } from '../define.ts';
import type { StickeringMaskFn } from '../masks/facelet-codes.ts';
import { InstancedRenderer } from '../render/instanced-renderer.ts';
import { superOrderThreshold } from '../render/placed-instances.ts';
import { SimModel } from '../sim-model.ts';
import { type Axis, cellIndex, cellOfFacelet, faceletNetLabel, NET_FACES, surfaceCells } from './cube-grid.ts';
import { CubeLogo } from './cube-logo.ts';
import { Cubelet } from './cubelet.ts';
import { GroupTable } from './group-table.ts';
import { MoveHistory } from './move-history.ts';
import type { MoveToken } from './move-notation.ts';
import { Twister } from './twister.ts';

/** The colour key of every sticker: faces U, R, F, D, L, B, each row by row as seen from outside; "?" for none. */
export type SerializedFacelets = string;

/** Which tile of which face's picture a sticker shows, and how far it is turned clockwise. */
export interface PictureFacelet {
  face: string;
  index: number;
  rotation: 0 | 90 | 180 | 270;
}

/** Right and up of each face in the net. */
// biome-ignore format: by the number of the face
const NET_DIRECTIONS: readonly (readonly [right: Triple, up: Triple])[] = [
  [[0, 0, 1], [0, 1, 0]], [[0, 0, -1], [0, 1, 0]],
  [[1, 0, 0], [0, 0, 1]], [[1, 0, 0], [0, 0, -1]],
  [[-1, 0, 0], [0, 1, 0]], [[1, 0, 0], [0, 1, 0]],
];

/** An NxN cube of any order, always as wide as three pieces of a 3x3x3: plain, of mirror blocks, or of balls. */
export class Cube extends SimModel {
  readonly isMirror: boolean;
  readonly isSphere: boolean;
  /** By the cell in which they started, and in the order of their instances. Only the surface has pieces. */
  readonly initials = new Map<number, Cubelet>();
  /** By the cell in which they are. */
  readonly cubelets = new Map<number, Cubelet>();
  readonly table: GroupTable;
  readonly history = new MoveHistory();
  readonly twister: Twister = new Twister(this);
  readonly instancedRenderer: InstancedRenderer;
  /** The layers held on each axis; "a" is held by a pause. */
  private readonly locks = { x: new Set<number>(), y: new Set<number>(), z: new Set<number>(), a: new Set<number>() };
  private logoMesh: CubeLogo | undefined;

  /** `kind`: true for mirror blocks. */
  constructor(
    readonly order: number,
    kind: boolean | 'sphere' = false,
  ) {
    super();
    const startMs = performance.now();
    this.isMirror = kind === true;
    this.isSphere = kind === 'sphere';
    this.scale.setScalar(3 / order);
    this.matrixAutoUpdate = false;
    this.updateMatrix();

    const middle = (order - 1) / 2;
    const core = this.isMirror && order % 2 === 1 ? [cellIndex(middle, middle, middle, order)] : [];
    for (const [instance, cell] of [...surfaceCells(order), ...core].entries()) {
      const cubelet = new Cubelet(order, cell, instance);
      this.initials.set(cell, cubelet);
      this.cubelets.set(cell, cubelet);
    }
    const piecesMs = performance.now();
    this.table = new GroupTable(this);
    const tableMs = performance.now();
    this.instancedRenderer = new InstancedRenderer(this);
    if (this.isMirror) this.instancedRenderer.enableMirror();
    this.add(this.instancedRenderer);

    if (order < superOrderThreshold) return;
    const endMs = performance.now();
    const [pieces, table, renderer, total] = [
      piecesMs - startMs,
      tableMs - piecesMs,
      endMs - tableMs,
      endMs - startMs,
    ].map(Math.round);
    console.log(
      `[Cube ctor N=${order}] cubelets=${pieces}ms groupTable=${table}ms instancedRenderer=${renderer}ms total=${total}ms`,
    );
  }

  /** Several layers of one axis may be held at once; layers of two axes never. */
  lock(axis: Axis | 'a', id: number): boolean {
    const isBlocked = Object.entries(this.locks).some(
      ([name, held]) => held.size > 0 && (name !== axis || name === 'a'),
    );
    if (!isBlocked) this.locks[axis].add(id);
    return !isBlocked;
  }

  unlock(axis: Axis | 'a', id: number): void {
    this.locks[axis].delete(id);
  }

  get busy(): boolean {
    return Object.values(this.locks).some((held) => held.size > 0);
  }

  callback(): void {
    if (!this.busy) for (const listener of [...this.callbacks]) listener();
  }

  record(move: MoveToken): void {
    this.history.record(move);
  }

  /** Every piece goes home; the history stays. */
  reset(skipRebuild = false): void {
    this.twister.finish();
    for (const cubelet of this.initials.values()) {
      cubelet.index = cubelet.initial;
      cubelet.quaternion.identity();
      cubelet.updateMatrix();
      this.cubelets.set(cubelet.initial, cubelet);
    }
    if (!skipRebuild) this.instancedRenderer.rebuildAll();
  }

  /** Where the piece that started in this cell is now. */
  index(initial: number): number {
    return this.initials.get(initial)?.index ?? initial;
  }

  /** With arrows, centres must point the right way too. */
  get complete(): boolean {
    return NET_FACES.every((face) => {
      const [first, ...others] = this.table.face(FACE[face]!).indices.map((cell) => this.cubelets.get(cell)!);
      const isAligned = (cubelet: Cubelet) => !this.arrow || cubelet.quaternion.angleTo(first!.quaternion) < 0.3;
      return others.every((cubelet) => cubelet.getFace(face) === first!.getFace(face) && isAligned(cubelet));
    });
  }

  get arrow(): boolean {
    return this.instancedRenderer.arrow;
  }

  set arrow(isOn: boolean) {
    this.instancedRenderer.arrow = isOn;
  }

  /** `face` is the piece's own; `value` a colour key, "remove", or empty for the sticker's own colour. */
  stick(initial: number, face: number, value: string): void {
    const cubelet = this.initials.get(initial);
    if (!cubelet) throw new Error(`invalid cubelet index: ${initial}`);
    cubelet.stick(face, value);
    this.instancedRenderer.applyStick(initial, face, value);
  }

  /** Puts every sticker back, then peels off those of the listed pieces. */
  strip(removals: Partial<Record<CubeFace, readonly number[]>>): void {
    for (let face = 0; face < 6; face++) {
      for (const initial of this.table.face(FACE[face]!).indices) this.stick(initial, face, '');
      for (const initial of removals[FACE[face]!] ?? []) this.stick(initial, face, 'remove');
    }
  }

  /** What the visitor makes of each sticker's place, in the order of the net. */
  walkFacelets<Result>(visit: (cubelet: Cubelet | undefined, face: number) => Result): Result[] {
    const { order, cubelets } = this;
    return NET_FACES.flatMap((face) =>
      Array.from({ length: order * order }, (_, index) => visit(cubelets.get(cellOfFacelet(face, index, order)), face)),
    );
  }

  serialize(): SerializedFacelets {
    return this.walkFacelets((cubelet, face) => cubelet?.getColor(face) ?? '?').join('');
  }

  serializePictureFacelets(): PictureFacelet[] {
    return this.walkFacelets((cubelet, face): PictureFacelet => {
      if (!cubelet) return { face: 'U', index: 0, rotation: 0 };
      const own = cubelet.getFace(face);
      const label = faceletNetLabel(cubelet.initial, own, this.order);
      const turned = new Vector3(...NET_DIRECTIONS[own]![0]).applyQuaternion(cubelet.quaternion);
      const [right = 0, up = 0] = NET_DIRECTIONS[face]!.map((way) => Math.round(turned.dot(new Vector3(...way))));
      const rotation = right > 0 ? 0 : right < 0 ? 180 : up > 0 ? 270 : 90;
      return { face: label.charAt(0), index: Number(label.slice(1)), rotation };
    });
  }

  serializeStickering(maskFn: StickeringMaskFn): Uint8Array {
    return Uint8Array.from(
      this.walkFacelets((cubelet, face) => (cubelet ? maskFn(cubelet.initial, cubelet.getFace(face)) : 0)),
    );
  }

  /** Only a cube with a flat piece in the middle of its top can carry one. */
  setLogo(texture: Texture | undefined): void {
    if (this.logoMesh) this.logoMesh.visible = false;
    this.dirty = true;
    if (!texture || this.order % 2 === 0 || this.isSphere) return;
    this.logoMesh ??= new CubeLogo();
    this.logoMesh.material.setValues({ map: texture });
    this.logoMesh.material.needsUpdate = true;
    this.logoMesh.visible = true;
    this.add(this.logoMesh);
    this.updateLogoTransform();
  }

  updateLogoTransform(): void {
    if (!this.logoMesh?.visible) return;
    const middle = (this.order - 1) / 2;
    const carrier = cellIndex(middle, this.order - 1, middle, this.order);
    const drawn = this.instancedRenderer.getCubeletRenderMatrix(carrier, new Matrix4());
    if (drawn) this.logoMesh.restOn(drawn, this.instancedRenderer.thickness ? 4 : 1);
  }

  override dispose(): void {
    this.twister.dispose();
    for (const group of this.table.all) group.dispose();
    this.instancedRenderer.dispose();
    this.logoMesh?.geometry.dispose();
    this.logoMesh?.material.dispose();
    for (const held of [this.cubelets, this.initials, ...Object.values(this.locks)]) held.clear();
    this.callbacks.length = 0;
  }
}
