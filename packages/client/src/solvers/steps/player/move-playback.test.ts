/*
 * Drives `MovePlayback` on fake timers against a puzzle that merely records its moves. The helper
 * `player` loads a scramble and three moves but leaves it to the test to attach the puzzle, and
 * its `after` advances the clock and returns the recorded moves with the playing flag. Calls to
 * `after` add up, since they share one clock.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { MovePlayback, type PlayedPuzzle } from './move-playback.ts';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

function player(refused = '') {
  const playback = new MovePlayback();
  let shown: string[] = [];
  const puzzle: PlayedPuzzle = {
    applyPrefix(scramble, moves, count) {
      shown = [scramble, ...moves.slice(0, count)];
      return true;
    },
    // `push` returns the new length, so an accepted move gives true; the refused one gives false
    // and is not recorded.
    pushMove: (move) => move !== refused && shown.push(move) > 0,
  };
  playback.load('F', 'R U D');
  const after = (ms: number) => {
    vi.advanceTimersByTime(ms);
    return [shown.join(' '), playback.state.getState().playing];
  };
  return { playback, puzzle, after };
}

test('a wish to play waits for the puzzle, plays to the end, and then begins anew', () => {
  const { playback, puzzle, after } = player();
  playback.play();
  expect(after(5000)).toEqual(['', true]);
  playback.setPuzzle(puzzle);
  expect(after(520)).toEqual(['F R', true]);
  expect(after(1040)).toEqual(['F R U D', false]);
  playback.togglePlay();
  // Play is already wanted here, so this second call must not double the pace: 520 ms still bring
  // a single move.
  playback.play();
  expect(after(520)).toEqual(['F R', true]);
  playback.setPuzzle(undefined);
  expect(vi.getTimerCount()).toBe(0);
});

test('seeking and a refused move stop it, and shorter moves pull the step back', () => {
  const { playback, puzzle, after } = player('U');
  playback.setPuzzle(puzzle);
  playback.play();
  expect(after(5000)).toEqual(['F R', false]);
  playback.play();
  // 9 lies beyond the three moves and lands on the last. The refused `U` appears too, because
  // seeking goes through `applyPrefix`, which refuses nothing.
  playback.jumpToMoveCount(9);
  expect(after(5000)).toEqual(['F R U D', false]);
  playback.load('B', 'L');
  expect(after(0)).toEqual(['B L', false]);
  expect(playback.state.getState()).toMatchObject({ step: 1, total: 1 });
});
