/*
 * Fixes the first moves of seeded scrambles, so that a change in the order of axes, ends or
 * amounts shows up. It also checks the length, the refusal of bad draws and the match between the
 * puzzle table and the timer's events.
 */
import { expect, test } from 'vitest';
import { isNativePuzzleId } from './native-puzzle-aspects.ts';
import { generateNativePuzzleScramble, NATIVE_PUZZLES } from './native-puzzles.ts';
import { TIMER_EVENTS } from './timer-events.ts';

test.each([
  ['superz', 0, 'F DRF F DRF'],
  ['dogic', 0, 'FREGU HIERCw FREGU HIERCw'],
  ['masterbrilic', 0, 'U 1-2F 1-3U F 1-2U 1-3F'],
  ['latticex', 0, 'F DRF F DRFw F 3DRFw F DRF'],
  ['cube3heli', 0, 'F DF Fw DFw'],
  ['fto5', 0, 'F 1-2D 1-3F D'],
  ['superz', 0.999999, "R' UFR' R' UFR'"],
  ['dogic', 0.999999, "DHCAN' IHDBSw' DHCAN'"],
  ['quadx', 0.999999, "DR' FRw' DR'"],
  ['dogic', 0.5, "JGEIS2' BKMJSw2'"],
] as const)('%s with draws of %d begins %s', (id, draw, beginning) => {
  // With one constant for every draw, 0.5 on dogic picks axis 3 of 6, its second end and the third
  // of four amounts: JGEIS2'.
  const moves = generateNativePuzzleScramble(id, () => draw).split(' ');
  expect(moves.slice(0, beginning.split(' ').length).join(' ')).toBe(beginning);
  expect(moves).toHaveLength(NATIVE_PUZZLES[id].scrambleLength);
});

test.each([1, -0.1, Number.NaN])('a source that gives %d is refused', (draw) => {
  expect(() => generateNativePuzzleScramble('eto', () => draw)).toThrow('Random source must return a number in [0, 1)');
});

test('every puzzle is an event, and nothing else passes for one', () => {
  const events = new Set<string>(TIMER_EVENTS.map(({ id }) => id));
  expect(Object.keys(NATIVE_PUZZLES).filter((id) => !events.has(id))).toEqual([]);
  // `fto` is no key of the table, and `toString` is one that objects inherit.
  expect(['fto', 'toString', 3].some(isNativePuzzleId)).toBe(false);
});
