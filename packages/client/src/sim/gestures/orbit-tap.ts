/** A drag turns the view, unless the caller takes it over; a press that stays in place is a tap. */
import type { SimWorld } from '../world/sim-world.ts';
import { followPointer } from './follow-pointer.ts';
import {
  ORBIT_RADIANS_PER_PIXEL,
  type OrbitQuanta,
  orbitView,
  orbitViewFree,
  orbitViewQuantized,
} from './view-rotation.ts';

export interface OrbitTapOptions {
  world: SimWorld;
  canvas: HTMLElement;
  /** Radians a pixel. */
  k?: number;
  /** How many pixels make a press a drag. */
  threshold?: number;
  autoRotate?: OrbitQuanta;
  /** Comes before `autoRotate`. */
  freeOrbit?: boolean;
  onTap?: (x: number, y: number, button: number) => void;
  /** True takes the drag over. */
  onDragBegin?: (x: number, y: number, dx: number, dy: number) => boolean;
  onDragMove?: (x: number, y: number) => void;
  onDragEnd?: () => void;
  preventContextMenu?: boolean;
}

export function attachOrbitTap(options: OrbitTapOptions): () => void {
  const { world, canvas, k = ORBIT_RADIANS_PER_PIXEL, threshold = 6, autoRotate, preventContextMenu = true } = options;
  let phase: 'pressed' | 'orbiting' | 'taken' = 'pressed';
  /** The press, until the view has turned. */
  let last = { x: 0, y: 0 };
  let button = 0;

  const unfollow = followPointer(canvas, {
    down(event, x, y) {
      [phase, last, button] = ['pressed', { x, y }, event.button];
      return true;
    },
    move(_event, x, y) {
      const [dx, dy] = [x - last.x, y - last.y];
      if (phase === 'pressed') {
        if (Math.hypot(dx, dy) < threshold) return;
        phase = options.onDragBegin?.(last.x, last.y, dx, dy) ? 'taken' : 'orbiting';
      }
      last = { x, y };
      if (phase === 'taken') options.onDragMove?.(x, y);
      else if (options.freeOrbit) orbitViewFree(world, dx, dy, k);
      else if (autoRotate) orbitViewQuantized(world, dx, dy, k, autoRotate);
      else orbitView(world, dx, dy, k);
    },
    up() {
      if (phase === 'taken') options.onDragEnd?.();
      if (phase === 'pressed') options.onTap?.(last.x, last.y, button);
    },
  });
  const refuse = (event: Event) => event.preventDefault();
  if (preventContextMenu) canvas.addEventListener('contextmenu', refuse);
  return () => {
    unfollow();
    canvas.removeEventListener('contextmenu', refuse);
  };
}
