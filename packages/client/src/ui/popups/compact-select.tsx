import { ChevronDown } from 'lucide-react';
import { type ReactNode, type RefObject, useEffect, useEffectEvent, useId, useRef, useState } from 'react';
import { late } from '../../base/late.ts';
import { useDismissOnOutside } from './use-dismiss-on-outside.ts';
import { useLatePopup } from './use-late-popup.ts';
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

export const compactSelectPopup = late(async () => (await import('./compact-select-popup.tsx')).CompactSelectPopup);

/** The app's drop-down: a small trigger that shows the current choice, and a list or a panel of its own. */
export function CompactSelect<Value extends string | number = string>(props: CompactSelectProps<Value>) {
  const { disabled = false, ariaLabel, valueText, variant = 'pill', openOnHover = false } = props;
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
  const Popup = useLatePopup(compactSelectPopup, isOpen, close);

  return (
    <div className={`compact-select compact-select--${variant} ${props.className ?? ''}`} {...noTimer}>
      <button
        ref={trigger}
        type="button"
        id={id}
        className={`compact-select-trigger ${props.triggerClassName ?? ''}`}
        disabled={disabled}
        title={props.title}
        aria-haspopup={props.panelContent ? 'dialog' : 'listbox'}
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
      {Popup && (
        <Popup
          {...(props as unknown as CompactSelectProps)}
          trigger={trigger}
          panel={panel}
          openedByHover={openedByHover}
          onClose={close}
        />
      )}
    </div>
  );
}
