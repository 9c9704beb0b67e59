/*
 * Draws what a drop-down shows once open: a list of options, that list with a footer, or a panel
 * of the caller's own. PopupPanel places it and asks it for the first focus, while the trigger,
 * the panel element and the hover flag are refs shared with the caller. A picked option reports
 * its value and then closes the popup, in a multiple choice too.
 */
import type { KeyboardEvent, RefObject } from 'react';
import { cycleTab } from '../dialogs/use-focus-trap.ts';
import type { CompactSelectItem, CompactSelectProps } from './compact-select.tsx';
import { menuItemsOf, moveFocusByKey } from './menu-keys.ts';
import { PopupPanel } from './popup-panel.tsx';
import { placeBeside } from './popup-placement.ts';

export interface CompactSelectPopupProps extends CompactSelectProps {
  trigger: RefObject<HTMLElement | null>;
  panel: RefObject<HTMLDivElement | null>;
  openedByHover: RefObject<boolean>;
  onClose: () => void;
}

const gap = 6;

/** The open list of a drop-down, or its panel. */
export function CompactSelectPopup(props: CompactSelectPopupProps) {
  const { items = [], selectedValues, ariaLabel, panelContent, contentAnchorRef, trigger, panel } = props;
  const { viewportBottomInset = 0, openedByHover, onClose } = props;
  const noTimer = props.dataNoTimer ? { 'data-no-timer': '' } : {};

  const place = (popup: HTMLElement) => {
    // Only an element inside the first option can be measured; a label that is bare text gives a
    // shift of 0. With an anchor at 100 and text 12 pixels inside the popup, the popup stands at
    // 88.
    const text = contentAnchorRef && popup.querySelector('[role="option"] > *');
    return placeBeside(popup, contentAnchorRef?.current ?? trigger.current, {
      gap,
      align: 'start',
      shift: text ? text.getBoundingClientRect().left - popup.getBoundingClientRect().left : 0,
      bottomInset: viewportBottomInset,
    });
  };
  const keyInPopup = (event: KeyboardEvent) => {
    const options = menuItemsOf(panel.current, 'option');
    // Arrows, Home and End are taken only while an option has the focus, so a field in the footer
    // or panel keeps them for its text.
    if (options.includes(event.target as HTMLElement)) moveFocusByKey(event, options);
    if (panel.current) cycleTab(event, panel.current);
  };
  // An empty selectedValues still decides alone: nothing is chosen then, whatever value holds.
  const isChosen = (item: CompactSelectItem) =>
    selectedValues ? selectedValues.includes(item.value) : item.value === props.value;

  // A list box may hold nothing but options: with a footer, the list is a part of the popup.
  const listbox = { role: 'listbox', 'aria-label': ariaLabel, 'aria-multiselectable': selectedValues && true };
  const options = () =>
    items.map((item) => (
      <button
        key={item.value}
        type="button"
        role="option"
        className={isChosen(item) ? 'active' : ''}
        aria-selected={isChosen(item)}
        disabled={item.disabled}
        onClick={() => {
          props.onChange?.(item.value);
          onClose();
        }}
      >
        {item.label}
      </button>
    ));

  return (
    <PopupPanel
      anchor={trigger}
      panel={panel}
      place={place}
      firstFocus={(popup) => {
        // A popup that opened under a passing mouse must not pull the focus away from where the
        // person is working.
        if (openedByHover.current) return undefined;
        // A chosen but disabled option cannot take the focus, so the first enabled one does, or
        // else the popup itself, which its tabIndex of -1 allows.
        return popup.querySelector<HTMLElement>('.active:enabled') ?? menuItemsOf(popup, 'option')[0] ?? popup;
      }}
      className={`compact-select-popup ${props.popupClassName ?? ''}`}
      {...(panelContent ? { role: 'dialog' } : props.footer ? { role: 'group' } : listbox)}
      aria-label={ariaLabel}
      tabIndex={-1}
      onKeyDown={keyInPopup}
      {...noTimer}
    >
      {panelContent ??
        (props.footer ? (
          <div className="compact-select-list" {...listbox}>
            {options()}
          </div>
        ) : (
          options()
        ))}
      {props.footer?.(onClose)}
    </PopupPanel>
  );
}
