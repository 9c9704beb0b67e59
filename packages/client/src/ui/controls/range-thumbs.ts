/** Where the two thumbs of a range slider may stand. */
import { clamp } from '../../base/value-checks.ts';

export type WholeRange = readonly [lo: number, hi: number];

export interface RangeScale {
  readonly min: number;
  readonly max: number;
  /** The only values that a thumb may take; none or empty means every value. */
  readonly allowed?: readonly number[] | undefined;
}

export const allowedEnds = ({ min, max, allowed }: RangeScale): WholeRange =>
  allowed?.length ? [Math.max(Math.min(...allowed), min), Math.min(Math.max(...allowed), max)] : [min, max];

/** The allowed value nearest to the proposed one; of two as near, the one that the thumb is heading for. */
export function correctThumb({ allowed }: RangeScale, proposed: number, current: number): number {
  if (!allowed?.length) return proposed;
  const cost = (value: number) =>
    2 * Math.abs(value - proposed) + Number((value - proposed) * (proposed - current) < 0);
  return allowed.reduce((best, value) => (cost(value) < cost(best) ? value : best));
}

/** A key moves one thumb, and never past the other. */
export function rangeAfterKey(
  scale: RangeScale,
  [lo, hi]: WholeRange,
  thumb: 0 | 1,
  proposed: number,
): [number, number] {
  const [bottom, top] = allowedEnds(scale);
  return thumb === 0
    ? [Math.min(Math.max(correctThumb(scale, proposed, lo), bottom), hi), hi]
    : [lo, Math.max(Math.min(correctThumb(scale, proposed, hi), top), lo)];
}

/** How far along the track a value lies, from 0 to 1. */
export const shareOf = ({ min, max }: RangeScale, value: number): number => (value - min) / (max - min || 1);

export const valueAt = ({ min, max }: RangeScale, share: number): number =>
  clamp(min + Math.round(share * (max - min)), min, max);

export function nearerThumb(scale: RangeScale, [lo, hi]: WholeRange, share: number): 0 | 1 {
  const [toLow, toHigh] = [shareOf(scale, lo) - share, shareOf(scale, hi) - share];
  return Math.abs(toLow) < Math.abs(toHigh) || (Math.abs(toLow) === Math.abs(toHigh) && toLow >= 0) ? 0 : 1;
}
