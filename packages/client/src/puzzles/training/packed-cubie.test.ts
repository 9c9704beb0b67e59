/*
 * Holds the piece numbers against a second model of the cube, in which `stickersAfter` turns the
 * stickers themselves. Both must give the same text, and input that is no reachable cube must be
 * refused. The last tests cover the tracker, the order of the orientations and the stage checks.
 */
import { SOLVED_FACELETS } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { expect, test } from 'vitest';
import { faceletCubeFromScramble, toFaceletString } from '../cube/facelet-cube.ts';
import { CubieTracker } from './cubie-tracker.ts';
import { ORIENTATION_PERMUTATIONS } from './orientations.ts';
import {
  applyCubieAlg,
  completePackedCubieToFacelets,
  faceletsToPackedCubie,
  packedCubieToFacelets,
  scrambleToFacelets,
  solvedPackedCubie,
} from './packed-cubie.ts';
import { isStageSolved, matchesStageMask } from './stage-masks.ts';

const stickersAfter = (text: string) => toFaceletString(faceletCubeFromScramble(3, text));
const scramble = "R U2 F' D L2 B U' R2 F D' L B2";
const { ca, ea } = solvedPackedCubie;

test('pieces and stickers tell the same cube, also when the last corner and edge are left out', () => {
  const state = applyCubieAlg(solvedPackedCubie, scramble);
  expect(packedCubieToFacelets(state)).toBe(stickersAfter(scramble));
  expect(faceletsToPackedCubie(stickersAfter(scramble))).toEqual(state);
  // The twelfth edge is cut off and worked out anew, so the impossible 99 does no harm.
  expect(completePackedCubieToFacelets(state.ca.slice(0, 7), [...state.ea.slice(0, 11), 99])).toBe(
    stickersAfter(scramble),
  );
});

// `packedCubieToFacelets` paints without checking, so it can draw impossible cubes. Here 8 is
// corner 0 with twist 1, and edge number 1 is edge 0 flipped.
test.each([
  ['centres away from home', stickersAfter('y')],
  ['a twisted corner', packedCubieToFacelets({ ca: [8, ...ca.slice(1)], ea })],
  ['a flipped edge', packedCubieToFacelets({ ca, ea: [1, ...ea.slice(1)] })],
  ['two edges exchanged', packedCubieToFacelets({ ca, ea: [2, 0, ...ea.slice(2)] })],
  ['small letters', SOLVED_FACELETS.toLowerCase()],
  ['too few stickers', 'UUU'],
])('stickers with %s are no cube', (_, facelets) => {
  expect(faceletsToPackedCubie(facelets)).toBeUndefined();
});

// With corner 1 twice, exclusive or gives 6 for the last place, so 6 is doubled too. 24 would be
// twist 3 or edge 12, both past the limit of 23.
test.each([
  ['two corners exchanged', [1, 0, ...ca.slice(2)], ea],
  ['a corner twice', [1, ...ca.slice(1)], ea],
  ['a fourth twist', [24, ...ca.slice(1)], ea],
  ['a thirteenth edge', ca, [24, ...ea.slice(1)]],
  ['too few corners', ca.slice(0, 6), ea],
])('a report with %s is not completed', (_, corners, edges) => {
  expect(completePackedCubieToFacelets(corners, edges)).toBeUndefined();
});

test('any scramble gives stickers in the frame in which it began; the plain reader takes face turns only', () => {
  // After z2 the face on top is D, so U2' becomes D2. The wide r equals a turn of the face
  // opposite, here the original R, and a rotation that is dropped.
  expect(scrambleToFacelets("U2' r", 'z2')).toBe(stickersAfter('D2 R'));
  expect(scrambleToFacelets('R ?')).toBeUndefined();
  expect(() => applyCubieAlg(solvedPackedCubie, "R U2'")).toThrow(`applyCubieAlg: unsupported move "U2'"`);
});

test('a tracker follows turns and full reports, and passes over what is neither', () => {
  const tracker = new CubieTracker();
  // The x makes the whole report fail, so its R isn't kept either and the cube still counts as
  // solved.
  expect(['R x', 'R', "R'"].map((text) => tracker.applyMove(text))).toEqual([true, false, true]);
  expect([stickersAfter('F'), 'nothing'].map((facelets) => tracker.adoptFacelets(facelets))).toEqual([true, false]);
  // Solved again only because the refused text left the state after F in place.
  expect(tracker.applyMove("F'")).toBe(true);
});

test('the orientations keep their order: the faces on top and in front', () => {
  // Facelets 4 and 22 are the centres of U and F.
  const held = ORIENTATION_PERMUTATIONS.map((seen) => SOLVED_FACELETS[seen[4]!]! + SOLVED_FACELETS[seen[22]!]!);
  expect(held.join(' ')).toBe('UF FD LF DB RD BU UR UB UL FR FU FL LU LD LB DF DL DR RB RF RU BD BL BR');
});

test.each([
  ['cross', 'D', false, true],
  ['cross', "R U R'", true, true],
  ['f2l', "R U R' F D' L2 B", false, false],
  ['fb', "R U M' U2 r", true, true],
  ['fb', "R U M' U2 r x y", false, true],
  ['cmll', "M' U M U2 M", true, true],
  ['cll', "M' U M U2 M' U M", true, true],
  ['cpll', "M' U M U2 M' U M", false, false],
] as const)('%s after %s: as held %s, anywhere %s', (stage, text, asHeld, anywhere) => {
  // `scrambleToFacelets` would drop the closing x y, and the block would then count as solved as
  // held.
  const facelets = stickersAfter(text);
  expect([isStageSolved(stage, facelets), matchesStageMask(stage, facelets)]).toEqual([asHeld, anywhere]);
});
