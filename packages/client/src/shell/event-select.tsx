/*
 * Shows the picker for the timed event and passes a choice on as a command. Whether it is open is
 * read from the root's single openOverlay field, so opening it takes the place of any other
 * overlay named there, and closing it empties the field.
 */
import { useMemo } from 'react';
import { TimerPuzzlePicker } from '../catalogue/event-picker.tsx';
import { pickerGroupsIn } from '../catalogue/event-picker-choices.ts';
import { overlayIds } from '../catalogue/overlay-ids.ts';
import { eventCubeOrder, getTimerEvent } from '../catalogue/timer-events.ts';
import { isAttemptInactive } from '../settings/key-bindings.ts';
import { useApp, useCopy, useRoot, useTimerPhase } from './app-context.ts';
import { activeEvent, languageOf } from './root-selectors.ts';

export function EventSelect() {
  const { commands, root } = useApp();
  const copy = useCopy();
  const language = useRoot(languageOf);
  const event = useRoot(activeEvent);
  const open = useRoot((state) => state.openOverlay === overlayIds.puzzlePicker);
  const busy = useRoot((state) => state.mutationBusy);
  // The event may change only between attempts and while no mutation is under way; otherwise the
  // picker is disabled.
  const atRest = isAttemptInactive(useTimerPhase());
  const groups = useMemo(() => pickerGroupsIn(language), [language]);
  return (
    <TimerPuzzlePicker
      groups={groups}
      selectedEvent={event}
      onSelect={(id) => void commands.chooseEvent(getTimerEvent(id).id)}
      puzzleLabel={copy.puzzle}
      combineScrambleTypes={eventCubeOrder(event) === 3}
      open={open}
      onOpenChange={(next) => root.setState({ openOverlay: next ? overlayIds.puzzlePicker : undefined })}
      disabled={!atRest || busy}
      dataNoTimer
    />
  );
}
