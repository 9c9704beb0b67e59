/*
 * Draws one month as a grid of day buttons below year and month selects, and reports a picked day
 * as an ISO text through `onChoose`. One state, `current`, decides both the month on view and the
 * day the keys start from; the arrow keys, the month buttons and the selects all write it. The
 * chosen `value` is not kept here: it sets the first view and marks the pressed day. Bounds are
 * compared as plain texts, which orders dates rightly only while years have four digits and months
 * and days two.
 */
import { ChevronDown, ChevronLeft, ChevronRight } from 'lucide-react';
import { type KeyboardEvent, type ReactNode, useEffect, useRef, useState } from 'react';
import {
  addDays,
  type CalendarDay,
  clampIsoDate,
  daysInMonth,
  formatIsoDate,
  parseIsoDate,
  todayIsoDate,
  weekdayOf,
} from '../../base/iso-dates.ts';
import { integerRange } from '../../base/number-ranges.ts';
import { Button, IconButton } from '../controls/buttons.tsx';
import type { DateInputLabels } from './date-input-labels.ts';
import './date-calendar.css';
import '../controls/field.css';

export interface DateCalendarProps {
  labels: DateInputLabels;
  value: string;
  /**
   * Both bounds are inclusive; left undefined, a side is open.
   */
  min?: string | undefined;
  max?: string | undefined;
  onChoose: (date: string) => void;
}

/** How far each key moves the focus through the days. */
const dayKeys: Readonly<Record<string, number>> = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -7, ArrowDown: 7 };

/** One month of days to choose from, weeks starting on Monday. */
export function DateCalendar({ labels, value, min, max, onChoose }: DateCalendarProps) {
  const today = todayIsoDate();
  const thisYear = Number(today.slice(0, 4));
  // An empty or unreadable value starts at today, and the result is then pulled into the bounds:
  // with a max of 2024-03-01 and a later today, March 2024 comes up. State keeps only the first
  // result, so a later change of `value` marks another day but does not turn the page.
  const firstShown = parseIsoDate(clampIsoDate(parseIsoDate(value) ? value : today, min, max))!;
  /** The day that Tab leads to; its month is the one on view. */
  const [current, setCurrent] = useState<CalendarDay>(firstShown);
  // Set by `moveByKey` alone, so that changing the month with a button or select leaves the focus
  // on that control.
  const movedByKey = useRef(false);
  const grid = useRef<HTMLDivElement>(null);
  const { year, month } = current;

  // The focus waits for the effect because a step over the month's end leads to a button that
  // exists only once the new month is drawn.
  useEffect(() => {
    if (movedByKey.current) grid.current?.querySelector<HTMLElement>(`[data-day="${current.day}"]`)?.focus();
    movedByKey.current = false;
  }, [current]);

  const isOutside = (date: string) => (min !== undefined && date < min) || (max !== undefined && date > max);
  // A month is outside only when none of its days can be chosen: a max of 2024-03-01 leaves March
  // open and shuts April.
  const isMonthOutside = (ofYear: number, ofMonth: number) =>
    (min !== undefined && formatIsoDate(ofYear, ofMonth, daysInMonth(ofYear, ofMonth)) < min) ||
    (max !== undefined && formatIsoDate(ofYear, ofMonth, 1) > max);

  // Keeps the day where the month has it, else takes the last one: January 31 becomes February 29
  // in 2024. The bounds are not checked here, so `current` may land on a disabled day; `tabStop`
  // allows for that.
  const view = (ofYear: number, ofMonth: number) =>
    setCurrent({ year: ofYear, month: ofMonth, day: Math.min(current.day, daysInMonth(ofYear, ofMonth)) });
  const moveByKey = (event: KeyboardEvent) => {
    const step = dayKeys[event.key];
    // Other keys pass untouched, so Enter still presses the focused day and Tab still leaves the
    // grid.
    if (!step) return;
    event.preventDefault();
    const next = addDays(current, step);
    // Checked after the default is cancelled, so an arrow at a bound neither moves the focus nor
    // scrolls the page.
    if (next.year < 1 || next.year > 9999 || isOutside(formatIsoDate(next.year, next.month, next.day))) return;
    movedByKey.current = true;
    setCurrent(next);
  };

  const monthButton = (step: 1 | -1) => {
    // Months are counted from zero for the sum. December plus one gives floor(12 / 12) = 1 year
    // more and month 1; January minus one gives floor(-1 / 12) = -1 and month 12.
    const next = { year: year + Math.floor((month - 1 + step) / 12), month: ((month - 1 + step + 12) % 12) + 1 };
    return (
      <IconButton
        label={step < 0 ? labels.previousMonth : labels.nextMonth}
        icon={step < 0 ? ChevronLeft : ChevronRight}
        disabled={next.year < 1 || next.year > 9999 || isMonthOutside(next.year, next.month)}
        onClick={() => view(next.year, next.month)}
      />
    );
  };

  // With no bound the list runs a hundred years either way from today, and further if the year on
  // view lies beyond, so that the select has an option for it.
  const firstYear = min ? Number(min.slice(0, 4)) : Math.min(year, thisYear - 100);
  const lastYear = max ? Number(max.slice(0, 4)) : Math.max(year, thisYear + 100);
  // Only day 1 is given a grid column, from its weekday; the rest flow on after it.
  const days = integerRange(1, daysInMonth(year, month));
  const dateOf = (day: number) => formatIsoDate(year, month, day);
  const open = days.filter((day) => !isOutside(dateOf(day)));
  // One day at most takes Tab. If the current day is disabled, the first open one stands in: going
  // from February 20 to March with a max of March 1 makes day 1 the stop. With no open day it is
  // undefined and Tab skips the grid.
  const tabStop = open.includes(current.day) ? current.day : open[0];

  return (
    <>
      <div className="date-calendar-head">
        {monthButton(-1)}
        <MonthSelect label={labels.year} value={year} onChange={(chosen) => view(chosen, month)}>
          {integerRange(firstYear, lastYear).map((option) => (
            <option key={option}>{option}</option>
          ))}
        </MonthSelect>
        <MonthSelect label={labels.month} value={month} onChange={(chosen) => view(year, chosen)}>
          {integerRange(1, 12).map((option) => (
            <option key={option} value={option} disabled={isMonthOutside(year, option)}>
              {labels.monthOption(option)}
            </option>
          ))}
        </MonthSelect>
        {monthButton(1)}
      </div>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the keys belong to the days inside. */}
      <div ref={grid} className="date-calendar-grid" onKeyDown={moveByKey}>
        {labels.weekdays.map((weekday) => (
          <span key={weekday} className="date-calendar-weekday" aria-hidden="true">
            {weekday}
          </span>
        ))}
        {days.map((day) => (
          <button
            key={day}
            type="button"
            data-day={day}
            className={dateOf(day) === today ? 'is-today' : ''}
            style={day === 1 ? { gridColumnStart: weekdayOf({ year, month, day }) + 1 } : undefined}
            tabIndex={day === tabStop ? 0 : -1}
            aria-label={labels.calendarDate(year, month, day)}
            aria-pressed={dateOf(day) === value}
            aria-current={dateOf(day) === today ? 'date' : undefined}
            disabled={isOutside(dateOf(day))}
            onClick={() => onChoose(dateOf(day))}
          >
            {day}
          </button>
        ))}
      </div>
      <Button tone="quiet" disabled={isOutside(today)} onClick={() => onChoose(today)}>
        {labels.today}
      </Button>
    </>
  );
}

interface MonthSelectProps {
  label: string;
  value: number;
  onChange: (value: number) => void;
  children: ReactNode;
}

/**
 * Serves the year as well as the month. A select reports text, so the choice is turned back into a
 * number; the year options carry no value of their own and report what they show.
 */
const MonthSelect = ({ label, value, onChange, children }: MonthSelectProps) => (
  <span className="select">
    <select aria-label={label} value={value} onChange={(event) => onChange(Number(event.target.value))}>
      {children}
    </select>
    <ChevronDown className="icon chevron" aria-hidden="true" />
  </span>
);
