/*
 * Shows the popup in which a scramble source or a training stage is chosen. The first list holds
 * the plain sources and one entry for each method; opening a method mounts a second list beside it
 * with the stages. Either kind of choice goes through `choose`, which passes the result on and
 * closes the whole menu. Focus moves with the lists: into the second one when it opens, and back
 * to its method when it closes.
 */
import { ChevronRight } from 'lucide-react';
import { type KeyboardEvent, type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import { METHOD_EVENT_GROUPS } from '../../catalogue/method-event-groups.ts';
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import { openLayer } from '../../ui/dialogs/escape-layers.ts';
import { usePageScrollLock } from '../../ui/dialogs/modal-dismissal.ts';
import { cycleTab } from '../../ui/dialogs/use-focus-trap.ts';
import { keepFocus } from '../../ui/popups/keep-focus.ts';
import { menuItemsOf, moveFocusByKey } from '../../ui/popups/menu-keys.ts';
import { PopupPanel } from '../../ui/popups/popup-panel.tsx';
import { placeBeside, sourceSelectGapPx, sourceSelectMarginPx } from '../../ui/popups/popup-placement.ts';
import { screenCopy } from '../../ui/screen-words.ts';
import type { ScrambleSourceSelectProps, TrainingItem } from './scramble-source-select.tsx';

interface ScrambleSourceMenuProps extends ScrambleSourceSelectProps {
  trigger: RefObject<HTMLElement | null>;
  panel: RefObject<HTMLDivElement | null>;
  /**
   * Gets `select` after a choice made in this menu.
   */
  onClose: (reason: string) => void;
}

const sourceWords = { wca: 'realOption', random: 'randomOption', manual: 'manualOption' } as const;

/**
 * Collects the options of the list that handles the key, at the moment it is pressed. The two
 * lists are siblings, so a key in one does not move the focus in the other.
 */
const moveFocusInList = (event: KeyboardEvent) => moveFocusByKey(event, menuItemsOf(event.currentTarget, 'option'));

/**
 * The `active` class is more than looks: the popup searches for it to decide where the focus
 * starts, and takes the first option if there is none.
 */
const option = (isChosen: boolean) =>
  ({ type: 'button', role: 'option', 'aria-selected': isChosen, className: isChosen ? 'active' : '' }) as const;

/** The sources, and the stages of each method beside them. */
export function ScrambleSourceMenu(props: ScrambleSourceMenuProps) {
  // A training value outranks the source. While one is set no plain source counts as chosen, and
  // the method that contains it is marked instead.
  const { language, trainingItems, trainingValue, trigger, panel, onClose } = props;
  const copy = screenCopy[language];
  // Keeps the id and not the group, so the open list follows new items, and closes if its group no
  // longer has any.
  const [openGroupId, setOpenGroupId] = useState<string>();
  usePageScrollLock();

  // Stages follow the order of the method's own events, not that of `trainingItems`. Events
  // without an item are left out, and so is a method left with none.
  const groups = METHOD_EVENT_GROUPS.map(({ id, label, events }) => ({
    id,
    label: label[language],
    items: events.flatMap((event) => trainingItems.filter(({ value }) => value === event)),
  })).filter(({ items }) => items.length > 0);
  const openGroup = groups.find(({ id }) => id === openGroupId);
  const closeGroup = () => {
    // Must come before the state changes: the button is found by its open mark, and the focus
    // would be lost with the list that is about to unmount.
    panel.current?.querySelector<HTMLElement>('[data-open="true"]')?.focus();
    setOpenGroupId(undefined);
  };
  const choose = (stored: void | Promise<void>) => {
    // Storing may take a while, but the menu closes without waiting for it; `keepFocus` gets the
    // trigger and the pending result.
    void keepFocus(trigger, stored);
    onClose('select');
  };

  return (
    <PopupPanel
      anchor={trigger}
      panel={panel}
      place={(popup) =>
        placeBeside(popup, trigger.current, { gap: sourceSelectGapPx, margin: sourceSelectMarginPx, align: 'start' })
      }
      firstFocus={(popup) => popup.querySelector<HTMLElement>('.active') ?? menuItemsOf(popup, 'option')[0]}
      className="compact-select-popup scramble-source-menu"
      role="dialog"
      aria-label={copy.scrambleSource}
      data-no-timer=""
      onKeyDown={(event) => cycleTab(event, event.currentTarget)}
      onTouchMove={(event) => event.stopPropagation()}
      onWheel={(event) => event.stopPropagation()}
    >
      <div role="listbox" tabIndex={-1} aria-label={copy.scrambleSource} onKeyDown={moveFocusInList}>
        {props.sources.map((source) => (
          <button
            key={source}
            {...option(!trainingValue && source === props.value)}
            onClick={() => choose(props.onChange(source))}
          >
            {copy[sourceWords[source]]}
          </button>
        ))}
        {groups.map(({ id, label, items }) => (
          <button
            key={id}
            {...option(items.some(({ value }) => value === trainingValue))}
            aria-haspopup="listbox"
            data-open={id === openGroupId}
            onClick={() => setOpenGroupId(id)}
            onKeyDown={({ key }) => key === 'ArrowRight' && setOpenGroupId(id)}
          >
            {label}
            <ChevronRight className="icon chevron" aria-hidden="true" />
          </button>
        ))}
      </div>
      {openGroup && (
        <TrainingList
          key={openGroup.id}
          label={openGroup.label}
          items={openGroup.items}
          chosen={trainingValue}
          onChoose={(event) => choose(props.onTrainingChange(event))}
          onClose={closeGroup}
        />
      )}
    </PopupPanel>
  );
}

interface TrainingListProps {
  label: string;
  items: readonly TrainingItem[];
  chosen: TimerEventId | undefined;
  onChoose: (event: TimerEventId) => void;
  onClose: () => void;
}

function TrainingList({ label, items, chosen, onChoose, onClose }: TrainingListProps) {
  const list = useRef<HTMLDivElement>(null);
  // Lets the effect below run only once per mount and still call the latest `onClose`.
  const close = useEffectEvent(onClose);
  useEffect(() => {
    // Runs again for another method, because the list is keyed by the group's id and mounts anew.
    menuItemsOf(list.current, 'option')[0]?.focus();
    // The list is a layer of its own, whose `close` leaves the menu open and only returns to the
    // methods. The returned function serves as the cleanup of the effect.
    return openLayer({ kind: 'popup', close: () => close() });
  }, []);
  return (
    <div
      ref={list}
      role="listbox"
      tabIndex={-1}
      aria-label={label}
      onKeyDown={(event) => (event.key === 'ArrowLeft' ? onClose() : moveFocusInList(event))}
    >
      {items.map((item) => (
        <button key={item.value} {...option(item.value === chosen)} onClick={() => onChoose(item.value)}>
          {item.label}
        </button>
      ))}
    </div>
  );
}
