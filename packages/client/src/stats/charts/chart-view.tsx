/*
 * Shows one chart of the solves under a menu that switches between five kinds. The caller holds
 * the choice: the menu reports a pick through onChartChange, and the new chart appears once the
 * caller passes it back as the chart prop. The component for the choice is looked up in one table,
 * so the other charts are not rendered.
 */
import type { SolveList } from '../../records/timer-records.ts';
import { CompactSelect } from '../../ui/popups/compact-select.tsx';
import { useChartLocalize } from '../use-chart-localize.ts';
import { CalendarHeatmap } from './calendar-heatmap.tsx';
import { SolveHistogram } from './solve-histogram.tsx';
import { SolveScatterChart } from './solve-scatter-chart.tsx';
import { TimeOfDayChart } from './time-of-day-chart.tsx';
import { TrendChart } from './trend-chart.tsx';

/**
 * The keys serve as the menu's values and, through ChartKind, as the prop's type; their order is
 * the menu's order. An entry's component must take solves, width and height.
 */
const charts = {
  histogram: { name: { en: 'Histogram', zh: '分布' }, Chart: SolveHistogram },
  trend: { name: { en: 'Trend', zh: '趋势' }, Chart: TrendChart },
  scatter: { name: { en: 'Scatter', zh: '散点' }, Chart: SolveScatterChart },
  hour: { name: { en: 'Hour', zh: '时段' }, Chart: TimeOfDayChart },
  heatmap: { name: { en: 'Heatmap', zh: '日历' }, Chart: CalendarHeatmap },
};

export type ChartKind = keyof typeof charts;

export interface ChartViewProps {
  solves: SolveList;
  chart: ChartKind;
  onChartChange: (chart: ChartKind) => void;
}

/** The chosen chart; only that one is worked out. */
export function ChartView({ solves, chart, onChartChange }: ChartViewProps) {
  const localize = useChartLocalize();
  const { name, Chart } = charts[chart];
  return (
    <div className="chart-view">
      <CompactSelect
        ariaLabel={localize({ en: 'Chart', zh: '图表' })}
        label={localize(name)}
        items={(Object.keys(charts) as ChartKind[]).map((value) => ({ value, label: localize(charts[value].name) }))}
        value={chart}
        onChange={onChartChange}
        dataNoTimer
      />
      <Chart solves={solves} width={300} height={170} />
    </div>
  );
}
