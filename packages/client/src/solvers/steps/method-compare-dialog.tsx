/** One scramble solved by every method, each shown as soon as it is done. */
import { Star } from 'lucide-react';
import { useEffect, useState } from 'react';
import type { Language } from '../../base/localized-text.ts';
import { STEP_METHODS, stepMethodName } from '../../puzzles/steps/step-methods.ts';
import { TimerRoomDialog } from '../../ui/dialogs/timer-room-dialog.tsx';
import { useMedia } from '../../ui/use-media.ts';
import { RotationRow, StageCells } from './stage-cells.tsx';
import { bestResults, hasFailedStage } from './step-results.ts';
import { runStepSolve, type StepSolveOutcome } from './step-solve-client.ts';
import { stepTexts } from './step-texts.ts';
import './method-compare-dialog.css';

export interface MethodCompareDialogProps {
  /** Another scramble needs another dialog. */
  scramble: string;
  isZh: boolean;
  onClose: () => void;
}

/**
 * An outcome can be ready and still contain a stage that failed; its move total would mislead, so
 * it is reported as failed like an error.
 */
function statusOf(outcome: StepSolveOutcome | undefined, language: Language): string {
  if (!outcome) return '…';
  if (outcome.status === 'error' || hasFailedStage(outcome.result)) return stepTexts.failed[language];
  return `${outcome.result.totalMoves} ${stepTexts.moves[language]}`;
}

/**
 * Starts all methods at once and fills in each section as its outcome arrives. The sections follow
 * the order of `STEP_METHODS`, not the order of finishing, so they do not change places.
 */
export function MethodCompareDialog({ scramble, isZh, onClose }: MethodCompareDialogProps) {
  const language = isZh ? 'zh' : 'en';
  const isNarrow = useMedia('(max-width: 480px)');
  // Used on narrow screens only, where it holds the one open method. Undefined means that all are
  // folded, as at the beginning.
  const [expanded, setExpanded] = useState<string>();
  // A method without an entry is still being solved. A failure is an entry too, so the running
  // line at the bottom goes away even if some methods fail.
  const [outcomes, setOutcomes] = useState<Partial<Record<string, StepSolveOutcome>>>({});
  useEffect(() => {
    // Each solve returns the function that cancels it. Outcomes come back in any order, so each is
    // merged into the latest known ones; spreading `outcomes` from this closure instead would lose
    // those that came in between.
    const cancels = STEP_METHODS.map(({ id }) =>
      runStepSolve({ scramble, methodId: id }, (outcome) => setOutcomes((known) => ({ ...known, [id]: outcome }))),
    );
    // Closing the dialog cancels every solve, including those already done.
    return () => {
      for (const cancel of cancels) cancel();
    };
  }, [scramble]);
  // Pending and failed outcomes contribute nothing, so the best is taken from what is ready so far
  // and may change while other methods still run.
  const best = bestResults(Object.values(outcomes).flatMap((known) => (known?.status === 'ready' ? known.result : [])));

  return (
    <TimerRoomDialog
      title={stepTexts.comparison[language]}
      language={language}
      onClose={onClose}
      className="method-compare"
    >
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the keys scroll the dialog from here. */}
      <div className="method-compare-list" data-no-swipe="" tabIndex={0}>
        {STEP_METHODS.map((method) => {
          const { id } = method;
          const outcome = outcomes[id];
          const solved = outcome?.status === 'ready' ? outcome : undefined;
          // Compares by identity, which works because `bestResults` is given these very result
          // objects. Several methods can carry the star.
          const isBest = solved !== undefined && best.includes(solved.result);
          // On a wide screen every section is open. On a narrow one opening a method folds the one
          // before, and pressing the open one folds it as well.
          const isShown = !isNarrow || expanded === id;
          // Shared by both forms of the heading: a button that folds the section on narrow
          // screens, a plain `h3` on wide ones.
          const head = (
            <>
              <span className="method-compare-name">{stepMethodName(method, language)}</span>
              {isBest && <Star className="icon" role="img" aria-label={stepTexts.fewest[language]} />}
              <span className="method-compare-status">{statusOf(outcome, language)}</span>
            </>
          );
          return (
            <section key={id} className="method-compare-method" data-best={isBest || undefined}>
              {isNarrow ? (
                <button
                  type="button"
                  className="method-compare-head"
                  aria-expanded={isShown}
                  onClick={() => setExpanded(isShown ? undefined : id)}
                >
                  <span className="muted" aria-hidden="true">
                    {isShown ? '▾' : '▸'}
                  </span>
                  {head}
                </button>
              ) : (
                <h3 className="method-compare-head">{head}</h3>
              )}
              {outcome?.status === 'error' && <p role="alert">{outcome.error}</p>}
              {solved && isShown && (
                <>
                  <div className="move-rows">
                    <RotationRow {...{ scramble, language }} />
                    {solved.result.stages.map((stage) => (
                      <div key={stage.head} className="move-row">
                        <StageCells methodId={id} stage={stage} language={language} />
                      </div>
                    ))}
                  </div>
                  <p>{Math.round(solved.ms)} ms</p>
                </>
              )}
            </section>
          );
        })}
      </div>
      {STEP_METHODS.some(({ id }) => !outcomes[id]) && (
        <p className="method-compare-running" role="status">
          {stepTexts.comparing[language]}
        </p>
      )}
    </TimerRoomDialog>
  );
}
