import { Group, Vector3 } from 'three';
import { sharedTweener, type Tween, turnFrames, turnTiming } from '../motion/tweener.ts';
import { axisQuarterQuats } from '../setup/cube-orientations.ts';
import type { Cube } from './cube.ts';
import { AXES, type Axis } from './cube-grid.ts';
import type { Cubelet } from './cubelet.ts';
import { LayerPanel } from './layer-panel.ts';

export const QUARTER_TURN = Math.PI / 2;
const toQuarters = (angle: number): number => Math.round(angle / QUARTER_TURN) * QUARTER_TURN;
const isAt = (angle: number, target: number): boolean => Math.abs(angle - target) < 1e-6;

/** The moves that turn an axis the positive way: of its low side, its middle and its high side. */
const MOVES = { x: ['L', "M'", 'R'], y: ['D', "E'", 'U'], z: ['B', 'S', 'F'] } as const;

function layerName(axis: Axis, layer: number, order: number): string {
  const [low, middle, high] = MOVES[axis];
  const depth = Math.min(layer + 1, order - layer);
  if (2 * layer === order - 1) return middle;
  return `${depth > 1 ? depth : ''}${2 * layer < order ? `${low}'` : high}`;
}

/** One layer of a cube: at rest, held (by a finger), or held and on its way to a whole number of quarter turns. */
export class SliceGroup extends Group {
  /** A positive angle turns as R, U and F do. */
  static readonly AXIS_VECTOR: Readonly<Record<Axis, Vector3>> = {
    x: new Vector3(-1, 0, 0),
    y: new Vector3(0, -1, 0),
    z: new Vector3(0, 0, -1),
  };

  /** The block from the nearer face to this layer, and the move that turns it the positive way. */
  static wideFromClick(axis: Axis, layer: number, order: number): { sign: string; layers: number[] } {
    const isLow = layer <= order - 1 - layer;
    const depth = isLow ? layer + 1 : order - layer;
    const layers = Array.from({ length: depth }, (_, step) => (isLow ? step : layer + step));
    const block = `${depth > 2 ? depth : ''}${MOVES[axis][isLow ? 0 : 2]}${depth > 1 ? 'w' : ''}${isLow ? "'" : ''}`;
    return { sign: depth === order ? axis : block, layers };
  }

  /** Its cells, which never change; their occupants do. */
  readonly indices: number[] = [];
  readonly axisIdx: number;
  holding = false;
  private cubelets: Cubelet[] = [];
  private tween: Tween | undefined;
  private readonly panel: LayerPanel | undefined;
  #angle = 0;

  constructor(
    private readonly cube: Cube,
    readonly axis: Axis,
    readonly layer: number,
  ) {
    super();
    this.axisIdx = AXES.indexOf(axis);
    this.name = layerName(axis, layer, cube.order);
    this.matrixAutoUpdate = false;
    if (layer > 0 && layer < cube.order - 1 && !cube.isMirror && !cube.isSphere) {
      this.panel = new LayerPanel(cube, this.axisIdx, layer);
      this.add(this.panel);
    }
  }

  get angle(): number {
    return this.#angle;
  }

  set angle(angle: number) {
    if (!Number.isFinite(angle)) return;
    this.#angle = angle;
    this.quaternion.setFromAxisAngle(SliceGroup.AXIS_VECTOR[this.axis], angle);
    this.updateMatrix();
    this.cube.instancedRenderer.setSliceAngle(this, angle);
    this.cube.dirty = true;
  }

  /** Refused while another axis turns. */
  hold(): boolean {
    if (!this.cube.lock(this.axis, this.layer)) return false;
    this.holding = true;
    this.cubelets = this.indices.flatMap((cell) => this.cube.cubelets.get(cell) ?? []);
    this.cube.instancedRenderer.beginSlice(this);
    this.panel?.show();
    return true;
  }

  /** Leaves the pieces where the angle has brought them. */
  drop(): void {
    this.holding = false;
    this.tween = undefined;
    for (const cubelet of this.cubelets.splice(0)) {
      this.rotate(cubelet);
      this.cube.cubelets.set(cubelet.index, cubelet);
    }
    this.cube.instancedRenderer.endSlice(this);
    this.angle = 0;
    if (this.panel) this.panel.visible = false;
    this.cube.unlock(this.axis, this.layer);
    this.cube.callback();
  }

  /** A layer that is already on its way goes on to the sum of both turns. */
  twist(angle: number, instant: boolean, hasFixedDuration = false, frames = turnTiming.frames): boolean {
    if (!Number.isFinite(angle)) {
      this.cancel();
      this.letGo();
      return false;
    }
    if (!this.holding) {
      if (!this.hold()) return false;
      this.angle = 0;
    }
    const target = toQuarters(angle + this.cancel());
    const moveTo = (value: number): boolean => {
      this.angle = value;
      if (isAt(value, target)) this.drop();
      return isAt(value, target);
    };
    if (!moveTo(instant ? target : this.angle)) {
      const duration = hasFixedDuration ? frames : turnFrames(Math.abs(target - this.angle) / QUARTER_TURN);
      this.tween = sharedTweener.tween(this.angle, target, duration, moveTo);
    }
    return true;
  }

  /** Stops where it is, and says where it was going. */
  cancel(): number {
    const { tween } = this;
    if (!tween) return 0;
    sharedTweener.cancel(tween);
    this.tween = undefined;
    return toQuarters(tween.end);
  }

  /** Jumps to where it was going, and says how far that was. */
  finish(): number {
    if (!this.tween) return 0;
    const rest = this.tween.end - this.angle;
    sharedTweener.finish(this.tween);
    return rest;
  }

  /** False when the layer had to be taken from a finger. */
  finishForRealtimeCatchUp(): boolean {
    this.finish();
    return !this.letGo();
  }

  /** Puts a layer that is held without a goal back as it was. */
  letGo(): boolean {
    if (!this.holding || this.tween) return false;
    this.angle = 0;
    this.drop();
    return true;
  }

  /** A finger takes the layer. A running turn counts as made, but the layer stays where it was seen. */
  drag(): boolean {
    let seenAt = 0;
    for (let pass = 0; pass < 8 && this.holding; pass++) {
      seenAt = -this.finish();
      if (this.letGo()) console.warn('[sim] group.drag: released a stranded hold (holding, no tween)');
    }
    if (this.tween || !this.hold()) return false;
    this.angle = seenAt;
    return true;
  }

  override dispose(): void {
    this.cancel();
    this.cubelets = [];
    this.panel?.disposeFan();
    this.removeFromParent();
  }

  private rotate(cubelet: Cubelet): void {
    const turn = axisQuarterQuats[this.axisIdx * 4 + (Math.round(this.angle / QUARTER_TURN) & 3)]!;
    cubelet.quaternion.premultiply(turn).normalize();
    cubelet.vector = cubelet.vector.applyQuaternion(turn);
    cubelet.updateMatrix();
  }
}
