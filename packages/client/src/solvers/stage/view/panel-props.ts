import type { Language } from '../../../base/localized-text.ts';
import type { StageSolver, StageSolverState } from '../stage-solver.ts';

/** What every piece of the view is given. */
export interface StagePanelProps {
  solver: StageSolver;
  state: StageSolverState;
  language: Language;
}
