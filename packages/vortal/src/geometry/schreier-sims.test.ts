/*
 * Compares computed group orders with products of known counts, and the exported texts with fixed
 * samples. Puzzles are built by name, their moves taken as permutations and handed to
 * `schreierSims`, or written out through the geometry's own methods. The orders are bigints
 * because most exceed what a number holds exactly.
 */
import { expect, test } from 'vitest';
import { factorial, Perm } from './perm.ts';
import { getPuzzleGeometryByName } from './puzzle-geometry.ts';
import { schreierSims } from './schreier-sims.ts';

/**
 * Must be said outright, because building by name otherwise switches `allMoves` on.
 */
const faceTurns = { allMoves: false };
/**
 * Half of all arrangements: those that an even number of swaps can reach.
 */
const evenOrders = (pieces: number) => factorial(pieces) / 2n;
const quiet = () => {};

// The orders can be checked by hand: the 2x2x2 with one corner held has 7! · 3^6 = 3,674,160
// states, and oriented centres multiply the 3x3x3 by 4^6 / 2 = 2048.
test.each([
  ['2x2x2', { fixedPieceType: 'v' }, 3_674_160n],
  ['3x3x3', faceTurns, 43_252_003_274_489_856_000n],
  ['3x3x3', { ...faceTurns, orientCenters: true }, 88_580_102_706_155_225_088_000n],
  ['3x3x3', { moveList: ['R', 'U'], optimizeOrbits: true }, 73_483_200n],
  ['4x4x4', { fixedPieceType: 'v', outerBlockMoves: true }, (3_674_160n * factorial(24) ** 2n) / 2n],
  ['pyraminx', { ...faceTurns, vertexMoves: true }, 75_582_720n],
  ['skewb', { fixedPieceType: 'v' }, 3_149_280n],
  ['dino', faceTurns, 239_500_800n],
  // The puzzle can still be rotated about the centre that is held.
  ['skewb diamond', { fixedPieceType: 'f' }, 3n * 138_240n],
  ['FTO', faceTurns, evenOrders(6) * 2n ** 5n * evenOrders(12) ** 3n],
  ['megaminx', faceTurns, evenOrders(20) * 3n ** 19n * evenOrders(30) * 2n ** 29n],
] as const)('the group of the %s with %j', (name, options, order) => {
  expect(schreierSims(getPuzzleGeometryByName(name, options).getMovesAsPerms(), quiet)).toBe(order);
});

test('the progress lines', () => {
  const lines: string[] = [];
  // There is one line per generator. After `R` alone the words have lengths 0, 1, 2 and 3, whose
  // mean is 1.5. At the end 8! · 3^8 reassemblies over 7! · 3^6 reachable states leave 72.
  getPuzzleGeometryByName('2x2x2', { moveList: ['R', 'U', 'F'] }).writeSchreierSims((line) => lines.push(line));
  expect(lines).toEqual([
    'Reassembly size is 264539520',
    expect.stringMatching(/^0: sz 4 T \d+ sol 1.5 none 3 mults 2\^2$/),
    expect.stringMatching(/^1: sz 29160 /),
    expect.stringMatching(/^2: sz 3674160 .* mults 2\^4\*3\^8\*5\*7$/),
    'Ratio is 72',
  ]);
});

test('a scrambled state can be reached by the moves', () => {
  const pg = getPuzzleGeometryByName('3x3x3', { ...faceTurns, scrambleAmount: 1 });
  const def = getPuzzleGeometryByName('3x3x3', faceTurns).getOrbitsDef(false);
  expect(pg.getOrbitsDef(false).solved.equal(def.solved)).toBe(false);
  // A generator that already lies in the group cannot enlarge it, so an unchanged order proves the
  // scramble reachable.
  const generators = [...pg.getMovesAsPerms(), def.getScrambleTransformation(0).toPerm()];
  expect(schreierSims(generators, quiet)).toBe(43_252_003_274_489_856_000n);
});

test('the canonical sequences of the 3x3x3', () => {
  const lines: string[] = [];
  getPuzzleGeometryByName('3x3x3', faceTurns).showcanon((line) => lines.push(line));
  // Two moves give 243: 18 · 15 = 270 pairs on different faces, less 27 because opposite faces
  // commute.
  expect(lines.slice(0, 5).map((line) => line.split(' ')[2])).toEqual(['1', '18', '243', '3240', '43254']);
  expect(() => getPuzzleGeometryByName('megaminx', { addRotations: true }).showcanon(quiet)).toThrow(
    'Canon info too big for bitmask',
  );
});

test('cycles follow a piece on its way', () => {
  // Entry i names the place from which i is filled, so the piece in place 1 goes to 3, then 2.
  expect([new Perm([1, 2, 0]).toGap(), Perm.identity(3).toMathematica()]).toEqual(['(1,3,2)', 'Cycles[{}]']);
});

test('the texts for other programs write a primed move as its inverse', () => {
  const pg = getPuzzleGeometryByName('2x2x2', { moveList: ["F'"] });
  const unprimed = getPuzzleGeometryByName('2x2x2', { moveList: ['F'] });
  expect(pg.writegap()).toBe(unprimed.writegap());
  expect(pg.writegap()).toMatch(/^# PuzzleGeometry 0\.1.*\n# \nM_F:=\(1,.*\);\nGen:=\[M_F\];\nip:=\[\[1\],\[4\],/);
  expect(pg.writemathematica()).toMatch(/\*\)\nmF=Cycles\[\{\{1,.*\}\}\];\ngen=\{mF\};/);
  expect(pg.writeksolve('Pocket')).toMatch(/\nName Pocket\n\nSet CORNERS 8 3\n# 1 F'\n# 2 \n/);
  expect(pg.writeksolve().split('\n').slice(-10).join('|')).toBe(
    'Solved|CORNERS|7 6 8 4 1 2 5 3|End||Move F|CORNERS|4 2 3 6 1 5 7 8|2 0 0 1 1 2 0 0|End',
  );
});
