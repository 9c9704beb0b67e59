import type { Quaternion } from '../../puzzles/cube/quaternions.ts';
import { type SensorBasisName, sensorBasisForBrand } from '../../puzzles/cube/sensor-basis.ts';
import type { Cube } from '../cube/cube.ts';
import { bridgePointerToController } from '../gestures/pointer-bridge.ts';
import {
  DEFAULT_VIEW_ROTATION,
  FRONT_VIEW_ROTATION,
  ORBIT_RADIANS_PER_PIXEL,
  orbitView,
  type ViewRotation,
} from '../gestures/view-rotation.ts';
import { mountSimWorld, type SimWorldHandle } from '../world/mount-sim-world.ts';
import { type CubeAttitude, isUsableQuat } from './cube-attitude.ts';
import { formsSlicePair, planMoveUpdate, planRealtimeUpdate, type ShownMoves, wordsOf } from './move-plans.ts';

export type CameraView = 'iso' | 'front' | 'smart';

/** What the viewer reads whenever it needs it. */
export interface CubeViewerSettings {
  /** Whole-cube rotations: how the cube is held against the sensor's reference. */
  gyroOrientation?: string | undefined;
  /** The last one given stays in use. */
  quat?: Quaternion | null | undefined;
  /** Read on every frame, and comes before `quat`. */
  quatRef?: { readonly current: Quaternion | null | undefined } | undefined;
  sensorBasis?: SensorBasisName | undefined;
  mirror?: boolean | undefined;
  animate?: boolean | undefined;
  /** The moves come live from a smart cube. */
  realtime?: boolean | undefined;
  /** Frames a move, unless `realtime`. */
  moveDurationTicks?: number | undefined;
  view?: CameraView | undefined;
  /** A drag turns the view; never a layer. */
  allowViewDrag?: boolean | undefined;
}

const REALTIME_BATCH_TICKS = 4.8;
const REALTIME_SINGLE_TICKS = 7.2;

/** A cube that follows the hand is seen from the front and above, as its holder sees it. */
export function cameraPreset(view: CameraView, hasOrientation: boolean): ViewRotation {
  if (view !== 'smart') return view === 'front' ? FRONT_VIEW_ROTATION : DEFAULT_VIEW_ROTATION;
  const aside = hasOrientation ? 0 : 4.8;
  return { x: Math.atan2(4.1, Math.hypot(aside, 7.2)), y: -Math.atan2(aside, 7.2), z: 0 };
}

/** One 3x3x3 on the page, kept in step with a list of moves and with a sensor. */
export class CubeViewer {
  private readonly handle: SimWorldHandle;
  private readonly cube: Cube;
  private readonly detach: (() => void) | undefined;
  private shown: ShownMoves | undefined;
  private hasOrientation: boolean;

  constructor(
    host: HTMLElement,
    private readonly settings: () => CubeViewerSettings,
    private readonly attitude: CubeAttitude,
  ) {
    const { allowViewDrag: interactive = false, view = 'iso' } = settings();
    attitude.forgetApplied();
    this.hasOrientation = isUsableQuat(this.reading);
    const sceneRot = cameraPreset(view, this.hasOrientation);
    this.handle = mountSimWorld({
      host,
      interactive,
      sceneRot,
      onFrame: (_world, elapsedMs) => this.followSensor(elapsedMs),
    });
    const { world } = this.handle;
    this.cube = world.layeredCube!;
    if (!world.controller) return;
    world.controller.turnsLocked = true;
    world.controller.onOrbit = (dx, dy) => orbitView(world, dx, dy, ORBIT_RADIANS_PER_PIXEL);
    this.detach = bridgePointerToController(host, world.controller);
  }

  showView(view: CameraView): void {
    this.handle.world.setViewRotation(cameraPreset(view, this.hasOrientation));
  }

  showMoves(next: ShownMoves): void {
    const { animate = false, realtime, moveDurationTicks } = this.settings();
    const { twister } = this.cube;
    const previous = this.shown ?? { turns: '', pose: '' };
    if (!realtime || !next.turns) this.attitude.calm();
    else if (this.shown && formsSlicePair(previous.turns, next.turns)) this.attitude.hurry();
    const plan = realtime
      ? planRealtimeUpdate(previous, next, animate, twister.backlog, this.shown !== undefined)
      : planMoveUpdate(previous, next, animate);
    this.shown = next;

    const liveTicks =
      twister.backlog > 0 || wordsOf(plan.exp).length > 1 ? REALTIME_BATCH_TICKS : REALTIME_SINGLE_TICKS;
    if (plan.mode === 'catch-up') twister.catchUpRealtime(plan.exp, plan.fallbackExp, REALTIME_BATCH_TICKS);
    else if (plan.mode === 'push') twister.push(plan.exp, false, 1, realtime ? liveTicks : moveDurationTicks);
    else twister.setup(plan.exp);
  }

  /** The masks are fetched when one is first wanted. */
  async showStickering(name: string, orientation: string, signal: AbortSignal): Promise<void> {
    const { order, instancedRenderer } = this.cube;
    if (!name || name === 'full') return instancedRenderer.setStickering(undefined);
    const [named, stages] = await Promise.all([import('../masks/stickerings.ts'), import('../masks/stage-masks.ts')]);
    if (signal.aborted) return;
    instancedRenderer.setStickering(
      named.stickeringMaskFn(order, name, orientation) ?? stages.resolveStageMaskFn(order, name, orientation),
    );
  }

  dispose(): void {
    this.detach?.();
    this.handle.dispose();
  }

  private get reading(): Quaternion | null | undefined {
    const { quatRef, quat } = this.settings();
    return quatRef?.current ?? quat;
  }

  /** Presets and drags turn the scene; the sensor turns the cube inside it. */
  private followSensor(elapsedMs: number): boolean {
    const { reading } = this;
    if (!isUsableQuat(reading)) return false;
    const { view, sensorBasis: basis = sensorBasisForBrand(), mirror = false, gyroOrientation = '' } = this.settings();
    const isFirst = !this.hasOrientation;
    this.hasOrientation = true;
    if (isFirst && view === 'smart') this.showView(view);
    const turned = this.attitude.next(reading, elapsedMs, { basis, mirror }, gyroOrientation);
    if (!turned) return false;
    this.cube.quaternion.set(turned.x, turned.y, turned.z, turned.w);
    this.cube.updateMatrix();
    return true;
  }
}
