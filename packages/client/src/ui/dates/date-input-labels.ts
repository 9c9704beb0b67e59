/*
 * Gathers the wording of the date controls for one language out of `screenCopy`. The result is
 * nested: a range uses its own few texts and hands the inner `dateInput` set to both of its
 * inputs, which pass it on to the calendar.
 */
import type { Language } from '../../base/localized-text.ts';
import { screenCopy } from '../screen-words.ts';

export interface DateInputLabels {
  readonly clearDate: string;
  readonly chooseDate: string;
  readonly previousMonth: string;
  readonly nextMonth: string;
  readonly year: string;
  readonly month: string;
  /**
   * Takes the month as 1 to 12, not counted from zero.
   */
  readonly monthOption: (month: number) => string;
  /** Seven short names, Monday first. */
  readonly weekdays: readonly string[];
  readonly today: string;
  /**
   * Names a day button for screen readers, since the button itself shows a bare number; in
   * English, "Mar 1, 2024".
   */
  readonly calendarDate: (year: number, month: number, day: number) => string;
}

export interface DateRangeLabels {
  readonly dateInput: DateInputLabels;
  readonly dateRange: string;
  readonly startDate: string;
  readonly endDate: string;
  readonly clearDateRange: string;
}

/** The words of the date inputs, out of the shell's dictionary. */
export function dateInputLabels(language: Language): DateRangeLabels {
  const copy = screenCopy[language];
  return {
    dateInput: {
      clearDate: copy.calendarClearDate,
      chooseDate: copy.calendarChooseDate,
      previousMonth: copy.calendarPreviousMonth,
      nextMonth: copy.calendarNextMonth,
      year: copy.calendarYear,
      month: copy.calendarMonth,
      monthOption: copy.calendarMonthOption,
      weekdays: copy.calendarWeekdays,
      today: copy.calendarToday,
      calendarDate: copy.calendarDate,
    },
    dateRange: copy.dateRange,
    startDate: copy.dateFrom,
    endDate: copy.dateTo,
    clearDateRange: copy.clearDateRange,
  };
}
