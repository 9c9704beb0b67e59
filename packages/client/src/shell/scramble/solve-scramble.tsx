/*
 * Joins the scramble slot, the queue's notice and the display settings into the props of one
 * strip. The slot is picked out of the scramble history in the root state and supplies the text
 * and the non-optimal mark, while the queue supplies the status message and, through its refill,
 * the retry. Whether a retry is offered also depends on the timer phase and on a running store
 * change, so the component follows both.
 */
import { localizer } from '../../base/localized-text.ts';
import { isAttemptInactive } from '../../base/timer-phase.ts';
import { scrambleClickTitles } from '../../records/settings/settings-normalizers.ts';
import { ScrambleStrip } from '../../scramble/controls/scramble-strip.tsx';
import { OFFICIAL_SCRAMBLE_TEXTS } from '../../scramble/official/official-scramble-texts.ts';
import { currentScrambleSlot } from '../../scramble/scramble-slots.ts';
import { getScrambleStatus } from '../../scramble/scramble-status.ts';
import { useApp, useRoot, useTimerPhase } from '../core/app-context.ts';
import { Place } from '../core/places.tsx';
import { languageOf, settingsOf } from '../core/root-selectors.ts';

const retryLabel = { en: 'Try again', zh: '再试一次' };

/** The strip of the scramble now shown. A press on it does nothing, so a stray finger never changes it. */
export function SolveScramble() {
  const { queue } = useApp();
  const localize = localizer(useRoot(languageOf));
  const slot = useRoot((state) => currentScrambleSlot(state.scrambleHistory));
  const busy = useRoot((state) => state.mutationBusy);
  const guidance = useRoot((state) => state.cubeGuidance);
  const settings = useRoot(settingsOf);
  const atRest = isAttemptInactive(useTimerPhase());

  const { notice } = queue;
  const { nonOptimalLabel, nonOptimalTitle } = OFFICIAL_SCRAMBLE_TEXTS;
  // The slot's own flag wins over the one on its currentReal. With neither set, or with no slot,
  // the value is falsy and the strip gets no mark.
  const whyNotOptimal = slot?.nonOptimal
    ? getScrambleStatus('error-optimal').message
    : slot?.currentReal?.nonOptimal && nonOptimalTitle;
  // Offered only when the notice allows it, a slot exists, no attempt is active and no change is
  // being stored. The same flag picks the strip's title below, so the hint about a press and the
  // retry handler appear and vanish together.
  const retryable = notice?.retryable === true && slot !== undefined && atRest && !busy;
  const retry = () => queue.refill();

  return (
    <ScrambleStrip
      scramble={slot?.scramble ?? ''}
      {...guidance}
      nonOptimal={whyNotOptimal ? { label: localize(nonOptimalLabel), title: localize(whyNotOptimal) } : undefined}
      status={
        notice && {
          kind: notice.kind,
          message: localize(notice.message),
          ...(retryable && { onRetry: retry, retryLabel: localize(retryLabel) }),
        }
      }
      fallback={slot?.event === 'custom' && slot.source !== 'manual' ? '—' : ''}
      font={settings.scrambleFont}
      fontScale={settings.scrambleFontScale}
      compact={settings.compactScramble}
      title={localize(scrambleClickTitles[retryable ? 'retry' : 'none'])}
    >
      <Place name="strip" />
    </ScrambleStrip>
  );
}
