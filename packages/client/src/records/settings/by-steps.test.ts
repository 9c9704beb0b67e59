/*
 * Checks, from one table of stored settings, both the pool key and the patch that makes the
 * settings fit, then the limits of a valid filter.
 */
import { expect, test } from 'vitest';
import { byStepsPoolKey } from './by-steps.ts';
import { isValidByStepsFilter, reconcileByStepsSettings } from './by-steps-choice.ts';

const stored = (genStepsMetric: string, genSteps: number[], genByStepsOn = true) => ({
  genByStepsOn,
  genStepsMetric,
  genSteps,
});

// The key follows the resolved steps even where the stored ones are out of range: `[2, 6]` from
// the wca source gives `4.6`. When switched off, `[40]` is left alone.
test.each([
  ['222', 'random', stored('face', [3, 4]), 'byst|222|face|3.4|wca', undefined],
  ['222', 'wca', stored('htm', [2, 6]), 'byst|222|htm|4.6', { genSteps: [4, 5, 6] }],
  ['skewb', 'wca', stored('htm', [9, 3]), 'byst|skewb|htm|7.9', { genSteps: [7, 8, 9] }],
  ['pyra', 'random', stored('face', [1]), 'byst|pyra|v|3.5', { genStepsMetric: 'v', genSteps: [3, 4, 5] }],
  ['pyra', 'random', stored('face', [1], false), '', { genStepsMetric: 'v', genSteps: [] }],
  ['222', 'random', stored('face', [40], false), '', undefined],
  ['333', 'random', stored('face', [3]), '', { genByStepsOn: false }],
] as const)('%s from the %s source with %j', (event, source, settings, key, patch) => {
  expect(byStepsPoolKey(event, source, settings, 'wca')).toBe(key);
  expect(reconcileByStepsSettings(event, source, settings)).toEqual(patch);
});

// Gear knows `ftm` alone, from 0 to 6 inclusive.
test.each([
  ['ftm', 0, 6, true],
  ['ftm', 6, 4, false],
  ['ftm', 0, 7, false],
  ['htm', 1, 2, false],
])('a gear filter of %s from %d to %d is valid: %s', (metric, lo, hi, isValid) => {
  expect(isValidByStepsFilter('gear', { metric, lo, hi })).toBe(isValid);
});
