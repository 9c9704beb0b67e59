/*
 * Checks drawn scrambles by their effect on numbered stickers instead of by their text. Each
 * scramble is applied to a sticker cube, and the places whose sticker changed show which pieces
 * moved. The seed is set anew before each test, so exact results can be compared.
 */
import { faceletsOf, stickerCube } from '@tavrinel/puzzle-math/sticker-fixtures.ts';
import { beforeEach, expect, test } from 'vitest';
import { createScrambleLibrary } from '../library.ts';
import { genFacelet, getAnyScramble, normOrient, solvedCorners, solvedEdges } from './partial-state.ts';

const { getScramble, setSeed, context } = createScrambleLibrary();
const cube = stickerCube(3);
const moved = (scramble: string) =>
  cube.after(scramble).flatMap((sticker, place) => (sticker === place ? [] : [place]));
/**
 * Zeros and ones up to the highest number given: `flags(0, 1, 12, 13)` has 14 entries.
 */
const flags = (...set: number[]) => Array.from({ length: Math.max(...set) + 1 }, (_, i) => Number(set.includes(i)));

beforeEach(() => setSeed('cubes'));

test('only the pieces left to chance move', () => {
  // Counting from 0 within a face of nine, the odd places are edges.
  const isEdge = (place: number) => (place % 9) % 2 === 1;
  expect(new Set(moved(getScramble('edges')).map(isEdge))).toEqual(new Set([true]));
  expect(new Set(moved(getScramble('corners')).map(isEdge))).toEqual(new Set([false]));
  expect(moved(getScramble('333custom', 0, flags(0, 1, 12, 13)))).toEqual([5, 6, 7, 8, 9, 10, 18, 19, 20, 38]);
  expect(getScramble('333custom', 0, flags(0, 1, 20, 32))).toBe("U' U ");
});

test('masks keep their highest digits, and mean the same as lists', () => {
  const state = { eo: 0, cp: solvedCorners, co: 0 };
  const scramble = getAnyScramble(context.random, { ...state, ep: 0xfff876543210 });
  // Solved corners force an even order of the three free edges, and the solved state is drawn
  // again. Only a cycle of all three remains, so six stickers move.
  expect(moved(scramble)).toEqual([14, 21, 39, 41, 48, 50]);
  // Back to the same seed, or the list would meet other draws than the number did.
  setSeed('cubes');
  expect(getAnyScramble(context.random, { ...state, ep: [0, 1, 2, 3, 4, 5, 6, 7, 8, -1, -1, -1] })).toBe(scramble);
});

test('an impossible state is an error, not a scramble', () => {
  // One flipped edge, with no free place to complete the sum.
  const flipped = { ep: solvedEdges, eo: 1, cp: solvedCorners, co: 0 };
  expect(() => getAnyScramble(context.random, flipped)).toThrow('no 3x3x3 solution: Error 3');
});

test.each([
  [1, 'D'],
  [2, 'DU'],
  [3, 'D'],
  [6, 'BDFLRU'],
])('with colour neutrality %i a solved layer lies on %s', (neut, faces) => {
  const lastLayer = { ep: 0xba987654ffff, eo: 0xffff, cp: 0x7654ffff, co: 0xffff };
  const found = Array.from({ length: 40 }, () => {
    const places = moved(getAnyScramble(context.random, lastLayer, { neut }));
    // A layer counts as solved when none of the stickers that a turn of its face would move is out
    // of place.
    return [...'URFDLB'].filter((face) => !moved(face).some((place) => places.includes(place)));
  });
  expect([...new Set(found.flat())].sort().join('')).toBe(faces);
});

test('a cube held any way is reached by a scramble and rotations', () => {
  for (const hold of ['', 'x', "x' y", "z y'", 'z2', "z' y2"]) {
    const facelets = faceletsOf(cube.after(`R U F2 ${hold}`));
    const rotations: string[] = [];
    const scramble = genFacelet(normOrient(facelets, rotations));
    expect(faceletsOf(cube.after(`${scramble} ${rotations.join(' ')}`))).toBe(facelets);
  }
});
