/** Turning the view round a puzzle: x tilts it towards the viewer, y turns it about the upright. In radians. */
import type { PuzzleKind } from '../world/puzzle-kinds.ts';
import type { SimWorld } from '../world/sim-world.ts';

export type ViewRotation = Readonly<Record<'x' | 'y' | 'z', number>>;

/** Shows U, F and R. */
export const DEFAULT_VIEW_ROTATION: ViewRotation = Object.freeze({
  x: Math.PI / 6,
  y: -Math.PI / 4 + Math.PI / 16,
  z: 0,
});
export const FRONT_VIEW_ROTATION: ViewRotation = Object.freeze({ x: 0, y: 0, z: 0 });
export const ORBIT_RADIANS_PER_PIXEL = 0.01;

export const defaultViewRotation = (kind: PuzzleKind): ViewRotation =>
  kind === 'megaminx' || kind === 'kilominx' || kind === 'masterbrilic'
    ? { ...DEFAULT_VIEW_ROTATION, y: 0 }
    : DEFAULT_VIEW_ROTATION;

interface Quantum {
  readonly quantum: number;
  commit(isPositive: boolean): void;
}
export type OrbitQuanta = Readonly<Partial<Record<'x' | 'y', Quantum>>>;

const upright = (pitch: number): number => Math.max(-Math.PI / 2, Math.min(Math.PI / 2, pitch));

/** A sideways drag keeps its direction on the screen when the puzzle is upside down. */
function dragged({ scene: { rotation } }: SimWorld, dx: number, dy: number, k: number): ViewRotation {
  return { x: rotation.x + dy * k, y: rotation.y + dx * k * (Math.cos(rotation.x) < 0 ? -1 : 1), z: rotation.z };
}

/** Never past looking straight down or up. `k` is in radians a pixel. */
export function orbitView(world: SimWorld, dx: number, dy: number, k: number): void {
  const { x, y, z } = world.scene.rotation;
  world.setViewRotation({ x: upright(x + dy * k), y: y + dx * k, z });
}

export function orbitViewFree(world: SimWorld, dx: number, dy: number, k: number): void {
  world.setViewRotation(dragged(world, dx, dy, k));
}

function commitQuanta(angle: number, { quantum, commit }: Quantum): number {
  let rest = angle;
  for (let count = 0; count < 8 && Math.abs(rest) > quantum; count++) {
    commit(rest > 0);
    rest -= Math.sign(rest) * quantum;
  }
  return rest;
}

/** The view stays within one quantum of zero; each whole one that it passes is handed to the caller. */
export function orbitViewQuantized(world: SimWorld, dx: number, dy: number, k: number, quanta: OrbitQuanta): void {
  const { x, y, z } = dragged(world, dx, dy, k);
  world.setViewRotation({
    y: quanta.y ? commitQuanta(y, quanta.y) : y,
    x: quanta.x ? commitQuanta(x, quanta.x) : upright(x),
    z,
  });
}
