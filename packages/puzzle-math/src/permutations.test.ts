/*
 * Checks the numberings against hand-checkable lists and by round trips between index and list,
 * then the cycles, products and move tables built on them. Seeded scrambles depend on these
 * numbers, so an expected value that changes means that the numbering has changed.
 */
import { expect, test } from 'vitest';
import {
  acycle,
  Coord,
  circle,
  createMoveHash,
  edgeMove,
  getNOri,
  getNParity,
  getNPerm,
  permMul4,
  permOriMult,
  setNOri,
  setNPerm,
} from './permutations.ts';

const inversions = (list: number[]) => list.flatMap((item, i) => list.slice(i).filter((later) => later < item)).length;

// Size 15 is the last to use the packed words and 16 the first to be counted directly. Rank 15! +
// 1 puts 1 first and swaps the last two.
test.each([
  [4, 5, [0, 3, 2, 1]],
  [12, 479001599, [11, 10, 9, 8, 7, 6, 5, 4, 3, 2, 1, 0]],
  [15, 1307674367999, [14, 13, 12, 11, 10, 9, 8, 7, 6, 5, 4, 3, 2, 1, 0]],
  [16, 1307674368001, [1, 0, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 15, 14]],
])('permutations of %i are ranked lexicographically, also beyond 32 bits', (n, rank, list) => {
  expect(setNPerm([], rank, n)).toEqual(list);
  for (let step = 0; step <= 200; step++) {
    const some = Math.floor((rank * step) / 200);
    const perm = setNPerm([], some, n);
    expect([getNPerm(perm), getNParity(some, n)]).toEqual([some, inversions(perm) % 2]);
  }
});

// For even permutations, index 1 becomes rank 2, 0213, which is odd, so its last two entries are
// swapped to give 0231.
test.each([
  ['even permutations', new Coord('p', 4, -1), 12, { 1: '0231', 2: '0312', 3: '1032', 11: '3210' }],
  ['twists that add up', new Coord('o', 4, -3), 27, { 5: '0210' }],
  ['free twists', new Coord('o', 4, 3), 81, { 32: '1210' }],
  ['two colours', new Coord('c', 4, [2, 2]), 6, { 0: '0011', 1: '0101', 2: '0110', 3: '1001', 5: '1100' }],
  ['three colours', new Coord('c', 9, [3, 3, 3]), 1680, { 1679: '222111000' }],
])('a coordinate numbers %s', (_, coord, size, known) => {
  for (const [index, list] of Object.entries(known)) expect(coord.set([], Number(index)).join('')).toBe(list);
  const all = [...Array(size).keys()];
  expect(all.map((index) => coord.get(coord.set([], index)))).toEqual(all);
});

test('cycles and products carry pieces forwards', () => {
  const list = [...'abcd'];
  circle(list, 0, 1, 2)(list, 3);
  expect(list.join('')).toBe('cabd');

  const twists = [0, 0, 0, 0];
  // Each entry gains the difference of the two places' values plus the base 3: from place 2 to 3,
  // 1 − 2 + 3 = 2.
  acycle(twists, [0, 1, 2, 3], 1, [0, 1, 2, 1, 3]);
  expect(twists).toEqual([2, 4, 4, 2]);
  expect(setNOri([], getNOri(twists, 4, 3), 4, 3)).toEqual([2, 1, 1, 2]);

  const edges = [0, 2, 4, 6, 8, 10, 12, 14, 16, 18, 20, 22];
  edgeMove(edges, 0);
  expect(edges).toEqual([9, 2, 4, 6, 17, 10, 12, 1, 15, 18, 20, 22]);

  const [prod, ori] = [[], []];
  permOriMult([1, 2, 0], [0, 2, 1], prod, [1, 2, 0], [0, 0, 2], ori, 3);
  expect([...prod, ...ori]).toEqual([1, 0, 2, 1, 0, 1]);
  // Rank 1 is 0132; applied after rank 2, 0213, it gives 0312, which is rank 4.
  expect(permMul4[1]!.slice(0, 6)).toEqual([1, 0, 4, 5, 2, 3]);
});

test('reachable states are numbered nearest first, and a move that does not apply is marked', () => {
  const step = (at: number, by: number) => (at + by > 3 ? undefined : at + by);
  const [table, indexOf] = createMoveHash(0, [2, 1], String, step);
  // Move 2 is tried before move 1, so state 2 gets number 1 and state 1 number 2; the table's
  // columns follow these numbers.
  expect([...indexOf.keys()]).toEqual(['0', '2', '1', '3']);
  expect(table.map(String)).toEqual(['1,-1,3,-1', '2,3,1,-1']);
});
