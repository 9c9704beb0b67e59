/** Everything that lives as long as the page, made once and joined here. */

import type { TimerDevices } from '../devices/timer-devices.ts';
import { ScrambleSupply } from '../scramble/scramble-supply.ts';
import { SessionSummarizer } from '../stats/session-summary.ts';
import type { PendingSolves } from '../store/pending-solves.ts';
import type { TimerStore } from '../store/timer-store.ts';
import { createTimerSoundEffects } from '../timer/sounds/timer-sound-effects.ts';
import { createTimerSounds, type TimerSounds } from '../timer/sounds/timer-sounds.ts';
import { StopGuard } from '../timer/stop-guard.ts';
import { TimerDriver } from '../timer/timer-driver.ts';
import type { AppHost } from './app-host.ts';
import { isTimerCovered } from './core/layers.ts';
import { settingsOf } from './core/root-selectors.ts';
import { createRootStore, type RootState, type RootStore } from './core/root-store.ts';
import { createScreenHandles, type ScreenHandles } from './core/screen-handles.ts';
import { StoreChanges } from './core/store-changes.ts';
import { type SubjectLine, SubjectLoader } from './core/subject-loader.ts';
import { readViewportHeight, systemLanguage } from './core/system-state.ts';
import { createScrambleSources } from './scramble/app-sources.ts';
import { ScrambleQueue } from './scramble/scramble-queue.ts';
import { SourceChanges } from './scramble/source-changes.ts';
import { Commands } from './solving/commands.ts';
import { LastSolve } from './solving/last-solve.ts';
import { SolveChanges } from './solving/solve-changes.ts';
import { Solving } from './solving/solving.ts';

/**
 * Builds the app's long-lived objects in order of need and hands them out as one record. The root
 * store comes first, since settings and state are read from it by nearly all that follows; the
 * scramble queue, the solving logic and the timer driver are built on it. Presses reach the
 * driver, which asks for its options through a callback and reports starts, transitions and
 * completed solves back to `solving`. Most parts hold references to one another, so a caller must
 * use this one record and not build a second copy of a part.
 */
export interface AppServices {
  readonly host: AppHost;
  readonly root: RootStore;
  readonly timerDriver: TimerDriver;
  readonly stopGuard: StopGuard;
  readonly subjects: SubjectLoader;
  readonly sounds: TimerSounds;
  readonly queue: ScrambleQueue;
  readonly changes: StoreChanges;
  readonly solving: Solving;
  readonly solveChanges: SolveChanges;
  readonly sourceChanges: SourceChanges;
  readonly lastSolve: LastSolve;
  /**
   * The very object that the driver's options consult, so a change has to be made on it in place;
   * a copy would not reach the timer.
   */
  readonly devices: TimerDevices;
  /** Keeps what it knows of the shown list, also while no screen shows its figures. */
  readonly summarizer: SessionSummarizer;
  /**
   * Slots outside the root store that mounted screens fill in: a battle screen, for instance, puts
   * its way of closing an overlay into `dismissals.battle`.
   */
  readonly handles: ScreenHandles;
  readonly commands: Commands;
}

/** Whether the timer takes presses at all. */
const timerEnabled = (state: RootState): boolean => !isTimerCovered(state) && settingsOf(state).timingEnabled;

/** The subjects are handed in: they use these services, and would close a circle round the whole shell. */
export function createAppServices(
  host: AppHost,
  store: TimerStore,
  pendingSolves: PendingSolves,
  subjects: readonly SubjectLine[],
): AppServices {
  const root = createRootStore(systemLanguage(), readViewportHeight());
  const changes = new StoreChanges(root, store);
  const sources = createScrambleSources({ root, changes });
  // Settings are passed as a function, so that the supply can read the present ones and not those
  // of the start.
  const queue = new ScrambleQueue(root, new ScrambleSupply(() => settingsOf(root.getState()), sources));
  const solving: Solving = new Solving(root, changes, queue, pendingSolves);
  const sounds = createTimerSounds(() => settingsOf(root.getState()));
  const cues = createTimerSoundEffects(sounds);
  // Answers false to begin with. The driver's options read the property anew at each call, so a
  // function put here later takes effect without building the driver again.
  const devices: TimerDevices = { drivesTimer: () => false };
  // The options are worked out from the root state at each call and must not be cached outside.
  // While a mutation is busy, for example, `enabled` can stay true and only `canStart` turns
  // false.
  const timerDriver: TimerDriver = new TimerDriver(() => {
    const state = root.getState();
    const { holdMs, inspectionSec } = settingsOf(state);
    return {
      enabled: timerEnabled(state),
      inputBlocked: devices.drivesTimer,
      canStart: queue.canStartTimer && !state.mutationBusy, // here, since a timer that takes no presses can't be stopped
      holdMs,
      inspectionSec,
      onStart: solving.startSolve,
      // The solve takes in the transition before the sound cue is given; a throw in `follow` would
      // leave out the cue.
      onTransition: (transition) => {
        solving.follow(transition);
        cues.onTransition(transition);
      },
      onComplete: solving.completeSolve,
    };
  });
  const solveChanges = new SolveChanges(root, changes, solving);
  const lastSolve = new LastSolve(root, changes, solveChanges);
  const handles = createScreenHandles();
  // What Commands and SourceChanges are given. Whatever they come to need must be built above this
  // line and added here, not just to the returned record.
  const core = { host, root, timerDriver, queue, changes, solving, solveChanges, lastSolve, handles };
  return {
    ...core,
    sounds,
    devices,
    commands: new Commands(core),
    sourceChanges: new SourceChanges(core),
    stopGuard: new StopGuard(timerDriver),
    subjects: new SubjectLoader(subjects),
    summarizer: new SessionSummarizer(),
  };
}
