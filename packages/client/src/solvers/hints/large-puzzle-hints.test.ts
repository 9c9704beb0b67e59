/*
 * Checks the count of misplaced megaminx stickers and the solving of Square-1 scrambles. The
 * megaminx figures are held against fixed numbers and against a separate model of the puzzle's
 * state. The Square-1 solves run against a fake worker, which `ask` hands back with the abort
 * controller and the pending solution, so that a test can answer, fail or cancel the solve by
 * hand.
 */
import { answerRequest } from '@tavrinel/scramble-library/workers/scrambler-requests.ts';
import { afterEach, expect, test, vi } from 'vitest';
import { FakeWorker } from '../../base/workers/worker-fixtures.ts';
import { megaminxStateFromScramble } from '../../puzzles/others/megaminx-state.ts';
import { megaminxSolvedStats } from './megaminx-stats.ts';
import { countSquare1Moves, solveSquare1Hint } from './square1-hint.ts';

afterEach(() => vi.useRealTimers());

// One U carries 15 stickers to other faces, and (132 - 15) / 132 rounds to 89 percent. Five equal
// turns cancel out, and in the last scramble the second line undoes the first, which also shows
// that a line break parts two moves.
test.each([
  ['', 0, 100],
  ['U', 15, 89],
  ['U U U U U hello', 0, 100],
  ['D++ D++ D++ D++ D++', 0, 100],
  ["R++ U2 L++ D-- U'\nU D++ L-- U2' R--", 0, 100],
])('megaminx after "%s"', (scramble, misplaced, solvedPercent) => {
  expect(megaminxSolvedStats(scramble)).toEqual({ misplaced, solvedPercent, total: 132 });
});

test('the megaminx has as many stickers out of place as its picture', () => {
  const moves = ['R++', 'D--', 'U', 'R--', "U'", 'D++', 'U2', "U2'"];
  for (let seed = 1; seed <= 100; seed++) {
    // The scrambles look random but follow from the seed, so a failure repeats: seed 1 begins with
    // 9 % 101 % 8 = 1, which is D--.
    const scramble = Array.from({ length: 30 }, (_, k) => moves[((seed * (k + 3) ** 2) % 101) % 8]).join(' ');
    // The state tells each place which sticker it holds, by its home place. With 11 places to a
    // face, a sticker that moved only within its face does not count: home 3 at place 7 is still
    // face 0.
    const strays = megaminxStateFromScramble(scramble).filter(
      (home, place) => Math.floor(home / 11) !== Math.floor(place / 11),
    );
    expect(megaminxSolvedStats(scramble).misplaced, scramble).toBe(strays.length);
  }
});

test('Square-1 moves are slices and turns that turn something', () => {
  // Three turns and two slices make 5, while a turn by nothing and the rotation x2 add no move.
  expect(['(1, 0) / (-1, 0) / (0, 3)', '(0, 0)', 'x2 /'].map(countSquare1Moves)).toEqual([5, 0, 1]);
});

function ask(scramble: string) {
  const [worker, interest] = [new FakeWorker(), new AbortController()];
  return { worker, interest, solution: solveSquare1Hint(scramble, interest.signal, () => worker as never) };
}

test('a compact Square-1 scramble is solved too, and its worker ended', async () => {
  const { worker, solution } = ask('1/-33/');
  // No request has the id 2, so this reply must be passed over; if it were taken, the solution
  // would be a single slice at most and miss the bound below.
  worker.reply({ id: 2, result: '/' });
  worker.reply(answerRequest(undefined as never, worker.sent[0]));
  expect(countSquare1Moves(await solution)).toBeGreaterThanOrEqual(4);
  expect(worker.isEnded).toBe(true);
});

// Each row pairs the expected error with what brings it about. A result may be refused even when
// it is a string, as the last row shows.
test.each<[string, (asked: ReturnType<typeof ask>) => unknown]>([
  ['cancelled', ({ interest }) => interest.abort()],
  ['solver timed out', () => vi.advanceTimersByTime(90_000)],
  ['solver worker failed', ({ worker }) => worker.dispatchEvent(new Event('error'))],
  ['no way', ({ worker }) => worker.reply({ id: 1, error: 'no way' })],
  ['invalid solver response', ({ worker }) => worker.reply({ id: 1, result: 7 })],
  ['invalid solver response', ({ worker }) => worker.reply({ id: 1, result: '(3,0)' })],
])('a Square-1 solve that fails with "%s" ends its worker', async (reason, happen) => {
  // Must come before `ask`, so that the solve's time limit is set on the fake clock, where it can
  // be advanced and counted.
  vi.useFakeTimers();
  const asked = ask('(1, 0) /');
  happen(asked);
  await expect(asked.solution).rejects.toThrow(reason);
  // A count of 0 shows that the time limit was cleared along with the worker.
  expect([asked.worker.isEnded, vi.getTimerCount()]).toEqual([true, 0]);
});
