/*
 * Feeds the scramble strip from the current slot, the queue's notice and the settings. One
 * resolved click action picks both the strip's title and its handler, so the text and the effect
 * of a press stay together. Without a slot the strip gets an empty scramble.
 */
import { OFFICIAL_SCRAMBLE_TEXTS } from '../scramble/official-scramble-texts.ts';
import { currentScrambleSlot } from '../scramble/scramble-slots.ts';
import { ScrambleStrip } from '../scramble/scramble-strip.tsx';
import { isAttemptInactive } from '../settings/key-bindings.ts';
import { resolveScrambleClick, scrambleClickTitles } from '../settings/settings-normalizers.ts';
import { localizer } from '../ui/localized-text.ts';
import { useApp, useCopy, useRoot, useTimerPhase } from './app-context.ts';
import { languageOf, settingsOf } from './root-selectors.ts';

const retryLabel = { en: 'Try again', zh: '再试一次' };

/** The strip of the scramble now shown, and what a press on it does. */
export function SolveScramble() {
  const { commands, queue } = useApp();
  const copy = useCopy();
  const localize = localizer(useRoot(languageOf));
  const slot = useRoot((state) => currentScrambleSlot(state.scrambleHistory));
  const copied = useRoot((state) => state.scrambleCopied);
  const busy = useRoot((state) => state.mutationBusy);
  const settings = useRoot(settingsOf);
  const atRest = isAttemptInactive(useTimerPhase());

  const { notice } = queue;
  const { nonOptimalLabel, nonOptimalTitle } = OFFICIAL_SCRAMBLE_TEXTS;
  // A retry needs a notice that allows it, a slot, a timer at rest and no mutation under way.
  // During an attempt, for example, the message still shows but has no retry button.
  const retryable = notice?.retryable === true && slot !== undefined && atRest && !busy;
  // The result is a key of both scrambleClickTitles and activate, so a new action needs an entry
  // in each.
  const click = resolveScrambleClick(settings.scrambleClickAction, Boolean(slot?.scramble), atRest, retryable);
  const retry = () => queue.refill();
  // With 'none' the strip gets no handler at all. The 'retry' entry is the same function that the
  // notice's button uses.
  const activate = { none: undefined, retry, next: () => commands.nextScramble(), copy: () => commands.copyScramble() };

  return (
    <ScrambleStrip
      scramble={slot?.scramble ?? ''}
      copied={copied}
      copiedLabel={copy.copied}
      nonOptimal={
        slot?.currentReal?.nonOptimal
          ? { label: localize(nonOptimalLabel), title: localize(nonOptimalTitle) }
          : undefined
      }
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
      title={localize(scrambleClickTitles[click])}
      onActivate={activate[click]}
    />
  );
}
