/*
 * Rotations put before a scramble, or hidden inside wide and slice moves, are checked here against
 * the functions that rewrite, draw, apply and undo them. Small tables give the expected move text,
 * while a simulated 3x3x3 compares sticker strings where the same cube may be held in several
 * ways. The table of 24 orientations serves both as data under test and as the list of permitted
 * ways to hold the result.
 */
import { expect, test } from 'vitest';
import { faceMapAfterRotations } from '../puzzles/cube/face-map.ts';
import { faceletCubeFromScramble, toFaceletString } from '../puzzles/cube/facelet-cube.ts';
import { rotateFacelets } from '../puzzles/cube/rotate-facelets.ts';
import { rewriteRotationFree } from '../puzzles/notation/rotation-free.ts';
import { normalizePreScrambleSettings, valueForEventKind } from './color-neutral.ts';
import { COLOR_NEUTRAL_ORIENTATIONS } from './cube-orientations.ts';
import {
  applyTrainingPreRotation,
  randomColorNeutralTrainingScramble,
  scrambleForReuse,
} from './training-rotations.ts';

const stickersAfter = (moves: string) => toFaceletString(faceletCubeFromScramble(3, moves));

// The expected text names faces as they were before a rotation: after y the face on the right is
// the old B, so 'y R' becomes 'B'. An empty string means that no turn is left, while undefined
// means that the text can't be rewritten; toBe keeps the two apart.
test.each([
  ['y R', 'B'],
  ["M' U", "R' L F"],
  ['s U', "B F' L"],
  ['E2 R', 'U2 D2 L'],
  ['2Rw U', 'L F'],
  ["d' F", "U' R"],
  ["R3 R2' R4 (U F)2 // note", "R' R2 U F U F"],
  ['x y z', ''],
  ...['3Rw', '2R', 'Mw', 'xw', 'rw', 'R ?'].map((text) => [text, undefined]),
] as [string, string | undefined][])('%s without rotations is %s', (text, expected) => {
  expect(rewriteRotationFree(text)).toBe(expected);
});

// The tested move stands in the middle, because a rotation inside it shows only in how the turns
// after it are renamed.
test('every kind of move, rewritten, gives the same cube held another way', () => {
  for (const family of 'x y z M E S Uw Dw Fw Bw Rw Lw u d f b r l'.split(' ')) {
    for (const suffix of ['', '2', "'"]) {
      const text = `F ${family}${suffix} R U2 B'`;
      const plain = stickersAfter(rewriteRotationFree(text)!);
      // The rewritten text loses the final rotation, so its stickers are turned in all 24 ways and
      // one of them has to match.
      const held = COLOR_NEUTRAL_ORIENTATIONS.map(({ value }) => rotateFacelets(plain, value));
      expect(held, text).toContain(stickersAfter(text));
    }
  }
});

test('each orientation brings up the faces that its label names', () => {
  for (const { value, faces } of COLOR_NEUTRAL_ORIENTATIONS) {
    // The faces are written top first, then front: 'z2 y' must give D and L, joined as 'DL'.
    const { U, F } = faceMapAfterRotations(`${value} word`);
    expect(U + F).toBe(faces);
  }
  // A cube of one colour, 6 faces of 9 stickers, must look the same after a turn, so a lost or
  // foreign sticker would show.
  expect(rotateFacelets('U'.repeat(54), 'x')).toBe('U'.repeat(54));
});

// The fixed draw picks the orientation. For 'six', 0.5 of 24 leads to entry 12, 'z', which brings
// D to the left and leaves F in front: r turns the left face and carries the front up, hence 'D
// F'. Level 'none' keeps the text as it is, wide move included.
test.each([
  ['none', 0.5, 'r U'],
  ['single', 0.99, 'B L'],
  ['dual', 0.5, 'R F'],
  ['six', 0.5, 'D F'],
  ['six', 1, 'L F'],
] as const)('a case of level %s, drawn at %d', (level, draw, expected) => {
  expect(randomColorNeutralTrainingScramble('r U', level, () => draw)).toBe(expected);
});

test('a case that is not for the 3x3x3 is refused', () => {
  expect(() => randomColorNeutralTrainingScramble('3Rw', 'six')).toThrow('Invalid color-neutral training scramble');
});

// A missing or unusable rotation falls back to z2, but an empty one is valid and means no
// rotation. A scramble that can't be rewritten, such as '3Rw', comes back unchanged.
test.each([
  ['oll', 'R U', undefined, 'L D'],
  ['oll', 'R U', 'R', 'L D'],
  ['oll', 'R U', '', 'R U'],
  ['oll', '3Rw', 'z2', '3Rw'],
  ['333', 'r U', 'z2', 'r U'],
  ['eg1', 'R U', 'z2', 'R U'],
] as const)('%s: %s after the training rotation %s', (event, scramble, rotation, expected) => {
  expect(applyTrainingPreRotation(event, scramble, rotation)).toBe(expected);
});

// The rotation is taken back only in the first row, where a device is present and both events are
// 'oll'. As z2 undoes itself, 'L D' becomes 'R U'.
test.each([
  ['oll', 'oll', { device: {} }, 'R U'],
  ['oll', '333', { device: {} }, 'L D'],
  ['oll', 'oll', {}, 'L D'],
  ['333', 'oll', { device: {} }, 'L D'],
] as const)("%s's scramble used again for %s, with %o", (event, next, device, expected) => {
  expect(scrambleForReuse({ event, scramble: 'L D', ...device }, next, 'z2')).toBe(expected);
});

test('only cubes take a rotation, and only a sound one', () => {
  expect(['333', 'eg1', 'pyra'].map((event) => valueForEventKind(event, 'x', 'y'))).toEqual(['x', 'y', '']);
  // Outer spaces are trimmed. "x2'" is refused because a letter takes either 2 or a prime, not
  // both, so the training default z2 replaces it.
  expect(normalizePreScrambleSettings({ preScr: ' x2 y ', preScrT: "x2'" })).toEqual({ preScr: 'x2 y', preScrT: 'z2' });
});
