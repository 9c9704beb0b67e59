/*
 * Drives a mounted timer screen with mouse, touch and key input sent through the browser's own
 * protocol, then checks phases, times and slide actions. The screen hands its driver and its
 * counters to the tests through module variables, so a test must call `open` first, which resets
 * them. Each input carries its own timestamp, and expected durations are computed from those
 * stamps, not from when a handler ran.
 */
import { StrictMode, useEffect, useRef } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, expect, test, vi } from 'vitest';
import { cdp } from 'vitest/browser';
import type { TimerPhase } from '../base/timer-phase.ts';
import { effectiveKeymap, keyUpDecision } from '../records/settings/key-bindings.ts';
import { GestureWheel } from './surface/gesture-wheel.tsx';
import { TimerDigits } from './surface/timer-digits.tsx';
import { useTimerGestures } from './surface/use-timer-gestures.ts';
import type { TimerDriver, TimerDriverInputs } from './timer-driver.ts';
import { keyDownDecision } from './timer-keys.ts';
import type { TimerResult } from './timer-machine.ts';
import { displayedTimes, timerDisplayText } from './timer-readout.ts';
import { useTimerMachine } from './use-timer-machine.ts';

const HOLD_MS = 100;
let driver: TimerDriver;
let results: TimerResult[];
let actions: number[];
let renders: number;
let root: Root;

/**
 * Wires the driver to gestures, keys and digits. It counts its renders, which lets a test prove
 * that running time doesn't render it.
 */
function Screen(changes: Partial<TimerDriverInputs>) {
  const surfaceRef = useRef<HTMLDivElement>(null);
  const inputs = { holdMs: HOLD_MS, inspectionSec: 0, onComplete: (result: TimerResult) => results.push(result) };
  const timer = useTimerMachine({ ...inputs, ...changes });
  driver = timer;
  renders++;
  const { wheelRef } = useTimerGestures({
    surfaceRef,
    canGesture: () => timer.machine.phase === 'idle' || timer.machine.phase === 'stopped',
    enabledFor: () => new Array(8).fill(true),
    fireAction: (direction) => actions.push(direction),
    onPressDown: timer.pressDown,
    onPressUp: timer.pressUp,
    onPressCancel: timer.cancelPress,
    onArmCancel: timer.cancelArm,
  });
  // The hook returns the same driver on each render, so the listeners stay attached. The phase is
  // therefore read from the machine at each key press; a value captured at render time could be
  // stale.
  useEffect(() => {
    const target = { textEntry: false, select: false, noTimerRegion: false };
    const keyDown = (input: KeyboardEvent) => {
      const { phase } = timer.machine;
      const rest = { keymap: effectiveKeymap(), multiStageActive: false, bldMemoActive: false, solveCount: 0 };
      const key = { input, target, modal: 'none', phase, timingEnabled: true, ...rest } as const;
      // The event's own timestamp goes to the driver, so a handler that runs late doesn't lengthen
      // the time.
      if (keyDownDecision(key).command.id === 'press-down') timer.pressDown(input.timeStamp);
    };
    const keyUp = (input: KeyboardEvent) => {
      const { command } = keyUpDecision({ input, target, modalOpen: false, timingEnabled: true });
      if (command.id === 'press-up') timer.pressUp(input.timeStamp);
    };
    window.addEventListener('keydown', keyDown);
    window.addEventListener('keyup', keyUp);
    return () => {
      window.removeEventListener('keydown', keyDown);
      window.removeEventListener('keyup', keyUp);
    };
  }, [timer]);
  const display = { timingEnabled: true, hideTime: false, lastPenalty: null };
  const textAt = (nowMs: number) => timerDisplayText({ ...display, ...displayedTimes(timer.machine, nowMs, 0) });
  return (
    <div ref={surfaceRef} style={{ position: 'fixed', inset: 0, touchAction: 'pan-y' }}>
      <TimerDigits driver={timer} textAt={textAt} />
      <GestureWheel ref={wheelRef} isZh={false} />
      <div data-no-timer="until-held" style={{ position: 'fixed', inset: '300px 0 0' }} />
    </div>
  );
}

/**
 * In a development build, StrictMode runs effects, their cleanup and the effects again, so the
 * driver has been through `dispose` once before a test uses it.
 */
async function open(inputs: Partial<TimerDriverInputs> = {}): Promise<void> {
  // The count must be zero before rendering: with one left over, the wait below would pass at once
  // and the test could go on with the previous screen's driver.
  [results, actions, renders] = [[], [], 0];
  // Key input goes to the focused frame.
  window.focus();
  root = createRoot(document.body.appendChild(document.createElement('div')));
  root.render(
    <StrictMode>
      <Screen {...inputs} />
    </StrictMode>,
  );
  await vi.waitFor(() => expect(renders).toBeGreaterThan(0));
}
afterEach(() => root.unmount());

/**
 * Milliseconds since the epoch with fractions. The protocol takes seconds, hence the division by
 * 1000 where inputs are sent.
 */
const epochNow = () => performance.timeOrigin + performance.now();
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** Where a point of this frame lies on the page that the browser's input goes to. */
function onPage(x: number, y: number) {
  // The runner may show this frame shifted and scaled. With the frame at x = 100 and half size,
  // point 200 lies at 100 + 200 × 0.5 = 200 on the page. Without a frame, points stay as they are.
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
 * A null `y` sends an empty list of touch points, which means that no finger is left on the
 * screen.
 */
const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y: number | null, atMs = epochNow()) =>
  cdp().send('Input.dispatchTouchEvent', {
    type,
    touchPoints: y === null ? [] : [onPage(200, y)],
    timestamp: atMs / 1000,
  });
const space = { code: 'Space', key: ' ', windowsVirtualKeyCode: 32 };

/**
 * One signature for three devices lets the same scenario run on each. An omitted moment becomes
 * the time of the call.
 */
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
 * Spins on purpose: a timeout would leave the thread free to handle the input in the meantime.
 */
function blockThread(ms: number): void {
  const end = performance.now() + ms;
  while (performance.now() < end);
}

/**
 * Looks every 5 ms, so that the next input follows soon after the phase is reached.
 */
const seePhase = (wanted: TimerPhase) => vi.waitFor(() => expect(driver?.machine.phase).toBe(wanted), { interval: 5 });

test.each(Object.entries(inputs))('%s: 200 ms of work around the stop do not change the time', async (_, input) => {
  // The limit is 50 ms and the hold alone takes 100 ms, so inspection always overruns and a
  // penalty is certain.
  await open({ inspectionSec: 0.05 });
  // Inspection counts from this press, not from the release that follows it.
  const inspectedAt = epochNow();
  await input('down', inspectedAt);
  await input('up');
  await seePhase('inspecting');
  await input('down');
  await seePhase('ready');
  const startedAt = epochNow();
  await input('up', startedAt);
  await seePhase('running');
  // Compared with an earlier count, not a fixed number, since StrictMode renders twice.
  const rendersBefore = renders;
  await wait(50);
  expect(renders).toBe(rendersBefore);

  const stoppedAt = epochNow();
  // Not awaited yet: the stop would otherwise be handled before the thread is blocked. The zero
  // wait lets the message leave first.
  const stop = input('down', stoppedAt);
  await wait(0);
  blockThread(200);
  await stop;
  await seePhase('stopped');
  const [{ timeMs, inspectionMs, autoPenalty }] = results as [TimerResult];
  // A time taken in a delayed handler could be off by up to 200 ms, far outside this tolerance.
  expect(Math.abs(timeMs - (stoppedAt - startedAt))).toBeLessThan(2);
  expect(Math.abs(inspectionMs - (startedAt - inspectedAt))).toBeLessThan(2);
  // A busy machine may need more than the two seconds that cost only +2.
  expect(autoPenalty).toBe(inspectionMs > 2050 ? 'DNF' : '+2');
  // Letting go of the press that stopped the run must neither start anything nor report a second
  // result.
  await input('up');
  expect([driver.machine.phase, results.length]).toEqual(['stopped', 1]);
});

test('a slide takes the hold back and picks an action by its direction', async () => {
  await open({ holdMs: 60_000 }); // still holding, however long a busy machine takes to look
  await touch('touchStart', 200);
  await seePhase('holding');
  await touch('touchMove', 170);
  await touch('touchMove', 80);
  // Seen before the finger lifts, so it is the slide that ended the hold, not the release.
  await seePhase('idle');
  await touch('touchEnd', null);
  await mouse('mousePressed', 200);
  await mouse('mouseMoved', 140);
  await mouse('mouseReleased', 140);
  // The upward touch, from 200 to 80, gives 2; the leftward mouse drag, from 200 to 140, gives 4.
  await vi.waitFor(() => expect(actions).toEqual([2, 4]));
  expect(driver.machine.phase).toBe('idle');
});

test('a finger that creeps while it holds still starts the run', async () => {
  await open();
  const pressedAt = epochNow();
  await touch('touchStart', 200, pressedAt);
  // The stamps put the move 400 ms and the lift 401 ms after the press, past the 100 ms hold,
  // however quickly the calls follow each other. The 30 px of creep must not count as a slide.
  await touch('touchMove', 230, pressedAt + 400);
  await seePhase('ready');
  await touch('touchEnd', null, pressedAt + 401);
  await seePhase('running');
  expect(actions).toEqual([]);
});

test('a hold ends without a start when the window loses the focus', async () => {
  await open();
  await mouse('mousePressed', 200);
  await seePhase('ready');
  // The machine is ready here, so without this event the release below would start a run.
  window.dispatchEvent(new FocusEvent('blur'));
  await mouse('mouseReleased', 200);
  expect(driver.machine.phase).toBe('idle');
});

test('a finger that lay on the puzzle before a key began the run is not its stop', async () => {
  await open();
  // At 350 the finger lies in the strip that begins 300 px down and is marked `until-held`.
  await touch('touchStart', 350);
  await inputs.keyboard('down');
  await seePhase('ready');
  await inputs.keyboard('up');
  await seePhase('running');
  await wait(300);
  await touch('touchEnd', null);
  // A lift taken for a stop would change the phase and add a result.
  expect([driver.machine.phase, results]).toEqual(['running', []]);
});
