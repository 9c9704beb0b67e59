/**
 * The subjects that plug into the root screen, a line each: when it is wanted, and where its code is.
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

const offersDifficulty = (state: RootState): boolean =>
  state.scrambleSource === 'random' && isSolo(state) && supportsGeneratedDifficulty(settingsOf(state).event);

export const subjects: readonly SubjectLine[] = [
  { playerModes: [2, 3, 4], load: () => import('./battle/local-battle-subject.tsx') },
  { playerModes: ['net'], load: () => import('./battle/online-battle-subject.tsx') },
  { when: (state) => !state.outboxInUse, load: () => import('./battle/outbox-lookout.ts') },
  { when: (state) => state.outboxInUse === true, load: () => import('./battle/outbox-subject.tsx') },
  { layer: 'history', load: () => import('./history/history-subject.ts') },
  { layer: 'statistics', load: () => import('./history/full-stats-subject.tsx') },
  { layer: 'settings', load: () => import('./settings/settings-screen.tsx') },
  {
    // Also in the settings: the press that turns it on is the one that may open the sound.
    when: (state) => settingsOf(state).metronomeOn || layers.settings.isOpen(state),
    load: () => import('./solving/follow-metronome.ts'),
  },
  { layer: 'print', load: () => import('./transfer/print-subject.tsx') },
  { layer: 'manual-entry', load: () => import('./timer/manual-entry.tsx') },
  { layer: 'training-subset', load: () => import('./trainers/training-subset.tsx') },
  { layer: 'timer.drill-picker', load: () => import('./trainers/drill-picker.tsx') },
  { layer: 'timer.bld-tool', load: () => import('./trainers/bld-helper.tsx') },
  { when: (state) => activeTargetMs(state) !== undefined, load: () => import('./trainers/target-time.tsx') },
  {
    when: (state) => settingsOf(state).round.on || settingsOf(state).dailySolveGoal !== null,
    load: () => import('./trainers/practice-progress.tsx'),
  },
  { layer: 'timer.solver-tool', load: () => import('./solvers/solver-tool.tsx') },
  { when: (state) => settingsOf(state).event === '333', load: () => import('./solvers/stage-solver-subject.tsx') },
  {
    when: (state) => ['222', 'pyra', 'skewb', 'sq1', 'mega'].includes(settingsOf(state).event),
    load: () => import('./solvers/hints-subject.tsx'),
  },
  { when: () => true, load: () => import('./devices/device-controls.tsx') },
  { layer: 'timer.smart-cube-device', load: () => import('./devices/smart-cube-subject.tsx') },
  { when: (state) => state.smartCubeConnected, load: () => import('./devices/live-cube-subject.tsx') },
  { layer: 'timer.smart-timer-device', load: () => import('./devices/smart-timer-subject.tsx') },
  { layer: 'timer.stackmat-device', load: () => import('./devices/stackmat-subject.tsx') },
  { layer: 'replay', load: () => import('./recon/replay-subject.tsx') },
  { when: (state) => recapSolve(state) !== undefined, load: () => import('./recon/recap-subject.tsx') },
  { layer: 'timer.bulk-tool', load: () => import('./seeds/bulk-tool.tsx') },
  {
    when: (state) => state.scrambleSource !== 'manual' && byStepsEventOf(settingsOf(state).event) !== undefined,
    load: () => import('./by-steps/by-steps-panel.tsx'),
  },
  { when: offersDifficulty, load: () => import('./difficulty/difficulty-subject.tsx') },
  { layer: 'timer.difficulty', load: () => import('./difficulty/difficulty-choice.tsx') },
  {
    when: (state) => offersDifficulty(state) && settingsOf(state).genDiffOn,
    load: () => import('./difficulty/difficulty-case.tsx'),
  },
  {
    when: (state) => state.scrambleSource === 'wca' && hasWcaEventId(settingsOf(state).event),
    load: () => import('./official/official-subject.tsx'),
  },
  { when: () => true, load: () => import('./account/account-subject.ts') },
  { when: (state) => state.surfacesOpened || isPageShown(state), load: () => import('./account/pages-subject.tsx') },
  { when: (state) => state.account.session !== undefined, load: () => import('./official/signed-in-subject.ts') },
  { when: (state) => hasServer && activeSolves(state).length > 0, load: () => import('./ranks/ranks-subject.tsx') },
];

/** The larger screens that are opened most. Their code is fetched before the first press wants it. */
export const soonOpened: readonly (() => Promise<unknown>)[] = [
  () => import('./history/history-subject.ts'),
  () => import('./settings/settings-screen.tsx'),
  () => import('../solvers/stage/timer-solver-body.tsx'),
  () => import('../solvers/general/general-solver-modal.tsx'),
];
