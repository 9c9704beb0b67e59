/** The case beside a scramble of a wanted difficulty. */
import { requestTrainerSolution } from '../../difficulty/trainer-clients.ts';
import { cloneCubieState } from '../../puzzles/cubie/cubie-state.ts';
import { currentScrambleSlot } from '../../scramble/scramble-slots.ts';
import { TrainerCaseCard } from '../../trainers/trainer-case-card.tsx';
import { useRoot } from '../core/app-context.ts';
import { languageOf } from '../core/root-selectors.ts';
import type { Subject } from '../core/subject-loader.ts';
import { useSourceControlsDisabled } from '../scramble/source-controls.tsx';
import './difficulty-case.css';

/**
 * Takes what it shows from the metadata of the current scramble slot. A slot without trainerMeta
 * draws nothing, and so does a history without a current slot.
 */
function CaseOfScramble() {
  const slot = useRoot((state) => currentScrambleSlot(state.scrambleHistory));
  const language = useRoot(languageOf);
  const disabled = useSourceControlsDisabled();
  if (!slot?.trainerMeta) return null;
  const { spec, depth, state } = slot.trainerMeta;
  // The slot's id tells two scrambles apart even when their spec and depth are equal. The solver
  // gets a copy of the cube state, so the one kept in the scramble history is not handed out.
  return (
    <TrainerCaseCard
      {...{ spec, depth, language, disabled }}
      occurrenceKey={slot.id}
      solve={(signal) => requestTrainerSolution(spec, cloneCubieState(state), language === 'zh', signal)}
    />
  );
}

export const subject: Subject = { places: { strip: CaseOfScramble } };
