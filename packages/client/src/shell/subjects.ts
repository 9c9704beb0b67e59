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
import { activeSolves, activeTargetMs, isSolo, recapSolve, settingsOf } from './core/root-selectors.ts';
import type { RootState } from './core/root-store.ts';
import type { SubjectLine } from './core/subject-loader.ts';

const code = () => import('./subject-code.ts');

type SubjectName = keyof Awaited<ReturnType<typeof code>>['subjectCode'];

const subject = (name: SubjectName) => async () => (await code()).subjectCode[name]();

const offersDifficulty = (state: RootState): boolean =>
  state.scrambleSource === 'random' && isSolo(state) && supportsGeneratedDifficulty(settingsOf(state).event);

export const subjects: readonly SubjectLine[] = [
  { playerModes: [2, 3, 4], load: subject('localBattle') },
  { playerModes: ['net'], load: subject('onlineBattle') },
  { when: (state) => !state.outboxInUse, load: subject('outboxLookout') },
  { when: (state) => state.outboxInUse === true, load: subject('outbox') },
  { layer: 'history', load: subject('history') },
  { layer: 'statistics', load: subject('fullStats') },
  { layer: 'settings', load: subject('settings') },
  {
    // Also in the settings: the press that turns it on is the one that may open the sound.
    when: (state) => settingsOf(state).metronomeOn || layers.settings.isOpen(state),
    load: subject('metronome'),
  },
  { layer: 'print', load: subject('print') },
  { layer: 'manual-entry', load: subject('manualEntry') },
  { layer: 'training-subset', load: subject('trainingSubset') },
  { layer: 'timer.drill-picker', load: subject('drillPicker') },
  { layer: 'timer.bld-tool', load: subject('bldHelper') },
  { when: (state) => activeTargetMs(state) !== undefined, load: subject('targetTime') },
  {
    when: (state) => settingsOf(state).round.on || settingsOf(state).dailySolveGoal !== null,
    load: subject('practiceProgress'),
  },
  { layer: 'timer.solver-tool', load: subject('solverTool') },
  { when: (state) => settingsOf(state).event === '333', load: subject('stageSolver') },
  {
    when: (state) => ['222', 'pyra', 'skewb', 'sq1', 'mega'].includes(settingsOf(state).event),
    load: subject('hints'),
  },
  { when: () => true, load: subject('deviceControls') },
  { layer: 'timer.smart-cube-device', load: subject('smartCube') },
  { when: (state) => state.smartCubeConnected, load: subject('liveCube') },
  { layer: 'timer.smart-timer-device', load: subject('smartTimer') },
  { layer: 'timer.stackmat-device', load: subject('stackmat') },
  { layer: 'replay', load: subject('replay') },
  { when: (state) => recapSolve(state) !== undefined, load: subject('recap') },
  { layer: 'timer.bulk-tool', load: subject('bulkTool') },
  {
    when: (state) => state.scrambleSource !== 'manual' && byStepsEventOf(settingsOf(state).event) !== undefined,
    load: subject('bySteps'),
  },
  { when: offersDifficulty, load: subject('difficulty') },
  { layer: 'timer.difficulty', load: subject('difficultyChoice') },
  {
    when: (state) => offersDifficulty(state) && settingsOf(state).genDiffOn,
    load: subject('difficultyCase'),
  },
  {
    when: (state) => state.scrambleSource === 'wca' && hasWcaEventId(settingsOf(state).event),
    load: subject('official'),
  },
  { when: () => true, load: subject('account') },
  { layer: 'page', when: (state) => state.surfacesOpened === true, load: subject('accountPages') },
  { when: (state) => state.account.session !== undefined, load: subject('signedIn') },
  { when: (state) => hasServer && activeSolves(state).length > 0, load: subject('ranks') },
];

/** The larger screens that are opened most. Their code is fetched before the first press wants it. */
export const soonOpened: readonly (() => Promise<unknown>)[] = [
  subject('history'),
  subject('settings'),
  async () => (await code()).stageSolverBody(),
  async () => (await code()).generalSolver(),
];
