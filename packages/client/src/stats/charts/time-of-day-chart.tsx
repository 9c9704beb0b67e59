/*
 * Sorts the solves into 24 hours and 7 weekdays and draws the same kind of chart for both, one
 * below the other. Buckets carry a label, a count and a median; the count becomes a bar and the
 * median a dot on a scale of its own. Below ten counted solves a single empty chart with a hint
 * takes the place of both.
 */
import { useMemo } from 'react';
import type { SolveList } from '../../records/timer-records.ts';
import { bucketSolvesByDate, type DateBucket } from '../chart-data.ts';
import { weekdayMondayFirst } from '../local-calendar.ts';
import { useChartLocalize } from '../use-chart-localize.ts';
import { calendarWords } from './calendar-words.ts';
import { Axes, Bar, ChartFrame, type ChartSize, EmptyChart } from './chart-frame.tsx';
import { heightScale, marginFor, plotWithin, rangeOf, type ValueText, valueTextOf, widened } from './plot.ts';

/**
 * Exported so that a page can leave out its whole section by the same limit.
 */
export const FEWEST_FOR_TIME_OF_DAY = 10;

/** When somebody solves, and how fast then: by the hour and by the day of the week. */
export function TimeOfDayChart({ solves, width = 520, height = 160, className }: ChartSize & { solves: SolveList }) {
  const localize = useChartLocalize();
  const { weekdays } = localize(calendarWords);
  // Hours are those of the local clock, 0 to 23, and the number itself is the label.
  const hours = useMemo(() => bucketSolvesByDate(solves, 24, (date) => date.getHours(), String), [solves]);
  // The weekday names are part of the buckets, so a change of language has to rebuild them.
  const days = useMemo(
    () => bucketSolvesByDate(solves, 7, weekdayMondayFirst, (day) => weekdays[day] as string),
    [solves, weekdays],
  );
  // The sum of the buckets is compared, not the length of the list: nine finished solves and a DNS
  // still give the hint.
  if (hours.reduce((sum, { count }) => sum + count, 0) < FEWEST_FOR_TIME_OF_DAY) {
    return (
      <EmptyChart
        {...{ width, height, className }}
        name={localize({ en: 'When-fastest chart', zh: '时段分布' })}
        text={localize({ en: 'Need 10+ solves', zh: '至少需 10 次有效成绩' })}
      />
    );
  }
  const shared = { width, height, text: valueTextOf(solves) };
  return (
    <div className={className}>
      <BucketMedianChart {...shared} buckets={hours} title={localize({ en: 'By hour (0-23)', zh: '按小时（0-23）' })} />
      <BucketMedianChart {...shared} buckets={days} title={localize({ en: 'By day of week', zh: '按星期' })} />
    </div>
  );
}

interface BucketMedianChartProps {
  buckets: readonly DateBucket[];
  title: string;
  width: number;
  height: number;
  text: ValueText;
}

/** Pale bars count the solves, on the left scale; dots are their medians, on the right one. */
function BucketMedianChart({ buckets, title, width, height, text }: BucketMedianChartProps) {
  const medianWord = useChartLocalize()({ en: 'median', zh: '中位' });
  // The fullest bucket reaches the top of the plot. An empty one passes 0 as its height without
  // dividing.
  const most = Math.max(...buckets.map(({ count }) => count));
  const medians = rangeOf(buckets.map(({ median }) => median));
  // Equal medians have no span to widen, so a tenth of the value is used: 10 s gives 9 to 11 s.
  // Without medians no dot is drawn, and 0 to 1 is just a placeholder.
  const range = medians ? widened(medians, 0.15, 0.1) : { low: 0, high: 1 };
  const left = [String(most), '0'];
  const right = medians ? [text(range.high), text(range.low)] : [];
  // All seven weekdays are labelled, but of the 24 hours every third: 0, 3, 6 and so on to 21.
  const labelStep = buckets.length <= 12 ? 1 : 3;
  return (
    <ChartFrame name={title} width={width} height={height} className="chart--medians">
      {(fullWidth, fullHeight) => {
        // The empty string keeps the list from being empty when there are no medians; the greatest
        // of no lengths would be minus infinity.
        const plot = plotWithin(fullWidth, fullHeight, marginFor(left), marginFor(['', ...right]));
        const slot = (plot.right - plot.left) / buckets.length;
        return (
          <>
            <text className="chart-title" x={(plot.left + plot.right) / 2} y={15} textAnchor="middle">
              {title}
            </text>
            <Axes plot={plot} left={left} right={right} />
            {buckets.map(({ label, count, median }, index) => {
              const middle = plot.left + (index + 0.5) * slot;
              // It brings its own separator, so both tips can join it on, and a bucket without a
              // median leaves no stray dot.
              const medianText = median === undefined ? '' : ` · ${medianWord} ${text(median)}`;
              return (
                <g key={label}>
                  <Bar
                    plot={plot}
                    middle={middle}
                    width={Math.max(2, slot * 0.7)}
                    height={count && (count / most) * (plot.bottom - plot.top)}
                    tip={`${label} · n=${count}${medianText}`}
                  />
                  {median !== undefined && (
                    <circle className="chart-median" cx={middle} cy={heightScale(plot, range)(median)} r={3}>
                      <title>{`${label}${medianText} · n=${count}`}</title>
                    </circle>
                  )}
                  {index % labelStep === 0 && (
                    <text x={middle} y={plot.bottom + 17} textAnchor="middle">
                      {label}
                    </text>
                  )}
                </g>
              );
            })}
          </>
        );
      }}
    </ChartFrame>
  );
}
