/*
 * Connects the puzzle picker to the app's state. Event, language and the open overlay are read
 * from the root store, a choice goes out through sourceChanges, and opening or closing through
 * setOverlayOpen, so this component keeps no state of its own. An id that fromWcaEventId has no
 * answer for chooses the present event again.
 */
import { useMemo } from 'react';
import { overlayIds } from '../../catalogue/overlay-ids.ts';
import { TimerPuzzlePicker } from '../../catalogue/picker/event-picker.tsx';
import { pickerGroupsIn } from '../../catalogue/picker/event-picker-choices.ts';
import { scrambleTypeOfEvent } from '../../catalogue/timer-events.ts';
import { fromWcaEventId } from '../../catalogue/wca-event-ids.ts';
import { useApp, useCopy, useRoot } from '../core/app-context.ts';
import { setOverlayOpen } from '../core/layers.ts';
import { activeEvent, languageOf } from '../core/root-selectors.ts';
import { useSourceControlsDisabled } from './source-controls.tsx';

export function EventSelect() {
  const { sourceChanges, root } = useApp();
  const copy = useCopy();
  const language = useRoot(languageOf);
  const event = useRoot(activeEvent);
  // The state holds one openOverlay, so opening another closes this picker.
  const open = useRoot((state) => state.openOverlay === overlayIds.puzzlePicker);
  const disabled = useSourceControlsDisabled();
  const groups = useMemo(() => pickerGroupsIn(language), [language]);
  return (
    <TimerPuzzlePicker
      groups={groups}
      selectedEvent={event}
      onSelect={(id) => sourceChanges.chooseEvent(fromWcaEventId(id) ?? event)}
      puzzleLabel={copy.puzzle}
      scrambleTypeLabel={copy.scrambleType}
      combineScrambleTypes={scrambleTypeOfEvent(event).puzzle === '333'}
      open={open}
      onOpenChange={(next) => setOverlayOpen(root, next, overlayIds.puzzlePicker)}
      disabled={disabled}
      dataNoTimer
    />
  );
}
