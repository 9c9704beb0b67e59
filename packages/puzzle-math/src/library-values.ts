/** The scramble library's small conversions: times, JSON texts and lists. */

/** Seconds since the epoch as local time; %Y %M %D %h %m %s and %S (milliseconds) are each filled in once. */
export function time2str(unix?: number, format = '%Y-%M-%D %h:%m:%s'): string {
  if (!unix) return 'N/A';
  const date = new Date(Math.round(unix * 1000));
  const padded = (value: number, digits = 2) => String(value).padStart(digits, '0');
  return format
    .replace('%Y', String(date.getFullYear()))
    .replace('%M', padded(date.getMonth() + 1))
    .replace('%D', padded(date.getDate()))
    .replace('%h', padded(date.getHours()))
    .replace('%m', padded(date.getMinutes()))
    .replace('%s', padded(date.getSeconds()))
    .replace('%S', padded(date.getMilliseconds(), 3));
}

/** Reads a local "year-month-day hour:minute:second"; fields out of range carry over. */
export function str2time(text: string): number | undefined {
  const fields = /^\s*(\d+)-(\d+)-(\d+) (\d+):(\d+):(\d+)\s*$/.exec(text)?.map(Number);
  if (!fields) return undefined;
  const date = new Date(1970, 0, 1);
  date.setFullYear(fields[1]!, fields[2]! - 1, fields[3]);
  date.setHours(fields[4]!, fields[5], fields[6]);
  return Math.trunc(date.getTime() / 1000);
}

export const obj2str = (value: unknown): string => (typeof value === 'string' ? value : JSON.stringify(value));

export const str2obj = (value: unknown): unknown => (typeof value === 'string' ? JSON.parse(value) : value);

/** A list of one value, or of what a function gives for each index. */
export const valuedArray = <T>(len: number, val: T | ((index: number) => T)): T[] =>
  Array.from({ length: len }, (_, i) => (typeof val === 'function' ? (val as (index: number) => T)(i) : val));

/** One column of a list of rows. */
export const idxArray = <Row, Key extends keyof Row>(list: readonly Row[], idx: Key): Row[Key][] =>
  list.map((row) => row[idx]);
