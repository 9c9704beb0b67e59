/*
 * Tests the scramblers of this folder by notation and length, and by replaying their scrambles to
 * see that they belong to the state that was drawn. That state is recovered by seeding twice: once
 * to repeat the draws by hand, once to let the scrambler make them.
 */
import { expect, test, vi } from 'vitest';
import { createScrambleLibrary } from '../library.ts';
import { edgePermOfScramble, roundTripCheck, testDino, testRedi } from './redi.ts';

const { getScramble, setSeed, context } = createScrambleLibrary();
const { rn, rndPerm } = context.random;

/** What `draw` takes from a seed, and the scramble that the same seed gives. */
function drawnAndScramble<T>(type: string, seed: number, draw: () => T): [T, string] {
  // `draw` has to ask for the same numbers in the same order as the scrambler, or the two states
  // differ.
  setSeed(seed);
  const drawn = draw();
  setSeed(seed);
  return [drawn, getScramble(type)];
}

test.each([
  ['133', 200, /^([RLFB]( |$)){1,8}$/],
  ['223', 20, /^(([UD][2']?|[RF]2)( |$)){1,14}$/],
  ['lsemu', 50, /^([UM][2']?( |$)){1,20}$/],
  ['gearo', 200, /^([URF]([2-5]?'?|6)( |$)){1,6}$/],
  ['gearso', 200, /^([URF]([2-5]?'?|6)( |$)){4,6}$/],
  ['dinoso', 2, /^([FLBRflbr]'?( |$)){10,}$/],
])('%s is never longer or shorter than it may be', (type, count, notation) => {
  setSeed(type);
  for (let i = 0; i < count; i++) expect(getScramble(type)).toMatch(notation);
});

test('the 1x3x3 has a scramble for each of its 191 unsolved states', () => {
  setSeed('all');
  // There are 4! × 16 / 2 = 192 states with the solved one. With 3000 draws each of the others
  // comes up about 16 times.
  expect(new Set(Array.from({ length: 3000 }, () => getScramble('133'))).size).toBe(191);
});

test.each([
  ['rediso', 30],
  ['dinoo', 2],
])('%s solves the state that was drawn', (type, count) => {
  for (let seed = 0; seed < count; seed++) {
    const draw = () => ({ edges: rndPerm(12, true), twists: Array.from({ length: 8 }, () => rn(3)) });
    const [{ edges, twists }, scramble] = drawnAndScramble(type, seed, draw);
    expect(edgePermOfScramble(scramble).map((from) => edges[from])).toEqual([...edges.keys()]);
    // A move's length is its number of third turns: 1 for F, 2 for F'.
    for (const move of scramble.split(' ')) twists['FLBRflbr'.indexOf(move[0]!)]! += move.length;
    expect(type === 'rediso' ? twists.every((twist) => twist % 3 === 0) : roundTripCheck(scramble)).toBe(true);
  }
});

test.each([testRedi, testDino])('a self-test writes moves and their solution (%#)', (selfTest) => {
  const log = vi.spyOn(console, 'log').mockImplementationOnce(() => {});
  selfTest();
  const line: string = log.mock.lastCall![0];
  expect(edgePermOfScramble(line), line).toEqual(edgePermOfScramble(''));
  // Joined matches again add up to third turns: F and F' give 3, which is 0 modulo 3.
  const twists = [...'FLBRflbr'].map((corner) => (line.match(RegExp(`${corner}'?`, 'g'))?.join('').length ?? 0) % 3);
  if (selfTest === testRedi) expect(twists, line).toEqual(Array(8).fill(0));
});

test.each([
  ['15prp', 4, 'DURL'],
  ['15prmp', 4, 'UDLR'],
  ['8prap', 3, '￬￪￫￩'],
])('%s slides the solved board into the position that was drawn', (type, size, downUpRightLeft) => {
  for (let seed = 0; seed < 5; seed++) {
    setSeed(seed);
    const scramble = getScramble(type);
    const board = Array.from({ length: size * size }, (_, cell) => cell);
    let blank = board.length - 1;
    // Taking the text apart by character reads D2 as D and 2; a lone D counts once.
    for (const [symbol, count = 1] of scramble.split(' ')) {
      // The blank moves against the tiles: when one slides down, the blank goes up a row.
      const step = [-size, size, -1, 1][downUpRightLeft.indexOf(symbol!)]!;
      for (let i = 0; i < Number(count); i++, blank += step)
        [board[blank], board[blank + step]] = [board[blank + step]!, board[blank]!];
    }
    setSeed(seed);
    // Positions that can't be solved are drawn again, so the one used may be any of the first few.
    expect(Array.from({ length: 12 }, () => rndPerm(board.length))).toContainEqual(board);
  }
});
