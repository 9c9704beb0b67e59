/** The solutions of the selected view: the chosen one as a line of moves, the others in a list behind it. */

import { NONE, UNDECIDED } from '@tavrinel/cross-engine/core/lengths.ts';
import type { Solution } from '@tavrinel/cross-engine/core/search.ts';
import { useEffect, useRef, useState } from 'react';
import { Spinner } from '../../../ui/controls/spinner.tsx';
import { CompactSelect } from '../../../ui/popups/compact-select.tsx';
import type { ReconPlayerHandle } from '../../steps/player/move-playback.ts';
import { NxnReconPlayer } from '../../steps/player/nxn-recon-player.tsx';
import {
  countSolutionMoves,
  GRIP_ROTATIONS,
  hoistRotations,
  preRotateSolution,
  splitLeadRotations,
} from '../solution-rotations.ts';
import { isPairMethod, slotCountOf } from '../stage-methods.ts';
import { isRestricted } from '../stage-question.ts';
import { gripOf, type StageSolverState } from '../stage-solver.ts';
import { stageTexts } from '../stage-texts.ts';
import { slotCombinations } from '../stage-views.ts';
import type { StagePanelProps } from './panel-props.ts';
import { SolutionSlots } from './slot-chips.tsx';

const ROWS_AT_ONCE = 100;

/**
 * Lead, grip and moves are read one after the other, from how the scramble left the cube in the hands; `text` is the
 * same from the scramble's own frame. A regripped wide turn leaves a rotation in the moves.
 */
function asShown(state: StageSolverState, rotationBack: string, { m }: Solution) {
  const quarters = gripOf(state, m);
  const text = preRotateSolution(m, quarters);
  const { lead } = splitLeadRotations(m);
  const grip = GRIP_ROTATIONS[quarters]!;
  const moves = text.slice(`${lead} ${grip}`.trim().length).trim();
  const fromHands = rotationBack ? hoistRotations(`${rotationBack} ${lead}`.trim().split(' ')).join(' ') : lead;
  return { text, lead: fromHands, grip, moves };
}

function whyNoSolution(state: StageSolverState, len: number) {
  if (len === UNDECIDED) return 'undecided';
  if (len !== NONE) return 'solved';
  if (isRestricted(state)) return 'noneRestricted';
  return state.method === 'htr2' ? 'noFinish' : state.method === 'fr' ? 'noFloppy' : 'notInDr';
}

interface StageSolutionsProps extends StagePanelProps {
  /** What turns the scrambled cube to the frame that the solver works in. */
  rotationBack: string;
  copyText: (text: string) => void;
}

export function StageSolutions(props: StageSolutionsProps) {
  const { solver, state, language, rotationBack, copyText } = props;
  const { enumeration, isListing } = state;
  const texts = stageTexts[language];
  const solutions = enumeration?.sols ?? [];
  const solution = solutions[state.chosen] ?? solutions.at(-1);
  const shown = solution && asShown(state, rotationBack, solution);
  const { lead, body } = splitLeadRotations(shown?.text ?? '');

  const player = useRef<ReconPlayerHandle>(null);
  /** A new object at every choice, so that the same solution plays again. */
  const [cue, setCue] = useState<object>();
  const played = useRef(cue);
  // biome-ignore lint/correctness/useExhaustiveDependencies: other moves start from their beginning.
  useEffect(() => {
    player.current?.jumpToMoveCount(0, cue !== played.current);
    played.current = cue;
  }, [cue, lead, body]);

  const choose = (index: number) => {
    solver.choose(index);
    setCue({});
    const copied = asShown(state, rotationBack, solutions[index]!);
    copyText([copied.lead, copied.grip, copied.moves].filter(Boolean).join(' '));
  };

  return (
    <>
      <div className="stage-solution">
        {shown ? (
          <>
            {isListing && <Spinner size={12} label={texts.searchingMore} />}
            {shown.lead && <span className="stage-lead">{shown.lead}</span>}
            <button
              type="button"
              className="stage-grip"
              aria-label={`${texts.grip} ${shown.grip}`.trim()}
              title={texts.gripTitle}
              aria-pressed={shown.grip !== ''}
              onClick={() => solver.turnGrip(solution.m)}
            >
              <span>{shown.grip || 'y'}</span>
            </button>
            <SolutionList {...props} moves={shown.moves} solutions={solutions} onChoose={choose} />
          </>
        ) : (
          <p className="stage-note" role="status">
            {isListing && <Spinner />}
            {isListing ? texts.searchingBest : enumeration && texts[whyNoSolution(state, enumeration.len)]}
          </p>
        )}
      </div>
      {/* While an answer is on its way the cube stays, scrambled: nothing jumps, and the 3D view is not built anew. */}
      {(shown || isListing || state.isSolvingAll) && (
        <NxnReconPlayer
          scramble={`${state.scramble} ${lead}`.trim()}
          alg={body}
          order={3}
          backView={false}
          playerRef={player}
          language={language}
        />
      )}
    </>
  );
}

interface SolutionListProps extends StageSolutionsProps {
  moves: string;
  solutions: readonly Solution[];
  onChoose: (index: number) => void;
}

/** Without a count limit there may be a hundred thousand: rows are made as the list is scrolled. */
function SolutionList({ state, language, rotationBack, moves, solutions, onChoose }: SolutionListProps) {
  const { method, stage, view, chosen } = state;
  const [rows, setRows] = useState(0);
  const namesSlots = slotCombinations(slotCountOf(method, stage)).length > 1;
  const row = (solution: Solution) => {
    const shown = asShown(state, rotationBack, solution);
    return (
      <>
        {namesSlots && <SolutionSlots label={solution.c} hasFreePair={isPairMethod(method)} {...{ view, language }} />}
        <span className="stage-moves">
          <span className="stage-lead">{`${shown.lead} ${shown.grip}`.trim()}</span> {shown.moves}
        </span>{' '}
        <span className="stage-length">{countSolutionMoves(shown.text)}</span>
      </>
    );
  };
  const growWhenSeen = (end: HTMLElement | null) => {
    const watch = new IntersectionObserver((seen) => seen.at(-1)?.isIntersecting && setRows(rows + ROWS_AT_ONCE));
    if (end) watch.observe(end);
    return () => watch.disconnect();
  };
  return (
    <CompactSelect
      ariaLabel={stageTexts[language].solution}
      label={<span className="stage-moves">{moves}</span>}
      open={rows > 0}
      onOpenChange={(open) => setRows(open ? chosen + ROWS_AT_ONCE : 0)}
      items={solutions.slice(0, rows).map((solution, value) => ({ value, label: row(solution) }))}
      footer={() => rows < solutions.length && <hr ref={growWhenSeen} />}
      value={chosen}
      onChange={onChoose}
      popupClassName="stage-solution-list"
      dataNoTimer
    />
  );
}
