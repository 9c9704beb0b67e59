/*
 * Drives a controller with made-up touches and checks what comes of them: recorded moves, taps,
 * orbits and the angles of the view. `handsOn` builds a fresh world of 400 by 400 and puts the
 * clock in the test's hands, since the speed of a drag decides whether it completes. The last test
 * calls the view functions directly.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Cube } from '../cube/cube.ts';
import { FACE } from '../define.ts';
import { sharedTweener } from '../motion/tweener.ts';
import type { PuzzleKind } from '../world/puzzle-kinds.ts';
import { SimWorld } from '../world/sim-world.ts';
import { SimController } from './sim-controller.ts';
import { FRONT_VIEW_ROTATION, orbitView, orbitViewQuantized } from './view-rotation.ts';

// Gives back `performance.now`, which `handsOn` replaces.
afterEach(() => vi.restoreAllMocks());

/** Seen from the front, the cube spans 93 to 307. */
function handsOn(kind: PuzzleKind, settings: Partial<SimController> = {}) {
  const world = Object.assign(new SimWorld(), { width: 400, height: 400 });
  world.setPuzzle(kind);
  world.setViewRotation(FRONT_VIEW_ROTATION);
  const controller = Object.assign(new SimController(world), settings);
  const clock = vi.spyOn(performance, 'now').mockReturnValue(0);
  function drag([x = 0, y = 0, dx = 0, dy = 0]: number[], { ms = 100, alt = false } = {}) {
    const keys = { shift: false, button: 0, alt };
    controller.touch({ type: 'mousedown', x, y, ...keys });
    controller.touch({ type: 'mousemove', x: x + dx, y: y + dy, ...keys });
    // Brings the layers half of the way by hand, without waiting for a frame.
    controller.update();
    clock.mockReturnValue(ms);
    // The release reads no position: the turn ends where the last move left it, not back at the
    // press.
    controller.touch({ type: 'mouseup', x, y, ...keys });
    sharedTweener.finish();
  }
  return { world, controller, drag, cube: world.layeredCube! };
}

// A piece is about 214 / 3 = 71 pixels, so 140 are 1.96 quarter turns and round to 2. The 16 of
// `M` are 0.35 radians in 0.1 s, fast enough to be completed; 24 in 5 s are 0.53 radians at 0.11 a
// second, and fall back.
test.each<[PuzzleKind, number[], object, Partial<SimController>, string]>([
  [3, [200, 120, 70, 3], {}, {}, "U'"],
  [3, [280, 200, 0, -140], {}, {}, 'R2'],
  [3, [200, 200, 0, 16], {}, {}, 'M'],
  [3, [200, 200, 0, 24], { ms: 5000 }, {}, ''],
  [3, [200, 120, 70, 0], {}, { lock: true }, ''],
  [5, [160, 200, 0, 70], { alt: true }, {}, 'Lw'],
  ['sphere', [130, 270, 70, 0], {}, {}, 'D'],
  [3, [20, 20, -64, 0], {}, { dragEmpty: 'turn' }, 'y'],
])('%s: the drag %j %j %j is %j', (kind, path, press, settings, move) => {
  const { drag, cube } = handsOn(kind, settings);
  drag(path, press);
  const expected = new Cube(cube.order);
  expected.twister.setup(move);
  expect([cube.history.exp.trim(), cube.serialize(), cube.busy]).toEqual([move, expected.serialize(), false]);
});

// A drag begins at 400 / 128 = 3.125 pixels, so 3 still count as in place.
test('a press in place taps; with turns locked it does not, and every drag orbits', () => {
  const [onOrbit, onTap] = [vi.fn(), vi.fn()];
  const { drag, controller, cube } = handsOn(3, { onOrbit });
  controller.taps.push(onTap);
  drag([280, 120, 3, 0]);
  controller.turnsLocked = true;
  drag([280, 120]);
  drag([280, 120, 70, 5]);
  expect(onTap.mock.calls).toEqual([[26, FACE.F, { shift: false, button: 0, alt: false }]]);
  expect([onOrbit.mock.calls, cube.complete]).toEqual([[[70, 5]], true]);
});

// Without `holdPartial`, 30 pixels this quickly would be completed to a quarter turn.
test('a layer left at an angle is put back when the puzzle changes, which keeps its state', () => {
  const { drag, world, controller, cube } = handsOn(3, { holdPartial: true });
  world.controller = controller;
  cube.twister.setup('R');
  drag([200, 120, 30, 0]);
  expect(cube.busy).toBe(true);
  world.setPuzzle('mirror');
  world.setPuzzle(3);
  expect([world.cube === cube, cube.busy, cube.history.init]).toEqual([true, false, 'R']);
});

// 200 pixels are 2 radians: one quantum of 1.57 and a rest of 0.43. 400 are 4 radians, cut to
// 1.57.
test('the view stops at the poles, and hands over whole quanta', () => {
  const { world } = handsOn(3);
  const commit = vi.fn();
  orbitViewQuantized(world, 200, 0, 0.01, { y: { quantum: Math.PI / 2, commit } });
  orbitView(world, 0, 400, 0.01);
  expect([world.scene.rotation.x, world.scene.rotation.y, commit.mock.calls]).toEqual([
    Math.PI / 2,
    2 - Math.PI / 2,
    [[true]],
  ]);
});
