/** Reads a time as people type it: "12.34", "1:23.45", "12.34+2", "DNF". */
import { type Penalty, PLUS_TWO_MS } from '../../records/timer-records.ts';

export interface ManualTime {
  /** Without the penalty; 0 where there is no result. */
  ms: number;
  penalty: Penalty;
}

/**
 * With a single colon only the first group matches, so in "1:23.45" the 1 means minutes; with two
 * colons it means hours.
 */
const clockText = /^(?:(\d+):)?(?:(\d{1,2}):)?(\d*)(?:\.(\d+))?$/;

/** "+2 14.34" names the total, "12.34+2" the time before the penalty. */
export const namesTotalWithPlusTwo = (text: string): boolean => /^\+2\s/.test(text.trim());

function parseClock(text: string): number | null {
  const match = clockText.exec(text);
  if (!match) return null;
  const [, first, second, seconds = '', fraction] = match;
  // The pattern lets "" and "1:" through; neither has any seconds.
  if (!seconds && !fraction) return null;
  const [hours, minutes] = second === undefined ? [0, Number(first ?? 0)] : [Number(first), Number(second)];
  // Seconds may pass 59 only without a colon: "125.3" is 125_300 ms, but "1:60" is refused.
  if (first !== undefined && (!/^\d{1,2}$/.test(seconds) || Number(seconds) >= 60)) return null;
  if (second !== undefined && minutes >= 60) return null;
  const ms = hours * 3_600_000 + minutes * 60_000 + Math.round(Number(`${seconds || 0}.${fraction ?? 0}`) * 1000);
  // Also refuses what rounds to zero, such as "0.0004".
  return Number.isSafeInteger(ms) && ms > 0 ? ms : null;
}

export function parseManualTime(typed: string): ManualTime | null {
  const text = typed.trim();
  const word = text.toUpperCase();
  if (word === 'DNF' || word === 'DNS') return { ms: 0, penalty: word };
  if (namesTotalWithPlusTwo(text)) {
    const total = parseClock(text.slice(2).trimStart());
    // A total of exactly two seconds is allowed and leaves 0 ms, which `parseClock` alone would
    // refuse.
    return total === null || total < PLUS_TWO_MS ? null : { ms: total - PLUS_TWO_MS, penalty: '+2' };
  }
  const hasPlusTwo = text.endsWith('+2');
  const ms = parseClock(hasPlusTwo ? text.slice(0, -2).trimEnd() : text);
  return ms === null ? null : { ms, penalty: hasPlusTwo ? '+2' : 'ok' };
}
