/*
 * Plays the step solutions back on a separate cube model, and holds the quick mask solvers against
 * the plain search over texts. Every method is run through both checks, the first on whole
 * scrambles and the second stage by stage from short walks. The remaining tests cover rotated
 * centres, stages that need nothing or fail, refused input and the limits of the face turn model.
 */
import { SOLVED_FACELETS } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { expect, test } from 'vitest';
import type { FaceletCube } from '../cube/facelet-cube.ts';
import { applyMoves, faceletCubeFromScramble, parseMoveTokens, toFaceletString } from '../cube/facelet-cube.ts';
import { applyFaceletMove, applyStepMove, faceletTokenForMove } from './facelet-moves.ts';
import { maskSolver } from './mask-solvers.ts';
import { solveSteps, solveStepTable, stepScrambleText } from './solve-steps.ts';
import { STEP_METHODS, stepStageLabel } from './step-methods.ts';
import { StepSearchSolver } from './step-search.ts';

const scrambles = [
  "D2 F' U2 B L2 F2 R2 B' D2 F' L' U B2 R D' F U' R2 B' L",
  "R' U' F L2 D B2 U' R2 F2 D' L B' U2 R F' D L2 B U' F",
  "B2 L' D F2 R U' B D2 L F' U2 R' D' B' L2 U F R2 D B",
  "r U M' F2 x D' Lw B S R2 y U' E f R' D2",
];

/** A mask after some moves, on the cube that knows nothing of the solver's. */
function maskAfter(mask: string, moves: string): string {
  // A facelet text has nine letters a face in the order URFDLB, so face 2, which is F, takes
  // letters 18 to 26.
  const faces = [...'URFDLB'].map((face, index) => [face, [...mask.slice(index * 9, index * 9 + 9)]]);
  return toFaceletString(applyMoves(Object.fromEntries(faces) as FaceletCube, 3, parseMoveTokens(moves)));
}

test.each(STEP_METHODS)('every stage of $id reaches a goal of its own', ({ id, def }) => {
  for (const scramble of scrambles) {
    const { stages, totalMoves } = solveSteps(scramble, id);
    // Grows by each stage's moves, so a goal is checked on everything played since the solved
    // cube.
    let played = stepScrambleText(scramble);
    for (const [index, { head, moves, failed }] of stages.entries()) {
      played += ` ${moves.join(' ')}`;
      // Moves that bring a mask back to itself have put every sticker it names where that letter
      // belongs. One of the stage's goals is enough.
      const isReached = [...def[index]!.step.keys()].some((mask) => maskAfter(mask, played) === mask);
      expect(isReached, `${head} of ${scramble}`).toBe(true);
      expect(failed).toBeUndefined();
    }
    expect(totalMoves).toBe(stages.flatMap(({ moves }) => moves).length);
  }
});

test.each(STEP_METHODS)('$id finds the very moves of the search over texts', ({ def }) => {
  for (const { step, move } of def) {
    const tokens = [...move.keys()];
    const mask = [...step.keys()].at(-1)!;
    const [plain, quick] = [new StepSearchSolver([mask], applyStepMove, move), maskSolver(mask, move)];
    for (const stride of [4, 5, 7]) {
      // Walks four moves away from the goal with the stage's own moves: with 18 tokens and stride
      // 7 these are 7, 14, 3 and 10. A solution within four moves therefore exists, and the finish
      // gets only cubes that are still reduced.
      const start = [1, 2, 3, 4].reduce(
        (state, k) => applyStepMove(state, tokens[(k * stride) % tokens.length]!),
        mask,
      );
      // Compares the moves and not just their number, so the order in which both searches try
      // moves must agree.
      expect(quick.search(start, 0, 4)).toEqual(plain.search(start, 0, 4));
    }
  }
});

test('wide turns and slices of a scramble are solved too', () => {
  const solution = solveSteps("r U M' F", 'thistle').stages.flatMap(({ moves }) => moves);
  // r and M' each carry the centres as an x does, so the x2 completes the circle and puts them
  // back where the solution expects them.
  const cube = faceletCubeFromScramble(3, `r U M' F x2 ${solution.join(' ')}`);
  expect(toFaceletString(cube)).toBe(SOLVED_FACELETS);
});

test('a solved cube needs no moves, and a stage out of reach ends the list', () => {
  expect(solveSteps('x y', 'cfop').stages.map(({ moves }) => moves)).toEqual([[], [], [], [], []]);
  // After R F the cross takes two moves, one more than this limit allows.
  const hurried = STEP_METHODS[0]!.def.map((stage) => ({ ...stage, maxl: 1 }));
  expect(solveStepTable(['R ', 'F '], hurried)).toEqual({
    stages: [{ head: 'Cross', moves: [], failed: true }],
    totalMoves: 0,
  });
});

test('what is unknown is refused or handed back', () => {
  expect(() => solveSteps('R', 'foo')).toThrow('unknown method: foo');
  for (const text of ['R 4Rw', 'R U? F', 'hello world'])
    expect(() => solveSteps(text, 'cfop'), text).toThrow('not a 3x3x3 scramble');
  // No cfop stage is called OLL, so that head comes back as it went in.
  expect(['Cross', 'OLL'].map((head) => stepStageLabel('cfop', head, 'zh'))).toEqual(['十字', 'OLL']);
});

test('the face model knows face turns alone', () => {
  // "U?" names a known face but its suffix counts as no turn; the other three name no face of this
  // model.
  for (const token of ['U?', 'M ', 'r2', 'x ']) expect(applyFaceletMove(SOLVED_FACELETS, token)).toBe(SOLVED_FACELETS);
  expect(applyFaceletMove(SOLVED_FACELETS, 'U')).toBe(maskAfter(SOLVED_FACELETS, 'U'));
  // Texts that give `undefined` drop out through the empty list, which leaves three of the eight.
  expect(['R', "R2'", " R' ", 'r', 'M', 'x', 'R U', ''].flatMap((text) => faceletTokenForMove(text) ?? [])).toEqual([
    'R ',
    'R2',
    "R'",
  ]);
});
