/*
 * Draws finished solves as a histogram, or a hint when there are fewer than five. The times are
 * sorted into bins once per list and bin count; the bars, the three labels below and the tips are
 * then all read from those bins.
 */
import { useMemo } from 'react';
import { effectiveTimes } from '../../records/results/solve-results.ts';
import type { SolveList } from '../../records/timer-records.ts';
import { histogramBuckets } from '../chart-data.ts';
import { useChartLocalize } from '../use-chart-localize.ts';
import { Axes, Bar, ChartFrame, type ChartSize } from './chart-frame.tsx';
import { plotWithin, rangeLabels, valueTextOf } from './plot.ts';

const FEWEST_SOLVES = 5;

/** How the finished solves spread over bins of equal width. */
export function SolveHistogram(props: ChartSize & { solves: SolveList; bucketCount?: number }) {
  const { solves, width = 320, height = 140, bucketCount = 12, className } = props;
  const localize = useChartLocalize();
  const buckets = useMemo(() => {
    // Unfinished solves have no finite time and could not be given a bin, so they count neither
    // here nor towards the minimum.
    const times = effectiveTimes(solves).filter(Number.isFinite);
    return times.length < FEWEST_SOLVES ? [] : histogramBuckets(times, bucketCount);
  }, [solves, bucketCount]);
  // Too few times leave the list empty, so both ends are undefined and the hint is shown.
  const [first, last] = [buckets[0], buckets.at(-1)];
  if (!first || !last) {
    const hint = localize({ en: 'Need 5+ solves to chart distribution', zh: '至少 5 次成绩才显示分布' });
    return <p className="chart-hint">{hint}</p>;
  }

  const text = valueTextOf(solves);
  // The tallest bar fills the plot. On 100 pixels, 1 solve against a peak of 100 would be 1 pixel
  // high and is raised to 2, while an empty bin passes 0.
  const peak = Math.max(...buckets.map(({ count }) => count));
  const name = localize({ en: 'Solve time histogram', zh: '成绩分布直方图' });
  return (
    <ChartFrame {...{ name, width, height, className }}>
      {(fullWidth, fullHeight) => {
        const plot = plotWithin(fullWidth, fullHeight, 0, 0);
        // 300 pixels and 12 bins give slots of 25: bars 24 wide, the first centred at 12.5.
        const slot = fullWidth / buckets.length;
        return (
          <>
            <Axes plot={plot} below={rangeLabels({ low: first.lo, high: last.hi }, text).reverse()} />
            <text x={plot.right} y={plot.top - 8} textAnchor="end">{`max ${peak}`}</text>
            {buckets.map(({ lo, hi, count }, index) => (
              <Bar
                key={lo}
                plot={plot}
                middle={(index + 0.5) * slot}
                width={Math.max(1, slot - 1)}
                height={count && Math.max(2, (count / peak) * (plot.bottom - plot.top))}
                tip={`${text(lo)} – ${text(hi)}: ${count}`}
              />
            ))}
          </>
        );
      }}
    </ChartFrame>
  );
}
