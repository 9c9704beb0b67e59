/*
 * Shows the current event on a trigger and opens the menu of all events, with an optional list of
 * 3x3x3 training types beside it. `pickerChoices` works out from the props what is offered and
 * chosen, and both lists draw from its result. They share one open flag, and `list` says which of
 * them it is for, so the two are never open together. A choice goes to `onSelect`, and the new
 * event comes back through `selectedEvent`.
 */
import { Box, ChevronDown } from 'lucide-react';
import { type ReactNode, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import { late } from '../../base/late.ts';
import { CompactSelect } from '../../ui/popups/compact-select.tsx';
import { keepFocus } from '../../ui/popups/keep-focus.ts';
import { type OpenChangeDetail, useControllableOpen } from '../../ui/popups/use-controllable-open.ts';
import { type DismissReason, useDismissOnOutside } from '../../ui/popups/use-dismiss-on-outside.ts';
import { useLatePopup } from '../../ui/popups/use-late-popup.ts';
import { sidePictures } from '../icons/event-icon.tsx';
import { overlayIds } from '../overlay-ids.ts';
import { type PickerChoices, type PickerGroup, pickerChoices } from './event-picker-choices.ts';
import { hasItemPicture, ItemPicture } from './item-picture.tsx';
import './event-picker.css';

export interface TimerPuzzlePickerProps {
  groups: readonly PickerGroup[];
  /** In the app's form or the official one. */
  selectedEvent: string;
  /** The trigger may rest until the choice is stored. */
  onSelect: (id: string) => void | Promise<void>;
  /** Names the trigger while nothing is chosen. */
  puzzleLabel: string;
  /** Given, the training types of the 3x3x3 have a list of this name beside the trigger. */
  scrambleTypeLabel?: string | undefined;
  /** The training types of the 2x2x2 count as that puzzle. */
  combineScrambleTypes?: boolean;
  /** Stands on the trigger in place of the choice. */
  triggerLabel?: string | undefined;
  /**
   * The arrow, the pictures and the headings are shown unless they are turned off.
   */
  showArrow?: boolean;
  showItemIcons?: boolean;
  showMenuHeadings?: boolean;
  /**
   * Follows `showMenuHeadings` when left out.
   */
  showSubmenuHeading?: boolean;
  submenuLabel?: string | undefined;
  disabled?: boolean;
  dataNoTimer?: boolean;
  /** Given, the owner keeps the state and follows `onOpenChange`. */
  open?: boolean | undefined;
  onOpenChange?: ((open: boolean, detail: OpenChangeDetail) => void) | undefined;
}

/** With its pictures, or they would appear one after the other. */
export const eventMenu = late(async () => {
  // The two loads run side by side, and if either fails the whole does.
  const [{ EventMenu }] = await Promise.all([import('./event-menu.tsx'), sidePictures()]);
  return EventMenu;
});

/** Chooses an event: a small trigger that shows the current one, and a menu of all. */
export function TimerPuzzlePicker(props: TimerPuzzlePickerProps) {
  const { puzzleLabel, scrambleTypeLabel, triggerLabel, disabled = false, showMenuHeadings = true } = props;
  // The props carry `open` and `onOpenChange`, so the hook can leave the state to an owner; the id
  // is handed on with each change.
  const [isOpen, setOpen] = useControllableOpen({ id: overlayIds.puzzlePicker, ...props });
  const [list, setList] = useState<'puzzle' | 'type'>('puzzle');
  const picker = useRef<HTMLDivElement>(null);
  const trigger = useRef<HTMLButtonElement>(null);
  const panel = useRef<HTMLDivElement>(null);
  const { groups, selectedEvent, combineScrambleTypes = false } = props;
  // An empty label still splits the types off; leaving it out keeps them in the menu.
  const splitTypes = scrambleTypeLabel !== undefined;
  const choices = useMemo(
    () => pickerChoices({ groups, selectedEvent, splitTypes, combineScrambleTypes }),
    [groups, selectedEvent, splitTypes, combineScrambleTypes],
  );
  const noTimer = props.dataNoTimer ? { 'data-no-timer': '' } : {};

  const closeDisabled = useEffectEvent(() => setOpen(false, 'disabled'));
  // Also catches an owner that opens the picker while it is disabled.
  useEffect(() => {
    if (disabled && isOpen) closeDisabled();
  }, [disabled, isOpen]);
  // Checks `disabled` itself, so the lists vanish in the same render and do not wait for the
  // effect above.
  const shows = (which: typeof list): boolean => isOpen && !disabled && list === which;
  const dismiss = (reason: DismissReason) => {
    // After Escape the focus would be lost with the menu. After a press outside it is left to go
    // where the press puts it.
    if (reason === 'escape') trigger.current?.focus();
    setOpen(false, reason);
  };
  // The trigger and the type list lie in `picker` and do not count as outside. Otherwise a press
  // on the open trigger would close the menu and its click open it again.
  useDismissOnOutside(shows('puzzle'), dismiss, panel, picker);
  // Empty while the menu is closed or its code is still on the way. If the code cannot be loaded,
  // the picker closes again, so the trigger does not stay expanded over nothing.
  const Menu = useLatePopup(eventMenu, shows('puzzle'), () => setOpen(false, 'failed'));
  // Must stay below the last hook, since React needs the same hooks in every render.
  if (choices.groups.length === 0) return null;

  // Switches between the lists as well: when one is open already, just `list` changes.
  const openList = (which: typeof list) => {
    setList(which);
    setOpen(true, 'trigger');
  };
  return (
    <div ref={picker} className="event-picker" {...noTimer}>
      <button
        ref={trigger}
        type="button"
        className="event-picker-trigger"
        disabled={disabled}
        aria-haspopup="menu"
        aria-expanded={shows('puzzle')}
        aria-label={triggerLabel ?? (choices.child ?? choices.item)?.label ?? puzzleLabel}
        onClick={() => (shows('puzzle') ? setOpen(false, 'trigger') : openList('puzzle'))}
      >
        {triggerLabel ?? <CurrentChoice {...choices} puzzleLabel={puzzleLabel} />}
        {props.showArrow !== false && (
          <ChevronDown className={`icon chevron ${shows('puzzle') ? 'open' : ''}`} aria-hidden="true" />
        )}
      </button>
      {Menu && (
        <Menu
          panel={panel}
          trigger={trigger}
          choices={choices}
          label={puzzleLabel}
          showIcons={props.showItemIcons ?? true}
          showHeadings={showMenuHeadings}
          showSubmenuHeading={props.showSubmenuHeading ?? showMenuHeadings}
          submenuLabel={props.submenuLabel}
          onChoose={(id) => {
            // The menu closes without waiting for the choice to be stored. `keepFocus` gets the
            // promise, because the trigger may be disabled until then.
            void keepFocus(trigger, props.onSelect(id));
            setOpen(false, 'select');
          }}
          {...noTimer}
        />
      )}
      {choices.types.length > 0 && (
        <CompactSelect
          variant="plain"
          label={choices.typeLabel}
          ariaLabel={scrambleTypeLabel ?? ''}
          value={choices.type}
          items={choices.types}
          onChange={props.onSelect}
          open={shows('type')}
          onOpenChange={(next) => (next ? openList('type') : setOpen(false, 'select'))}
          disabled={disabled}
          dataNoTimer={props.dataNoTimer ?? false}
        />
      )}
    </div>
  );
}

/**
 * A variant without a picture is written out in full, since a short word may not tell it from its
 * siblings. With nothing chosen, a box and the label fill the trigger.
 */
function CurrentChoice({ item, child, puzzleLabel }: PickerChoices & { puzzleLabel: string }): ReactNode {
  if (child && !hasItemPicture(child)) return child.label;
  const chosen = child ?? item;
  if (chosen) return <ItemPicture item={chosen} />;
  return (
    <>
      <Box className="icon" aria-hidden="true" />
      {puzzleLabel}
    </>
  );
}
