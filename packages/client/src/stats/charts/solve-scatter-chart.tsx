/*
 * Plots the latest solves one by one, with their ao12 as a line and the best single as a level
 * across the plot. The window, the averages and a common range are worked out together and kept
 * until the solves or the window size change. Drawing then puts dots, line and best on the same
 * scales, so their heights can be compared.
 */
import { useMemo } from 'react';
import { bestSingleIndex, formatSolveResult } from '../../records/results/solve-results.ts';
import { effectiveTimeMs, type SolveList } from '../../records/timer-records.ts';
import { rollingSeries } from '../chart-data.ts';
import { useChartLocalize } from '../use-chart-localize.ts';
import { Axes, ChartFrame, type ChartSize, EmptyChart } from './chart-frame.tsx';
import {
  heightScale,
  linePath,
  marginFor,
  placeLabels,
  placeScale,
  plotWithin,
  rangeLabels,
  rangeOf,
  valueTextOf,
  widened,
} from './plot.ts';

export const SCATTER_WINDOW = 200;

/** The first averages reach back before the window, and the best is that of all solves. */
function scatterOf(solves: SolveList, windowSize: number) {
  // A list shorter than the window is taken whole.
  const shown = solves.slice(-windowSize);
  const own = rangeOf(shown.map(effectiveTimeMs));
  // One solve cannot be placed, since the place scale divides by the count less one. Without a
  // finite time there is no range either.
  if (shown.length < 2 || !own) return undefined;
  // Searched among all solves, so it may be older than the window and have no dot of its own.
  const best = solves[bestSingleIndex(solves, shown[0]?.event)];
  // The first shown solve needs the 11 before it for a full average. The second slice drops those
  // again, leaving one entry per dot: with 13 solves and a window of 2, 13 are averaged over and 2
  // kept.
  const ao12 = rollingSeries(solves.slice(-windowSize - 11), 'ao12').slice(-shown.length);
  // An average that reaches back to slower solves must not leave the plot.
  const all = rangeOf([own.low, own.high, best && effectiveTimeMs(best)], ao12) ?? own;
  return { shown, best, ao12, range: widened(all, 0.08) };
}

/** The latest solves as dots, with their ao12 and the personal best. */
export function SolveScatterChart(props: ChartSize & { solves: SolveList; windowSize?: number }) {
  const { solves, windowSize = SCATTER_WINDOW, width = 320, height = 160, className } = props;
  const localize = useChartLocalize();
  const scatter = useMemo(() => scatterOf(solves, windowSize), [solves, windowSize]);
  const frame = { name: localize({ en: 'Per-solve scatter', zh: '单次成绩散点图' }), width, height, className };
  if (!scatter) return <EmptyChart {...frame} text={localize({ en: 'Need 2+ solves', zh: '至少 2 次成绩' })} />;

  const { shown, best, ao12, range } = scatter;
  const text = valueTextOf(solves);
  const labels = rangeLabels(range, text);
  return (
    <ChartFrame {...frame}>
      {(fullWidth, fullHeight) => {
        const plot = plotWithin(fullWidth, fullHeight, marginFor(labels));
        // Unless the line is thinned, it uses these same scales, so an average stands at its
        // solve's place.
        const [xOf, yOf] = [placeScale(plot, shown.length), heightScale(plot, range)];
        const radius = shown.length > 60 ? 2 : 3;
        return (
          <>
            <Axes plot={plot} left={labels} below={placeLabels(shown.length)} />
            <path className="chart-line chart-line--ao12" d={linePath(ao12, plot, range)} />
            {best && <path className="chart-best" d={`M${plot.left} ${yOf(effectiveTimeMs(best))}H${plot.right}`} />}
            {shown.map((solve, index) => {
              // A DNF or DNS has no finite time and therefore no height; it becomes a small cross
              // just below the plot's top edge. Numbers in the titles count from the start of the
              // window, not of the list.
              const time = effectiveTimeMs(solve);
              // The time already includes the penalty: 13+2 is placed and written as 15.00, and
              // the title merely adds the note.
              const isPlusTwo = solve.penalty === '+2';
              return Number.isFinite(time) ? (
                <circle
                  key={solve.id}
                  className={isPlusTwo ? 'chart-dot chart-dot--plus-two' : 'chart-dot'}
                  cx={xOf(index)}
                  cy={yOf(time)}
                  r={radius}
                >
                  <title>{`#${index + 1} · ${text(time)}${isPlusTwo ? ' (+2)' : ''}`}</title>
                </circle>
              ) : (
                <path key={solve.id} className="chart-dnf" d={`M${xOf(index) - 2.5} ${plot.top + 3}l5 5m0-5l-5 5`}>
                  <title>{`#${index + 1} · DNF`}</title>
                </path>
              );
            })}
            {best && (
              <text className="chart-best-label" x={plot.right} y={yOf(effectiveTimeMs(best)) - 5} textAnchor="end">
                {`PB ${formatSolveResult(best)}`}
              </text>
            )}
          </>
        );
      }}
    </ChartFrame>
  );
}
