/*
 * Turns a stage of a solution into the cells of a move row. `StageCells` gives the cells alone, so
 * the caller supplies the row around them, while `RotationRow` brings its own.
 */
import type { Language } from '../../base/localized-text.ts';
import type { StepStageResult } from '../../puzzles/steps/solve-steps.ts';
import { stepStageLabel } from '../../puzzles/steps/step-methods.ts';
import { MoveRowCells } from '../move-row-cells.tsx';
import { rotationBackAfter } from '../stage/solution-rotations.ts';
import { stepTexts } from './step-texts.ts';

export interface StageCellsProps {
  methodId: string;
  stage: StepStageResult;
  language: Language;
}

/**
 * A failed stage shows a dash, not 0, since 0 moves means a stage that was skipped.
 */
export const StageCells = ({ methodId, stage: { head, moves, failed }, language }: StageCellsProps) => (
  <MoveRowCells
    label={stepStageLabel(methodId, head, language)}
    count={failed ? '—' : moves.length}
    moves={moves}
    note={stepTexts[failed ? 'noSolution' : 'skip'][language]}
  />
);

/** Comes before the stages when the scramble leaves the cube held another way. It is not counted. */
export function RotationRow({ scramble, language }: { scramble: string; language: Language }) {
  const rotation = rotationBackAfter(scramble);
  // No rotation is needed, so there is no row at all.
  if (!rotation) return null;
  return (
    <div className="move-row">
      <MoveRowCells label={stepTexts.rotate[language]} count="" moves={rotation.split(' ')} />
    </div>
  );
}
