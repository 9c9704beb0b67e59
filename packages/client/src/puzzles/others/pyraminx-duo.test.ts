/*
 * Checks the Pyraminx Duo from a single turn up to the complete list of states, and then its
 * errors. Draws are compared with that list in order, so a change in the order of moves or nodes
 * fails here.
 */
import { expect, test } from 'vitest';
import {
  applyDuoTurn,
  DUO_CORNER_FACES,
  duoSolvedState,
  duoStateFromAlg,
  duoStateGraph,
  duoStickerColor,
  generatePyraminxDuoScramble,
  isDuoSolved,
} from './pyraminx-duo.ts';

test('a turn twists its corner and carries the three centres around it along', () => {
  const state = duoStateFromAlg('U');
  expect(state).toEqual({ corners: [1, 0, 0, 0], centers: [0, 2, 3, 1] });
  expect(DUO_CORNER_FACES[0]?.map((face) => duoStickerColor(state, face, 0))).toEqual([2, 1, 3]);
  expect(DUO_CORNER_FACES[0]?.map((face) => duoStickerColor(state, face))).toEqual([2, 1, 3]);
  // Three thirds bring a corner home, while two leave it with a twist of 2.
  expect([' ', 'U U U', "L L'", 'U U'].map((text) => isDuoSolved(duoStateFromAlg(text)))).toEqual([
    true,
    true,
    true,
    false,
  ]);
});

test('the scrambles are the shortest ways to all states two or more turns away', () => {
  const { nodes, candidates } = duoStateGraph();
  const counts = [0, 1, 2, 3, 4].map((distance) => nodes.filter((node) => node.distance === distance).length);
  expect(counts).toEqual([1, 8, 48, 188, 79]);
  // The states at distance 0 and 1 are no candidates, which leaves 48 + 188 + 79 = 315. The added
  // half aims at the middle of each share, so rounding cannot shift the index.
  const scrambles = candidates.map((_, index) => generatePyraminxDuoScramble(() => (index + 0.5) / 315));
  expect(scrambles.map(duoStateFromAlg)).toEqual(nodes.slice(9).map((node) => node.state));
  expect([scrambles[0], scrambles.at(-1)]).toEqual(['U L', "U' B' R L"]);
});

test.each([
  ['Invalid Pyraminx Duo move: R2', () => duoStateFromAlg('U R2')],
  ['Invalid Pyraminx Duo turn', () => applyDuoTurn(duoSolvedState(), { corner: 4, dir: 1 })],
  ['A corner has no sticker on its opposite face', () => duoStickerColor(duoSolvedState(), 0, 0)],
  ['Pyraminx Duo RNG must return a number in [0, 1)', () => generatePyraminxDuoScramble(() => 1)],
  ['Pyraminx Duo RNG must return a number in [0, 1)', () => generatePyraminxDuoScramble(() => Number.NaN)],
])('fails with "%s"', (message, attempt) => expect(attempt).toThrow(message));
