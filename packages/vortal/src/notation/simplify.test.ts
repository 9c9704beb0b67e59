/*
 * Pins down how algs behave as text: each test parses a string, runs one operation and compares
 * the printed result. Tables cover inverting, expanding and simplifying, and single tests cover
 * printing of NISS groups and appending a move. The simplify cases run with or without the cube's
 * own options, because merging across an axis and reducing amounts both depend on them. A seeded
 * random test then compares original and simplified algs as transformations of the 3x3x3 model,
 * which the text tables can't do.
 */
import { describe, expect, it } from 'vitest';
import { experimental3x3x3KPuzzle as cube } from '../puzzles/cube3x3x3.ts';
import { Alg, Grouping, LineComment, Move } from './alg.ts';
import { appendMoveWithCancellation } from './append-move.ts';
import type { DirectionalCancel, ModWrap, SimplifyOptions } from './cancel-moves.ts';
import { areQuantumMovesSameAxis, cube3x3x3SimplifyOptions } from './cube3x3x3-axes.ts';

it.each([
  ["R U2 R' / (3, -1)", "(-3, 1) / R U2' R'"],
  ['[R, U] [R: U F] (R U)2 . // x\nF', "F'\n// x\n. (R U)2' [R: F' U'] [U, R]"],
  ['R ^(U) F', "(U) F' . R'"],
  ['[F: // up\nU]', "[F: U'\n// up\n]"],
])('inverts %j to %j', (text, inverse) => {
  // Nodes come out in reverse order, each inverted: a commutator swaps its halves, while a
  // conjugate keeps its first half and inverts the second. A line comment that now stands before
  // other nodes gets a line break after it, or the rest would be read as part of the comment.
  expect(new Alg(text).invert().toString()).toBe(inverse);
});

it.each([
  ['[[R, U]: F]2', undefined, "R U R' U' F U R U' R' R U R' U' F U R U' R'"],
  ['[[R, U]: F]2', 1, '[[R, U]: F] [[R, U]: F]'],
  ["([R, U])2'", 1, '[U, R] [U, R]'],
  ["(R [U: F])'", 1, "[U: F'] R'"],
  ['(R .)0 / (1, 0)', undefined, '/ U_SQ_ D_SQ_0'],
  ['R ^(U) F', undefined, "R . F U'"],
  ['R ^(U) F', 0, 'R ^(U) F'],
])('expands %j to depth %s as %j', (text, depth, expanded) => {
  // Without a depth everything is unrolled; depth 1 opens the outermost level only. So ([R, U])2'
  // becomes two copies of [U, R] that stay closed, and a group with amount 0 leaves nothing
  // behind.
  expect(new Alg(text).expand({ depth }).toString()).toBe(expanded);
});

it('shows a NISS group at its pause only where that reads back', () => {
  // The text ^(U) marks a pause here and a group (U)' at the end of the alg. As soon as something
  // follows that group, the short form would read back differently, so both are printed where they
  // stand.
  const alg = new Alg('R ^(U) F');
  expect(alg.concat('D').toString()).toBe("R . F (U)' D");
  expect(alg.concat(new Alg('L ^(B)')).toString()).toBe("R . F (U)' L ^(B)");
  expect(alg.concat(alg).toString()).toBe("R . F (U)' R . F (U)'");
  expect(new Alg([new Grouping(alg)]).toString()).toBe("(R . F (U)')");
  expect(new Alg('^(R R ^(U U)) F F').simplify({ cancel: true }).toString()).toBe('^(R2 ^(U2)) F2');
  expect(new Grouping([new LineComment('end')], 2).toString()).toBe('(//end\n)2');
});

const puzzle = { puzzleSpecificSimplifyOptions: cube3x3x3SimplifyOptions };
/**
 * The cast of a bad mode further down goes through here too, so the mode is checked at run time
 * and not only by its type.
 */
const wrap = (puzzleSpecificModWrap: ModWrap, directional: DirectionalCancel = 'any-direction'): SimplifyOptions => ({
  ...puzzle,
  cancel: { directional, puzzleSpecificModWrap },
});

describe('simplifying', () => {
  const plain: SimplifyOptions = { cancel: true };
  const cubeWise: SimplifyOptions = { cancel: true, ...puzzle };
  it.each<[string, SimplifyOptions, string]>([
    ["R R' U", plain, 'U'],
    ['R R R', plain, 'R3'],
    ['R R R', cubeWise, "R'"],
    ["R L R'", plain, "R L R'"],
    ["R L R'", cubeWise, 'L'],
    ['R L R', cubeWise, 'R L R'],
    ['L R R', cubeWise, 'L R2'],
    ["R M' U", cubeWise, 'r U'],
    ["x R'", cubeWise, "l'"],
    ["Rw 2U' Fv", cubeWise, 'r E z'],
    ["r' x L", cubeWise, ''],
    ['constructor constructor', cubeWise, 'constructor constructor'],
    ['R R0 U0', {}, 'R'],
    ['R0 (U0)', { depth: 0 }, 'R0 (U0)'],
    ['R0 (U0)', { depth: 1 }, '(U0)'],
    ["[R, L] [R, R] [R, R'] [R, U]", {}, '[R, L] [R, U]'],
    ['[R, L] [R, U]', puzzle, '[R, U]'],
    ["[R R': U] [F: ] (R R')2 (U)0", plain, 'U'],
    ["R R R' .", { cancel: { directional: 'same-direction' } }, "R2 R' ."],
    ["U2' U3", { cancel: false, ...puzzle }, "U2 U'"],
    ["U2' F3 R5", wrap('gravity'), "U2' F' R"],
    ["U' F2'", wrap('canonical-positive'), 'U3 F2'],
    ["U3' F5", wrap('preserve-sign'), "U3' F"],
    ['U3 U2', wrap('none'), 'U5'],
  ])('%j with %j gives %j', (text, options, simplified) => {
    // The wrap modes differ in the range they reduce to, for a move of order 4: "gravity" keeps -2
    // and turns 3 into -1, "canonical-positive" turns -1 into 3, "preserve-sign" keeps -3 and
    // turns 5 into 1, and "none" leaves 3 + 2 at 5. Reduction also happens with cancel false,
    // where U2' U3 stay two moves but become U2 U'.
    expect(new Alg(text).simplify(options).toString()).toBe(simplified);
  });

  it('never changes what an alg does to the cube', () => {
    const families = ['R', 'L', 'M', 'r', 'l', 'x', 'Rw', 'Lv', '2R', '2L', 'U', 'E', 'd', 'S', 'b', 'Bv'];
    let seed = 5;
    const random = (below: number) => {
      // The fixed seed makes a failure repeatable. The product stays below 2 to the 47th, so it is
      // exact in a double.
      seed = (seed * 48271) % 2147483647;
      return seed % below;
    };
    for (let i = 0; i < 1000; i++) {
      // The first ten families all turn about the axis of R, so odd rounds produce long runs that
      // can merge; even rounds mix the axes.
      const axisWidth = i % 2 ? 10 : families.length;
      // Amounts run from -3 to 3, zero included.
      const alg = new Alg(Array.from({ length: 8 }, () => new Move(families[random(axisWidth)]!, random(7) - 3)));
      const simplified = alg.simplify(cubeWise);
      expect(simplified.experimentalNumChildAlgNodes()).toBeLessThanOrEqual(8);
      const isSame = cube.algToTransformation(simplified).isIdentical(cube.algToTransformation(alg));
      expect(isSame, `${alg} became ${simplified}`).toBe(true);
    }
  });
});

it('adds a move to an alg, merged with its end', () => {
  const alg = new Alg("U R L'");
  // R' passes L', which shares its axis, meets R and cancels it.
  expect(appendMoveWithCancellation(alg, new Move("R'"), { cancel: true, ...puzzle }).toString()).toBe("U L'");
  expect(appendMoveWithCancellation(alg, new Move('R', 0)).toString()).toBe("U R L'");
  expect(() => appendMoveWithCancellation(alg, new Move('R'), wrap('odd' as ModWrap))).toThrow('Unknown mod wrap');
});

it.each([
  ['R', 'Lw', true],
  ['Rv', 'M', true],
  ['R', 'U', false],
])('%s and %s turn about one axis: %s', (a, b, expected) => {
  // Only the quantum is compared, so amounts play no part.
  expect(areQuantumMovesSameAxis(new Move(a).quantum, new Move(b).quantum)).toBe(expected);
});
