/** Makes gestures of a stream of pointer events: orbiting the view, turning layers or the whole cube, tapping a sticker. */
import { MoveToken } from '../cube/move-notation.ts';
import { QUARTER_TURN, type SliceGroup } from '../cube/slice-group.ts';
import type { SimWorld } from '../world/sim-world.ts';
import { type CubePick, pickCubelet, type ViewPoint } from './cube-picking.ts';
import { beginCubeTurn, beginLayerTurn, type DraggedTurn } from './dragged-turn.ts';

export interface PressKeys {
  readonly shift: boolean;
  readonly button: number;
  readonly alt: boolean;
}

/** In layout pixels from the top left of the canvas. */
export type SimTouch = ViewPoint & PressKeys & { readonly type: string };

type Gesture =
  | { phase: 'deciding'; press: SimTouch; pressMs: number; pick: CubePick | undefined }
  | { phase: 'orbiting'; last: ViewPoint }
  | Turning;
type Turning = { phase: 'turning'; turn: DraggedTurn; pressMs: number; angle: number };

/** In radians a second: a drag that is faster completes its quarter turn, however short it was. */
const FLICK_SPEED = 0.2;

export class SimController {
  /** At 0.5, a drag of one piece of a 3x3x3 is a quarter turn. */
  sensitivity = 0.5;
  /** What a drag does that starts beside the puzzle. */
  dragEmpty: 'orbit' | 'view' | 'turn' = 'orbit';
  /** Every drag orbits, and nothing is tapped. */
  turnsLocked = false;
  /** Drags on the puzzle orbit too, and taps count even while turns are locked. */
  paintMode = false;
  /** A layer stays at the angle at which it was let go. */
  holdPartial = false;
  /** Layers don't follow the finger, and land at once. */
  instantTurns = false;
  onOrbit: ((dx: number, dy: number) => void) | undefined;
  /** The index is -1 beside the puzzle. */
  readonly taps: ((index: number, face: number, keys: PressKeys) => void)[] = [];
  readonly userTwist: ((move: MoveToken) => void)[] = [];
  private gesture: Gesture | undefined;
  private frozenGroup: SliceGroup | undefined;
  private isLocked = false;
  private isDisabled = false;
  private isStopped = false;
  private frameRequest: number | undefined;

  constructor(private readonly world: SimWorld) {}

  /** Every turn goes back to where it started. */
  get lock(): boolean {
    return this.isLocked;
  }

  set lock(isOn: boolean) {
    this.release();
    this.isLocked = isOn;
  }

  get disable(): boolean {
    return this.isDisabled;
  }

  set disable(isOn: boolean) {
    this.release();
    this.clearFrozen();
    this.isDisabled = isOn;
  }

  get isViewRotating(): boolean {
    const { gesture } = this;
    return gesture?.phase === 'orbiting' || (gesture?.phase === 'turning' && gesture.turn.isWholeCube);
  }

  /** False for an event that means nothing here. */
  touch(event: SimTouch): boolean {
    const { type, x, y } = event;
    if (['mouseup', 'mouseout', 'touchend', 'touchcancel'].includes(type)) this.release();
    else if (!Number.isFinite(x + y)) return false;
    else if (type === 'mousedown' || type === 'touchstart') this.press(event);
    else if (type === 'mousemove' || type === 'touchmove') this.move(event);
    else return false;
    return true;
  }

  clearFrozen(): void {
    this.frozenGroup?.letGo();
    this.frozenGroup = undefined;
  }

  /** For good: no later gesture asks for a frame. */
  stop(): void {
    this.isStopped = true;
    this.gesture = undefined;
    if (this.frameRequest !== undefined) cancelAnimationFrame(this.frameRequest);
  }

  /** Each frame, the layers come half of the way to the finger; frames are asked for only until they are there. */
  readonly update = (): void => {
    this.frameRequest = undefined;
    const { gesture } = this;
    if (gesture?.phase !== 'turning' || (this.instantTurns && !this.holdPartial)) return;
    const target = gesture.turn.contingle + gesture.angle;
    for (const group of gesture.turn.groups) {
      if (!group.holding || Math.abs(target - group.angle) < 1e-4) continue;
      group.angle = (group.angle + target) / 2;
      this.requestUpdate();
    }
  };

  private requestUpdate(): void {
    if (this.isStopped || typeof requestAnimationFrame !== 'function') return;
    this.frameRequest ??= requestAnimationFrame(this.update);
  }

  private press(press: SimTouch): void {
    if (this.isDisabled) return;
    this.release();
    this.gesture = { phase: 'deciding', press, pressMs: performance.now(), pick: pickCubelet(this.world, press) };
  }

  private move(point: ViewPoint): void {
    if (this.gesture?.phase === 'deciding') this.gesture = this.decide(this.gesture, point);
    const { gesture } = this;
    if (gesture?.phase === 'orbiting') {
      const [dx, dy] = [point.x - gesture.last.x, point.y - gesture.last.y];
      gesture.last = point;
      if (dx !== 0 || dy !== 0) this.onOrbit?.(dx, dy);
    } else if (gesture?.phase === 'turning') {
      const angle = (gesture.turn.travelTo(point) ?? Number.NaN) * Math.PI * this.sensitivity;
      if (Number.isFinite(angle)) gesture.angle = angle;
      this.requestUpdate();
    }
  }

  private decide(gesture: Gesture & { phase: 'deciding' }, point: ViewPoint): Gesture | undefined {
    const { press, pressMs, pick } = gesture;
    const { world } = this;
    if (Math.hypot(point.x - press.x, point.y - press.y) < Math.min(world.width, world.height) / 128) return gesture;
    const cube = world.layeredCube;
    const orbits = this.turnsLocked || (this.dragEmpty !== 'turn' && (this.paintMode || !pick));
    if (orbits || !cube) return { phase: 'orbiting', last: press };
    this.clearFrozen();
    const turn = pick ? beginLayerTurn(world, cube, pick, press, point) : beginCubeTurn(world, cube, press, point);
    return turn && { phase: 'turning', turn, pressMs, angle: 0 };
  }

  private release(): void {
    const { gesture } = this;
    this.gesture = undefined;
    if (gesture?.phase === 'turning') this.land(gesture);
    if (gesture?.phase !== 'deciding' || (this.turnsLocked && !this.paintMode)) return;
    const { shift, button, alt } = gesture.press;
    for (const listener of this.taps)
      listener(gesture.pick?.index ?? -1, gesture.pick?.face ?? -1, { shift, button, alt });
  }

  private land({ turn: { cube, groups, sign, contingle }, angle, pressMs }: Turning): void {
    const [only] = groups;
    if (this.holdPartial && !this.isLocked && groups.length === 1 && only?.holding) {
      only.angle = contingle + angle;
      this.frozenGroup = only;
      return;
    }
    const size = Math.abs(angle);
    const isFlick = size < QUARTER_TURN / 2 && (1000 * size) / (performance.now() - pressMs) > FLICK_SPEED;
    const end = this.isLocked ? 0 : contingle + (isFlick ? Math.sign(angle) * QUARTER_TURN : angle);
    const quarters = Math.round(end / QUARTER_TURN);
    const hasTurned = groups.filter((group) => group.twist(end, this.instantTurns)).length > 0;
    if (quarters === 0 || !hasTurned) return;
    const move = new MoveToken(sign, quarters < 0, Math.abs(quarters));
    cube.record(move);
    for (const listener of this.userTwist) listener(move);
  }
}
