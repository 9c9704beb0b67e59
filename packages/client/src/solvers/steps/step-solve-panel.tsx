/** The scramble solved stage by stage, a tab for each method. Nothing is searched or drawn while it is closed. */
import { ChevronDown } from 'lucide-react';
import { useEffect, useEffectEvent, useId, useRef, useState } from 'react';
import type { Language } from '../../base/localized-text.ts';
import { rewriteRotationFree } from '../../puzzles/notation/rotation-free.ts';
import { type StepSolveResult, stepScrambleText } from '../../puzzles/steps/solve-steps.ts';
import { STEP_METHODS, stepMethodName } from '../../puzzles/steps/step-methods.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import type { Dismiss } from '../../ui/dialogs/tool-modal-host.tsx';
import { MoveRowCells, movesText } from '../move-row-cells.tsx';
import { stageTexts } from '../stage/stage-texts.ts';
import { MethodCompareDialog } from './method-compare-dialog.tsx';
import type { ReconPlayerHandle } from './player/move-playback.ts';
import { NxnReconPlayer } from './player/nxn-recon-player.tsx';
import { RotationRow, StageCells } from './stage-cells.tsx';
import { playedMoves, WHOLE_SOLVE } from './step-results.ts';
import { runStepSolve } from './step-solve-client.ts';
import { stepTexts } from './step-texts.ts';
import { readStoredMethod, storeMethod } from './stored-method.ts';
import './step-solve-panel.css';

export interface StepSolvePanelProps {
  scramble: string;
  isZh: boolean;
  /** Receives what Escape and Back ask first: it closes the comparison. */
  onDismissChange?: ((dismiss: Dismiss | undefined) => void) | undefined;
  /** Told whether the comparison is open. */
  onBlockingChange?: ((isBlocking: boolean) => void) | undefined;
}

/**
 * Holds the chosen method and what is open. The solution comes from `useStepSolve`, and `Stages`
 * shows it; its key joins method and scramble, so a change of either starts with no row selected.
 */
export function StepSolvePanel({ scramble, isZh, onDismissChange, onBlockingChange }: StepSolvePanelProps) {
  const language = isZh ? 'zh' : 'en';
  const body = useId();
  const [isOpen, setOpen] = useState(false);
  const [isComparing, setComparing] = useState(false);
  // The function itself is passed, so the storage is read at the first render only.
  const [methodId, setMethodId] = useState(readStoredMethod);
  // Undefined means that the scramble cannot be read. Then no search is started, and the
  // comparison is not offered.
  const isReadable = rewriteRotationFree(scramble) !== undefined;
  const { result, hasFailed } = useStepSolve(scramble, methodId, isOpen && isReadable);

  // An effect event calls the newest callbacks without being a dependency, so new functions from
  // the host do not run the effect again.
  const tellHost = useEffectEvent((dismiss: Dismiss | undefined, isBlocking: boolean) => {
    onDismissChange?.(dismiss);
    onBlockingChange?.(isBlocking);
  });
  useEffect(() => {
    // Answers whether there was a comparison to close. It holds the value of its own render, so a
    // new one is handed over at each change.
    const dismiss = () => {
      setComparing(false);
      return isComparing;
    };
    tellHost(dismiss, isComparing);
    // Runs before each new handover too, not only at the end, so the host never keeps an outdated
    // function.
    return () => tellHost(undefined, false);
  }, [isComparing]);

  // The state changes even when the storage refuses the write.
  const choose = (id: string) => {
    setMethodId(id);
    storeMethod(id);
  };

  return (
    <section className="step-solve" data-no-timer="">
      <div className="step-solve-head">
        <button
          type="button"
          className="step-solve-trigger"
          aria-expanded={isOpen}
          aria-controls={body}
          onClick={() => setOpen(!isOpen)}
        >
          {stepTexts.title[language]}
          <ChevronDown className="icon chevron" aria-hidden="true" />
        </button>
        {isOpen && isReadable && (
          <Button tone="quiet" aria-haspopup="dialog" onClick={() => setComparing(true)}>
            {stepTexts.compare[language]}
          </Button>
        )}
      </div>
      {isOpen && (
        <div id={body} className="step-solve-body">
          <div className="toggle-set step-solve-methods">
            {STEP_METHODS.map((method) => (
              <button
                key={method.id}
                type="button"
                aria-pressed={method.id === methodId}
                onClick={() => choose(method.id)}
              >
                {stepMethodName(method, language)}
              </button>
            ))}
          </div>
          {result ? (
            <Stages key={`${methodId} ${scramble}`} {...{ scramble, methodId, result, language }} />
          ) : (
            <p className="muted" role={hasFailed ? 'alert' : 'status'}>
              {isReadable ? stepTexts[hasFailed ? 'error' : 'computing'][language] : stageTexts[language].unreadable}
            </p>
          )}
        </div>
      )}
      {isComparing && (
        <MethodCompareDialog key={scramble} scramble={scramble} isZh={isZh} onClose={() => setComparing(false)} />
      )}
    </section>
  );
}

/** Each method's solution is kept until the scramble changes; a failure is tried again when next asked for. */
function useStepSolve(scramble: string, methodId: string, isWanted: boolean) {
  // The solutions by method, all for the one scramble stored beside them.
  const [known, setKnown] = useState({ scramble, values: {} as Partial<Record<string, StepSolveResult>> });
  const [errorKey, setErrorKey] = useState<string>();
  // Compared while rendering, so a solution to the previous scramble is not shown even once.
  const result = known.scramble === scramble ? known.values[methodId] : undefined;
  // A failure belongs to one method and one scramble. Choosing another tab hides it without a
  // reset.
  const key = `${methodId} ${scramble}`;
  useEffect(() => {
    // The effect runs again when its own answer arrives, and ends here.
    if (!isWanted || result) return;
    // Shows the computing text again in place of an old failure. `errorKey` is not a dependency,
    // so a failure does not start the search again by itself.
    setErrorKey(undefined);
    // The function returned cancels. Closing the panel or choosing another method drops a request
    // that is still open.
    return runStepSolve({ scramble, methodId }, (outcome) => {
      if (outcome.status === 'error') return setErrorKey(key);
      // Builds on the newest state. If that is for another scramble, the spread of `false` adds
      // nothing, and the old solutions are dropped.
      setKnown((old) => ({
        scramble,
        values: { ...(old.scramble === scramble && old.values), [methodId]: outcome.result },
      }));
    });
  }, [isWanted, result, scramble, methodId, key]);
  return { result, hasFailed: errorKey === key };
}

interface StagesProps {
  scramble: string;
  methodId: string;
  result: StepSolveResult;
  language: Language;
}

function Stages({ scramble, methodId, result, language }: StagesProps) {
  const player = useRef<ReconPlayerHandle>(null);
  /** A new object at every press, so that the same row plays again. */
  const [selection, select] = useState<{ index: number }>();
  // Runs after the render with the new moves, and after the player's layout effect has loaded
  // them, so play starts on the right stage. Before the first press nothing plays.
  useEffect(() => {
    if (selection) player.current?.jumpToMoveCount(0, true);
  }, [selection]);
  // Until a row is pressed the whole solve is loaded, standing still at its start.
  const active = selection?.index ?? WHOLE_SOLVE;
  // For stages R U and F, index 1 gives R U before and F to play. The player adds the first part
  // to its scramble, so F starts from where R U left the cube.
  const { before, moves } = playedMoves(result, active);
  // What the stage rows and the row of the whole solve share; exactly one index is active at a
  // time.
  const row = (index: number) => ({
    className: 'move-row',
    'aria-pressed': index === active,
    onClick: () => select({ index }),
  });

  return (
    <div className="step-solve-result">
      <div className="move-rows step-solve-stages">
        <RotationRow {...{ scramble, language }} />
        {result.stages.map((stage, index) => (
          <button key={stage.head} type="button" disabled={stage.moves.length === 0} {...row(index)}>
            <StageCells {...{ methodId, stage, language }} />
          </button>
        ))}
        <button type="button" {...row(WHOLE_SOLVE)}>
          <MoveRowCells
            label={stepTexts.full[language]}
            count={result.totalMoves}
            note={stepTexts.playWhole[language]}
          />
        </button>
      </div>
      {moves.length > 0 && (
        <NxnReconPlayer
          scramble={`${stepScrambleText(scramble)} ${movesText(before)}`.trim()}
          alg={movesText(moves)}
          order={3}
          backView={false}
          playerRef={player}
          language={language}
        />
      )}
    </div>
  );
}
