/*
 * Pins the texts of the big timer, for the machine's own time and for a result that a screen holds
 * instead. Each row merges its few changes over one base object, so it names just what matters to
 * it.
 */
import { expect, test } from 'vitest';
import type { SolveRecord } from '../records/timer-records.ts';
import { resultDisplayText, type TimerDisplay, timerDisplayText } from './timer-readout.ts';

// The base time of 12,345.6 ms reads 12.346 with three decimals but 12.34 with two, where rounding
// would give 12.35. Penalties show in the stopped phase alone: while holding, a DNF leaves the
// time visible.
test.each<[string, Partial<TimerDisplay>]>([
  ['12.346', {}],
  ['12.34', { precision: 2 }],
  ['0.000', { phase: 'ready' }],
  ['12.3', { phase: 'running', runningPrecision: 1 }],
  ['', { phase: 'running', hideTime: true }],
  ['14.346+', { phase: 'stopped', lastPenalty: '+2', hideTime: true }],
  ['DNS', { phase: 'stopped', lastPenalty: 'DNS' }],
  ['12.346', { phase: 'holding', lastPenalty: 'DNF' }],
  ['0', { phase: 'inspecting', inspectionDisplayMs: 400 }],
  ['14', { phase: 'inspecting', inspectionDisplayMs: 14_999 }],
  ['+2', { phase: 'inspecting', inspectionDisplayMs: 16_200 }],
  ['DNF', { phase: 'inspecting', inspectionDisplayMs: 17_500 }],
  ['', { timingEnabled: false }],
])('"%s" for %o', (text, changes) => {
  const display: TimerDisplay = {
    timingEnabled: true,
    phase: 'idle',
    displayMs: 12_345.6,
    inspectionDisplayMs: 0,
    inspectionLimitSec: 15,
    lastPenalty: null,
    hideTime: false,
  };
  expect(timerDisplayText({ ...display, ...changes })).toBe(text);
});

// 26,000 stands for 26 seconds in a timed event but for 26 moves in 333fm, so no decimals may
// appear there.
test.each<[string, Partial<SolveRecord>]>([
  ['DNF', { penalty: 'DNF', timeMs: 0 }],
  ['28.000+', { penalty: '+2' }],
  ['26', { event: '333fm' }],
  ['2/3 26', { event: '333mbld', mbld: { solved: 2, attempted: 3 } }],
])('a result typed before any run reads "%s"', (text, fields) => {
  // An idle machine with zero times proves that the text comes from the record.
  const idle = { phase: 'idle', displayMs: 0, inspectionDisplayMs: 0, inspectionLimitSec: 0 } as const;
  const typed: SolveRecord = { id: 'a', ts: 1, event: '333', scramble: '', timeMs: 26_000, penalty: 'ok', ...fields };
  expect(resultDisplayText({ ...idle, timingEnabled: true, hideTime: false }, typed)).toBe(text);
});
