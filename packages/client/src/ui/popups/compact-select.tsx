import { ChevronDown } from 'lucide-react';
import {
  type KeyboardEvent,
  type ReactNode,
  type RefObject,
  useEffect,
  useEffectEvent,
  useId,
  useRef,
  useState,
} from 'react';
import { cycleTab } from '../dialogs/use-focus-trap.ts';
import { menuItemsOf, moveFocusByKey } from './menu-keys.ts';
import { PopupPanel } from './popup-panel.tsx';
import { placeBeside } from './popup-placement.ts';
import { useDismissOnOutside } from './use-dismiss-on-outside.ts';
import { useMouseLeave } from './use-mouse-leave.ts';
import './compact-select.css';
import './menu.css';

export interface CompactSelectItem<Value extends string | number = string> {
  value: Value;
  label: ReactNode;
  disabled?: boolean | undefined;
}

export interface CompactSelectProps<Value extends string | number = string> {
  /** What the trigger shows. */
  label: ReactNode;
  items?: readonly CompactSelectItem<Value>[];
  value?: Value | undefined;
  /** Makes the list a multiple choice. */
  selectedValues?: readonly Value[] | undefined;
  onChange?: (value: Value) => void;
  id?: string;
  disabled?: boolean;
  ariaLabel?: string;
  /** The current value in words, where the trigger shows a picture or an abbreviation. */
  valueText?: string | undefined;
  title?: string | undefined;
  className?: string;
  triggerClassName?: string;
  popupClassName?: string;
  variant?: string;
  showArrow?: boolean;
  /** The text of the options lines up with this element in place of the trigger. */
  contentAnchorRef?: RefObject<HTMLElement | null> | undefined;
  footer?: (close: () => void) => ReactNode;
  /** Stands in place of the options. */
  panelContent?: ReactNode;
  dataNoTimer?: boolean;
  openOnHover?: boolean;
  dismissOnMouseLeave?: boolean;
  viewportBottomInset?: number;
  /** Given, the owner keeps the state and follows `onOpenChange`. */
  open?: boolean | undefined;
  onOpenChange?: (open: boolean) => void;
}

const gap = 6;

/** The app's drop-down: a small trigger that shows the current choice, and a list or a panel of its own. */
export function CompactSelect<Value extends string | number = string>(props: CompactSelectProps<Value>) {
  const { items = [], selectedValues, disabled = false, ariaLabel, valueText, panelContent, contentAnchorRef } = props;
  const { variant = 'pill', openOnHover = false, viewportBottomInset = 0 } = props;
  const [ownOpen, setOwnOpen] = useState(false);
  const isRequested = props.open ?? ownOpen;
  const isOpen = isRequested && !disabled;
  const trigger = useRef<HTMLButtonElement>(null);
  const panel = useRef<HTMLDivElement>(null);
  const openedByHover = useRef(false);
  const ownId = useId();
  const id = props.id ?? ownId;
  const currentId = `${id}-current`;
  // Read out are the name and the choice that shows; some names hold it already.
  const saysChoice = valueText || (typeof props.label === 'string' && ariaLabel?.includes(props.label));
  const noTimer = props.dataNoTimer ? { 'data-no-timer': '' } : {};

  const request = (next: boolean, byHover = false) => {
    openedByHover.current = byHover;
    if (props.open === undefined) setOwnOpen(next);
    props.onOpenChange?.(next);
  };
  const close = () => request(false);
  const closeDisabled = useEffectEvent(close);
  useEffect(() => {
    if (disabled && isRequested) closeDisabled();
  }, [disabled, isRequested]);
  useDismissOnOutside(isOpen, close, panel, trigger);
  useMouseLeave(isOpen && (props.dismissOnMouseLeave ?? openOnHover), close, panel, trigger);

  const place = (popup: HTMLElement) => {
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
    if (options.includes(event.target as HTMLElement)) moveFocusByKey(event, options);
    if (panel.current) cycleTab(event, panel.current);
  };
  const isChosen = (item: CompactSelectItem<Value>) =>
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
          close();
        }}
      >
        {item.label}
      </button>
    ));

  return (
    <div className={`compact-select compact-select--${variant} ${props.className ?? ''}`} {...noTimer}>
      <button
        ref={trigger}
        type="button"
        id={id}
        className={`compact-select-trigger ${props.triggerClassName ?? ''}`}
        disabled={disabled}
        title={props.title}
        aria-haspopup={panelContent ? 'dialog' : 'listbox'}
        aria-expanded={isOpen}
        aria-label={ariaLabel}
        aria-description={valueText}
        aria-labelledby={ariaLabel && !saysChoice ? `${id} ${currentId}` : undefined}
        onClick={() => request(!isOpen)}
        onKeyDown={(event) => {
          if (isOpen || (event.key !== 'ArrowDown' && event.key !== 'ArrowUp')) return;
          event.preventDefault();
          request(true);
        }}
        onPointerEnter={(event) => {
          if (openOnHover && !isOpen && event.pointerType === 'mouse') request(true, true);
        }}
      >
        <span id={currentId} className="compact-select-current">
          {props.label}
        </span>
        {props.showArrow !== false && (
          <ChevronDown className={`icon chevron ${isOpen ? 'open' : ''}`} aria-hidden="true" />
        )}
      </button>
      {isOpen && (
        <PopupPanel
          anchor={trigger}
          panel={panel}
          place={place}
          firstFocus={(popup) => {
            if (openedByHover.current) return undefined;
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
          {props.footer?.(close)}
        </PopupPanel>
      )}
    </div>
  );
}
