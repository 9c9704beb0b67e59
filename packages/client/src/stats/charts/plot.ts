/** Where things stand in a chart, in pixels: the plot within its margins, its scales, and lines thinned to fit it. */
import { formatEventResult } from '../../records/results/solve-results.ts';
import type { SolveRecord } from '../../records/timer-records.ts';
import { seriesSegments } from '../chart-data.ts';

export type Series = readonly (number | undefined)[];

export interface ValueRange {
  readonly low: number;
  readonly high: number;
}

export interface Plot {
  readonly left: number;
  readonly right: number;
  readonly top: number;
  readonly bottom: number;
}

/** Above the plot stand legends and titles, below it the labels of the axis. */
export const plotWithin = (width: number, height: number, left: number, right = 4): Plot => ({
  left,
  right: width - right,
  top: 28,
  bottom: height - 22,
});

/** The margin that these labels of an axis need. */
export const marginFor = (labels: readonly string[]): number =>
  8 + 6.6 * Math.max(...labels.map(({ length }) => length));

/** Of the finite values; none without one. */
export function rangeOf(...lists: readonly Series[]): ValueRange | undefined {
  let low = Number.POSITIVE_INFINITY;
  let high = Number.NEGATIVE_INFINITY;
  for (const values of lists)
    for (let index = 0; index < values.length; index++) {
      const value = values[index];
      if (value === undefined || !Number.isFinite(value)) continue;
      if (value < low) low = value;
      if (value > high) high = value;
    }
  return low <= high ? { low, high } : undefined;
}

/** Leaves air on both sides: a share of the span, or of the value where there is no span. */
export function widened({ low, high }: ValueRange, ofSpan: number, ofValue = 0.05): ValueRange {
  const air = low === high ? Math.max(low * ofValue, 100) : (high - low) * ofSpan;
  return { low: Math.max(0, low - air), high: high + air };
}

export const heightScale =
  ({ top, bottom }: Plot, { low, high }: ValueRange) =>
  (value: number): number =>
    bottom - ((value - low) / (high - low)) * (bottom - top);

/** The first of two or more places is at the left edge, the last at the right. */
export const placeScale =
  ({ left, right }: Plot, count: number) =>
  (index: number): number =>
    left + (index / (count - 1)) * (right - left);

/** The least and the greatest value of each column, in the order they came. A column without any is a gap. */
export function columnExtremes(values: Series, columns: number): Series {
  const extremes: (number | undefined)[] = [];
  for (let column = 1, index = 0; column <= columns; column++) {
    let [least, greatest, rises] = [Number.POSITIVE_INFINITY, Number.NEGATIVE_INFINITY, true];
    for (const end = Math.round((column * values.length) / columns); index < end; index++) {
      const value = values[index];
      if (value === undefined) continue;
      if (value < least) [least, rises] = [value, false];
      if (value > greatest) [greatest, rises] = [value, true];
    }
    if (least > greatest) extremes.push(undefined, undefined);
    else extremes.push(rises ? least : greatest, rises ? greatest : least);
  }
  return extremes;
}

/** Path data with two points a pixel column at most, however long the series. */
export function linePath(values: Series, plot: Plot, range: ValueRange): string {
  const columns = Math.max(1, Math.floor(plot.right - plot.left));
  const drawn = values.length > 2 * columns ? columnExtremes(values, columns) : values;
  return seriesSegments(drawn, placeScale(plot, drawn.length), heightScale(plot, range));
}

export type ValueText = (value: number) => string;

/** Writes values as the solves' event does: times, or numbers of moves. */
export const valueTextOf =
  (solves: readonly SolveRecord[]): ValueText =>
  (value) =>
    formatEventResult(solves[0]?.event ?? '', value);

/** Top, middle and bottom. */
export const rangeLabels = ({ low, high }: ValueRange, text: ValueText): string[] =>
  [high, (low + high) / 2, low].map(text);

/** First, middle and last. */
export const placeLabels = (count: number): string[] => [1, Math.ceil(count / 2), count].map(String);
