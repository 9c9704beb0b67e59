/*
 * Shows the controls that choose where scrambles come from: a select for the source or training
 * type, and a text row for the manual list. Both read their values from the root state and hand
 * each choice to sourceChanges, which updates that state, so neither keeps a copy of its own. They
 * share one hook for being disabled, built on the same predicate that sourceChanges checks before
 * it accepts a change.
 */
import { localizer } from '../../base/localized-text.ts';
import { overlayIds } from '../../catalogue/overlay-ids.ts';
import { TIMER_EVENT_PICKER_GROUPS } from '../../catalogue/picker/event-picker-rows.ts';
import { scrambleTypeOfEvent } from '../../catalogue/timer-events.ts';
import { ManualScrambleRow } from '../../scramble/controls/manual-scramble-row.tsx';
import { ScrambleSourceSelect } from '../../scramble/controls/scramble-source-select.tsx';
import { useApp, useCopy, useRoot, useTimerPhase } from '../core/app-context.ts';
import { setOverlayOpen } from '../core/layers.ts';
import { activeEvent, languageOf, settingsOf } from '../core/root-selectors.ts';
import { areSourceControlsEnabled, isTrainingType } from './source-changes.ts';
import './source-controls.css';

/**
 * Built once when the module loads, in the order of the picker's groups. The 3x3x3 itself is left
 * out, because isTrainingType rejects '333'.
 */
const trainingRows = TIMER_EVENT_PICKER_GROUPS.flatMap(({ items }) => items).filter(({ id }) => isTrainingType(id));
const onePerLine = { en: 'One per line', zh: '每行一条' };

/**
 * Follows two sources: the phase comes from the timer and the busy flag from the root state. A
 * change in either renders the caller again.
 */
export function useSourceControlsDisabled(): boolean {
  const phase = useTimerPhase();
  return useRoot((state) => !areSourceControlsEnabled(state, phase));
}

/** In the top bar, beside the event. */
export function SourceSelect() {
  const { root, queue, sourceChanges } = useApp();
  const language = useRoot(languageOf);
  const event = useRoot(activeEvent);
  const source = useRoot((state) => state.scrambleSource);
  const open = useRoot((state) => state.openOverlay === overlayIds.scrambleSource);
  const disabled = useSourceControlsDisabled();
  // Training rows appear for '333' and for its training types, as both have the puzzle '333'. For
  // '333' the list is filled but trainingValue stays undefined, so the source is the selected
  // entry; an event of another puzzle gets an empty list.
  const rows = scrambleTypeOfEvent(event).puzzle === '333' ? trainingRows : [];
  return (
    <ScrambleSourceSelect
      language={language}
      sources={queue.offeredSources}
      value={source}
      trainingItems={rows.map(({ id, nameEn, nameZh }) => ({ value: id, label: language === 'zh' ? nameZh : nameEn }))}
      trainingValue={isTrainingType(event) ? event : undefined}
      onChange={(next) => sourceChanges.chooseSource(next)}
      onTrainingChange={(next) => sourceChanges.chooseTraining(next)}
      open={open}
      onOpenChange={(next) => setOverlayOpen(root, next, overlayIds.scrambleSource)}
      disabled={disabled}
    />
  );
}

/** Above the scramble: the manual list. The panels of other sources are subjects. */
export function SourcePanel() {
  const { sourceChanges } = useApp();
  const copy = useCopy();
  const localize = localizer(useRoot(languageOf));
  const settings = useRoot(settingsOf);
  const source = useRoot((state) => state.scrambleSource);
  const disabled = useSourceControlsDisabled();

  // The row exists only while the source is 'manual'. Each edit goes through changeSetting, which
  // shows the text before the store answers.
  if (source === 'manual') {
    return (
      <fieldset className="manual-source" disabled={disabled}>
        <ManualScrambleRow
          ariaLabel={copy.manualScrambles}
          placeholder={localize(onePerLine)}
          value={settings.manualScrambles}
          onChange={(text) => void sourceChanges.changeSetting('manualScrambles', text)}
        />
      </fieldset>
    );
  }
  return null;
}
