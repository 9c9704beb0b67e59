/** The overlays of the timer screen. The shell keeps at most one of them open. */
export const overlayIds = Object.freeze({
  drillPicker: 'timer.drill-picker',
  stageSolver: 'timer.stage-solver',
  bulkTool: 'timer.bulk-tool',
  bldTool: 'timer.bld-tool',
  solverTool: 'timer.solver-tool',
  historyCompare: 'timer.history-compare',
  historyQuickMenu: 'timer.history-quick-menu',
  solveDetail: 'timer.solve-detail',
  puzzlePicker: 'timer.puzzle-picker',
  scrambleSource: 'timer.scramble-source',
  sessionSwitcher: 'timer.session-switcher',
  smartTimerDevice: 'timer.smart-timer-device',
  stackmatDevice: 'timer.stackmat-device',
  smartCubeDevice: 'timer.smart-cube-device',
  wcaCompetition: 'timer.wca-competition',
  wcaScrambleMarks: 'timer.wca-scramble-marks',
  wcaDifficulty: 'timer.wca-difficulty',
  difficulty: 'timer.difficulty',
  players: 'timer.players',
  deviceMenu: 'timer.device-menu',
});

/**
 * The union of the values, such as 'timer.players', and not of the keys, such as `players`. It is
 * derived from the object, so a new entry above joins the type by itself, and an id that is not
 * listed there fails to compile.
 */
export type OverlayId = (typeof overlayIds)[keyof typeof overlayIds];
