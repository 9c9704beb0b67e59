/*
 * Drives the real timer in a browser with mouse, touch and key input sent over the DevTools
 * protocol. Each input may carry a time stamp of its own, which lets a test send a press late, or
 * in the past, and check that the stamp decides. `open` mounts a small screen and resets the
 * shared variables that the tests then read; `seePhase` waits until the machine has got as far as
 * the next step needs.
 */
import { StrictMode, useEffect, useRef, useState } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, expect, test } from 'vitest';
import { cdp } from 'vitest/browser';
import { MIN_SOLVE_MS, type TimerPhase } from '../../base/timer-phase.ts';
import { defaultTimerSettings } from '../../records/settings/timer-settings-record.ts';
import type { TimerData } from '../../records/timer-records.ts';
import { StopGuard } from '../../timer/stop-guard.ts';
import { GestureWheel } from '../../timer/surface/gesture-wheel.tsx';
import type { TimerDriver, TimerDriverInputs } from '../../timer/timer-driver.ts';
import type { TimerResult } from '../../timer/timer-machine.ts';
import { useTimerMachine } from '../../timer/use-timer-machine.ts';
import type { AppServices } from '../app-services.ts';
import { AppContext } from '../core/app-context.ts';
import { createRootStore } from '../core/root-store.ts';
import { createScreenHandles } from '../core/screen-handles.ts';
import { SolveReadout } from './solve-readout.tsx';
import { listenForKeys } from './timer-shortcuts.ts';
import { useTimerInput } from './use-timer-input.ts';

const HOLD_MS = 100;
let driver: TimerDriver;
let results: TimerResult[];
let actions: string[];
/**
 * StrictMode may render twice, so the tests compare this count with an earlier value or with zero
 * and expect no exact number.
 */
let renders: number;
let root: Root;

/** What the timer's presses, keys and readout ask of the app, with a solve and a scramble to go back to. */
function servicesFor(timerDriver: TimerDriver): AppServices {
  const state = createRootStore('en', 800);
  const database = { activeSessionId: '', dataBySession: {} };
  state.setState({
    timerData: { settings: defaultTimerSettings('en'), database } as unknown as TimerData,
    lastResult: { timeMs: 1000, penalty: 'ok' },
    scrambleHistory: { list: [], idx: 1 },
  });
  // `has` accepts any id and `run` writes it down, so a test can read from `actions` what was
  // picked and in which order. Services not listed in the returned object are undefined behind the
  // cast.
  const commands = { has: () => true, run: (action: string) => actions.push(action) };
  const stopGuard = new StopGuard(timerDriver);
  return { root: state, timerDriver, commands, handles: createScreenHandles(), stopGuard } as unknown as AppServices;
}

/**
 * The lower region begins 300 px from the top. Mouse input at y 100 and touches at y 200 miss it;
 * a touch at y 350 lands in it.
 */
function Surface() {
  const surface = useRef<HTMLDivElement>(null);
  const wheel = useTimerInput(surface);
  return (
    <div ref={surface} className="timing-surface" style={{ position: 'fixed', inset: 0, touchAction: 'pan-y' }}>
      <SolveReadout />
      <GestureWheel ref={wheel} isZh={false} />
      <div data-no-timer="until-held" style={{ position: 'fixed', inset: '300px 0 0' }} />
    </div>
  );
}

function Screen(changes: Partial<TimerDriverInputs>) {
  const inputs = { holdMs: HOLD_MS, inspectionSec: 0, onComplete: (result: TimerResult) => results.push(result) };
  driver = useTimerMachine({ ...inputs, ...changes });
  renders++;
  // The initialiser runs for the first render and its services are kept, so a redraw neither swaps
  // the store nor starts the effect below again.
  const [services] = useState(() => servicesFor(driver));
  useEffect(() => {
    // Both calls return their own ending. StrictMode mounts effects twice in development, so
    // without these endings a key would be heard twice.
    const endings = [services.stopGuard.listen(), listenForKeys(services)];
    return () => {
      for (const end of endings) end();
    };
  }, [services]);
  return (
    <AppContext value={services}>
      <Surface />
    </AppContext>
  );
}

async function open(inputs: Partial<TimerDriverInputs> = {}): Promise<void> {
  // Cleared before the render, as the screen writes to `results` and `renders` from then on.
  [results, actions, renders] = [[], [], 0];
  window.focus();
  root = createRoot(document.body.appendChild(document.createElement('div')));
  root.render(
    <StrictMode>
      <Screen {...inputs} />
    </StrictMode>,
  );
  // `render` returns before the screen is drawn, and `driver` is set by the first draw.
  await expect.poll(() => renders).toBeGreaterThan(0);
}
afterEach(() => root.unmount());

/**
 * Milliseconds since the epoch. The protocol wants seconds, hence the division by 1000 wherever a
 * stamp is sent.
 */
const epochNow = () => performance.timeOrigin + performance.now();
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** Where a point of this frame lies on the page that the browser's input goes to. */
function onPage(x: number, y: number) {
  // The test may run in a scaled frame. With a frame at x 100, drawn 400 px wide for an inner
  // width of 800, the scale is 0.5 and x 200 becomes 100 + 100 = 200. Without a frame the point
  // stays as it is.
  const frame = window.frameElement?.getBoundingClientRect();
  const scale = frame ? frame.width / window.innerWidth : 1;
  return { x: (frame?.x ?? 0) + x * scale, y: (frame?.y ?? 0) + y * scale };
}

/** `atMs`: the moment that the input stands for, however late it is heard. */
type Input = (type: 'down' | 'up', atMs?: number) => Promise<unknown>;

const mouse = (type: 'mousePressed' | 'mouseMoved' | 'mouseReleased', x: number, atMs = epochNow()) =>
  cdp().send('Input.dispatchMouseEvent', {
    type,
    ...onPage(x, 100),
    button: 'left',
    buttons: 1,
    clickCount: 1,
    timestamp: atMs / 1000,
  });
/**
 * A null `y` means that no finger is left on the screen, which is what `touchEnd` has to report.
 */
const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y: number | null, atMs = epochNow()) =>
  cdp().send('Input.dispatchTouchEvent', {
    type,
    touchPoints: y === null ? [] : [onPage(200, y)],
    timestamp: atMs / 1000,
  });
const space = { code: 'Space', key: ' ', windowsVirtualKeyCode: 32 };

const inputs: Record<'mouse' | 'touch' | 'keyboard', Input> = {
  mouse: (type, atMs) => mouse(type === 'down' ? 'mousePressed' : 'mouseReleased', 200, atMs),
  touch: (type, atMs) => (type === 'down' ? touch('touchStart', 200, atMs) : touch('touchEnd', null, atMs)),
  keyboard: (type, atMs = epochNow()) =>
    cdp().send('Input.dispatchKeyEvent', {
      type: type === 'down' ? 'keyDown' : 'keyUp',
      ...space,
      timestamp: atMs / 1000,
    }),
};

/**
 * Spins instead of waiting, so that no event handler can run in the meantime.
 */
function blockThread(ms: number): void {
  const end = performance.now() + ms;
  while (performance.now() < end);
}

const seePhase = (wanted: TimerPhase) => expect.poll(() => driver?.machine.phase, { interval: 5 }).toBe(wanted);

test.each(Object.entries(inputs))('%s: 200 ms of work around the stop do not change the time', async (_, input) => {
  // An inspection of 50 ms is over before the hold is ready, so the attempt earns a penalty: +2 up
  // to 2050 ms, DNF beyond.
  await open({ inspectionSec: 0.05 });
  const inspectedAt = epochNow();
  await input('down', inspectedAt);
  await input('up');
  await seePhase('inspecting');
  await input('down');
  await seePhase('ready');
  const startedAt = epochNow();
  await input('up', startedAt);
  await seePhase('running');
  // Taken once the run is under way; the comparison below shows that a running timer does not
  // redraw the screen.
  const rendersBefore = renders;
  await expect.poll(() => performance.now() - driver.machine.startedAtMs!).toBeGreaterThan(MIN_SOLVE_MS);
  expect(renders).toBe(rendersBefore);

  const stoppedAt = epochNow();
  // Not awaited yet: `wait(0)` yields once, then the thread is blocked, so the stop can be handled
  // long after its stamp. The time must still match the stamps to within 2 ms.
  const stop = input('down', stoppedAt);
  await wait(0);
  blockThread(200);
  await stop;
  await seePhase('stopped');
  const [{ timeMs, inspectionMs, autoPenalty }] = results as [TimerResult];
  expect(Math.abs(timeMs - (stoppedAt - startedAt))).toBeLessThan(2);
  expect(Math.abs(inspectionMs - (startedAt - inspectedAt))).toBeLessThan(2);
  // A busy machine may need more than the two seconds that cost only +2.
  expect(autoPenalty).toBe(inspectionMs > 2050 ? 'DNF' : '+2');
  // The release belongs to the press that stopped the run, so it must neither start another nor
  // add a second result.
  await input('up');
  expect([driver.machine.phase, results.length]).toEqual(['stopped', 1]);
});

test.each(Object.entries(inputs))('%s: a press after the stop is judged by when it was made', async (_, input) => {
  await open();
  async function startAndStop(stoppedAgoMs: number): Promise<number> {
    await input('down');
    await seePhase('ready');
    await input('up');
    await seePhase('running');
    // With 700 ms on the clock, a stop stamped 500 ms ago still falls at least 200 ms after the
    // start.
    await expect.poll(() => performance.now() - driver.machine.startedAtMs!).toBeGreaterThan(700);
    const stoppedAt = epochNow() - stoppedAgoMs;
    await input('down', stoppedAt);
    await input('up', stoppedAt);
    return stoppedAt;
  }

  const stoppedAt = await startAndStop(0);
  await expect.poll(() => document.documentElement.hasAttribute('data-stop-guard')).toBe(false);
  // The guard's attribute is gone by now, so the stamp alone, 200 ms after the stop, makes this
  // press a bounce.
  await input('down', stoppedAt + 200);
  expect(driver.machine.phase, 'a bounce heard after the rest').toBe('stopped');
  await input('up', stoppedAt + 210);
  await expect.poll(() => document.documentElement.hasAttribute('data-stop-guard')).toBe(false);

  const stoppedEarlierAt = await startAndStop(500);
  // Stamped 320 ms after the stop, this press counts as a new hold, however soon after the stop it
  // is really sent.
  await input('down', stoppedEarlierAt + 320);
  await seePhase('ready');
  await input('up');
  await seePhase('running');
  // Two stops gave two results; the third run is still going.
  expect(results.length).toBe(2);
});

test('a slide takes the hold back and picks an action by its direction', async () => {
  await open({ holdMs: 60_000 }); // still holding, however long a busy machine takes to look
  await touch('touchStart', 200);
  await seePhase('holding');
  await touch('touchMove', 170);
  // From 200 to 80 the finger has gone 120 px up, which gives `toggle-plus2`. The mouse then goes
  // 60 px to the left, which gives `prev-scramble`.
  await touch('touchMove', 80);
  await seePhase('idle');
  await touch('touchEnd', null);
  await mouse('mousePressed', 200);
  await mouse('mouseMoved', 140);
  await mouse('mouseReleased', 140);
  await expect.poll(() => actions).toEqual(['toggle-plus2', 'prev-scramble']);
  expect(driver.machine.phase).toBe('idle');
});

test('a finger that creeps while it holds still starts the run', async () => {
  await open();
  const pressedAt = epochNow();
  await touch('touchStart', 200, pressedAt);
  // A move of 30 px, as in the slide's first step, but spread over 400 ms.
  await touch('touchMove', 230, pressedAt + 400);
  await seePhase('ready');
  await touch('touchEnd', null, pressedAt + 401);
  await seePhase('running');
  expect(actions).toEqual([]);
});

test.each(Object.entries(inputs))(
  '%s: a hold ends without a start when the window loses the focus, and an attempt goes on',
  async (_, input) => {
    await open({ inspectionSec: 15 });
    const leave = () => window.dispatchEvent(new FocusEvent('blur'));
    await input('down');
    await input('up');
    await seePhase('inspecting');
    // With nothing pressed, losing the focus leaves the inspection alone. The next `leave` comes
    // during a hold and takes just that hold back, so the release after it starts nothing.
    leave();
    await input('down');
    await seePhase('ready');
    leave();
    await input('up');
    expect(driver.machine.phase).toBe('inspecting');
    await input('down');
    await seePhase('ready');
    await input('up');
    await seePhase('running');
    leave();
    expect(driver.machine.phase).toBe('running');
  },
);

test('a finger that lay on the puzzle before a key began the run is not its stop', async () => {
  await open();
  // At y 350 the finger is in the `until-held` region and stays down through the whole start by
  // key.
  await touch('touchStart', 350);
  await inputs.keyboard('down');
  await seePhase('ready');
  await inputs.keyboard('up');
  await seePhase('running');
  await wait(300);
  await touch('touchEnd', null);
  expect([driver.machine.phase, results]).toEqual(['running', []]);
});

test('a key whose release is never heard keeps starts away for its own silence, whatever else is pressed', async () => {
  await open();
  driver.startNow(9000);
  // Stamps lie 8 s back, so even the latest one used below, 6000 ms after the stop, is still 2 s
  // in the past.
  const stoppedAt = epochNow() - 8000;
  // The first press of B stops the run, the next two are repeats of the same key, and no release
  // is sent.
  for (const heardMs of [0, 1500, 2500]) {
    const b = { code: 'KeyB', key: 'b', windowsVirtualKeyCode: 66, autoRepeat: heardMs > 0 };
    const timestamp = (stoppedAt + heardMs) / 1000;
    await cdp().send('Input.dispatchKeyEvent', { type: 'keyDown', ...b, timestamp });
  }
  async function hold(fromMs: number, toMs: number): Promise<TimerPhase> {
    await inputs.keyboard('down', stoppedAt + fromMs);
    await inputs.keyboard('up', stoppedAt + toMs);
    return driver.machine.phase;
  }
  // The key was last heard at 2500. Holds beginning at 3700 and 4450 are refused, so more than
  // 1950 ms of silence is needed. The press at 5300 comes 100 ms after the release at 5200 and is
  // a bounce; 5510 is 310 ms after that release and starts the run.
  expect(await hold(2600, 3400), 'it was still held').toBe('stopped');
  expect(await hold(3700, 4400), 'it may still be held').toBe('stopped');
  expect(await hold(4450, 5200), 'a hold that began too early').toBe('stopped');
  expect(await hold(5300, 5400), 'a bounce').toBe('stopped');
  expect(await hold(5510, 6000)).toBe('running');
});
