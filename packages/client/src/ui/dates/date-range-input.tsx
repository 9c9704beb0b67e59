/*
 * Joins two date inputs into one range whose state belongs to the caller. Each input reports only
 * its own date, and the range passes it on together with the other end as it stands in the props.
 * Each end also serves as a bound of the other, so the calendars cannot produce a start after the
 * end.
 */
import type { ReactNode } from 'react';
import { ClearButton } from '../controls/clear-button.tsx';
import { DateInput } from './date-input.tsx';
import type { DateRangeLabels } from './date-input-labels.ts';

export interface DateRangeInputProps {
  labels: DateRangeLabels;
  /** Dates as YYYY-MM-DD, or empty texts. */
  from: string;
  to: string;
  onChange: (from: string, to: string) => void;
  min?: string | undefined;
  max?: string | undefined;
  /**
   * Shown beside the input and also used as its accessible name; without it the name comes from
   * `labels` and nothing is shown.
   */
  fromLabel?: string | undefined;
  toLabel?: string | undefined;
  ariaLabel?: string;
  className?: string;
  size?: string;
  clearable?: boolean;
  disabled?: boolean;
}

/** Two dates that bound each other. */
export function DateRangeInput(props: DateRangeInputProps) {
  const { labels, from, to, onChange, min, max, fromLabel, toLabel, ariaLabel = labels.dateRange } = props;
  const { className = '', size = 'default', clearable = true, disabled = false } = props;
  // The inputs get no clear button of their own, because the single one at the end empties both
  // dates in one call.
  const shared = { labels: labels.dateInput, size, disabled, clearable: false };
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would ask for a legend that no one sees.
    <div className={`date-range-input date-range-input--${size} ${className}`} role="group" aria-label={ariaLabel}>
      {labelled(
        fromLabel,
        <DateInput
          {...shared}
          aria-label={fromLabel ?? labels.startDate}
          value={from}
          min={min}
          max={to || max}
          onChange={(date) => onChange(date, to)}
        />,
      )}
      <span aria-hidden="true">~</span>
      {labelled(
        toLabel,
        <DateInput
          {...shared}
          aria-label={toLabel ?? labels.endDate}
          value={to}
          min={from || min}
          max={max}
          onChange={(date) => onChange(from, date)}
        />,
      )}
      {clearable && (from || to) && !disabled && (
        <ClearButton variant="standalone" ariaLabel={labels.clearDateRange} onClick={() => onChange('', '')} />
      )}
    </div>
  );
}

/**
 * The visible label is hidden from screen readers, as the input already carries the same text as
 * its name. A missing or empty label leaves the input unwrapped.
 */
const labelled = (label: string | undefined, input: ReactNode) =>
  label ? (
    <span className="date-range-half">
      <span aria-hidden="true">{label}</span>
      {input}
    </span>
  ) : (
    input
  );
