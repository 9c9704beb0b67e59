/*
 * Checks the rotations shown for a solve against the orientations its sensor recorded, first on
 * sample solves for each cross face, then on small hand-made tracks. Those cover a slice that only
 * a second look can find, and the model whose `y` is turned round.
 */
import { expect, test } from 'vitest';
import { inverseRotationQuat, quatAngle } from '../../puzzles/cube/quaternions.ts';
import { FACE_ORDER } from '../../puzzles/cube/solve-stages.ts';
import { logOf, sampleScramble, sampleSolve } from '../recon-fixtures.ts';
import { decodeGyroTrack } from '../recording/gyro-track.ts';
import { displayRotationEvents, orientationAtTime } from './display-rotations.ts';

test.each(FACE_ORDER)('the rotations shown of a solve on %s leave the cube as its sensor saw it', (crossFace) => {
  const { solve, grip, steps } = sampleSolve(sampleScramble(8), { crossFace, gyro: true });
  const samples = decodeGyroTrack(solve.gyro);
  const track = displayRotationEvents(samples, { moves: solve.moves })!;
  expect(track.events.length).toBeGreaterThan(0);
  for (const { endIdx } of steps) {
    // The wait after the step's last move lets the cube come to rest; the last reading up to then
    // must agree within 0.05 rad, about 3°.
    const restMs = solve.moves[endIdx]!.ts + 300;
    const seen = samples.findLast(({ tMs }) => tMs <= restMs)!.q;
    expect(quatAngle(orientationAtTime(track, grip, restMs), seen)).toBeLessThan(0.05);
  }
});

const aboutX = ([tMs, degrees]: readonly [number, number]) => {
  const half = (degrees * Math.PI) / 360;
  return { tMs, q: { w: Math.cos(half), x: Math.sin(half), y: 0, z: 0 } };
};

test.each([
  ["R L' U R' L", ['x', "x'"]],
  ["R L' U F D", []],
])('in %s, a slice that the drift hid gives %j', (text, tokens) => {
  // From the start it is -30° to 30°, and never near a quarter; from just before the slice it is 60° there and back.
  const samples = (
    [
      [0, 0],
      [900, -30],
      [1020, 30],
      [1620, -30],
      [2000, -30],
    ] as const
  ).map(aboutX);
  // The return is found at 1620 and must come with a turn of R or L within 250 ms. The first text
  // has them at 1600 and 1610, the second has F and D there, so its slice is dropped.
  const moves = logOf(text, [1000, 1010, 1300, 1600, 1610]);
  expect(displayRotationEvents(samples, { moves })!.events.map(({ token }) => token)).toEqual(tokens);
});

test('one model reports y the other way round', () => {
  const samples = ['', 'z'].map((rotation, index) => ({ tMs: index * 500, q: inverseRotationQuat(rotation) }));
  // Both brands get the same samples; only the `y` tokens of `gan-v4` are inverted after
  // detection.
  const tokens = ['gan-v3', 'gan-v4'].map((brand) => displayRotationEvents(samples, { brand })!.events[0]!.token);
  expect(tokens).toEqual(["y'", 'y']);
});
