/*
 * Draws the open event menu and, beside it, the variants of one event. The shape follows from the
 * data: without variants the entries are tiles with grid keys, and with them a column with list
 * keys. `parent` is the one piece of state and says whose variants are shown. A choice goes out
 * through `onChoose`, and closing the whole menu is left to the owner.
 */
import { Check, ChevronRight } from 'lucide-react';
import { type KeyboardEvent, type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import { openLayer } from '../../ui/dialogs/escape-layers.ts';
import { menuItemsOf, moveFocusByKey } from '../../ui/popups/menu-keys.ts';
import { PopupPanel } from '../../ui/popups/popup-panel.tsx';
import { placeBeside } from '../../ui/popups/popup-placement.ts';
import type { PickerChoices, PickerItem } from './event-picker-choices.ts';
import { hasItemPicture, ItemPicture } from './item-picture.tsx';
import { moveFocusInGrid } from './move-focus-in-grid.ts';
import '../../ui/popups/menu.css';

export interface EventMenuProps {
  /**
   * The owner holds both refs: it tells presses outside from those inside by the panel, and the
   * menu is placed beside the trigger.
   */
  panel: RefObject<HTMLDivElement | null>;
  trigger: RefObject<HTMLElement | null>;
  choices: PickerChoices;
  label: string;
  showIcons: boolean;
  showHeadings: boolean;
  showSubmenuHeading: boolean;
  submenuLabel?: string | undefined;
  /**
   * Gets the id of an entry without variants or of a variant; an entry that has variants opens
   * them instead.
   */
  onChoose: (id: string) => void;
  'data-no-timer'?: string;
}

/**
 * The events in their groups: tiles, so that the common ones are within a thumb's reach without scrolling.
 *
 * Where some have variants, the events stand in one column and the variants of one of them in a second.
 */
export function EventMenu(props: EventMenuProps) {
  const { panel, trigger, choices, label, showIcons, onChoose } = props;
  // Starts empty, so the second column is closed at first even when a variant is the current
  // choice.
  const [parent, setParent] = useState<PickerItem>();
  const isNested = choices.groups.some(({ items }) => items.some(({ children }) => children));

  // The focus has to move first: the entry is found by its `aria-expanded`, which is gone once
  // `parent` is cleared.
  const closeSubmenu = () => {
    panel.current?.querySelector<HTMLElement>('[aria-expanded="true"]')?.focus();
    setParent(undefined);
  };

  const place = (popup: HTMLElement) =>
    placeBeside(popup, trigger.current, { width: popup.offsetWidth, gap: 6, align: 'start' });
  // The second column is a sibling of this element, so its keys do not bubble to here and
  // `entries` holds the first column alone.
  const keyInMenu = (event: KeyboardEvent<HTMLElement>) => {
    const entries = menuItemsOf(event.currentTarget);
    if (isNested) moveFocusByKey(event, entries);
    else moveFocusInGrid(event, entries);
  };
  // On a tile, a short word in place of a picture would only say the name twice.
  const hasPicture = (item: PickerItem) => (isNested ? hasItemPicture(item) : item.iconClass);
  const entry = (item: PickerItem) => {
    // Comparing objects works because `pickerChoices` filters the groups without copying their
    // items. When a variant is chosen, `choices.item` is its parent, and so the parent is marked.
    const isCurrent = item === choices.item;
    const open = () => setParent(item);
    return (
      <button
        key={item.id}
        type="button"
        role="menuitem"
        className={isCurrent || item === parent ? 'active' : ''}
        data-long-word={/\w{13}/.test(item.label) ? '' : undefined}
        aria-current={isCurrent ? 'true' : undefined}
        aria-haspopup={item.children ? 'menu' : undefined}
        aria-expanded={item.children && item === parent}
        onClick={item.children ? open : () => onChoose(item.id)}
        onKeyDown={(event) => {
          // Enter needs no case here, since a button turns it into a click.
          if (!item.children || event.key !== 'ArrowRight') return;
          event.preventDefault();
          open();
        }}
      >
        {showIcons && hasPicture(item) && <ItemPicture item={item} />}
        <span className="event-name">{item.label}</span>
        {item.children && <ChevronRight className="icon" aria-hidden="true" />}
        {isNested && !item.children && item.id === choices.highlighted && <Check className="icon" aria-hidden="true" />}
      </button>
    );
  };

  // The focus starts on the entry marked `active`, or on the first one when nothing is chosen. The
  // key on the submenu mounts it anew for another parent, which makes its mount effect run again.
  return (
    <PopupPanel
      anchor={trigger}
      panel={panel}
      place={place}
      firstFocus={(popup) => popup.querySelector<HTMLElement>('.active') ?? menuItemsOf(popup)[0]}
      className={`menu event-menu--${isNested ? 'nested' : 'tiles'}`}
      data-no-timer={props['data-no-timer']}
    >
      <div role="menu" tabIndex={-1} aria-label={label} onKeyDown={keyInMenu}>
        {choices.groups.map((group) => (
          // biome-ignore lint/a11y/useSemanticElements: a fieldset is no part of a menu.
          <div key={group.id} role="group" aria-label={group.label}>
            {props.showHeadings && group.label && (
              <span className="menu-heading" aria-hidden="true">
                {group.label}
              </span>
            )}
            <div className="event-menu-entries">{group.items.map(entry)}</div>
          </div>
        ))}
      </div>
      {parent && (
        <Submenu
          key={parent.id}
          parent={parent}
          label={props.submenuLabel ?? parent.label}
          showHeading={props.showSubmenuHeading}
          showIcons={showIcons}
          highlighted={choices.highlighted}
          onChoose={onChoose}
          onClose={closeSubmenu}
        />
      )}
    </PopupPanel>
  );
}

interface SubmenuProps {
  parent: PickerItem;
  label: string;
  showHeading: boolean;
  showIcons: boolean;
  /**
   * The id of the chosen variant; it matches none of the entries when the choice lies elsewhere.
   */
  highlighted: string;
  onChoose: (id: string) => void;
  onClose: () => void;
}

function Submenu({ parent, label, showHeading, showIcons, highlighted, onChoose, onClose }: SubmenuProps) {
  const menu = useRef<HTMLDivElement>(null);
  // `onClose` is a new function on every render. Wrapped like this, the effect below can call the
  // latest one and still run just once.
  const close = useEffectEvent(onClose);
  // The focus goes to the first variant, even if another is chosen. The submenu is a layer of its
  // own, so Escape closes this column and leaves the menu open. What `openLayer` returns is the
  // cleanup.
  useEffect(() => {
    menuItemsOf(menu.current)[0]?.focus();
    return openLayer({ kind: 'popup', close: () => close() });
  }, []);
  const keyInMenu = (event: KeyboardEvent<HTMLElement>) => {
    moveFocusByKey(event, menuItemsOf(event.currentTarget));
    // The way back to the first column: `closeSubmenu` puts the focus on the parent entry.
    if (event.key !== 'ArrowLeft') return;
    event.preventDefault();
    onClose();
  };
  return (
    <div ref={menu} role="menu" tabIndex={-1} aria-label={label} onKeyDown={keyInMenu}>
      {showHeading && <h2>{label}</h2>}
      {parent.children?.map((item) => (
        <button
          key={item.id}
          type="button"
          role="menuitem"
          className={item.id === highlighted ? 'active' : ''}
          aria-current={item.id === highlighted ? 'true' : undefined}
          onClick={() => onChoose(item.id)}
        >
          {showIcons && hasItemPicture(item) && <ItemPicture item={item} />}
          <span className="event-name">{item.label}</span>
          {item.id === highlighted && <Check className="icon" aria-hidden="true" />}
        </button>
      ))}
    </div>
  );
}
