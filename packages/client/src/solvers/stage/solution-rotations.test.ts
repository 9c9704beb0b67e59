/*
 * Checks the rotation helpers in two ways, with fixed strings that pin the exact notation and a
 * sticker cube that shows rewritten moves leaving the same stickers, then checks the slot helpers
 * of the views.
 */
import { StickerCube } from '@tavrinel/cross-engine/sticker-cube-fixtures.ts';
import { expect, test } from 'vitest';
import { rewriteRotationFree } from '../../puzzles/notation/rotation-free.ts';
import {
  chooseGripRotation,
  countSolutionMoves,
  hoistRotations,
  preRotateSolution,
  rotationBackAfter,
} from './solution-rotations.ts';
import { slotCombinations, slotFacesForView } from './stage-views.ts';

// For r U, the r is recorded as a turn of L plus a rotation x, after which U turns the starting F,
// so x L U comes out. Prefixes that begin with x are tried before those with y, so y x is written
// x z'.
test.each([
  ["y' R y", 'F'],
  ['r U', 'x L U'],
  ['Rw U', 'x L U'],
  ['x y', 'x y'],
  ['y x', "x z'"],
])('%s with its rotations in front is %s', (moves, hoisted) => {
  expect(hoistRotations(moves.split(' ')).join(' ')).toBe(hoisted);
});

// Quarters wrap at four, so 4 is no grip and -1 is y'.
test.each([
  ["z2 R U R' F", 1, "z2 y F U F' L"],
  ["z2 R U R' F", -1, "z2 y' B U B' R"],
  [" z2 R U R' ", 4, "z2 R U R'"],
  ['z2 y', 1, 'z2 y'],
])('%s from grip %i is %s', (moves, quarters, regripped) => {
  expect(preRotateSolution(moves, quarters)).toBe(regripped);
});

test.each(['R U', 'r U', "R u' F2 M D y B", 'x y', "S E2 f' z2 l"])('after %s the cube is turned back', (scramble) => {
  const stickers = (text: string) => JSON.stringify(new StickerCube().after(text));
  expect(stickers(`${scramble} ${rotationBackAfter(scramble)}`)).toBe(stickers(rewriteRotationFree(scramble)!));
});

test('every grip does the same to the cube, whatever kinds of moves a solution holds', () => {
  const moves = "x' R u' M2 f E' y l2 S B' d z' b r' D2 M' L";
  for (const [quarters, grip] of ['', 'y', 'y2', "y'"].entries()) {
    const stickers = (text: string) => JSON.stringify(new StickerCube().after(text));
    expect(stickers(preRotateSolution(moves, quarters))).toBe(stickers(`${moves} ${grip}`));
  }
});

test('the grip brings turns to the sides, and the lead is not counted', () => {
  // For R B, one quarter gives F R and two give L F; these tie on sides and front, and R over L
  // decides for 1.
  expect(['F B', "z2 L U L'", 'R B', 'U D'].map(chooseGripRotation)).toEqual([1, 2, 1, 0]);
  expect(['z2 y R U M', 'R y U', 'z2', ''].map(countSolutionMoves)).toEqual([3, 3, 0, 0]);
});

test('slots', () => {
  expect([0, 1].map((view) => slotFacesForView(view, 2)?.join(''))).toEqual(['FR', 'FL']);
  expect(slotCombinations(2).join(' ')).toBe('0,1 0,2 0,3 1,2 1,3 2,3');
});
