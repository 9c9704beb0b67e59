/**
 * The subjects that plug into the root screen, a line each: when it is wanted, and its name in `subject-code.ts`.
 *
 * This list is in the first load and the subjects are not, so a condition reads the root state and nothing heavy.
 * Pieces that share a place stand in the order of their lines.
 */
import { hasServer } from '../base/build-addresses.ts';
import { hasWcaEventId } from '../catalogue/wca-event-ids.ts';
import { supportsGeneratedDifficulty } from '../difficulty/generated-difficulty.ts';
import { byStepsEventOf } from '../records/settings/by-steps.ts';
import { layers } from './core/layers.ts';
import { activeSolves, activeTargetMs, isPageShown, isSolo, recapSolve, settingsOf } from './core/root-selectors.ts';
import type { RootState } from './core/root-store.ts';
import type { SubjectLine } from './core/subject-loader.ts';

const code = () => import('./subject-code.ts');

const offersDifficulty = (state: RootState): boolean =>
  state.scrambleSource === 'random' && isSolo(state) && supportsGeneratedDifficulty(settingsOf(state).event);

export const subjects: readonly SubjectLine[] = [
  { playerModes: [2, 3, 4], load: async () => (await code()).localBattle() },
  { playerModes: ['net'], load: async () => (await code()).onlineBattle() },
  { when: (state) => !state.outboxInUse, load: async () => (await code()).outboxLookout },
  { when: (state) => state.outboxInUse === true, load: async () => (await code()).outbox() },
  { layer: 'history', load: async () => (await code()).history() },
  { layer: 'statistics', load: async () => (await code()).fullStats() },
  { layer: 'settings', load: async () => (await code()).settings() },
  {
    // Also in the settings: the press that turns it on is the one that may open the sound.
    when: (state) => settingsOf(state).metronomeOn || layers.settings.isOpen(state),
    load: async () => (await code()).metronome(),
  },
  { layer: 'print', load: async () => (await code()).print() },
  { layer: 'manual-entry', load: async () => (await code()).manualEntry() },
  { layer: 'training-subset', load: async () => (await code()).trainingSubset() },
  { layer: 'timer.drill-picker', load: async () => (await code()).drillPicker() },
  { layer: 'timer.bld-tool', load: async () => (await code()).bldHelper() },
  { when: (state) => activeTargetMs(state) !== undefined, load: async () => (await code()).targetTime() },
  {
    when: (state) => settingsOf(state).round.on || settingsOf(state).dailySolveGoal !== null,
    load: async () => (await code()).practiceProgress(),
  },
  { layer: 'timer.solver-tool', load: async () => (await code()).solverTool() },
  { when: (state) => settingsOf(state).event === '333', load: async () => (await code()).stageSolver },
  {
    when: (state) => ['222', 'pyra', 'skewb', 'sq1', 'mega'].includes(settingsOf(state).event),
    load: async () => (await code()).hints(),
  },
  { when: () => true, load: async () => (await code()).deviceControls },
  { layer: 'timer.smart-cube-device', load: async () => (await code()).smartCube() },
  { when: (state) => state.smartCubeConnected, load: async () => (await code()).liveCube() },
  { layer: 'timer.smart-timer-device', load: async () => (await code()).smartTimer() },
  { layer: 'timer.stackmat-device', load: async () => (await code()).stackmat() },
  { layer: 'replay', load: async () => (await code()).replay() },
  { when: (state) => recapSolve(state) !== undefined, load: async () => (await code()).recap() },
  { layer: 'timer.bulk-tool', load: async () => (await code()).bulkTool() },
  {
    when: (state) => state.scrambleSource !== 'manual' && byStepsEventOf(settingsOf(state).event) !== undefined,
    load: async () => (await code()).bySteps(),
  },
  { when: offersDifficulty, load: async () => (await code()).difficulty },
  { layer: 'timer.difficulty', load: async () => (await code()).difficultyChoice() },
  {
    when: (state) => offersDifficulty(state) && settingsOf(state).genDiffOn,
    load: async () => (await code()).difficultyCase(),
  },
  {
    when: (state) => state.scrambleSource === 'wca' && hasWcaEventId(settingsOf(state).event),
    load: async () => (await code()).official(),
  },
  { when: () => true, load: async () => (await code()).account },
  { when: (state) => state.surfacesOpened || isPageShown(state), load: async () => (await code()).accountPages() },
  { when: (state) => state.account.session !== undefined, load: async () => (await code()).signedIn() },
  { when: (state) => hasServer && activeSolves(state).length > 0, load: async () => (await code()).ranks() },
];

/** The larger screens that are opened most. Their code is fetched before the first press wants it. */
export const soonOpened: readonly (() => Promise<unknown>)[] = [
  async () => (await code()).history(),
  async () => (await code()).settings(),
  async () => (await code()).stageSolverBody(),
  async () => (await code()).generalSolver(),
];
