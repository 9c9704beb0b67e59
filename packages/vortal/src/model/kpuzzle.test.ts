/*
 * Exercises the puzzle model with the real 3x3x3 definition and with small variants of it. Algs
 * are turned into transformations and patterns, which are then compared with results reached by
 * another route, so most checks need no table of expected positions. The variants replace the
 * moves, add a mapper or drop the solved check, to reach the lookup and error paths.
 */
import { expect, it, vi } from 'vitest';
import { experimental3x3x3KPuzzle as cube, cube3x3x3Definition } from '../puzzles/cube3x3x3.ts';
import { KPuzzle } from './kpuzzle.ts';

it('composes, inverts and repeats as the moves themselves do', () => {
  // Written out, the commutator-like group is R, then U2 F' three times, then R'. `(D L)2'`
  // becomes L' D' L' D'. The pause, the comment and the line break add no move.
  const scramble = cube.algToTransformation("[R: U2 F']3 // note\n(D L)2' . y");
  const written = "R U2 F' U2 F' U2 F' R' L' D' L' D' y";
  expect(scramble.isIdentical(cube.algToTransformation(written))).toBe(true);
  expect(scramble.apply(scramble.invert()).isIdentityTransformation()).toBe(true);
  expect(
    scramble.selfMultiply(-3).isIdentical(scramble.invert().apply(scramble.invert()).apply(scramble.invert())),
  ).toBe(true);
  const pattern = scramble.toKPattern();
  expect(pattern.isIdentical(cube.defaultPattern().apply(written))).toBe(true);
  expect(pattern.experimentalToTransformation()!.toKPattern().isIdentical(pattern)).toBe(true);
  expect(pattern.patternData.CENTERS!.orientation).toEqual([0, 0, 0, 0, 0, 0]);
});

it('finds a move that is only defined with its amount', () => {
  const { y } = cube3x3x3Definition.moves;
  // With only `y2` and `q` defined, `y2'` has to be derived from `y2`, and `q2` from `q` done
  // twice. `q` does what `y` does, so the two cancel.
  const puzzle = new KPuzzle({
    ...cube3x3x3Definition,
    moves: { y2: cube.moveToTransformation('y2').transformationData, q: y! },
  });
  expect(puzzle.algToTransformation("y2' q2").isIdentityTransformation()).toBe(true);
});

// The last three name members that plain objects inherit, which a lookup without an own-property
// check would find.
it.each(['T', 'constructor', '__proto__', "toString'"])('refuses the unknown move %s', (move) => {
  expect(() => cube.algToTransformation(move)).toThrow(new Error(`Invalid move for KPuzzle (3x3x3): ${move}`));
});

it('asks a mapper for each move once, and the definition never', () => {
  const { R } = cube3x3x3Definition.moves;
  const lookupMove = vi.fn((move: { family: string }) => (move.family === 'RIGHT' ? R : null));
  const puzzle = new KPuzzle(cube3x3x3Definition, { experimentalPGNotation: { lookupMove } });
  expect(puzzle.algToTransformation('RIGHT RIGHT').transformationData).toEqual(
    cube.algToTransformation('R2').transformationData,
  );
  // The second RIGHT comes from the puzzle's cache. The later request for R does reach the mapper,
  // gets null and throws, although the definition has an R.
  expect(lookupMove).toHaveBeenCalledOnce();
  expect(() => puzzle.moveToTransformation('R')).toThrow('could not map to internal move: R');
});

it('keeps transformations of different puzzles apart', () => {
  // The twin shares all moves with the cube, so the refusal rests on the puzzle object and not on
  // the data.
  const twin = new KPuzzle({ ...cube3x3x3Definition, name: 'twin', experimentalIsPatternSolved: undefined });
  expect(() => cube.moveToTransformation('R').apply(twin.moveToTransformation('R'))).toThrow(
    'Tried to apply a transformation for a KPuzzle (twin) to a different KPuzzle (3x3x3).',
  );
  expect(() => twin.defaultPattern().experimentalIsSolved()).toThrow(
    '`KPattern.experimentalIsPatternSolved()` is not supported for this puzzle at the moment.',
  );
});
