/** Hints for the puzzles that are too large for a shortest solution. */
import { useCallback } from 'react';
import { type Localize, localizer } from '../../base/localized-text.ts';
import { formatSq1 } from '../../puzzles/others/square1-state.ts';
import { MoveRowCells } from '../move-row-cells.tsx';
import { useAnswer } from '../use-answer.ts';
import { HintBlock, HintLabel, HintNotice } from './hint-block.tsx';
import { megaminxSolvedStats } from './megaminx-stats.ts';
import { countSquare1Moves, solveSquare1Hint } from './square1-hint.ts';

export interface TimerSolverHintsProps {
  event: 'sq1' | 'mega';
  /** Absent while the next one is on its way. */
  scramble: string | undefined;
  isZh: boolean;
  isTiming: boolean;
}

/**
 * The scramble is certain here: TimerSolverHints shows a dash instead of these components while
 * there is none.
 */
interface HintsProps {
  scramble: string;
  localize: Localize;
}

/**
 * The keys sq1 and mega are the event names themselves, since the title is looked up as
 * texts[event].
 */
const texts = {
  sq1: { en: 'Square-1 solver hints', zh: 'Square-1 解法提示' },
  mega: { en: 'Megaminx solver hints', zh: '五魔解法提示' },
  computing: { en: 'Computing…', zh: '计算中…' },
  failed: { en: 'No solution found', zh: '未找到解' },
  nearOptimal: { en: 'Near-optimal (12c4)', zh: '近最优 (12c4)' },
  alreadySolved: { en: 'already solved', zh: '已还原' },
  state: { en: 'State', zh: '当前状态' },
  inPlace: { en: 'in place', zh: '已就位' },
  misplaced: { en: 'Misplaced stickers', zh: '错位贴纸' },
  statisticsOnly: { en: 'Currently shows solved-state statistics only', zh: '目前仅提供还原状态统计' },
};

export function TimerSolverHints({ event, scramble, isZh, isTiming }: TimerSolverHintsProps) {
  const localize = localizer(isZh ? 'zh' : 'en');
  const Hints = event === 'sq1' ? Square1Hints : MegaminxHints;
  // The key makes React mount a new block when the event changes, so nothing held inside it passes
  // from one puzzle to the other.
  return (
    <HintBlock key={event} title={localize(texts[event])} isTiming={isTiming}>
      {scramble === undefined ? <p>—</p> : <Hints scramble={scramble} localize={localize} />}
    </HintBlock>
  );
}

function Square1Hints({ scramble, localize }: HintsProps) {
  // Each call of solveSquare1Hint starts a worker, so the callback changes with the scramble alone
  // and not with the language.
  const answer = useAnswer(useCallback((signal) => solveSquare1Hint(scramble, signal), [scramble]));
  if (answer.status !== 'ready')
    return <HintNotice status={answer.status} computing={localize(texts.computing)} failed={localize(texts.failed)} />;
  // A turn written "(1, 0)" must lose its inner blank before the split at blanks, or it would
  // become two moves. The count does not follow the pieces: "(1,0) / (0,0)" has three but counts
  // 2, as the last turn moves nothing. An empty solution matches nothing, and the empty list then
  // brings up the note.
  return (
    <div className="move-rows hint-long">
      <div className="move-row">
        <MoveRowCells
          label={localize(texts.nearOptimal)}
          count={countSquare1Moves(answer.value)}
          moves={formatSq1(answer.value).replaceAll(', ', ',').match(/\S+/g) ?? []}
          note={localize(texts.alreadySolved)}
        />
      </div>
    </div>
  );
}

/**
 * No search runs here: the figures are worked out during the render, so there is no waiting or
 * failed state. Neither row passes moves, so MoveRowCells shows the note: 30 misplaced of 120
 * reads "90 / 120".
 */
function MegaminxHints({ scramble, localize }: HintsProps) {
  const { solvedPercent, misplaced, total } = megaminxSolvedStats(scramble);
  return (
    <div className="move-rows">
      <div className="move-row hint-line">
        <MoveRowCells
          label={<HintLabel isBest>{localize(texts.state)}</HintLabel>}
          count={`${solvedPercent}%`}
          note={`${total - misplaced} / ${total} ${localize(texts.inPlace)}`}
        />
      </div>
      <div className="move-row hint-line">
        <MoveRowCells label={<HintLabel>{localize(texts.misplaced)}</HintLabel>} count={misplaced} />
      </div>
      <p>{localize(texts.statisticsOnly)}</p>
    </div>
  );
}
