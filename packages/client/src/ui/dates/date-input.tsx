/*
 * Lays a drawn text and a popup calendar around a native date input, which still takes the focus
 * and the typing. Typing, clearing and choosing in the calendar all end in `commit`, the one place
 * that checks the bounds and reports a change. The date comes from `value` when the caller gives
 * one, else from the component's own state. Text that `commit` turns down lives on as `draft`
 * until a later entry is accepted or the field loses the focus.
 */
import { Calendar } from 'lucide-react';
import { type ComponentProps, type KeyboardEvent, type MouseEvent, useId, useRef, useState } from 'react';
import { isIsoDate } from '../../base/iso-dates.ts';
import { ClearButton } from '../controls/clear-button.tsx';
import { cycleTab } from '../dialogs/use-focus-trap.ts';
import { PopupPanel } from '../popups/popup-panel.tsx';
import { clampBetween, type PopupPlacement, viewportRect } from '../popups/popup-placement.ts';
import { useDismissOnOutside } from '../popups/use-dismiss-on-outside.ts';
import { DateCalendar } from './date-calendar.tsx';
import type { DateInputLabels } from './date-input-labels.ts';
import '../popups/menu.css';
import './date-input.css';

/**
 * These are left out because the component sets them itself or gives them another meaning:
 * `onChange` passes a date, not an event.
 */
type FieldAttributes = Omit<ComponentProps<'input'>, 'value' | 'defaultValue' | 'onChange' | 'size' | 'ref' | 'type'>;

export interface DateInputProps extends FieldAttributes {
  labels: DateInputLabels;
  /** A date as YYYY-MM-DD, or an empty text for none. */
  value?: string | undefined;
  defaultValue?: string;
  /** Shown in place of the plain date. */
  displayValue?: string | undefined;
  /**
   * Called with an accepted date, or with an empty text when the date is cleared.
   */
  onChange?: (date: string) => void;
  size?: string;
  clearable?: boolean;
  clearAriaLabel?: string;
  min?: string | undefined;
  max?: string | undefined;
}

/** Below the field when all of it fits there, else above, and never beyond what is seen. */
function placeCalendar(field: DOMRect, calendar: HTMLElement): PopupPlacement {
  const edge = 8;
  const gap = 6;
  const view = viewportRect();
  // The height is that of the whole content, so a calendar already cut by `maxHeight` is still
  // measured in full.
  const [width, height] = [calendar.offsetWidth, calendar.scrollHeight];
  // With a view ending at 800, a calendar 300 high and a field ending at 400, 400 + 6 + 300 = 706
  // is within 792, so it goes below. A field from 570 to 600 would need 906, so the calendar goes
  // above, at 570 - 6 - 300 = 264.
  const fitsBelow = field.bottom + gap + height <= view.bottom - edge;
  return {
    left: clampBetween(field.left, view.left + edge, view.right - width - edge),
    top: fitsBelow ? field.bottom + gap : Math.max(view.top + edge, field.top - gap - height),
    maxWidth: view.right - view.left - 2 * edge,
    maxHeight: view.bottom - view.top - 2 * edge,
  };
}

/** Picks one calendar day. */
export function DateInput(props: DateInputProps) {
  const { labels, value: given, defaultValue = '', displayValue, onChange, size = 'default', ...rest } = props;
  // What remains in `attributes` is spread on the native input, the caller's event handlers
  // included. The input's own handlers come after the spread and replace them, which is why each
  // calls its counterpart in `props` first.
  const { clearable = true, clearAriaLabel = labels.clearDate, className = '', placeholder = '', ...attributes } = rest;
  const { disabled = false, readOnly = false } = attributes;
  const [own, setOwn] = useState(defaultValue);
  /** What is being typed while it is no date that can be taken. */
  const [draft, setDraft] = useState<string>();
  const [isOpen, setOpen] = useState(false);
  // Remembers how the calendar was opened, for `firstFocus`: a key sends the focus to the day that
  // Tab leads to, a mouse press asks for no such move.
  const openedByKey = useRef(false);
  const field = useRef<HTMLInputElement>(null);
  const calendar = useRef<HTMLDivElement>(null);
  const calendarId = useId();
  // An empty text from the caller still counts as given; only a missing value falls back to the
  // own state.
  const value = given ?? own;
  // A bound that is no ISO date counts as none, since the text comparisons below would make no
  // sense with it.
  const min = isIsoDate(props.min) ? props.min : undefined;
  const max = isIsoDate(props.max) ? props.max : undefined;
  const isLocked = disabled || readOnly;
  const isClearable = clearable && value !== '' && !isLocked;
  // The field is named beside the calendar because `press` itself closes an open calendar.
  useDismissOnOutside(isOpen, () => setOpen(false), calendar, field);

  // Says whether the date was taken. An empty text passes whatever the bounds are; with a min of
  // 2024-03-01, 2024-02-29 is refused and nothing changes. When the caller holds the value, only
  // `onChange` is called, and the field shows the new date once the caller passes it back.
  const commit = (date: string): boolean => {
    const isAllowed = date === '' || (isIsoDate(date) && !(min && date < min) && !(max && date > max));
    if (isAllowed) {
      if (given === undefined) setOwn(date);
      onChange?.(date);
    }
    return isAllowed;
  };
  const open = (byKey: boolean) => {
    openedByKey.current = byKey;
    setOpen(true);
  };
  const press = (event: MouseEvent<HTMLInputElement>) => {
    props.onMouseDown?.(event);
    if (event.defaultPrevented || isLocked || event.button !== 0) return;
    // Cancelling the press also cancels the browser's own focusing, so the next line does that by
    // hand, without scrolling.
    event.preventDefault();
    field.current?.focus({ preventScroll: true });
    if (isOpen) setOpen(false);
    else open(false);
  };
  const key = (event: KeyboardEvent<HTMLInputElement>) => {
    props.onKeyDown?.(event);
    // While the calendar is open its keys are left alone. The three opening keys are cancelled, or
    // Enter could submit a form and ArrowDown change part of the date.
    if (event.defaultPrevented || isLocked || isOpen || !['Enter', ' ', 'ArrowDown'].includes(event.key)) return;
    event.preventDefault();
    open(true);
  };

  return (
    <span
      className={`date-input date-input--${size} ${isClearable ? 'date-input--clearable' : ''} ${className}`}
      data-disabled={disabled ? '' : undefined}
      data-readonly={readOnly ? '' : undefined}
    >
      <span className="date-input-display" aria-hidden="true">
        <Calendar className="icon" />
        {value ? (displayValue ?? value) : <span className="date-input-placeholder">{placeholder}</span>}
      </span>
      <input
        {...attributes}
        ref={field}
        type="date"
        min={min}
        max={max}
        value={draft ?? value}
        role="combobox"
        aria-controls={isOpen ? calendarId : undefined}
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        onMouseDown={press}
        onClick={(event) => {
          props.onClick?.(event);
          // Screen readers click without a press.
          if (!event.defaultPrevented && event.detail === 0 && !isLocked && !isOpen) open(true);
          // Runs for every click, locked or not, so the browser's own response to a click on a
          // date field stays away.
          event.preventDefault();
        }}
        onKeyDown={key}
        onBlur={(event) => {
          props.onBlur?.(event);
          // Leaving the field drops refused text and shows the last accepted date again.
          setDraft(undefined);
        }}
        onChange={({ target }) => {
          // A date that is half typed reads as empty; only an emptied field clears.
          if (!target.validity.badInput) setDraft(commit(target.value) ? undefined : target.value);
        }}
      />
      {isClearable && <ClearButton preserveFocus ariaLabel={clearAriaLabel} onClick={() => commit('')} />}
      {isOpen && (
        <PopupPanel
          anchor={field}
          panel={calendar}
          place={(panel) => placeCalendar((field.current ?? panel).getBoundingClientRect(), panel)}
          firstFocus={(panel) =>
            openedByKey.current ? (panel.querySelector<HTMLElement>('[data-day][tabindex="0"]') ?? panel) : undefined
          }
          id={calendarId}
          className="date-input__calendar"
          role="dialog"
          aria-label={labels.chooseDate}
          tabIndex={-1}
          data-no-timer=""
          onKeyDown={(event) => calendar.current && cycleTab(event, calendar.current)}
        >
          <DateCalendar
            labels={labels}
            value={value}
            min={min}
            max={max}
            onChoose={(date) => {
              // The answer can be ignored, since the calendar disables days outside the same
              // bounds. The focus goes back to the field because the button that held it
              // disappears with the panel.
              commit(date);
              setOpen(false);
              field.current?.focus({ preventScroll: true });
            }}
          />
        </PopupPanel>
      )}
    </span>
  );
}
