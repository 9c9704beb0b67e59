/** Calendar days as texts, YYYY-MM-DD: they compare as texts, and no time zone can move them. */

export interface CalendarDay {
  readonly year: number;
  readonly month: number;
  readonly day: number;
}

/** Days outside the month step into its neighbours. Not `new Date(year, …)`, which takes 50 for 1950. */
function utcDay(year: number, month: number, day: number): Date {
  // The epoch is midnight in UTC and only the date is replaced, so the time of day stays zero.
  const date = new Date(0);
  date.setUTCFullYear(year, month - 1, day);
  return date;
}

export const formatIsoDate = (year: number, month: number, day: number): string =>
  [`${year}`.padStart(4, '0'), `${month}`.padStart(2, '0'), `${day}`.padStart(2, '0')].join('-');

/**
 * Day 0 of the next month is the last of this one: 2024 and 2 ask for 0 March, which is 29
 * February. December asks for month 13, which rolls into the next year.
 */
export const daysInMonth = (year: number, month: number): number => utcDay(year, month + 1, 0).getUTCDate();

/** 0 for a Monday. */
export const weekdayOf = ({ year, month, day }: CalendarDay): number => (utcDay(year, month, day).getUTCDay() + 6) % 7;

export function parseIsoDate(text: unknown): CalendarDay | undefined {
  const parts = typeof text === 'string' ? /^(\d{4})-(\d{2})-(\d{2})$/.exec(text) : null;
  if (!parts) return undefined;
  const [year = 0, month = 0, day = 0] = parts.slice(1).map(Number);
  // The month is checked before `daysInMonth` is asked, since that would roll a month 13 over
  // instead of refusing it.
  const exists = year >= 1 && month >= 1 && month <= 12 && day >= 1 && day <= daysInMonth(year, month);
  return exists ? { year, month, day } : undefined;
}

export const isIsoDate = (text: unknown): text is string => parseIsoDate(text) !== undefined;

/**
 * Takes the day from the device's local clock, which may differ from the day in UTC.
 */
export function todayIsoDate(): string {
  const now = new Date();
  return formatIsoDate(now.getFullYear(), now.getMonth() + 1, now.getDate());
}

/**
 * An absent or empty bound sets no limit. Should the bounds cross, `min` wins for a date below it,
 * as it is tested first.
 */
export function clampIsoDate(date: string, min?: string, max?: string): string {
  if (min && date < min) return min;
  return max && date > max ? max : date;
}

export function addDays(date: CalendarDay, days: number): CalendarDay {
  const moved = utcDay(date.year, date.month, date.day + days);
  return { year: moved.getUTCFullYear(), month: moved.getUTCMonth() + 1, day: moved.getUTCDate() };
}
