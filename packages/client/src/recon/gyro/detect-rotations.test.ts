/*
 * Feeds short made-up tracks to the rotation detector and to the grip reader, and compares the
 * tokens and times that come out. Tracks without a frame go through the pass that wants an
 * orientation held, while those marked `scramble` go through the one that takes each sample at its
 * word. `about` makes the quaternions, `track` reads them from text, and `told` puts the events
 * back into text.
 */
import { expect, test } from 'vitest';
import {
  IDENTITY_QUAT,
  inverseRotationQuat,
  type Quaternion,
  quatAngle,
  rotationTokenQuat,
} from '../../puzzles/cube/quaternions.ts';
import { faceMapForRotation } from '../../puzzles/cube/remap-moves.ts';
import { initialGripRotation, ORIENTATIONS_24 } from './cube-orientations.ts';
import { detectGyroRotations } from './detect-rotations.ts';
import { composeRotationsUntil } from './rotation-events.ts';

/**
 * The computed key comes last, so it replaces the zero of that axis. A quaternion holds half the
 * angle: 90 degrees give `half` = π/4, so `w` and the axis are both about 0.707.
 */
function about(axis: 'x' | 'y' | 'z', degrees: number): Quaternion {
  const half = (degrees * Math.PI) / 360;
  return { w: Math.cos(half), x: 0, y: 0, z: 0, [axis]: Math.sin(half) };
}

/** Times and degrees about y, after a start at 0. */
const track = (text: string) =>
  `0:0 ${text}`.split(' ').map((word) => {
    const [tMs, degrees] = word.split(':').map(Number);
    return { tMs: tMs!, q: about('y', degrees!) };
  });
const told = (events: ReturnType<typeof detectGyroRotations>) =>
  events.map(({ token, startMs, tMs }) => `${token} ${startMs}-${tMs}`).join(', ');

test.each([
  ['held', '100:45 200:80 400:95', 'y 100-200'],
  ['held, and back', '100:90 300:45 350:0', "y 100-100, y' 300-350"],
  ['passed through', '100:90 200:0', ''],
  ['reached at the very end', '100:-90', "y' 100-100"],
  ['a half turn, either way', '100:170 400:-10', 'y2 100-100, y2 400-400'],
  ['a half turn backwards', '100:-170', "y2' 100-100"],
  ['askew for long', '100:50 700:50', 'y 100-100'],
  ['askew for a moment', '100:50 500:50', ''],
])("a sensor's orientation %s", (_, text, events) => {
  // At 45° no orientation is within 35°, so the first row leaves at 100 and arrives at 200 with
  // 80°. The 50° rows are 40° short of the quarter, which only the fallback accepts, and only
  // after 500 ms: 600 pass, 400 do not.
  expect(told(detectGyroRotations(track(text)))).toBe(events);
});

test('a sensor that lies turned in its cube is read in the axes of the cube', () => {
  const samples = [IDENTITY_QUAT, about('z', 90)].map((q, place) => ({ tMs: place * 100, q }));
  expect(detectGyroRotations(samples, { brand: 'gan-v4' })[0]?.token).toBe('y');
  expect(detectGyroRotations(samples, { brand: 'qiyi' })[0]?.token).toBe('z');
});

test('a measured track needs no rest, and its events add up to any orientation', () => {
  const measured = (...quats: Quaternion[]) =>
    detectGyroRotations([IDENTITY_QUAT, ...quats].map((q, tMs) => ({ tMs, q, frame: 'scramble' as const })));
  // The 50° sample at 1 ms is 40° from `x`, beyond the 35° limit, so the turn is told at 2 ms.
  expect(told(measured(about('x', 50), rotationTokenQuat('x')!, IDENTITY_QUAT))).toBe("x 2-2, x' 3-3");
  expect(ORIENTATIONS_24).toHaveLength(24);
  for (const q of ORIENTATIONS_24) expect(quatAngle(composeRotationsUntil(measured(q), 1), q)).toBeLessThan(1e-6);
});

test('the first sample tells the grip as the hands would turn to it', () => {
  const grip = (q: Quaternion) => initialGripRotation([{ tMs: 0, q, frame: 'scramble' }]);
  for (const text of ['', 'x', "z'", 'y2']) expect(grip(inverseRotationQuat(text))).toBe(text);
  // Several texts lead to one grip and the shortest, earliest one is returned, so faces are
  // compared here and not words.
  expect(faceMapForRotation(grip(inverseRotationQuat("z2 y'"))!)).toEqual(faceMapForRotation("z2 y'"));
  expect(new Set(ORIENTATIONS_24.map(grip)).size).toBe(24);
  // About 59° round a cube's diagonal, nearly halfway to the 120° turn, so even the nearest
  // orientation is beyond the 45° limit.
  expect(grip({ w: 0.87, x: 0.285, y: 0.285, z: 0.285 })).toBeUndefined();
});
