/** Beside a scramble of a wanted difficulty: which stage it trains, how many moves that takes, and on request which. */
import { type MouseEvent, useEffect, useRef, useState } from 'react';
import type { Language } from '../base/localized-text.ts';
import { difficultyVariantGroup, stageLabel, stepLabel } from '../difficulty/difficulty-labels.ts';
import { type DifficultySpec, difficultySpecKey } from '../difficulty/generated-difficulty.ts';
import { Button } from '../ui/controls/buttons.tsx';
import { caseDepthText, trainerCaseCardTexts } from './trainer-case-card-texts.ts';
import './trainer-case-card.css';

export interface TrainerSolution {
  readonly notation: string;
  /** The colour or slot that the moves refer to. */
  readonly frame?: string | undefined;
}

export interface TrainerCaseCardProps {
  spec: DifficultySpec;
  depth: number;
  /** Differs from scramble to scramble. */
  occurrenceKey: string | number;
  language: Language;
  disabled?: boolean;
  /**
   * Resolving to undefined and rejecting both lead to a retry, unless the signal was aborted
   * first.
   */
  solve: (signal: AbortSignal) => Promise<TrainerSolution | undefined>;
}

/**
 * The method is put in front only where the stage name does not begin with it already. For "std"
 * it is empty, which every name begins with, so the name stands alone.
 */
function caseTitle({ variant, stage }: DifficultySpec, language: Language): string {
  const isZh = language === 'zh';
  const group = difficultyVariantGroup(variant);
  const method = group === 'std' ? '' : stepLabel(group, isZh);
  const name = stageLabel(stage, isZh);
  return name.startsWith(method) ? name : `${method} ${name}`;
}

/** Starts over with every scramble, language and spec. */
export const TrainerCaseCard = (props: TrainerCaseCardProps) => (
  <CaseCard key={`${props.occurrenceKey}|${props.language}|${difficultySpecKey(props.spec)}`} {...props} />
);

function CaseCard({ spec, depth, language, disabled = false, solve }: TrainerCaseCardProps) {
  const [solution, setSolution] = useState<TrainerSolution>();
  /** Named for what the button says. */
  const [step, setStep] = useState<'answer' | 'solving' | 'hide' | 'retry'>('answer');
  const pending = useRef<AbortController>(undefined);

  // The cleanup runs when the card is removed and when it becomes disabled. An aborted request no
  // longer sets the step itself, so it is put back here; otherwise a card enabled again would stay
  // stuck on "solving".
  useEffect(() => {
    if (disabled) return;
    return () => {
      pending.current?.abort();
      setStep((now) => (now === 'solving' ? 'answer' : now));
    };
  }, [disabled]);

  async function ask(): Promise<void> {
    pending.current = new AbortController();
    // The signal is held locally because a later request replaces the controller in the ref, and
    // this call must go on checking its own.
    const { signal } = pending.current;
    setStep('solving');
    let found: TrainerSolution | undefined;
    try {
      found = await solve(signal);
    } catch (error) {
      // A rejection after an abort is expected and not logged. Any other leaves the solution
      // undefined and goes on to "retry".
      if (!signal.aborted) console.warn('[trainer] no solution:', error);
    }
    // A solver may still resolve after the abort; without this check its late answer would open on
    // a disabled card.
    if (signal.aborted) return;
    pending.current = undefined;
    setSolution(found);
    setStep(found ? 'hide' : 'retry');
  }

  function reveal(event: MouseEvent): void {
    // Keeps the click from handlers on elements around the card.
    event.stopPropagation();
    // A solution once found is kept while hidden, so further presses only toggle it. The solver is
    // asked again only after a failure or an abort.
    if (solution) setStep(step === 'hide' ? 'answer' : 'hide');
    else void ask();
  }

  return (
    <div className="trainer-case-card" data-no-timer="">
      <b>{caseTitle(spec, language)}</b>
      <span>{caseDepthText(depth)[language]}</span>
      <Button tone="quiet" disabled={disabled || step === 'solving'} onClick={reveal}>
        {trainerCaseCardTexts[step][language]}
      </Button>
      <p role="status">
        {step === 'retry' && trainerCaseCardTexts.error[language]}
        {step === 'hide' && solution?.frame && <span>{solution.frame} </span>}
        {step === 'hide' && <code>{solution?.notation}</code>}
      </p>
    </div>
  );
}
