/*
 * Checks the three layers of the window statistics: reading one key, normalizing a list of them,
 * and choosing columns on top of that. The tables feed in raw values of any type, as a store might
 * hold them.
 */
import { describe, expect, it } from 'vitest';
import { availableRollingColumns, replaceRollingColumn, rollingColumnsForEvent } from './rolling-column-choices.ts';
import { normalizeRollingColumns, parseRollingColumn, withDefaultRollingColumns } from './rolling-column-keys.ts';

describe('rolling column keys', () => {
  // Leading zeros go, so that equal sizes share one key. The sizes next to both limits are covered
  // as well.
  it.each([
    ['mo3', 'mo3'],
    ['ao007', 'ao7'],
    ['ao100000', 'ao100000'],
    ['ao100001', undefined],
    ['ao2', undefined],
    ['AO5', undefined],
    ['ao5 ', undefined],
    ['mo5', undefined],
    [5, undefined],
  ])('reads %j as %j', (value, key) => expect(parseRollingColumn(value)?.key).toBe(key));

  // Each row holds the input, its normalized form and that form filled up to two. With equal sizes
  // the mean comes first: "mo3" before "ao3".
  it.each([
    [
      ['ao100', 'ao5', 'ao12'],
      ['ao5', 'ao12'],
      ['ao5', 'ao12'],
    ],
    [
      ['ao12', 'ao12', 'ao3', 'mo3'],
      ['mo3', 'ao3'],
      ['mo3', 'ao3'],
    ],
    [['ao100'], ['ao100'], ['ao5', 'ao100']],
    [['ao5'], ['ao5'], ['ao5', 'ao12']],
    [['mo3', 'x'], ['mo3'], ['mo3', 'ao5']],
    ['ao5', [], ['ao5', 'ao12']],
  ])('normalizes %j', (value, columns, filledUp) => {
    expect(normalizeRollingColumns(value)).toEqual(columns);
    expect(withDefaultRollingColumns(value)).toEqual(filledUp);
  });

  it('replaces a column and offers those not shown', () => {
    expect(replaceRollingColumn(['ao5', 'ao12'], 'ao5', 'ao100')).toEqual(['ao12', 'ao100']);
    expect(replaceRollingColumn(['ao5', 'ao12'], 'ao5', 'ao12')).toEqual(['ao5', 'ao12']);
    expect(availableRollingColumns(['ao5', 'ao12']).slice(0, 2)).toEqual(['mo3', 'ao25']);
    expect(rollingColumnsForEvent('333mbld', ['ao5'])).toEqual([]);
  });
});
