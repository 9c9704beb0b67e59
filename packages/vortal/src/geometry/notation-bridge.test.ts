/*
 * Checks generated puzzles through the same KPuzzle interface that stored ones use. The helper
 * builds a puzzle by name with its notation attached, and the tests compare transformations, error
 * messages and move names. Equal effects are shown by writing one turn in two ways, so most cases
 * need no stored tables.
 */
import { expect, test } from 'vitest';
import { KPuzzle } from '../model/kpuzzle.ts';
import { experimental3x3x3KPuzzle } from '../puzzles/cube3x3x3.ts';
import type { PartialGeometryOptions } from './geometry-options.ts';
import { ExperimentalPGNotation } from './notation-bridge.ts';
import { getPuzzleGeometryByName } from './puzzle-geometry.ts';

/**
 * Options that are passed replace the defaults altogether, so a caller with its own options gets
 * neither oriented centres nor added rotations unless it asks for them.
 */
function puzzleOf(
  name: string,
  options: PartialGeometryOptions = { orientCenters: true, addRotations: true },
): KPuzzle {
  const pg = getPuzzleGeometryByName(name, options);
  // The notation pairs names with orbits by position, so it needs the definition with every orbit
  // included.
  const notation = new ExperimentalPGNotation(pg, pg.getOrbitsDef(true));
  return new KPuzzle(notation.remapKPuzzleDefinition(pg.getKPuzzleDefinition()), { experimentalPGNotation: notation });
}

test('the generated 3x3x3 is the stored one, down to the twists of its centres', () => {
  const cube = puzzleOf('3x3x3');
  // The moves mix faces, rotations, slices and blocks; u0 adds a turn by nothing, which has to
  // equal the identity.
  for (const move of "U R' F2 D L B x y' z M E2 S r Rw 2R u0".split(' ')) {
    const stored = experimental3x3x3KPuzzle.moveToTransformation(move).transformationData;
    expect(cube.moveToTransformation(move).transformationData, move).toEqual(stored);
  }
});

test.each([
  ['4x4x4', 'm', "2L 2R'"],
  ['5x5x5', '3Rw 2-3u', "R 2R M' 2U E'"],
  ['megaminx', 'R++', "Lv2' L2"],
  ['megaminx', 'D--', "y2 U2'"],
  ['megaminx', 'x2', 'DR_Rv'],
  ['megaminx', 'y FR', 'DR y'],
  ['pyraminx', 'U', 'u 2u'],
  ['pyraminx', 'y', 'Uv'],
  ['pyraminx', "U D'", 'Uv'],
  ['master tetraminx', 'u', 'U 2U'],
  ['skewb', 'y F', 'UR y'],
  ['skewb', "R UL'", 'Rv'],
  ['FTO', 'T', 'F_L_Rv'],
  ['FTO', "f B'", 'Fv'],
])('on the %s, %s is %s', (name, alg, same) => {
  const puzzle = puzzleOf(name);
  // Without this, two algs that both did nothing would pass as equal.
  expect(puzzle.algToTransformation(alg).isIdentityTransformation()).toBe(false);
  expect(puzzle.algToTransformation(alg).isIdentical(puzzle.algToTransformation(same))).toBe(true);
});

// Messages count slices from 0: 4R asks for slice 3, while the 2 planes of a 3x3x3 allow at most
// slice 2.
test.each([
  ['3x3x3', '4R', 'Bad slice spec 3 3 vs 2'],
  ['3x3x3', '3r', '! full puzzle rotations must be specified with v suffix.'],
  ['3x3x3', '2Rv', 'Cannot use a prefix with full cube rotations'],
  ['3x3x3', 'm', 'QuantumMove outer layer must be smaller than inner layer.'],
  ['2x2x2', 'M', 'Bad grip in move M'],
  ['megaminx', 'x', 'Could not split X into face names.'],
  ['pyraminx', 'constructor', 'Bad move constructor'],
  ['skewb', '2R', 'Bad move R'],
  ['FTO', 'BB', 'Bad grip in move BBBB'],
])('the %s refuses %s', (name, move, message) => {
  expect(() => puzzleOf(name).moveToTransformation(move)).toThrow(message);
});

test.each([
  ['skewb', 'D U Dv L UR Lv R UL Rv B F Bv'],
  ['FTO', 'F 2F B Fv D 2D U Dv L 2L BR Lv BL 2BL R BLv'],
])('the definition of the %s takes the names of its players', (name, names) => {
  // The names are compared in the order in which the definition lists them.
  expect(Object.keys(puzzleOf(name).definition.moves).slice(0, 16).join(' ')).toBe(names);
});

test('a list of moves admits any amount, but not the same slice from its other end', () => {
  const cube = puzzleOf('3x3x3', { moveList: ['2R'] });
  // Only the grip has to match the list, so the half turn passes though 2R was listed as a
  // quarter. 2L is the same middle slice gripped from the other end, and is refused.
  expect(cube.moveToTransformation("2R2'").repetitionOrder()).toBe(2);
  expect(() => cube.moveToTransformation('2L')).toThrow('could not map to internal move: 2L');
});
