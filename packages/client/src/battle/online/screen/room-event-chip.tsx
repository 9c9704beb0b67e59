/*
 * Shows a room's event as a chip: icon and name while locked, otherwise a picker narrowed to the
 * events a room can have. The picker's items carry ids in another form than the room's events, so
 * they are converted both to find the name and to report a pick.
 */
import { useMemo } from 'react';
import type { Language } from '../../../base/localized-text.ts';
import { TimerEventIcon } from '../../../catalogue/icons/timer-event-icon.tsx';
import { TimerPuzzlePicker } from '../../../catalogue/picker/event-picker.tsx';
import { pickerGroupsIn } from '../../../catalogue/picker/event-picker-choices.ts';
import { toWcaStyleEventId } from '../../../catalogue/wca-event-ids.ts';
import { appCopy } from '../../../ui/app-words.ts';
import { filterEventGroups } from '../../event-groups.ts';
import { ROOM_EVENTS, type RoomEvent, roomEventFromWcaStyle } from '../room/room-state.ts';

export interface RoomEventChipProps {
  event: RoomEvent;
  language: Language;
  locked: boolean;
  disabled: boolean;
  open: boolean;
  onOpenChange: (isOpen: boolean) => void;
  onChange: (event: RoomEvent) => void;
}

export function RoomEventChip({ event, language, locked, onChange, ...picker }: RoomEventChipProps) {
  const groups = useMemo(() => filterEventGroups(pickerGroupsIn(language), ROOM_EVENTS), [language]);
  // If no item converts to the current event, the raw event id serves as the name.
  const name =
    groups.flatMap(({ items }) => items).find(({ id }) => roomEventFromWcaStyle(id) === event)?.label ?? event;
  if (locked) {
    return (
      <span className="room-event-chip" title={name} data-no-timer="">
        <TimerEventIcon event={toWcaStyleEventId(event)} />
        {name}
      </span>
    );
  }
  // disabled, open and onOpenChange pass straight through in the rest props. A picked id without a
  // room event falls back to the current one, so onChange is then called with the event unchanged.
  return (
    <TimerPuzzlePicker
      {...picker}
      groups={groups}
      selectedEvent={event}
      triggerLabel={name}
      onSelect={(id) => onChange(roomEventFromWcaStyle(id) ?? event)}
      puzzleLabel={appCopy[language].puzzle}
      dataNoTimer
    />
  );
}
