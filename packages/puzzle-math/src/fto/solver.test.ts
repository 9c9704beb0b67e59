/*
 * Checks the octahedron's solver from outside, through sticker colours and move names. Random
 * puzzles are solved and the named moves are replayed on the cubie model, so the text and the
 * model must agree. Sticker lists that no legal puzzle shows must give the error text.
 */
import { expect, test } from 'vitest';
import { createRandomSource } from '../library-random.ts';
import { FtoCubie, FtoMult, randomFtoCubie } from './fto-cubie.ts';
import { moveCube, moveNames, symCube, symMulI } from './moves.ts';
import { solveFacelet } from './solver.ts';

const solved = new FtoCubie().toFaceCube();

test('the rotations keep the order on which seeded scrambles rest', () => {
  expect(symMulI[0]).toEqual([0, 2, 1, 3, 11, 7, 6, 5, 10, 9, 8, 4]);
});

test('a solution leaves one colour on every face, and the scramble is its inverse', () => {
  const { rn, rndPerm } = createRandomSource();
  for (let run = 0; run < 3; run++) {
    const cubie = randomFtoCubie({ below: rn, evenPermutation: (length) => rndPerm(length, true) });
    const moves = (inverse: boolean) =>
      solveFacelet(cubie.toFaceCube(), inverse)
        .split(' ')
        .map((name) => moveNames.indexOf(name));
    const solution = moves(false);
    const end = FtoMult(cubie, ...solution.map((move) => moveCube[move]!));
    // The solver may finish in any orientation, so the end is compared with the solved puzzle
    // under each rotation in `symCube`.
    expect(symCube.map((rotation) => rotation.toFaceCube())).toContainEqual(end.toFaceCube());
    expect(moves(true)).toEqual(solution.map((move) => move ^ 1).reverse());
  }
  expect(solveFacelet(solved)).toBe('');
});

/**
 * Each `with` returns a copy, so `solved` stays as it was; later pairs act on the result of
 * earlier ones.
 */
const swapped = (...pairs: [number, number][]) =>
  pairs.reduce((colours, [a, b]) => colours.with(a, colours[b]!).with(b, colours[a]!), solved);

test.each([
  ['four centres of one colour', solved.with(11, 0)],
  ['a centre on a face of the other set', swapped([2, 38])],
  ['one corner turned by half', swapped([0, 9], [54, 63])],
  ['two edges exchanged', swapped([57, 64])],
  ['an edge flipped', swapped([1, 57])],
  ['a sticker missing', solved.slice(1)],
])('stickers with %s are refused', (_, facelets) => {
  expect(solveFacelet(facelets)).toBe('FTO Solver ERROR!');
});
