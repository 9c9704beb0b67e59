/*
 * Checks the scramble of a drill with a scripted random source, and that unknown cases or a
 * missing request give nothing.
 */
import { expect, test } from 'vitest';
import { type DrillRequest, generateDrillScramble } from './drill-scramble.ts';

const t: DrillRequest = { type: 'oll', id: 'OLL 45' };

test.each([
  [t, 'none', [0], "F U R U' R' F'"],
  [t, 'none', [1], "U' F U R U' R' F'"],
  [t, 'dual', [0.25, 0.5], "D F D L D' L' F'"],
  [{ type: 'oll', id: 'OLL 58' }, 'none', [], undefined],
  [{ type: 'pll', id: 'OLL 45' }, 'none', [], undefined],
  [undefined, 'six', [], undefined],
] as const)('a drill of %j, colour neutrality %s, drawing %j', (request, cnMode, draws, scramble) => {
  const left = [...draws];
  // A draw of 1 lies past the usual range and is clamped to the last prefix, U'.
  const result = generateDrillScramble(request, () => left.shift()!, cnMode);
  // Nothing may be left over: "none" takes one draw, "dual" two.
  expect([result, left]).toEqual([scramble && { scramble, targetCase: 'OLL 45' }, []]);
});
