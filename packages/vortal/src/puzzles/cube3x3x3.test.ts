/*
 * Checks the 3x3x3 model against known facts about the cube: move identities, orders of algs and
 * what counts as solved when the cube is held differently. Most cases apply an alg to the default
 * pattern through `after`; those about centre twists or orders compare transformations, because
 * patterns drop the twist. The 2x2x2 and big-cube solved tests run on variants made by
 * `cubeWithout`, and the last cases cover renumbering pieces and comparing without centre twists.
 */
import { describe, expect, it } from 'vitest';
import { KPuzzle } from '../model/kpuzzle.ts';
import type { KPatternData, KPuzzleDefinition } from '../model/puzzle-definition.ts';
import { equalIgnoringCenterOrientation } from '../search/random-state-3x3x3.ts';
import { experimentalIsBigCubeSolved } from './big-cube-solved.ts';
import { experimentalIs2x2x2Solved, normalize2x2x2Orientation } from './cube2x2x2-solved.ts';
import {
  experimental3x3x3KPuzzle as cube,
  cube3x3x3Definition,
  normalize3x3x3Orientation,
  puzzleOrientation3x3x3Cache,
} from './cube3x3x3.ts';
import { cubiePiecesFromPatternData, patternDataFromCubiePieces } from './cube3x3x3-piece-order.ts';

const after = (alg: string) => cube.defaultPattern().applyAlg(alg);

describe('the moves of the 3x3x3', () => {
  it.each([
    ['x', "R M' L'"],
    ['y', "U E' D'"],
    ['z', "F S B'"],
    ['r', "R M'"],
    ['l', 'L M'],
    ['u', "U E'"],
    ['d', 'D E'],
    ['f', 'F S'],
    ['b', "B S'"],
    ['2L', 'M'],
    ["2R'", 'M'],
    ['x R', 'R x'],
    ['x U', 'F x'],
    ['y F', 'R y'],
    ["z U z'", 'L'],
    ["Rw2'", 'r2'],
    ['U4 D0', ''],
  ])('%s does the same as %s, centre twists included', (one, other) => {
    // Compared as transformations, since a pattern's centres have orientationMod 1 and would hide
    // a wrong twist.
    expect(cube.algToTransformation(one).isIdentical(cube.algToTransformation(other))).toBe(true);
  });

  // Centre twists count here: `R U` brings its edges and corners back after 105 rounds, but both
  // centres need a multiple of 4, hence 420.
  it.each([
    ['R U', 420],
    ['R U2', 60],
    ["R U R' U'", 6],
    ['[R, U]', 6],
    ["R U2 D' B D'", 1260],
    ['', 1],
  ])('%s has order %i', (alg, order) => {
    const transformation = cube.algToTransformation(alg);
    expect(transformation.repetitionOrder()).toBe(order);
    expect(transformation.selfMultiply(order).isIdentityTransformation()).toBe(true);
  });
});

const whole = { ignorePuzzleOrientation: true };

// `u D'` equals `y`, so it only turns the whole cube; `M` shifts centres against corners, which no
// rotation undoes.
it.each([
  ['', true, true],
  ['x y', false, true],
  ["u D'", false, true],
  ['M', false, false],
  ['E', false, false],
  ["R U F' x", false, false],
  ['(R U)105', true, true],
])('after %j a 3x3x3 is solved: %s, held any way: %s', (alg, solved, solvedAnyWay) => {
  expect(after(alg).experimentalIsSolved()).toBe(solved);
  expect(after(alg).experimentalIsSolved({ ...whole, ignoreCenterOrientation: true })).toBe(solvedAnyWay);
});

it('turns a 3x3x3 home from each of its 24 orientations', () => {
  // Six centres can be up, each with four choices for the left; `filter` skips holes, so an
  // unfilled slot would lower the count.
  expect(puzzleOrientation3x3x3Cache().map((row) => row.filter(Boolean).length)).toEqual([4, 4, 4, 4, 4, 4]);
  expect(normalize3x3x3Orientation(after("R U F' x y")).isIdentical(after("R U F'"))).toBe(true);
});

/** The 3x3x3 without some of its orbits stands in for the cubes that only have the others. */
function cubeWithout(
  hidden: string[],
  pattern: KPatternData,
  isSolved: KPuzzleDefinition['experimentalIsPatternSolved'],
) {
  return new KPuzzle({
    ...cube3x3x3Definition,
    orbits: cube3x3x3Definition.orbits.filter(({ orbitName }) => !hidden.includes(orbitName)),
    defaultPattern: pattern,
    experimentalIsPatternSolved: isSolved,
  });
}

it('tells a solved 2x2x2 by its corners alone', () => {
  const { CORNERS } = cube3x3x3Definition.defaultPattern;
  const small = cubeWithout(['EDGES', 'CENTERS'], { CORNERS: CORNERS! }, experimentalIs2x2x2Solved).defaultPattern();
  for (const rotation of ['x', "z' y", 'x2 y']) {
    const turned = small.applyAlg(rotation);
    expect([turned.experimentalIsSolved(), turned.experimentalIsSolved(whole)]).toEqual([false, true]);
    expect(normalize2x2x2Orientation(turned.applyAlg('R')).normalizedPattern.experimentalIsSolved(whole)).toBe(false);
  }
  // Without edges and centres, `R L'` is the same as `x`.
  expect(small.applyAlg("R L'").experimentalIsSolved(whole)).toBe(true);
});

it('lets interchangeable pieces of a big cube stand in for each other', () => {
  const pattern = { ...cube3x3x3Definition.defaultPattern };
  // Replaces the orbit in a copy, so the shared definition keeps its twelve distinct edges.
  pattern.EDGES = { ...pattern.EDGES!, pieces: [0, 0, 0, 0, 4, 5, 6, 7, 8, 9, 10, 11] };
  const big = cubeWithout([], pattern, experimentalIsBigCubeSolved).defaultPattern();
  expect(big.experimentalToTransformation()).toBeNull();
  // Cycles three edges of the top layer, all numbered 0 here, so the pattern looks untouched.
  const edgeCycle = "R2 U R U R' U' R' U' R' U R'";
  for (const rotation of ['', 'x', "y z'", 'x2 y', "z' x'"]) {
    expect(big.applyAlg(`${edgeCycle} ${rotation}`).experimentalIsSolved(whole), rotation).toBe(true);
    expect(big.applyAlg(`R ${rotation}`).experimentalIsSolved(whole), rotation).toBe(false);
  }
});

it('goes over to the other order of pieces and back', () => {
  const { patternData } = after('R');
  const cubies = cubiePiecesFromPatternData(patternData);
  // The trainers' place 3 is the model's place 1, which holds piece 0 after `R`, so `cp[3]` is 0.
  expect(cubies).toEqual({
    cp: [4, 1, 2, 0, 7, 5, 6, 3],
    co: [2, 0, 0, 1, 1, 0, 0, 2],
    ep: [8, 1, 2, 3, 11, 5, 6, 7, 4, 9, 10, 0],
    eo: Array(12).fill(0),
  });
  // Centres are refilled from the default pattern, so this alg must leave them at home.
  const scrambled = after("R U F' L2 B D'").patternData;
  expect(patternDataFromCubiePieces(cubiePiecesFromPatternData(scrambled))).toEqual(scrambled);
});

it('tells a twisted centre from a moved piece', () => {
  // Ten `U` turns leave that centre half twisted, while every other piece returns.
  const halfTwist = after("(R U R' U)5");
  expect(equalIgnoringCenterOrientation(halfTwist, after(''))).toBe(true);
  expect(equalIgnoringCenterOrientation(halfTwist, after('U2'))).toBe(false);
});
