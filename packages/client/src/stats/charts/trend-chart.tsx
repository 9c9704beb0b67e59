/*
 * Draws singles and rolling averages over the whole list as lines on one shared scale, with a
 * legend above. The series and their range are computed once per list and choice of curves; each
 * render only turns them into paths for the current size. A hint replaces the chart when there is
 * too little to draw.
 */
import { useMemo } from 'react';
import type { SolveList } from '../../records/timer-records.ts';
import { rollingSeries, TREND_CURVES, type TrendCurve } from '../chart-data.ts';
import { useChartLocalize } from '../use-chart-localize.ts';
import { Axes, ChartFrame, type ChartSize } from './chart-frame.tsx';
import { linePath, marginFor, placeLabels, plotWithin, rangeLabels, rangeOf, valueTextOf, widened } from './plot.ts';

/**
 * A constant outside the component keeps the same identity between renders; a default array
 * written in place would defeat the memo.
 */
const USUAL_CURVES: readonly TrendCurve[] = ['single', 'ao5', 'ao12'];
const FEWEST_SOLVES = 5;
const LEGEND_PITCH = 66;

/** The calmer a curve, the later it is drawn. */
function trendOf(solves: SolveList, curves: readonly TrendCurve[]) {
  // DNFs count here, unlike in the histogram. A list of nothing but DNFs passes, and is turned
  // away below for want of a range.
  if (solves.length < FEWEST_SOLVES) return undefined;
  // The order comes from TREND_CURVES, whatever order the caller gave, and later paths are painted
  // over earlier ones. The legend follows the caller's order.
  const lines = (Object.keys(TREND_CURVES) as TrendCurve[])
    .filter((curve) => curves.includes(curve))
    .map((curve) => ({ curve, values: rollingSeries(solves, curve) }));
  const range = rangeOf(...lines.map(({ values }) => values));
  return range && { lines, range: widened(range, 0.06) };
}

/** Singles and rolling averages from the first solve to the last. */
export function TrendChart(props: ChartSize & { solves: SolveList; curves?: readonly TrendCurve[] }) {
  const { solves, width = 320, height = 140, curves = USUAL_CURVES, className } = props;
  const localize = useChartLocalize();
  const trend = useMemo(() => trendOf(solves, curves), [solves, curves]);
  if (!trend) {
    return (
      <p className="chart-hint">{localize({ en: 'Need 5+ solves to chart trend', zh: '至少 5 次成绩才显示趋势' })}</p>
    );
  }

  const labels = rangeLabels(trend.range, valueTextOf(solves));
  const name = localize({ en: 'Solve time trend', zh: '成绩趋势图' });
  return (
    <ChartFrame {...{ name, width, height, className }}>
      {(fullWidth, fullHeight) => {
        const plot = plotWithin(fullWidth, fullHeight, marginFor(labels));
        // More than one solve per two pixels counts as dense: on a plot 255 pixels wide, from 128
        // solves on.
        return (
          <g className={solves.length > (plot.right - plot.left) / 2 ? 'chart-dense' : undefined}>
            <Axes plot={plot} left={labels} below={placeLabels(solves.length)} />
            {trend.lines.map(({ curve, values }) => (
              <path key={curve} className={`chart-line chart-line--${curve}`} d={linePath(values, plot, trend.range)} />
            ))}
            {curves.map((curve, place) => (
              <g key={curve} className="chart-legend" transform={`translate(${plot.left + place * LEGEND_PITCH} 12)`}>
                <path className={`chart-line chart-line--${curve}`} d="M1 0h14" />
                <text x={20} y={4}>
                  {localize(TREND_CURVES[curve].legend)}
                </text>
              </g>
            ))}
          </g>
        );
      }}
    </ChartFrame>
  );
}
