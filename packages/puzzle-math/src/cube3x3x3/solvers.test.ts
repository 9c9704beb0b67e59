/*
 * Runs the solvers on scrambled sticker cubes and judges each answer by its effect: the scramble
 * followed by the solution must give the solved cube, since a cube has many valid solutions. Both
 * front ends pass through the same cases, then the distance tables, inverse solutions and
 * continued searches are tested. The tables belong to the module, so tests that run after
 * `completeTables` search with exact distances.
 */
import { describe, expect, test } from 'vitest';
import { createRandomSource } from '../library-random.ts';
import { faceletsOf, stickerCube } from '../sticker-fixtures.ts';
import { solvePattern } from './solve-pattern.ts';
import { completeTables, SliceTwstPrun, TwstFlipPrun } from './tables.ts';
import { twophase } from './twophase.ts';

const { fromScramble, INVERSE_SOLUTION, randomCube, Search, solve } = twophase;
const cube = stickerCube(3);
const solved = faceletsOf(cube.solved);
const superflip = "U R2 F B R B2 R U2 L B2 R U' D' R2 F R' L B2 U2 F2";
const movesOf = (text: string) => text.match(/\S+/g) ?? [];

function scrambles(count: number, length: (i: number) => number): string[] {
  const { rndEl, setSeed } = createRandomSource();
  setSeed(0, 'cubes');
  const move = () => rndEl([...'URFDLB']) + rndEl(['', '2', "'"]);
  return Array.from({ length: count }, (_, i) => Array.from({ length: length(i) }, move).join(' '));
}

/** The solved cube with the sticker of each place moved to the next place of its cycle. */
function restickered(...cycles: number[][]): string {
  const letters = [...solved];
  // `at(-1)` is the last place, which closes the cycle. Letters are read from `solved`, not from
  // the copy being changed: [8, 9, 20] puts F at 8, U at 9 and R at 20.
  for (const cycle of cycles) for (const [i, place] of cycle.entries()) letters[place] = solved[cycle.at(i - 1)!]!;
  return letters.join('');
}

describe.each([
  ['the first solution', solvePattern],
  ['the library', solve],
])('%s', (_, solver) => {
  test('solves near, far and symmetric cubes in 21 moves at most, no face twice in a row', () => {
    const symmetric = ['U2 D2 R2 L2 F2 B2', "U D' R L' F B' U D'", 'R2 U2 R2 U2 R2 U2'];
    // Lengths 0 to 14 come three times for near cubes, then 55 scrambles of 60 moves.
    for (const scramble of [...symmetric, ...scrambles(100, (i) => (i < 45 ? i % 15 : 60))]) {
      const solution = solver(faceletsOf(cube.after(scramble)));
      expect(cube.after(`${scramble} ${solution}`), scramble).toEqual(cube.solved);
      expect(solution).toMatch(/^([URFDLB][ 2'] ){0,21}$/);
      expect(solution).not.toMatch(/([URFDLB]). \1/);
    }
  });

  // Several faults give the lowest number, as the edge with a twist shows. Exchanging 4 and 9
  // keeps nine of each colour, so only the centres betray it.
  test.each([
    ['a solved cube', solved, ''],
    [
      'colours by any name, and more behind',
      `${fromScramble('R').replace(/./g, (c) => '123456'['URFDLB'.indexOf(c)]!)}?`,
      "R' ",
    ],
    ['no stickers', '', 'Error 1'],
    ['a stranger', `X${solved.slice(1)}`, 'Error 1'],
    ['ten of a colour', `R${solved.slice(1)}`, 'Error 1'],
    ['two centres alike', restickered([4, 9]), 'Error 1'],
    ['an edge that does not exist, and a twist', restickered([5, 19], [8, 9, 20]), 'Error 2'],
    ['a flipped edge', restickered([5, 10]), 'Error 3'],
    ['a mirrored corner', restickered([9, 20]), 'Error 4'],
    ['a twisted corner', restickered([8, 9, 20]), 'Error 5'],
    ['two edges exchanged', restickered([10, 19]), 'Error 6'],
  ])('answers %s', (_, facelets, answer) => {
    expect(solver(facelets)).toBe(answer);
  });
});

test('the superflip takes 20 or 21 moves', () => {
  // The superflip looks alike along each axis and is its own inverse, so one version of six is
  // searched, without moves in front.
  const solution = solvePattern(faceletsOf(cube.after(superflip)));
  expect(cube.after(`${superflip} ${solution}`)).toEqual(cube.solved);
  expect([20, 21]).toContain(movesOf(solution).length);
});

test('complete distances end where the group says: at nine moves', () => {
  // The first fill stops at depth 6, and entries beyond may be too low.
  completeTables();
  const farthest = (table: Uint8Array) => table.reduce((a, b) => Math.max(a, b));
  expect([farthest(TwstFlipPrun), farthest(SliceTwstPrun)]).toEqual([9, 9]);
});

test('a scramble leads to the cube, and keeps off the axes that are forbidden at its ends', () => {
  const search = new Search();
  for (const scramble of scrambles(60, (i) => (i < 20 ? 2 + (i % 5) : 60))) {
    const text = search.solution(fromScramble(scramble), 21, 1e9, 50, INVERSE_SOLUTION, 1, 2);
    expect(cube.after(text), scramble).toEqual(cube.after(scramble));
    // Axes count as face modulo 3: 1 is R–L, 2 is F–B. Inverting a solution swaps its ends.
    expect(text, scramble).not.toMatch(/^[FB]|[RL]. $/);
  }
});

test('a search tells when it finds nothing or gives up, and goes on to shorter solutions', () => {
  const search = new Search();
  expect(search.solution(fromScramble('R U F'), 2)).toBe('Error 7');
  expect(search.solution(fromScramble(superflip), 20, 1)).toBe('Error 8');
  expect(search.verify(randomCube())).toBe(0);

  const [scramble] = scrambles(1, () => 60);
  const found = [search.solution(fromScramble(scramble!), 30), search.next(), search.next()];
  for (const solution of found) expect(cube.after(`${scramble} ${solution}`)).toEqual(cube.solved);
  // Each move takes three characters, so shorter text means fewer moves.
  expect(found[1]!.length).toBeLessThan(found[0]!.length);
  expect(found[2]!.length).toBeLessThan(found[1]!.length);
});
