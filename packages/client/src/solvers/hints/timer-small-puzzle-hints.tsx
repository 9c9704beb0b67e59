/*
 * Shows the hints for one small puzzle: a dash while there is no scramble, otherwise a row for the
 * full solution and a row for each face. The request sits in the inner component, so it is made
 * only once a scramble exists, while the outer one keeps the title and frame in place.
 */
import { useCallback } from 'react';
import type { TimerPhase } from '../../base/timer-phase.ts';
import { MoveRowCells } from '../move-row-cells.tsx';
import { useAnswer } from '../use-answer.ts';
import { HintBlock, HintLabel, HintNotice } from './hint-block.tsx';
import { requestSmallPuzzleHints } from './small-puzzle-client.ts';
import type { HintEvent, smallPuzzleHintLabels } from './small-puzzle-labels.ts';

export interface TimerSmallPuzzleHintsProps {
  event: HintEvent;
  labels: ReturnType<typeof smallPuzzleHintLabels>;
  phase?: TimerPhase;
  /** Absent while the next one is on its way. */
  scramble: string | undefined;
}

/** A shortest solution of a 2x2x2, pyraminx or skewb, and the shortest first step on each face. */
export const TimerSmallPuzzleHints = ({ event, labels, phase, scramble }: TimerSmallPuzzleHintsProps) => (
  <HintBlock title={labels.title} isTiming={phase === 'running'}>
    {scramble === undefined ? <p>—</p> : <Solutions {...{ event, labels, scramble }} />}
  </HintBlock>
);

function Solutions({ event, labels, scramble }: TimerSmallPuzzleHintsProps & { scramble: string }) {
  // The callback stays the same function until event or scramble changes, so a render for new
  // labels or another phase does not hand useAnswer a new request.
  const answer = useAnswer(
    useCallback((signal) => requestSmallPuzzleHints(event, scramble, signal), [event, scramble]),
  );
  if (answer.status !== 'ready') return <HintNotice status={answer.status} {...labels} />;
  const { full, faces } = answer.value;
  // A finished face has length 0, which filter(Boolean) drops, so it cannot take the mark: lengths
  // 0, 3, 2, 3 give 2. With all faces done Math.min gets nothing and returns Infinity, and no face
  // row is marked.
  const fewest = Math.min(...faces.map(({ moves }) => moves.length).filter(Boolean));
  return (
    <div className="move-rows">
      <div className="move-row hint-line">
        <MoveRowCells
          label={<HintLabel isBest>{labels.fullSolve}</HintLabel>}
          count={full.length}
          moves={full.moves}
          note={labels.alreadySolved}
        />
      </div>
      <h3>{labels.perFace}</h3>
      {faces.map(({ face, moves }) => (
        <div key={face} className="move-row">
          {/* Every face is within the searches' reach, so one without moves is done already. */}
          <MoveRowCells
            label={<HintLabel isBest={moves.length === fewest}>{face}</HintLabel>}
            count={moves.length}
            moves={moves}
            note={labels.alreadySolved}
          />
        </div>
      ))}
    </div>
  );
}
