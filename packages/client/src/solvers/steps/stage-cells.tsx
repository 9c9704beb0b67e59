import type { Language } from '../../base/localized-text.ts';
import type { StepStageResult } from '../../puzzles/steps/solve-steps.ts';
import { stepStageLabel } from '../../puzzles/steps/step-methods.ts';
import { MoveRowCells } from '../move-row-cells.tsx';
import { stepTexts } from './step-texts.ts';

export interface StageCellsProps {
  methodId: string;
  stage: StepStageResult;
  language: Language;
}

export const StageCells = ({ methodId, stage: { head, moves, failed }, language }: StageCellsProps) => (
  <MoveRowCells
    label={stepStageLabel(methodId, head, language)}
    count={failed ? '—' : moves.length}
    moves={moves}
    note={stepTexts[failed ? 'noSolution' : 'skip'][language]}
  />
);
