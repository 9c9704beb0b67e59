/**
 * Where the code of each subject is. Every start loads this module once the timer is drawn.
 *
 * No subject is imported past it, so the build knows that whatever this module needs is there before any of them. What
 * they share with it, down to the icons, then needs no files of its own.
 */
import { subject as account } from './account/account-subject.ts';
import { subject as outboxLookout } from './battle/outbox-lookout.ts';
import { subject as deviceControls } from './devices/device-controls.tsx';
import { subject as difficulty } from './difficulty/difficulty-subject.tsx';
import { subject as stageSolver } from './solvers/stage-solver-subject.tsx';

export const subjectCode = {
  // Wanted by a start with the usual settings.
  account: () => ({ subject: account }),
  outboxLookout: () => ({ subject: outboxLookout }),
  deviceControls: () => ({ subject: deviceControls }),
  difficulty: () => ({ subject: difficulty }),
  stageSolver: () => ({ subject: stageSolver }),

  localBattle: () => import('./battle/local-battle-subject.tsx'),
  onlineBattle: () => import('./battle/online-battle-subject.tsx'),
  outbox: () => import('./battle/outbox-subject.tsx'),
  history: () => import('./history/history-subject.ts'),
  fullStats: () => import('./history/full-stats-subject.tsx'),
  settings: () => import('./settings/settings-screen.tsx'),
  metronome: () => import('./solving/follow-metronome.ts'),
  print: () => import('./transfer/print-subject.tsx'),
  manualEntry: () => import('./timer/manual-entry.tsx'),
  trainingSubset: () => import('./trainers/training-subset.tsx'),
  drillPicker: () => import('./trainers/drill-picker.tsx'),
  bldHelper: () => import('./trainers/bld-helper.tsx'),
  targetTime: () => import('./trainers/target-time.tsx'),
  practiceProgress: () => import('./trainers/practice-progress.tsx'),
  solverTool: () => import('./solvers/solver-tool.tsx'),
  hints: () => import('./solvers/hints-subject.tsx'),
  smartCube: () => import('./devices/smart-cube-subject.tsx'),
  liveCube: () => import('./devices/live-cube-subject.tsx'),
  smartTimer: () => import('./devices/smart-timer-subject.tsx'),
  stackmat: () => import('./devices/stackmat-subject.tsx'),
  replay: () => import('./recon/replay-subject.tsx'),
  recap: () => import('./recon/recap-subject.tsx'),
  bulkTool: () => import('./seeds/bulk-tool.tsx'),
  bySteps: () => import('./by-steps/by-steps-panel.tsx'),
  difficultyChoice: () => import('./difficulty/difficulty-choice.tsx'),
  difficultyCase: () => import('./difficulty/difficulty-case.tsx'),
  official: () => import('./official/official-subject.tsx'),
  accountPages: () => import('./account/pages-subject.tsx'),
  signedIn: () => import('./official/signed-in-subject.ts'),
  ranks: () => import('./ranks/ranks-subject.tsx'),
};

export const stageSolverBody = () => import('../solvers/stage/timer-solver-body.tsx');
export const generalSolver = () => import('../solvers/general/general-solver-modal.tsx');
