/**
 * Where the code of each subject is. Every start loads this module once the timer is drawn.
 *
 * No subject is imported past it, so the build knows that whatever this module needs is there before any of them. What
 * they share with it, down to the icons, then needs no files of its own.
 */

// Wanted by a start with the usual settings.
export * as account from './account/account-subject.ts';
export * as outboxLookout from './battle/outbox-lookout.ts';
export * as deviceControls from './devices/device-controls.tsx';
export * as difficulty from './difficulty/difficulty-subject.tsx';
export * as stageSolver from './solvers/stage-solver-subject.tsx';

export const localBattle = () => import('./battle/local-battle-subject.tsx');
export const onlineBattle = () => import('./battle/online-battle-subject.tsx');
export const outbox = () => import('./battle/outbox-subject.tsx');
export const history = () => import('./history/history-subject.ts');
export const fullStats = () => import('./history/full-stats-subject.tsx');
export const settings = () => import('./settings/settings-screen.tsx');
export const metronome = () => import('./solving/follow-metronome.ts');
export const print = () => import('./transfer/print-subject.tsx');
export const manualEntry = () => import('./timer/manual-entry.tsx');
export const trainingSubset = () => import('./trainers/training-subset.tsx');
export const drillPicker = () => import('./trainers/drill-picker.tsx');
export const bldHelper = () => import('./trainers/bld-helper.tsx');
export const targetTime = () => import('./trainers/target-time.tsx');
export const practiceProgress = () => import('./trainers/practice-progress.tsx');
export const solverTool = () => import('./solvers/solver-tool.tsx');
export const hints = () => import('./solvers/hints-subject.tsx');
export const smartCube = () => import('./devices/smart-cube-subject.tsx');
export const liveCube = () => import('./devices/live-cube-subject.tsx');
export const smartTimer = () => import('./devices/smart-timer-subject.tsx');
export const stackmat = () => import('./devices/stackmat-subject.tsx');
export const replay = () => import('./recon/replay-subject.tsx');
export const recap = () => import('./recon/recap-subject.tsx');
export const bulkTool = () => import('./seeds/bulk-tool.tsx');
export const bySteps = () => import('./by-steps/by-steps-panel.tsx');
export const difficultyChoice = () => import('./difficulty/difficulty-choice.tsx');
export const difficultyCase = () => import('./difficulty/difficulty-case.tsx');
export const official = () => import('./official/official-subject.tsx');
export const accountPages = () => import('./account/pages-subject.tsx');
export const signedIn = () => import('./official/signed-in-subject.ts');
export const ranks = () => import('./ranks/ranks-subject.tsx');
export const stageSolverBody = () => import('../solvers/stage/timer-solver-body.tsx');
export const generalSolver = () => import('../solvers/general/general-solver-modal.tsx');
