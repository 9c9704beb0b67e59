/*
 * Drives the timer driver on a fake clock, with animation frames stood in for by 16 ms timeouts,
 * so that advancing timers plays out holds, frames and late handlers. `setUp` gives a driver whose
 * callbacks write to one log. The tests send presses, cube signals or device calls and compare the
 * phase and the log.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { TimerDriver, type TimerDriverInputs } from './timer-driver.ts';

beforeEach(() => {
  vi.useFakeTimers({ now: 0 });
  vi.stubGlobal('requestAnimationFrame', (draw: () => void) => setTimeout(draw, 16));
  // The fake timers must be installed by now: `clearTimeout` is looked up at once, and the real
  // one couldn't cancel a fake timeout.
  vi.stubGlobal('cancelAnimationFrame', clearTimeout);
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

function setUp(changes: Partial<TimerDriverInputs> = {}) {
  const log: string[] = [];
  const inputs: TimerDriverInputs = {
    holdMs: 550,
    inspectionSec: 0,
    onStart: (startedAtMs) => log.push(`start ${startedAtMs}`),
    onTransition: ({ effects }) => log.push(...effects),
    onComplete: ({ timeMs }) => log.push(`time ${timeMs}`),
    ...changes,
  };
  const driver = new TimerDriver(() => inputs);
  // The driver asks for the inputs at each use, so the same object is altered in place, and before
  // `inputsChanged` compares old with new.
  const change = (next: Partial<TimerDriverInputs>) => {
    Object.assign(inputs, next);
    driver.inputsChanged();
  };
  return { driver, log, change, origin: performance.now() };
}

test('a held press starts a run, the next press stops it, and time counts on frames alone', () => {
  const { driver, log, origin } = setUp();
  const [changed, drawn] = [vi.fn(), vi.fn()];
  driver.subscribe(changed);
  driver.subscribeFrame(drawn);
  driver.pressDown();
  vi.advanceTimersByTime(600);
  expect(driver.machine.phase).toBe('ready');
  driver.pressUp();
  // Forgets the state changes of the hold and the start, so the check below covers counting alone.
  changed.mockClear();
  vi.advanceTimersByTime(1000);
  expect(drawn.mock.calls.length).toBeGreaterThan(50);
  expect(changed).not.toHaveBeenCalled();
  driver.pressDown();
  const startedAt = origin + 600;
  expect(log).toEqual(['hold-started', `start ${startedAt}`, 'run-started', 'run-stopped', 'time 1000']);
  expect(vi.getTimerCount()).toBe(0);
});

// The hold ends at 550 ms. In the first row no timer has fired, and the release itself completes
// the hold. In the second the timer is already ready at 700 ms, yet a release made at 540 ms
// cancels it.
test.each([
  ['long enough, though the delay had no chance to run', 550, 0, 'running'],
  ['too short, though the delay ran out before it was heard', 540, 700, 'idle'],
])('a hold is judged by its own moments: %s', (_, heldMs, heardLateMs, phase) => {
  const { driver, origin } = setUp();
  driver.pressDown(origin);
  vi.advanceTimersByTime(heardLateMs);
  driver.pressUp(origin + heldMs);
  expect(driver.machine.phase).toBe(phase);
});

// A press 100 ms after the start still counts as a bounce, one at 101 ms stops the run. The
// device's run began at -1500, so its bounce lies at -1400 and a stop at 0 gives 1500 ms.
test.each([
  ['a press', 0, 0, 100, 101],
  ['a press that is heard late', 0, 500, 100, 101],
  ['a device that tells of 1.5 s', 1500, 0, -1400, 0],
])(
  'after a start by %s, a bounce leaves the run alone and the next press stops it',
  (_, elapsedMs, lateMs, bounce, stop) => {
    const { driver, log, origin } = setUp();
    if (elapsedMs > 0) driver.startExternal(elapsedMs);
    else {
      driver.pressDown(origin - 600);
      driver.pressUp(origin);
    }
    log.length = 0;
    vi.advanceTimersByTime(lateMs);
    driver.pressDown(origin + bounce);
    driver.pressUp(origin + bounce + 1000);
    expect(driver.machine.phase).toBe('running');
    driver.pressDown(origin + stop);
    expect(log).toEqual(['run-stopped', `time ${elapsedMs + stop}`]);
  },
);

test('a start that is no longer allowed ends the hold but never a run', () => {
  const { driver, log, change } = setUp();
  driver.pressDown();
  change({ canStart: false });
  expect([driver.machine.phase, log.at(-1)]).toEqual(['idle', 'arm-cancelled']);
  driver.pressDown();
  expect(driver.machine.phase).toBe('idle');
  change({ canStart: true });
  driver.startNow();
  // Losing both permissions sends a cancellation, which the machine refuses while running; the
  // cube may still stop the run.
  change({ canStart: false, enabled: false });
  expect(driver.machine.phase).toBe('running');
  expect(driver.stopFromCube()).toBe(true);
});

test('an external timer drives alone while it is connected', () => {
  const { driver } = setUp({ inputBlocked: () => true });
  driver.pressDown();
  expect([driver.machine.phase, driver.startNow(), driver.startFromCube()]).toEqual(['idle', false, false]);
  expect([driver.startExternal(500), driver.stopFromCube(), driver.stopExternal(9876)]).toEqual([true, false, true]);
  expect(driver.machine.lastMs).toBe(9876);
});

// The solve is handed over in a `finally` block, before the error reaches the caller. Both
// failures come ahead of the transition's log entry, which leaves the time alone in the log.
test('a listener that fails costs no solve', () => {
  const fail = () => {
    throw new Error('No sound');
  };
  const [ofTransitions, ofStates] = [setUp({ onTransition: fail }), setUp()];
  ofStates.driver.subscribe(fail);
  for (const { driver, log } of [ofTransitions, ofStates]) {
    expect(() => driver.stopExternal(1000)).toThrow('No sound');
    expect(log).toEqual(['time 1000']);
  }
});
