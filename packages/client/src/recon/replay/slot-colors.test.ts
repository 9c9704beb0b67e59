/*
 * Pins down which labels count as naming colours and how a slot's pair is ordered around its
 * cross, including the inputs that must come back unchanged or undefined.
 */
import { expect, test } from 'vitest';
import { colorPrefixOf, orderSlotColors, parseCrossColor } from './slot-colors.ts';

test('labels tell their colours', () => {
  expect(['BR/F2', 'W cross', 'Brown', 'WGB', 'w cross', 'G'].map(colorPrefixOf)).toEqual([
    'BR',
    'W',
    undefined,
    undefined,
    undefined,
    'G',
  ]);
  expect(parseCrossColor(['F2L', ' y xxcross', 'W cross'])).toBe('Y');
  expect(parseCrossColor(['W crossing', 'cross'])).toBeUndefined();
  // Round white the order is G, O, B, R, so RG is swapped and GR stays. W is no side colour of a
  // white cross and G is no pair, so both pass through.
  expect(['RG', 'GR', 'WG', 'G'].map((pair) => orderSlotColors(pair, 'W'))).toEqual(['GR', 'GR', 'WG', 'G']);
});
