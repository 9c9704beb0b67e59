/*
 * Pins down how a cube on show follows a growing or restarted list of moves, which turns count as
 * a slice, and how sensor readings become an attitude. The planner is tried without a viewer, and
 * the attitude with made-up readings 40 ms apart.
 */
import { expect, test } from 'vitest';
import { IDENTITY_QUAT, quatAngle, rotationTokenQuat } from '../../puzzles/cube/quaternions.ts';
import { CubeAttitude } from './cube-attitude.ts';
import { formsSlicePair, planRealtimeUpdate } from './move-plans.ts';

test.each([
  ['', 'R U', '', 0, 'setup R U'],
  ['R U', 'R U F', '', 0, 'push F'],
  ['R U', 'R F', '', 0, 'setup R F'],
  ['R', 'R2', '', 0, 'setup R2'],
  ['R', "R F M'", 'x', 0, "push U M'"],
  ['R', "R E S' y2", 'x', 0, "catch-up S E z2' R E S' y2 x"],
  ['R', 'R r', 'x', 0, 'setup R r x'],
  ['R', '', '', 0, "push R'"],
  ['', 'R', '', 0, 'push R'],
  ['R', 'R U F', '', 1, 'catch-up U F R U F'],
])('from %j to %j, posed %j, %i behind: %s', (from, to, pose, backlog, plan) => {
  // The values join in the order mode, `exp`, `fallbackExp`. The last row thus reads as catch-up,
  // "U F", "R U F": two new moves and a backlog of one exceed the limit of two.
  const planned = planRealtimeUpdate({ turns: from, pose }, { turns: to, pose }, true, backlog, true);
  expect(Object.values(planned).join(' ')).toBe(plan);
});

test('only a new pair of opposite turns is a slice', () => {
  const cases = [
    ['R', "R L'"],
    ['R', 'R L'],
    ["R L'", "R L' U"],
    ['U', "R L'"],
  ] as const;
  expect(cases.map(([from, to]) => formsSlicePair(from, to))).toEqual([true, false, false, false]);
});

test('a calibrated sensor reads as at rest, is followed smoothly, and asks for nothing while still', () => {
  const attitude = new CubeAttitude(undefined);
  const read = (token: string) => attitude.next(rotationTokenQuat(token)!, 40, {}, '');
  attitude.calibrate(undefined);
  expect(quatAngle(read('y')!, IDENTITY_QUAT)).toBeCloseTo(0);
  expect(read('y')).toBeUndefined();
  // The target jumps by a quarter turn, and after 40 ms the cube has covered 1 - 1/e of it, about
  // 0.632.
  expect(quatAngle(read('y2')!, IDENTITY_QUAT) / (Math.PI / 2)).toBeCloseTo(0.632);
});
