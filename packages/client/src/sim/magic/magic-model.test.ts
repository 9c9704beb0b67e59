/*
 * Drives both folding puzzles through their twister and checks the drawn position, the history and
 * the end of the route, stepping the shared tweener by hand.
 */
import { expect, test } from 'vitest';
import { sharedTweener } from '../motion/tweener.ts';
import { MagicModel } from './magic-model.ts';

test('a fold is drawn between two steps, and the next are tried from where it will end', () => {
  const magic = new MagicModel('mmagic');
  magic.twister.push('M Backward F');
  sharedTweener.update(15);
  expect(magic.positionOnRoute).toBe(22.25);
  // The running F will land on 22. The first F' would return to 23, where this direction starts,
  // and the second would leave the route, so neither is queued.
  expect(() => magic.twister.push("F' F'")).toThrow('Fold is outside the documented Magic route');
  magic.twister.push("F' Forward F F");
  while (sharedTweener.update(7));
  expect([magic.positionOnRoute, magic.history.moves.join(' ')]).toEqual([2, "Backward F F' Forward F F"]);
  magic.twister.undo();
  expect(magic.state).toEqual({ direction: 'Forward', step: 1 });
});

test('it is complete at the far end of its route, where it folds no further', () => {
  const magic = new MagicModel('magic');
  magic.twister.setup('F '.repeat(12));
  expect([magic.complete, magic.history.length]).toEqual([true, 0]);
  expect(magic.twister.twist({ kind: 'fold', dir: 1 }, true, false)).toBe(false);
});

test("the twelve tiles' scramble names the end to start from", () => {
  const magic = new MagicModel('mmagic');
  magic.showScramble('M Backward');
  expect(magic.positionOnRoute).toBe(23);
});
