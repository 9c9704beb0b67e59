/*
 * Toy puzzles with known answers check first a distance table, then the searches. The expected
 * solutions are exact move lists, so trying moves in another order fails here even when the result
 * still solves the state. Continuing calls resume from what the previous search left in the same
 * object, so the order of the expectations matters.
 */
import { expect, test } from 'vitest';
import { createPrun, getPruning, gSolver, pruningTable, Searcher, Solver } from './pruning-search.ts';

/** Forwards or backwards round a ring. */
const ring = (size: number) => (at: number, move: number) => (at + (move ? size - 1 : 1)) % size;

test.each([
  ['forwards', undefined],
  ['backwards from layer 3', 3],
  ['with limits of 0', 0],
])('distances are exact up to 14 and never wrap round, filled %s', (_, backwardFrom) => {
  const table = pruningTable(41);
  // `&&` passes undefined and 0 on, and both select the default limits; with 3 the limit is 99,
  // which is cut to layer 13.
  createPrun(table, 0, 41, backwardFrom && 99, ring(41), 2, 1, backwardFrom);
  const places = [...Array(41).keys()];
  // Place 27 reads 14, the way round being shorter; place 20 is 20 steps off and reads 15.
  expect(places.map((at) => getPruning(table, at))).toEqual(places.map((at) => Math.min(at, 41 - at, 15)));
});

test('a solver tries one move more than it is told, and takes 0 for no limit', () => {
  // Only the axis that matches the place's parity goes down, so a place is as far away as its number.
  const solver = new Solver(2, 1, [
    [0, (at, axis) => Math.max(0, Math.min(13, at % 2 === axis ? at - 1 : at + 1)), 14],
  ]);
  const length = (at: number, limit: number) => solver.search([at], 0, limit)?.length;
  // A limit of 9 allows ten moves: enough from 10, one short from 11.
  expect([length(0, 9), length(10, 9), length(11, 9), length(13, 0)]).toEqual([0, 10, undefined, 13]);
  expect(
    solver.toStr(
      [0, 1, 2].map((power) => [0, power]),
      'U',
      ["'", '2', ' '],
    ),
  ).toBe("U' U2 U ");
});

test('a searcher goes on to other solutions, to other starts, and stops when its budget is spent', () => {
  const turn = (dials: number[], axis: number) => dials.with(axis, (dials[axis]! + 1) % 4);
  const searcher = new Searcher<number[]>(null, (dials) => dials.filter(Boolean).length, turn, 2, 3);
  // Dial 0 needs three turns from 1 to 0, hence power 2; dial 1 needs two, hence power 1.
  expect(String(searcher.solve([1, 2], 0, 2))).toBe('0,2,1,1');
  expect(String(searcher.next(2))).toBe('1,1,0,2');
  expect(searcher.next(2)).toBeUndefined();
  expect(String(searcher.solve([1, 2], 0, 2, ([first]) => first![0] === 1))).toBe('1,1,0,2');
  expect(searcher.solveMulti([[1, 2], [0, 3]], 0, 2)).toEqual([[[1, 0]], 1]); // biome-ignore format: a row
  expect(searcher.solve([1, 2], 0, 2, undefined, 1)).toBeUndefined();
});

test('a solver of texts lists solutions in turn, in portions too, and every search starts afresh', () => {
  // Sorting gives each set of letters a single spelling, so equal states share one map entry.
  const flip = (state: string, move: string) =>
    state.includes(move) ? state.replace(move, '') : [...state, move].sort().join('');
  const solver = new gSolver(
    ['constructor'],
    (state, move) => flip(state.replace('constructor', ''), move) || 'constructor',
    { a: 0, b: 1, c: 2 },
  );
  expect(solver.search('constructor')).toEqual([]);
  for (let round = 0; round < 2; round++) {
    expect(solver.search('abc')).toEqual(['a', 'b', 'c']);
    let next: string[] | undefined;
    // A budget of 5 can run out before an answer, so undefined here means call again.
    for (let call = 0; call < 20 && !next; call++) next = solver.searchNext(3, 5);
    expect(next).toEqual(['a', 'c', 'b']);
  }
});
