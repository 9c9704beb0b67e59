/*
 * Plays sequences of events through the timer reducer and checks the resulting state, penalty and
 * solve. Moments are plain numbers inside the events, so no fake clock is needed. `play` hands
 * each resulting state to the next event and returns the last transition alone, so effects and
 * solve belong to the final event.
 */
import { expect, test } from 'vitest';
import {
  createIdleTimerState,
  type TimerMachineConfig,
  type TimerMachineEvent,
  type TimerTransition,
  timerReducer,
} from './timer-machine.ts';

type Step = TimerMachineEvent | TimerMachineConfig;

/** Sends events in turn; a configuration among them holds from there on. */
function play(...steps: Step[]): TimerTransition {
  let config: TimerMachineConfig = { inspectionSec: 0 };
  let last: TimerTransition = { state: createIdleTimerState(), effects: [] };
  for (const step of steps) {
    // Events have a `type` and configurations don't, which tells the two apart.
    if ('type' in step) last = timerReducer(last.state, step, config);
    else config = step;
  }
  return last;
}

const down = (nowMs: number): Step => ({ type: 'press-down', nowMs });
const up = (nowMs: number): Step => ({ type: 'press-up', nowMs });
const held: Step = { type: 'hold-ready' };
/**
 * With inspection on, the press at 0 starts inspecting and only the one at 9000 begins a hold;
 * inspection time still counts from 0.
 */
const inspected: Step[] = [{ inspectionSec: 15 }, down(0), down(9000), held];
const running: Step[] = [down(0), held, up(1000)];

// A cube start at 9000 may reach back 2000 ms, so a turn at 4000 becomes a start at 7000. The
// device's run starts at 20,000 - 1500 = 18,500, and its penalty is `ok` because `start-now` drops
// the inspection first.
test.each<[string, Step[], string, object]>([
  ['starts at a reading of 0', [down(0), held, up(0)], 'running', { startedAtMs: 0 }],
  ['lets a release come too early', [down(0), up(540)], 'idle', {}],
  [
    'shows the last time again after a cancelled hold',
    [...running, down(1500), down(2000), up(2100)],
    'stopped',
    { lastMs: 500 },
  ],
  [
    'goes on inspecting after a cancelled hold',
    [{ inspectionSec: 15 }, down(0), down(500), up(600)],
    'inspecting',
    { inspectionStartedAtMs: 0 },
  ],
  ['ignores a second press of a hold', [down(0), held, down(10)], 'ready', {}],
  ['never drops a run with an arming', [...running, { type: 'cancel-arm' }], 'running', { startedAtMs: 1000 }],
  ['forgets the last time on reset', [...running, down(2000), { type: 'reset' }], 'idle', { lastMs: null }],
  [
    'takes a first turn at most 2 s late',
    [down(0), { type: 'start-from-cube', nowMs: 9000, atMs: 4000 }],
    'running',
    { startedAtMs: 7000 },
  ],
  [
    'takes no first turn from the future',
    [down(0), { type: 'start-from-cube', nowMs: 9000, atMs: 9500 }],
    'running',
    { startedAtMs: 9000 },
  ],
  [
    'starts now without the time of a turn',
    [down(0), { type: 'start-from-cube', nowMs: 9000, atMs: Number.NaN }],
    'running',
    { startedAtMs: 9000 },
  ],
  [
    'refuses a stop before the start',
    [...running, { type: 'stop-from-cube', nowMs: 2000, atMs: 900 }],
    'running',
    { startedAtMs: 1000 },
  ],
  [
    'takes over the run of a device',
    [...inspected, { type: 'start-now', nowMs: 20_000, elapsedMs: 1500 }],
    'running',
    { startedAtMs: 18_500, autoPenalty: 'ok' },
  ],
])('%s', (_, steps, phase, fields) => {
  expect(play(...steps).state).toMatchObject({ phase, ...fields });
});

// Inspection began at 0, so the release moment is also its length: up to 15 s is free, up to 17 s
// costs 2 s, beyond that the solve is a DNF.
test.each([
  [15_000, 'ok'],
  [15_000.5, '+2'],
  [17_000, '+2'],
  [17_000.1, 'DNF'],
])('inspecting for %d ms gives %s, whatever the setting became since', (releasedAtMs, autoPenalty) => {
  // The limit is stored when inspection starts, so setting it to 0 before the release must not
  // change the penalty.
  const { solve } = play(...inspected, { inspectionSec: 0 }, up(releasedAtMs), down(releasedAtMs + 1000));
  expect(solve).toMatchObject({ inspectionMs: releasedAtMs, autoPenalty });
});

// The late turn counts from when it was made: 8000 - 1000 = 7000 ms, not 8000. A `NaN` reading is
// taken as 0, which lies before the start, and the negative duration becomes 0.
test.each<[string, Step[], object]>([
  ['a press', [down(0), held, up(100.25), down(250.5)], { timeMs: 150.25, autoPenalty: 'ok' }],
  ['a turn that came late', [...running, { type: 'stop-from-cube', nowMs: 9000, atMs: 8000 }], { timeMs: 7000 }],
  ['giving up', [...running, { type: 'abort-run', nowMs: 4000 }], { timeMs: 3000, autoPenalty: 'DNF' }],
  ['a device', [{ type: 'stop-external', timeMs: 12_340 }], { timeMs: 12_340, inspectionMs: 0 }],
  ['a broken clock', [...running, down(Number.NaN)], { timeMs: 0 }],
])('%s finishes the run', (_, steps, solve) => {
  expect(play(...steps)).toMatchObject({
    solve,
    effects: ['run-stopped'],
    state: { phase: 'stopped', startedAtMs: null },
  });
});
