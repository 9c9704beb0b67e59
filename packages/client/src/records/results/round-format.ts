/**
 * The arithmetic of a competition round: attempts, cutoff, rounding, the value of a round, and the duration texts
 * in which its limits are entered.
 *
 * Times are ms; DNF, DNS and times over a limit are endless. The average of a round drops exactly one value at each
 * end whatever the count, unlike the session averages in `solve-results.ts`, which drop more from longer lists.
 */
import type { RoundFormat, RoundSettings } from '../settings/timer-settings.ts';
import { roundResultMs } from './result-rounding.ts';

export const roundDefaults: Readonly<RoundSettings> = Object.freeze({
  on: false,
  format: 'ao5',
  cutoffMs: null,
  cutoffAttempts: 2,
  limitMs: null,
  cumulative: false,
});

const attemptsByFormat: Readonly<Record<RoundFormat, number>> = { bo1: 1, bo2: 2, bo3: 3, bo5: 5, mo3: 3, ao5: 5 };

export const roundAttempts = (format: RoundFormat): number => attemptsByFormat[format];

/** Attempts within which the cutoff must be beaten: at least one attempt is always left after them. */
export function cutoffAttemptCount(
  { cutoffMs, cutoffAttempts }: Pick<RoundSettings, 'cutoffMs' | 'cutoffAttempts'>,
  attempts: number,
): number {
  if (cutoffMs === null || !Number.isFinite(cutoffMs) || cutoffMs <= 0 || attempts <= 1) return 0;
  const wanted = Math.floor(cutoffAttempts);
  return Number.isFinite(wanted) && wanted >= 1 ? Math.min(wanted, attempts - 1) : 0;
}

const sum = (values: readonly number[]): number => values.reduce((total, value) => total + value, 0);

export const roundBestMs = (values: readonly number[]): number =>
  values.reduce((best, value) => Math.min(best, value), Number.POSITIVE_INFINITY);

export const roundMeanMs = (values: readonly number[]): number =>
  values.length > 0 && values.every(Number.isFinite)
    ? roundResultMs(sum(values) / values.length)
    : Number.POSITIVE_INFINITY;

export function roundAverageMs(values: readonly number[]): number {
  const finite = values.filter(Number.isFinite);
  if (finite.length === 0 || values.length - finite.length > 1) return Number.POSITIVE_INFINITY;
  if (values.length < 3) return roundMeanMs(finite);
  return roundMeanMs([...values].sort((a, b) => a - b).slice(1, -1));
}

export function roundValueMs(format: RoundFormat, values: readonly number[]): number {
  if (format === 'ao5') return roundAverageMs(values);
  return format === 'mo3' ? roundMeanMs(values) : roundBestMs(values);
}

/**
 * The slowest whole ms for each remaining attempt that still reaches the target; none when no time or any time does.
 *
 * @param roundValueOf the round's value when every remaining attempt takes that long
 */
export function maxTimeForTarget(
  roundValueOf: (ms: number) => number,
  targetMs: number,
  attempts: number,
): number | undefined {
  let reaches = 0;
  let misses = Math.min(Number.MAX_SAFE_INTEGER, Math.ceil(targetMs * Math.max(1, attempts)) + 1000);
  if (roundValueOf(reaches) > targetMs || roundValueOf(misses) <= targetMs) return undefined;
  while (reaches + 1 < misses) {
    const middle = reaches + Math.floor((misses - reaches) / 2);
    if (roundValueOf(middle) <= targetMs) reaches = middle;
    else misses = middle;
  }
  return reaches;
}

/** Reads "90", "1:30" or "1:30.5" as ms. */
export function parseDurationText(text: unknown): number | undefined {
  if (typeof text !== 'string' || text.trim() === '') return undefined;
  const colon = text.indexOf(':');
  const minutes = colon < 0 ? 0 : Number(text.slice(0, colon));
  const seconds = Number(text.slice(colon + 1));
  if (!(minutes >= 0 && seconds >= 0)) return undefined;
  const ms = Math.round(Math.floor(minutes) * 60_000 + seconds * 1000);
  return Number.isSafeInteger(ms) && ms > 0 ? ms : undefined;
}

/** The text in which a stored duration is edited: minutes, seconds and hundredths. */
export function formatCentiDuration(ms: number | null | undefined): string {
  if (ms == null || !Number.isFinite(ms) || ms <= 0) return '';
  const hundredths = Math.round(ms / 10);
  const twoDigits = (value: number) => String(value).padStart(2, '0');
  const seconds = Math.floor(hundredths / 100);
  return `${Math.floor(seconds / 60)}:${twoDigits(seconds % 60)}.${twoDigits(hundredths % 100)}`;
}

export function parsePositiveInt(text: unknown): number | undefined {
  if (typeof text !== 'string' || text.trim() === '') return undefined;
  const value = Number(text);
  return Number.isFinite(value) && value > 0 ? Math.floor(value) : undefined;
}
