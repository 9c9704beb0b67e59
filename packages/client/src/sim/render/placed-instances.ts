/**
 * Where the bodies, stickers and hints of a cube are drawn: a few instanced meshes, whatever its order.
 *
 * The pieces of a turning layer pass into twin meshes. While one layer turns alone, those are turned as a whole, at no
 * cost for each piece; only while several turn are the pieces' own matrices written.
 */
import { BackSide, Euler, Group, Matrix4, MeshBasicMaterial, MeshLambertMaterial, Quaternion, Vector3 } from 'three';
import type { Cube } from '../cube/cube.ts';
import type { Cubelet } from '../cube/cubelet.ts';
import { SliceGroup } from '../cube/slice-group.ts';
import { FACE_NORMALS, SIZE } from '../define.ts';
import { _FRAME, _FRAME_LOW, _HINT, _INNER, _SPHERE, _STICKER } from './cube-geometry.ts';
import { CORE } from './cube-materials.ts';
import { MeshPair } from './mesh-pair.ts';
import { mirrorLayout } from './mirror-layout.ts';

/** From this order on, cubes are drawn in plain shapes and without light. */
export const superOrderThreshold = 50;

export interface StickerSlot {
  readonly cubelet: Cubelet;
  /** The piece's own. */
  readonly face: number;
  visible: boolean;
}

/** What turns +z to each face, in quarter turns about x and y. */
// biome-ignore format: by the number of the face
const FACINGS = [[0, -1], [0, 1], [1, 0], [-1, 0], [2, 0], [0, 0]] as const;

const placements = (distance: number, depth: number): Matrix4[] =>
  FACINGS.map(([x, y], face) =>
    new Matrix4().compose(
      new Vector3(...FACE_NORMALS[face]!).multiplyScalar((distance * SIZE) / 2),
      new Quaternion().setFromEuler(new Euler((x * Math.PI) / 2, (y * Math.PI) / 2, 0)),
      new Vector3(1, 1, depth),
    ),
  );

const [drawn, onFace, turned] = [new Matrix4(), new Matrix4(), new Matrix4()];
const [point, size] = [new Vector3(), new Vector3()];
const NO_TURN = new Matrix4();

export class PlacedInstances extends Group {
  protected readonly isLowDetail: boolean;
  protected readonly hasInner: boolean;
  protected readonly frameGeometry;
  protected readonly slots: StickerSlot[] = [];
  /** At instance × 6 + face; -1 where a piece has no sticker. */
  protected readonly cubeletFaceSlot: Int32Array;
  protected readonly stickerMaterial;
  protected readonly hintMaterial = new MeshBasicMaterial({ side: BackSide });
  protected readonly backMaterial = new MeshBasicMaterial({ side: BackSide, transparent: true, depthWrite: false });
  protected readonly frames: MeshPair;
  protected readonly inners: MeshPair;
  protected readonly stickers: MeshPair;
  /** The stickers of the far faces, floating outside the cube. */
  protected readonly hints: MeshPair;
  /** The stickers as seen from inside. */
  protected readonly backStickers: MeshPair;
  protected readonly pairs: readonly MeshPair[];
  /** Hints cost nothing until they are first shown. */
  protected hintNeedsPopulate = true;
  private stickerLocalMats: Matrix4[] = [];
  private hintLocalMats: Matrix4[] = [];
  private isThick = true;
  private mirror: ReturnType<typeof mirrorLayout> | undefined;
  private readonly turningPoint = new Vector3();
  /** The pieces of each turning layer, and how far it has turned. */
  private readonly activeSlices = new Map<SliceGroup, { cubelets: Cubelet[]; turn: Matrix4 }>();
  private singleSliceGroup: SliceGroup | undefined;

  constructor(protected readonly cube: Cube) {
    super();
    const pieceCount = cube.initials.size;
    this.isLowDetail = cube.order >= superOrderThreshold;
    this.hasInner = !cube.isSphere && !this.isLowDetail;
    this.cubeletFaceSlot = new Int32Array(6 * pieceCount).fill(-1);
    for (const cubelet of cube.initials.values()) {
      for (const [face, color] of cubelet.colors.entries()) {
        if (color)
          this.cubeletFaceSlot[6 * cubelet.instance + face] = this.slots.push({ cubelet, face, visible: true }) - 1;
      }
    }

    this.frameGeometry = cube.isSphere ? _SPHERE : this.isLowDetail ? _FRAME_LOW : _FRAME;
    this.stickerMaterial = this.isLowDetail ? new MeshBasicMaterial() : new MeshLambertMaterial();
    const slotCount = this.slots.length;
    this.frames = new MeshPair(this.frameGeometry, CORE, pieceCount, 'body');
    this.inners = new MeshPair(_INNER, CORE, pieceCount, 'core').following(this.frames).set({ visible: this.hasInner });
    this.stickers = new MeshPair(_STICKER, this.stickerMaterial, slotCount, 'sticker')
      .withColors()
      .set({ visible: !cube.isSphere });
    this.hints = new MeshPair(_HINT, this.hintMaterial, slotCount, 'sticker').withColors().set({ visible: false });
    this.backStickers = new MeshPair(_HINT, this.backMaterial, slotCount, 'sticker')
      .following(this.stickers)
      .set({ visible: false });
    this.pairs = [this.frames, this.inners, this.stickers, this.hints, this.backStickers];
    for (const pair of this.pairs) {
      pair.moving.matrixAutoUpdate = false;
      this.add(...pair.both);
    }
    this.layStickers();
  }

  get thickness(): boolean {
    return this.isThick;
  }

  set thickness(isOn: boolean) {
    if (isOn === this.isThick) return;
    this.isThick = isOn;
    this.layStickers();
  }

  enableMirror(): void {
    this.mirror = mirrorLayout(this.cube.order);
    this.turningPoint.fromArray(this.mirror.pivot());
    this.rebuildAll();
  }

  beginSlice(group: SliceGroup): void {
    this.endSlice(group);
    this.bakeSingleSliceQuaternion();
    const cubelets = group.indices.flatMap((cell) => this.cube.cubelets.get(cell) ?? []);
    this.activeSlices.set(group, { cubelets, turn: new Matrix4() });
    if (this.activeSlices.size === 1) this.singleSliceGroup = group;
    this.place(cubelets, NO_TURN);
    this.turnMovingMeshes(NO_TURN);
  }

  setSliceAngle(group: SliceGroup, angle: number): void {
    const slice = this.activeSlices.get(group);
    if (!slice) return;
    const turn = slice.turn.makeRotationAxis(SliceGroup.AXIS_VECTOR[group.axis], angle);
    turn.setPosition(point.copy(this.turningPoint).applyMatrix4(turn).negate().add(this.turningPoint));
    if (group === this.singleSliceGroup) this.turnMovingMeshes(turn);
    else this.place(slice.cubelets, turn);
  }

  /** By now the layer has turned its pieces. */
  endSlice(group: SliceGroup): void {
    const slice = this.activeSlices.get(group);
    if (!slice) return;
    this.activeSlices.delete(group);
    this.singleSliceGroup = undefined;
    this.place(slice.cubelets);
    this.turnMovingMeshes(NO_TURN);
  }

  rebuildAll(): void {
    this.activeSlices.clear();
    this.singleSliceGroup = undefined;
    this.placeAll();
    this.turnMovingMeshes(NO_TURN);
  }

  /** As it is drawn now, also in the middle of a turn. */
  getCubeletRenderMatrix(initial: number, out: Matrix4): Matrix4 | undefined {
    const cubelet = this.cube.initials.get(initial);
    if (!cubelet) return undefined;
    out.copy(this.restingMatrix(cubelet));
    for (const { cubelets, turn } of this.activeSlices.values()) if (cubelets.includes(cubelet)) out.premultiply(turn);
    return out;
  }

  /** Writes these pieces anew, each where it is now, at rest or turning. */
  protected placeAll(cubelets: Iterable<Cubelet> = this.cube.initials.values()): void {
    this.place(cubelets);
    for (const [group, slice] of this.activeSlices) {
      this.place(slice.cubelets, group === this.singleSliceGroup ? NO_TURN : slice.turn);
    }
  }

  private layStickers(): void {
    const depth = this.isThick ? 32 : 1;
    this.stickerLocalMats = placements(1, depth);
    this.hintLocalMats = placements(this.cube.order + 1, depth);
    this.placeAll();
  }

  /** A second layer needs the twin meshes too: the first one's angle goes into its own pieces. */
  private bakeSingleSliceQuaternion(): void {
    const slice = this.singleSliceGroup && this.activeSlices.get(this.singleSliceGroup);
    if (slice) this.place(slice.cubelets, slice.turn);
    this.singleSliceGroup = undefined;
  }

  private turnMovingMeshes(turn: Matrix4): void {
    for (const { moving, count } of this.pairs) {
      moving.count = this.activeSlices.size > 0 ? count : 0;
      moving.matrix.copy(turn);
      moving.matrixWorldNeedsUpdate = true;
    }
    this.cube.dirty = true;
  }

  private restingMatrix({ matrix, initial, quaternion }: Cubelet): Matrix4 {
    if (!this.mirror) return matrix;
    point
      .fromArray(this.mirror.center(initial))
      .sub(this.turningPoint)
      .applyQuaternion(quaternion)
      .add(this.turningPoint);
    return drawn.compose(point, quaternion, size.fromArray(this.mirror.scale(initial)));
  }

  /** With a turn, into the meshes that move. */
  private place(cubelets: Iterable<Cubelet>, turn?: Matrix4): void {
    const isMoving = turn !== undefined;
    for (const cubelet of cubelets) {
      const resting = this.restingMatrix(cubelet);
      const matrix = turn ? turned.multiplyMatrices(turn, resting) : resting;
      this.frames.place(cubelet.instance, matrix, isMoving);
      for (let face = 0; face < 6; face++) {
        const slot = this.cubeletFaceSlot[6 * cubelet.instance + face]!;
        if (slot < 0) continue;
        const shown = this.slots[slot]!.visible ? onFace : undefined;
        this.stickers.place(slot, shown?.multiplyMatrices(matrix, this.stickerLocalMats[face]!), isMoving);
        if (this.hintNeedsPopulate) continue;
        this.hints.place(slot, shown?.multiplyMatrices(matrix, this.hintLocalMats[face]!), isMoving);
      }
    }
    this.frames.uploadMatrices();
    this.stickers.uploadMatrices();
    this.hints.uploadMatrices();
    this.cube.dirty = true;
  }
}
