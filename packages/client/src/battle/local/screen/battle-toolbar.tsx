/*
 * Draws the bar of the battle screen, with the status, the player and puzzle choices, and the
 * buttons for history and settings. It holds no state of its own: opening anything is a request
 * through onOpen, and the parent answers with new props. The picker is drawn here, whereas for
 * history and settings only the request is made.
 */
import { History, Settings } from 'lucide-react';
import { type ReactNode, useMemo } from 'react';
import type { Language } from '../../../base/localized-text.ts';
import { TimerPuzzlePicker } from '../../../catalogue/picker/event-picker.tsx';
import { pickerGroupsIn } from '../../../catalogue/picker/event-picker-choices.ts';
import type { TimerEventId } from '../../../catalogue/timer-events.ts';
import { fromWcaEventId } from '../../../catalogue/wca-event-ids.ts';
import { ShellTopBar } from '../../../timer/surface/shell-top-bar.tsx';
import { appCopy } from '../../../ui/app-words.ts';
import { IconButton } from '../../../ui/controls/buttons.tsx';
import { filterEventGroups } from '../../event-groups.ts';
import { BATTLE_EVENT_IDS } from '../battle-state.ts';
import { battleWords } from './battle-words.ts';

/**
 * A single value names what is open, so a parent that stores it has at most one layer open at a
 * time.
 */
export type BattleLayer = 'picker' | 'history' | 'settings';

export interface BattleToolbarProps {
  language: Language;
  playersSelect: ReactNode;
  devices: ReactNode;
  event: TimerEventId;
  status: string;
  /**
   * Blocks the picker and both buttons. The player select and the devices are nodes from the
   * parent, which must disable them itself.
   */
  disabled: boolean;
  isPickerOpen: boolean;
  /**
   * Undefined asks for the open layer to be closed, as the picker does when it is dismissed.
   */
  onOpen: (layer: BattleLayer | undefined) => void;
  onEvent: (event: TimerEventId) => void;
}

/**
 * The picker answers with a WCA id, which is turned into a timer event. An id without a
 * counterpart falls back to the current event, so onEvent still gets a valid one.
 */
export function BattleToolbar(props: BattleToolbarProps) {
  const { language, event, disabled, onOpen } = props;
  const copy = appCopy[language];
  // The groups carry names in the interface language, so they are rebuilt when it changes. The
  // list of battle events is a module constant and needs no place among the dependencies.
  const groups = useMemo(() => filterEventGroups(pickerGroupsIn(language), BATTLE_EVENT_IDS), [language]);
  return (
    <ShellTopBar
      className="battle-toolbar"
      brand={
        <p className="battle-status" role="status">
          {props.status}
        </p>
      }
      controls={
        <>
          {props.playersSelect}
          <TimerPuzzlePicker
            groups={groups}
            selectedEvent={event}
            onSelect={(id) => props.onEvent(fromWcaEventId(id) ?? event)}
            puzzleLabel={copy.puzzle}
            open={props.isPickerOpen}
            onOpenChange={(isOpen) => onOpen(isOpen ? 'picker' : undefined)}
            disabled={disabled}
            dataNoTimer
          />
        </>
      }
      actions={
        <>
          {props.devices}
          <IconButton
            label={battleWords.history[language]}
            icon={History}
            disabled={disabled}
            onClick={() => onOpen('history')}
          />
          <IconButton label={copy.settings} icon={Settings} disabled={disabled} onClick={() => onOpen('settings')} />
        </>
      }
    />
  );
}
