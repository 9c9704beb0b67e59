/*
 * Lays out two tabs of statistics from a list of solves. One stacks the scatter, the histogram and
 * the time-of-day charts; the other shows the figures per case and the bars for the reference
 * marks. Sections that would have nothing to show are left out together with their headings.
 */
import { useMemo } from 'react';
import { effectiveTimes } from '../../records/results/solve-results.ts';
import type { SolveList } from '../../records/timer-records.ts';
import { SolveHistogram } from '../charts/solve-histogram.tsx';
import { SCATTER_WINDOW, SolveScatterChart } from '../charts/solve-scatter-chart.tsx';
import { FEWEST_FOR_TIME_OF_DAY, TimeOfDayChart } from '../charts/time-of-day-chart.tsx';
import { referenceMarks } from '../reference-marks.ts';
import { ReferenceMarkBars } from '../stats-panel.tsx';
import { StatsSection } from '../tables/figure-table.tsx';
import { OllPllCaseStats } from '../tables/oll-pll-case-stats.tsx';
import { useChartLocalize } from '../use-chart-localize.ts';

export function ChartsTab({ solves }: { solves: SolveList }) {
  const localize = useChartLocalize();
  // Counts the finite times, as true becomes 1 and false 0. Below the limit the section is
  // dropped, where the chart by itself would show a hint.
  const finished = useMemo(
    () => effectiveTimes(solves).reduce((count, time) => count + Number(Number.isFinite(time)), 0),
    [solves],
  );
  // Keeps the title true to the chart, which is given no window and so uses this same default: 50
  // solves read "last 50", 500 read "last 200".
  const shown = Math.min(solves.length, SCATTER_WINDOW);
  return (
    <>
      <h3 className="visually-hidden">{localize({ en: 'Charts', zh: '图表' })}</h3>
      <StatsSection title={localize({ en: `Per-solve scatter (last ${shown})`, zh: `单次散点（最近 ${shown} 次）` })}>
        <SolveScatterChart solves={solves} width={520} height={180} />
      </StatsSection>
      <StatsSection title={localize({ en: 'Time distribution', zh: '成绩分布' })}>
        <SolveHistogram solves={solves} bucketCount={20} width={520} height={160} />
      </StatsSection>
      {finished >= FEWEST_FOR_TIME_OF_DAY && (
        <StatsSection title={localize({ en: 'When are you fastest?', zh: '什么时候手感最好？' })}>
          <TimeOfDayChart solves={solves} />
        </StatsSection>
      )}
    </>
  );
}

export function CasesTab({ event, solves }: { event: string; solves: SolveList }) {
  const localize = useChartLocalize();
  // An empty list of marks hides the section below.
  const marks = useMemo(() => referenceMarks(solves), [solves]);
  return (
    <>
      <OllPllCaseStats event={event} solves={solves} />
      {marks.length > 0 && (
        <StatsSection title={localize({ en: 'Sub-X breakdown', zh: 'sub-X 分布' })}>
          <ReferenceMarkBars marks={marks} decimals={1} />
        </StatsSection>
      )}
    </>
  );
}
