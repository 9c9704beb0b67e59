import type { Language } from '../../base/localized-text.ts';
import type { TimerPhase } from '../../base/timer-phase.ts';
import { hasSmallPuzzleHints, smallPuzzleHintLabels } from './small-puzzle-labels.ts';
import { TimerSmallPuzzleHints } from './timer-small-puzzle-hints.tsx';
import { TimerSolverHints } from './timer-solver-hints.tsx';

export interface SolutionHintsPanelProps {
  event: string;
  language: Language;
  phase: TimerPhase;
  /** Absent while the next one is on its way. */
  scramble: string | undefined;
}

/** The hints under the timer, for the events that have any. */
export function SolutionHintsPanel({ event, language, phase, scramble }: SolutionHintsPanelProps) {
  if (event === 'sq1' || event === 'mega')
    return <TimerSolverHints {...{ event, scramble }} isZh={language === 'zh'} isTiming={phase === 'running'} />;
  if (!hasSmallPuzzleHints(event)) return null;
  return <TimerSmallPuzzleHints {...{ event, phase, scramble }} labels={smallPuzzleHintLabels(event, language)} />;
}
