/*
 * Places the solution hints panel and gives it the active event, the language, the timer phase and
 * the scramble now shown.
 */
import { currentScrambleSlot } from '../../scramble/scramble-slots.ts';
import { SolutionHintsPanel } from '../../solvers/hints/solution-hints-panel.tsx';
import { useRoot, useTimerPhase } from '../core/app-context.ts';
import { activeEvent, languageOf } from '../core/root-selectors.ts';
import type { Subject } from '../core/subject-loader.ts';

function Hints() {
  const event = useRoot(activeEvent);
  const slot = useRoot((state) => currentScrambleSlot(state.scrambleHistory));
  // Just after a change of event the slot may still belong to the old one; its scramble is then
  // held back. An empty scramble becomes undefined too.
  const scramble = (slot?.event === event && slot.scramble) || undefined;
  return <SolutionHintsPanel {...{ event, scramble }} language={useRoot(languageOf)} phase={useTimerPhase()} />;
}

export const subject: Subject = { places: { hints: Hints } };
