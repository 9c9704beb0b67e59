import { localizer } from '../../base/localized-text.ts';
import { TargetIndicator, useTargetPulse } from '../../trainers/practice/target-cue.tsx';
import { useApp, useRoot, useTimerPhase } from '../core/app-context.ts';
import { activeTargetMs, languageOf } from '../core/root-selectors.ts';
import type { Subject } from '../core/subject-loader.ts';

/** The readout takes its colour from the class of the hidden mark beside it, and so need not know of targets. */
function TargetTime() {
  const { timerDriver } = useApp();
  const targetMs = useRoot(activeTargetMs) ?? Number.POSITIVE_INFINITY;
  const localize = localizer(useRoot(languageOf));
  const running = useTimerPhase() === 'running';
  return (
    <>
      <span hidden className={useTargetPulse(timerDriver, targetMs)} />
      {running && <TargetIndicator driver={timerDriver} targetMs={targetMs} localize={localize} />}
    </>
  );
}

export const subject: Subject = { places: { underDigits: TargetTime } };
