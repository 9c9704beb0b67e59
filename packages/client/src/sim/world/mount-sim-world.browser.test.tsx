/*
 * Runs mounted worlds in a real browser and checks when frames are asked for, whether graphics
 * contexts are given back, and which colour is in the middle of the canvas. One test also holds a
 * setup made in a worker against a direct one. Colours are polled, because React renders and
 * animated moves land later than the call that starts them. The page and the spies are cleared
 * after each test, so a refused context or a counted frame does not leak into the next.
 */
import { createRoot } from 'react-dom/client';
import { afterEach, expect, test, vi } from 'vitest';
import { Cube } from '../cube/cube.ts';
import { SimCubeView } from '../view/sim-cube-view.tsx';
import { mountSimWorld } from './mount-sim-world.ts';

function newHost(): HTMLElement {
  const host = document.body.appendChild(document.createElement('div'));
  host.style.cssText = 'width: 60px; height: 60px';
  return host;
}
afterEach(() => {
  document.body.replaceChildren();
  vi.restoreAllMocks();
});

/**
 * Bound before a test spies on the window, so the waiting done here does not count among the
 * frames asked for.
 */
const nextFrame = window.requestAnimationFrame.bind(window);
async function frames(count: number): Promise<void> {
  for (let frame = 0; frame < count; frame++) await new Promise(nextFrame);
}

/** The channel that outshines the others in the middle of the picture. */
function middleHue(canvas: HTMLCanvasElement | null): string {
  const context = new OffscreenCanvas(1, 1).getContext('2d')!;
  if (canvas) context.drawImage(canvas, canvas.width / 2, canvas.height / 2, 1, 1, 0, 0, 1, 1);
  const [red = 0, green = 0, blue = 0, alpha] = context.getImageData(0, 0, 1, 1).data;
  // A channel wins when it beats the other two together by more than 30, so at most one can. Red
  // 200, green 40 and blue 30 give 400 > 300; an even grey passes none.
  const hues = Object.entries({ red, green, blue }).filter(([, level]) => 2 * level > red + green + blue + 30);
  return alpha ? (hues[0]?.[0] ?? 'grey') : 'none';
}

test('at rest no frame is drawn or asked for; a turn and a theme wake it', async () => {
  const onRendered = vi.fn();
  const { world, dispose } = mountSimWorld({ host: newHost(), interactive: true, faceHints: true, onRendered });
  world.cube.twister.push('R');
  await expect.poll(() => world.layeredCube?.busy || world.dirty).toBe(false);
  await frames(3);
  onRendered.mockClear();
  const asked = vi.spyOn(window, 'requestAnimationFrame');
  await frames(10);
  expect([onRendered.mock.calls.length, asked.mock.calls.length]).toEqual([0, 0]);

  document.documentElement.dataset.palette = 'other';
  // The changed attribute marks the world dirty: one frame draws, the next finds nothing to do and
  // the loop stops.
  await frames(4);
  expect(onRendered).toHaveBeenCalledOnce();
  dispose();
});

test('fifty mounts leave no context behind, and never cost an older view its own', async () => {
  const older = mountSimWorld({ host: newHost() });
  const host = newHost();
  // Fifty is more than browsers keep alive at once. Were the contexts not given back, the browser
  // would drop the oldest, which here belongs to the view mounted first.
  const contexts = Array.from({ length: 50 }, () => {
    const { renderer, dispose } = mountSimWorld({ host });
    dispose();
    return renderer.getContext();
  });
  await frames(2);
  expect([contexts.filter((context) => !context.isContextLost()).length, host.children.length]).toEqual([0, 0]);
  expect(older.renderer.getContext().isContextLost()).toBe(false);
  older.dispose();
});

test('a setup in the worker gives the same cube, and never replaces a later one', async () => {
  const [cube, expected] = [new Cube(4), new Cube(4)];
  await cube.twister.setupAsync("Rw U 2F'");
  expected.twister.setup("Rw U 2F'");
  expect(cube.serialize()).toBe(expected.serialize());
  const late = cube.twister.setupAsync('R');
  // The second setup is made while the first is still pending. When the late result arrives it
  // must leave the solved cube alone.
  cube.twister.setup('');
  await late;
  expect(cube.complete).toBe(true);
});

test('the view offers to retry without a context, then follows moves, sensor and stickering', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const refusal = vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(null);
  const host = newHost();
  const root = createRoot(host);
  const hue = () => middleHue(host.querySelector('canvas'));
  root.render(<SimCubeView moves={['y']} view="front" />);
  await expect.poll(() => host.textContent).toBe('Could not load the 3D view.Retry');
  refusal.mockRestore();
  host.querySelector('button')?.click();
  await expect.poll(hue).toBe('red');

  root.render(<SimCubeView moves={['y', 'y']} view="front" animate moveDurationTicks={3} />);
  await expect.poll(hue).toBe('blue');
  // Half a turn about the upright axis, which brings the face opposite blue to the front.
  const halfTurn = { w: 0, x: 0, y: 1, z: 0 };
  root.render(<SimCubeView moves={['y', 'y']} view="front" quat={halfTurn} sensorBasis="identity" />);
  await expect.poll(hue).toBe('green');
  root.render(<SimCubeView moves={['y', 'y']} view="front" sensorBasis="identity" stickering="opposite-centers" />);
  await expect.poll(hue).toBe('grey');
  root.unmount();
});
