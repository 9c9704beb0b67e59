/*
 * Runs the real store, timer driver, Solving and RootCube against simulated cubes on a simulated
 * radio, so a turn of the device goes through the connection and the controller to the timer. The
 * helper start wires these up, connects the cube and returns turn, which answers with the phase at
 * once. As turn is synchronous, many tests put several calls into one array: its entries run from
 * left to right, each on the cube that the one before has left.
 */
import 'fake-indexeddb/auto';
import { IDBFactory } from 'fake-indexeddb';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import { madeUpKeys, type SimulatedCube } from '../../devices/cubes/simulators/simulated-cube.ts';
import { SimulatedGanV4Cube } from '../../devices/cubes/simulators/simulated-gan-cubes.ts';
import { SimulatedGoCube } from '../../devices/cubes/simulators/simulated-legacy-cubes.ts';
import { SimulatedRadio } from '../../devices/cubes/simulators/simulated-radio.ts';
import { correctionScrambleBetween } from '../../devices/cubes/state-solver.ts';
import { invertAlgText } from '../../puzzles/notation/invert-alg-text.ts';
import { SolveRecorder } from '../../recon/recording/solve-recorder.ts';
import type { TimerSettings } from '../../records/settings/timer-settings.ts';
import { createScrambleSlot } from '../../scramble/scramble-slots.ts';
import { DatabaseKeeper } from '../../store/document-keeper.ts';
import { PendingSolves } from '../../store/pending-solves.ts';
import { DatabaseTimerDriver } from '../../store/timer-database.ts';
import { TimerStore } from '../../store/timer-store.ts';
import { TimerDriver } from '../../timer/timer-driver.ts';
import type { AppServices } from '../app-services.ts';
import { isTimerCovered } from '../core/layers.ts';
import { activeSolves } from '../core/root-selectors.ts';
import { createRootStore } from '../core/root-store.ts';
import { StoreChanges } from '../core/store-changes.ts';
import type { ScrambleQueue } from '../scramble/scramble-queue.ts';
import { Solving } from '../solving/solving.ts';
import { cubeOf } from './root-cube.ts';

// Vitest hoists these calls above the imports, so root-cube.ts gets the mocked solver too, and a
// way back is whatever a test says it is.
vi.mock('../../devices/cubes/state-solver.ts');
// The rest of the module stays real, since RootCube also takes MISSING_DEVICE_KEY from it.
vi.mock('../../devices/bluetooth/device-keys.ts', async (load) => ({
  ...(await load<object>()),
  buildDeviceKeys: () => madeUpKeys,
}));

beforeEach(() => {
  // A new factory gives each test an empty database, so that no solve or setting of an earlier
  // test comes back.
  globalThis.indexedDB = new IDBFactory();
  // The callback is never run, so no frame loop goes on during a test.
  vi.stubGlobal('requestAnimationFrame', () => 0);
  vi.stubGlobal('cancelAnimationFrame', () => {});
  // By default a search ends without a way back; a test that needs a correction gives its own
  // answer.
  vi.mocked(correctionScrambleBetween).mockResolvedValue(undefined);
});
afterEach(() => {
  // Fake clocks left on would stall the next test, whose waits count on real time.
  vi.useRealTimers();
  vi.restoreAllMocks();
});

let counter = 0;
/**
 * One counter serves both, so times only grow and no id comes twice.
 */
const environment = { now: () => ++counter, createId: () => `id-${++counter}`, language: () => 'en' as const };

/** A solved cube, connected to an app that shows this scramble. */
async function start(
  event: TimerEventId,
  scramble: string,
  settings: Partial<TimerSettings> = {},
  device: SimulatedCube = new SimulatedGoCube(),
) {
  const database = new DatabaseTimerDriver({ keeper: new DatabaseKeeper(), whenResting: async () => {} });
  const store = new TimerStore(database, environment);
  const root = createRootStore('en', 800);
  const changes = new StoreChanges(root, store);
  const current = { ...createScrambleSlot(event, 'random', 'test'), availability: 'ready', scramble } as const;
  // As advanceScramble does nothing, the same scramble stands after a solve, and a test can go
  // round again.
  const queue = { current, canStartTimer: true, advanceScramble() {} } as unknown as ScrambleQueue;
  const solving = new Solving(root, changes, queue, new PendingSolves(environment));
  const timing = {
    holdMs: 0,
    inspectionSec: settings.inspectionSec ?? 0,
    onStart: solving.startSolve,
    onComplete: solving.completeSolve,
  };
  // The options are built anew at each call, so enabled follows whatever covers the timer at that
  // moment.
  const timerDriver = new TimerDriver(() => ({ ...timing, enabled: !isTimerCovered(root.getState()) }));
  // This joins before the RootCube does, and zustand calls listeners in the order they joined, so
  // the driver has heard of a covered screen before the cube follows.
  root.subscribe(timerDriver.inputsChanged);
  await store.selectEvent(event);
  changes.applyTimerData(await store.updateSettings(settings));
  root.setState({ scrambleHistory: { list: [current], idx: 0 } });

  const radio = new SimulatedRadio(device);
  const host = { createBleTransport: async () => radio };
  // cubeOf keeps one RootCube for each services object; as this object is new at each start, no
  // test inherits a cube.
  const cube = cubeOf({ host, root, changes, queue, solving, timerDriver } as unknown as AppServices);
  await cube.connectSmartCube();
  /** Answers with the timer's phase. */
  const turn = (moves: string) => {
    // The string may hold several moves. The answer is the phase after the last, so a run that
    // starts and ends within it shows as stopped.
    device.turn(moves);
    return timerDriver.machine.phase;
  };
  const chooseEvent = async (next: TimerEventId) => changes.applyTimerData(await store.selectEvent(next));
  const guidance = () => root.getState().cubeGuidance;
  return {
    root,
    timerDriver,
    cube,
    device,
    radio,
    turn,
    guidance,
    chooseEvent,
    // The solve may arrive later than the stop, hence the wait; waitUntil hands back the first
    // truthy value, which is the solve itself.
    solve: () => vi.waitUntil(() => activeSolves(root.getState())[0], { timeout: 10_000 }),
  };
}

test('a face turned too far is still under way; the moves of the solve change nothing that screens share', async () => {
  // The rotation y brings the right face to the front, so for a cube held still F2 becomes R2, and
  // the way to turn is R U R2.
  const { root, turn, guidance } = await start('333', 'R y U F2');
  turn('R2');
  expect(guidance()).toMatchObject({ scramble: 'R U R2', hint: { done: [], current: 'R', pending: ['U', 'R2'] } });
  // R2 and R' leave R; U and R then leave half of the last R2 to do, so still idle. The second R
  // arms the timer and R' starts it.
  expect([turn("R' U R"), turn('R'), guidance()?.match, turn("R'")]).toEqual(['idle', 'ready', true, 'running']);
  const before = root.getState();
  expect(turn("R' U'")).toBe('running');
  // toBe compares identity: any setState during the run would have made a new object and called
  // every listener of the root.
  expect(root.getState()).toBe(before);
  expect(turn("R'")).toBe('stopped');
});

test('the stages are marked by the moves, and the orientation is kept', async () => {
  const device = new SimulatedGoCube();
  const { turn, solve } = await start('333', 'U R', { multiStage: true, recordGyro: true }, device);
  // The tilt comes before the run, when hearGyro records nothing; the recording can still read it
  // as the connection's current quaternion.
  device.tilt({ w: 1, x: 0, y: 0, z: 0 });
  turn("U R R' U'");
  const { stages = {}, gyro } = await solve();
  expect(Object.keys(stages)).toEqual(['cross', 'f2l', 'oll', 'pll']);
  expect(gyro).toBeDefined();
});

test('a training case is scrambled and corrected as the cube is held, and ends at its own target', async () => {
  // Under z2 the cube's D is the U of the scramble and its L is the R, so U R U R' is turned as D
  // L D L'.
  const { turn, guidance, solve } = await start('f2l', "U R U R'", { preScrT: 'z2' });
  vi.mocked(correctionScrambleBetween).mockResolvedValueOnce("R' L D L'");
  turn('D R');
  // The cube must undo its wrong R with R', which seen through z2 is L'.
  await expect.poll(guidance).toMatchObject({ correctionActive: true, hint: { current: "L'" } });
  // D L D L' followed by L D' L' leaves a single D. The cube is not solved, but that layer is free
  // in this case, so the timer stops.
  expect([turn("R' L D L'"), turn("L D'"), turn("L'")]).toEqual(['ready', 'running', 'stopped']);
  expect(await solve()).toMatchObject({ scramble: "D L D L'", moves: [{ m: 'L' }, { m: "D'" }, { m: "L'" }] });
});

test.each([
  ['against its first move', ['D']],
  ['again and again', ['F', 'L', 'B', 'U', 'F']],
])('the way back leads to the scramble from a cube that was turned %s while it was searched', async (_, meanwhile) => {
  const { turn, guidance } = await start('333', 'R2 U');
  const turned = ['D'];
  vi.mocked(correctionScrambleBetween).mockImplementation(async () => {
    // The answer is worked out before the next turn and returned after it, so it arrives out of
    // date. A move joins turned before it is made, as making it may start another search.
    const wayBack = `${invertAlgText(turned.join(' '))} R2 U`;
    await Promise.resolve();
    const next = meanwhile.shift();
    if (next) turned.push(next);
    if (next) turn(next);
    return wayBack;
  });
  turn('D');
  await expect.poll(guidance).toMatchObject({ correctionActive: true });
  const { current, pending = [] } = guidance()?.hint ?? {};
  // Whatever the hint shows must lead to the scramble from the cube as it now is. After D D, for
  // instance, that takes D' D' R2 U.
  turn([current, ...pending].join(' '));
  expect(guidance()?.match).toBe(true);
});

// Turns are 400 ms apart on the page but 200 ms on the cube's slow clock. Started by the cube, the
// solve spans two gaps: 400 ms. Started by hand, the first turn comes after 400 ms of the page's
// clock and the second 200 ms later by the cube's: 600 ms.
test.each([
  ['f2l', 'cube', "U R U R'", "R U' R' R U R'", 400],
  ['333bld', 'hand', 'R U', "U' R' R U", 600],
] as const)('a slow clock makes no solve of %s, started by the %s, jump', async (event, by, scramble, round, ms) => {
  vi.useFakeTimers({ toFake: ['performance'] });
  const device = new SimulatedGanV4Cube();
  device.clockRate = 0.5;
  const { turn, timerDriver } = await start(event, scramble, { preScrT: '' }, device);
  turn(scramble);
  // Each round solves with its first turns and scrambles again with the rest. Without a reset of
  // the clock between solves, the lag would grow from round to round.
  const times = Array.from({ length: 8 }, () => {
    timerDriver.pressDown();
    if (by === 'hand') timerDriver.pressUp();
    for (const move of round.split(' ')) {
      vi.advanceTimersByTime(400);
      turn(move);
    }
    return timerDriver.machine.lastMs;
  });
  expect(times).toEqual(Array(8).fill(ms));
});

test('blindfolded, the cube stops the timer and never starts it', async () => {
  const { turn, timerDriver } = await start('333bld', 'R U');
  expect(turn('R U')).toBe('idle');
  timerDriver.startNow();
  expect(turn("U' R'")).toBe('stopped');
});

// The flick is U U' U U', and it arms even before the scramble is done. Resting arms at 2000 ms
// and not at 1999, and neither half a scramble nor a solved cube will do.
test.each([
  ['double-flick', "R U U' U U'", 0, 'timer', 'ready'],
  ['double-flick', "U U' U U", 5000, 'timer', 'idle'],
  ['double-flick', "U U' U U'", 0, 'settings', 'idle'],
  ['still', 'R F', 2000, 'timer', 'ready'],
  ['still', 'R F', 1999, 'timer', 'idle'],
  ['still', 'R', 5000, 'timer', 'idle'],
  ['still', 'R F U', 2000, 'timer', 'ready'],
  ['still', "U L D' B U", 2000, 'timer', 'ready'],
  ['still', "U U'", 5000, 'timer', 'idle'],
  ['still', '', 5000, 'timer', 'idle'],
  ['off', 'R F', 5000, 'timer', 'idle'],
] as const)('auto-ready %s after "%s" and %d ms in the view %s: %s', async (mode, moves, ms, view, phase) => {
  const { root, turn, timerDriver } = await start('333', 'R F', { bluetoothAutoReady: mode });
  root.setState({ view });
  // Faked only now, so that the database and the connection in start have run on real timers.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  turn(moves);
  vi.advanceTimersByTime(ms);
  expect(timerDriver.machine.phase).toBe(phase);
});

// Undoing one turn of a free mix (F F') passes as chance, but undoing two in a row (F F' U after
// U') counts as the way back and arms nothing.
test.each([
  ['has turned half of a double move', 'L', 'idle'],
  ['begins with two wrong half turns', 'B2 R2', 'idle'],
  ['begins wrongly and has begun the way back', "B2 R2 R'", 'idle'],
  ['has left the scramble by a wrong turn', 'L2 F U B', 'idle'],
  ['has begun the way back', "L F' D B2 R U' F F' U", 'idle'],
  ['mixes the cube freely', "L F' D B2 R U' F", 'ready'],
  ['mixes the cube freely, the last turn being on the way back by chance', "L F' D B2 R U' F F'", 'ready'],
  ['solves the scrambled cube untimed', "L2 F U D' R R' D U'", 'idle'],
] as const)('a rest of somebody who %s ("%s") leaves the timer %s', async (_, moves, phase) => {
  const { turn, timerDriver } = await start('333', "L2 F U D' R", { bluetoothAutoReady: 'still' });
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const turned: string[] = [];
  vi.mocked(correctionScrambleBetween).mockImplementation(async () => `${invertAlgText(turned.join(' '))} L2 F U D' R`);
  for (const move of moves.split(' ')) {
    turned.push(move);
    turn(move);
    // Lets the search answer before the next turn without moving the clock, so the rest is counted
    // from the last turn.
    await vi.advanceTimersByTimeAsync(0);
  }
  vi.advanceTimersByTime(2000);
  expect(timerDriver.machine.phase).toBe(phase);
});

test('a rest after a solve that was broken off arms nothing until the cube is solved and mixed again', async () => {
  const { turn, timerDriver } = await start('333', 'R F U', { bluetoothAutoReady: 'still' });
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
  const rest = (moves: string) => {
    turn(moves);
    vi.advanceTimersByTime(2000);
    return timerDriver.machine.phase;
  };
  expect([rest('D L B U F'), turn("F'")]).toEqual(['ready', 'running']);
  expect(rest('B')).toBe('running');
  timerDriver.pressDown();
  timerDriver.pressUp();
  // After the stop the cube stands at D L B U B, and L is added. The next two calls take it back
  // to D L and then to solved; only the fresh mix after that arms.
  expect([rest('L'), rest("L' B' U' B'"), rest("L' D'"), rest('D L B U F')]).toEqual([
    'stopped',
    'stopped',
    'stopped',
    'ready',
  ]);
});

test.each([
  ['has just been connected', false],
  ['was connected again in the middle of an untimed solve', true],
])('a rest with an unsolved cube that %s arms nothing until it is solved and mixed', async (_, isMixedHere) => {
  const { turn, timerDriver, radio, cube, device } = await start('333', 'R F U', { bluetoothAutoReady: 'still' });
  if (isMixedHere) turn('D L B U F D');
  radio.loseLink();
  // Turned without a link, so the app hears none of these moves and finds the cube unsolved when
  // it connects.
  if (!isMixedHere) device.turn('D L B U F D');
  await cube.connectSmartCube();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const rest = (moves: string) => {
    turn(moves);
    vi.advanceTimersByTime(2000);
    return timerDriver.machine.phase;
  };
  expect([rest("D' F' U'"), rest("B' L' D'"), rest('D L B U F')]).toEqual(['idle', 'idle', 'ready']);
});

// Armed by the cube, the timer takes no turn that leaves a solved cube or solves it: such a turn
// is not the start of a solve. Held by hand, a solved cube may start, but a turn that solves it
// still does not.
test.each([
  ['cube', "U U' U U'", 'U', 'idle'],
  ['cube', "U U U' U U'", "U'", 'idle'],
  ['cube', "R U U' U U'", 'U', 'running'],
  ['hand', '', 'U', 'running'],
  ['hand', 'U', "U'", 'idle'],
] as const)('armed by the %s after "%s", the timer takes the turn %s for: %s', async (by, before, first, phase) => {
  const { turn, timerDriver } = await start('333', 'R F U', { bluetoothAutoReady: 'double-flick' });
  turn(before);
  if (by === 'hand') timerDriver.pressDown();
  expect(timerDriver.machine.phase).toBe(by === 'hand' ? 'holding' : 'ready');
  expect(turn(first)).toBe(phase);
});

test('a scramble finished or left while something covers the timer still counts when the solve begins', async () => {
  const { root, timerDriver, turn, guidance, solve } = await start('333', 'R U');
  expect(turn('R U')).toBe('ready');
  root.setState({ view: 'settings' });
  // Covered, the timer loses its armed phase at once, and U' R' takes the whole scramble off
  // again, so the guidance goes back to R.
  expect([timerDriver.machine.phase, turn("U' U"), turn("U' R'")]).toEqual(['idle', 'idle', 'idle']);
  expect(guidance()?.hint).toMatchObject({ current: 'R', pending: ['U'] });
  expect(turn('R U')).toBe('idle');
  root.setState({ view: 'timer' });
  // The phase stays idle after the return; the first turn itself asks whether the timer may be
  // armed again, then starts it.
  expect([timerDriver.machine.phase, turn("U'"), turn("R'")]).toEqual(['idle', 'running', 'stopped']);
  expect(await solve()).toMatchObject({ moves: [{ m: "U'" }, { m: "R'" }] });
});

test.each([
  ['still', 'R U', 2000, 'running'],
  ['still', 'R U', 1999, 'idle'],
  ['double-flick', "R U U U' U U'", 0, 'running'],
  ['double-flick', 'R U', 5000, 'idle'],
] as const)(
  'asked for by %s (%s, %d ms) under another screen, the timer is then %s',
  async (mode, moves, ms, phase) => {
    const { root, turn } = await start('333', 'R U', { bluetoothAutoReady: mode });
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
    root.setState({ view: 'settings' });
    turn(moves);
    vi.advanceTimersByTime(ms);
    root.setState({ view: 'timer' });
    // While covered nothing could be armed, so this turn decides by what was asked for before it:
    // a rest of 1999 ms was not enough.
    expect(turn("U'")).toBe(phase);
  },
);

test.each([
  [0, 'ready'],
  [15, 'inspecting'],
] as const)(
  'flicked again after the link was lost (inspection: %d s), the cube arms the timer and the flick is no part of the solve',
  async (inspectionSec, armed) => {
    const { cube, radio, turn, solve } = await start('333', 'R U', {
      bluetoothAutoReady: 'double-flick',
      inspectionSec,
    });
    expect(turn("R U U U' U U'")).toBe(armed);
    radio.loseLink();
    await cube.connectSmartCube();
    // The first turn of the new flick already starts a run. The fourth shows it to be a flick, so
    // armIfFlickedAgain resets the timer and arms it, and the solve holds just U' and R'.
    expect([turn("U U' U U'"), turn("U'"), turn("R'")]).toEqual([armed, 'running', 'stopped']);
    expect(await solve()).toMatchObject({ moves: [{ m: "U'" }, { m: "R'" }] });
  },
);

test.each([0, 15] as const)(
  'a press that the system takes away disarms nothing (inspection: %d s)',
  async (inspectionSec) => {
    const { timerDriver, turn } = await start('333', 'R U', { inspectionSec });
    turn('R U');
    timerDriver.pressDown();
    // A cancelled press is no refusal, unlike cancelArm in the next test.
    timerDriver.cancelPress();
    expect(turn("U'")).toBe('running');
  },
);

test.each([
  [0, 'ready'],
  [15, 'inspecting'],
] as const)(
  'whoever disarms the timer (inspection: %d s) turns the cube untimed, until it is scrambled again',
  async (inspectionSec, armed) => {
    const { timerDriver, turn } = await start('333', 'R U', { inspectionSec });
    expect(turn('R U')).toBe(armed);
    timerDriver.pressDown();
    timerDriver.cancelArm();
    // U' and R' solve the cube with the timer idle; finishing R U anew lifts the refusal.
    expect([turn("U'"), turn("R'"), turn('R U'), turn("U'")]).toEqual(['idle', 'idle', armed, 'running']);
  },
);

test('a recorder that fails costs neither the stop nor the solve', async () => {
  const { turn, solve } = await start('333', 'R U');
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  for (const step of ['recordMove', 'finishSolveFields'] as const) {
    // Spying on the prototype reaches any recorder, including one made later in the test.
    vi.spyOn(SolveRecorder.prototype, step).mockImplementation(() => {
      throw new Error('broken');
    });
  }
  expect(turn("R U U' R'")).toBe('stopped');
  expect(await solve()).toMatchObject({ scramble: 'R U', penalty: 'ok' });
});

test('another puzzle lets the cube go, and with it the armed timer and the guidance', async () => {
  const { turn, timerDriver, radio, guidance, chooseEvent } = await start('333', 'R U');
  expect(turn('R U')).toBe('ready');
  await chooseEvent('222');
  expect([timerDriver.machine.phase, guidance()]).toEqual(['idle', undefined]);
  // The phase and the guidance are cleared without waiting for the disconnect, which ends later
  // and is therefore polled.
  await expect.poll(() => radio.connected).toBe(false);
});

test('in a battle its screen hears the cube, and the single timer does not', async () => {
  const { root, cube, turn } = await start('333', 'R');
  const handlers = { onMove: vi.fn(), onSolved: vi.fn() };
  cube.smartCubeHandlers = handlers;
  root.setState({ playerMode: 2 });
  // R completes the scramble and would arm a single timer. R' solves the cube, so the battle's
  // screen gets two moves and one solved.
  expect([turn('R'), turn("R'")]).toEqual(['idle', 'idle']);
  expect([handlers.onMove.mock.calls.length, handlers.onSolved.mock.calls.length]).toEqual([2, 1]);
});
