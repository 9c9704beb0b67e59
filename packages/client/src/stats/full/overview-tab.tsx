/*
 * Lays out a finished overview: range buttons, the list of figures, the best solve with its
 * scramble, the table of periods and the comparison with the world records. It calculates nothing
 * and keeps no state. A pressed range button only reports its value; the parent filters the solves
 * and passes a new overview back down. All figures, including the bests set against the records,
 * therefore belong to the chosen range.
 */
import { formatSolveResult } from '../../records/results/solve-results.ts';
import type { SolveRange } from '../solve-periods.ts';
import { FigureTable, FigureTableRow, StatsSection } from '../tables/figure-table.tsx';
import { useChartLocalize } from '../use-chart-localize.ts';
import { ChangeText } from './change-text.tsx';
import type { Overview } from './overview-figures.ts';
import { WorldRecordComparison } from './world-record-comparison.tsx';

const ranges = [
  ['all', { en: 'All', zh: '全部' }],
  ['7d', { en: '7d', zh: '近7天' }],
  ['30d', { en: '30d', zh: '近30天' }],
  ['90d', { en: '90d', zh: '近90天' }],
  ['365d', { en: '365d', zh: '近一年' }],
] as const;

export interface OverviewTabProps {
  event: string;
  /**
   * Must be made from the solves of `range`, since nothing here checks that the pressed button and
   * the figures agree.
   */
  overview: Overview;
  range: SolveRange;
  onRangeChange: (range: SolveRange) => void;
}

export function OverviewTab({ event, overview, range, onRangeChange }: OverviewTabProps) {
  const localize = useChartLocalize();
  // `rows` and `periods` hold texts in the overview's language, and their labels double as React
  // keys, so no two labels in one list may be equal. `single` and `average` are still raw numbers,
  // because the record comparison has to subtract them.
  const { rows, bestSolve, periods, single, average } = overview;
  return (
    <>
      <div className="toggle-set full-stats-ranges">
        {ranges.map(([value, name]) => (
          <button key={value} type="button" aria-pressed={value === range} onClick={() => onRangeChange(value)}>
            {localize(name)}
          </button>
        ))}
      </div>
      <dl className="full-stats-figures">
        {rows.map(([label, value]) => (
          <div key={label}>
            <dt>{label}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
      {bestSolve && (
        <StatsSection title={localize({ en: 'PB single', zh: 'PB 单次' })}>
          <p className="full-stats-best">{formatSolveResult(bestSolve)}</p>
          <p className="full-stats-scramble">{bestSolve.scramble}</p>
        </StatsSection>
      )}
      <StatsSection title={localize({ en: 'Time periods', zh: '时间段' })}>
        <FigureTable
          className="figure-table--dense period-table"
          heads={localize({
            en: ['Period', 'n', 'best', 'ao5', 'ao12', 'mean', 'vs prev'],
            zh: ['段', 'n', 'best', 'ao5', 'ao12', 'mean', '对比'],
          })}
        >
          {periods.map(({ label, against, count, best, ao5, ao12, mean, bestMark, ao5Mark }) => (
            <FigureTableRow key={label} name={label} figures={[count, best, ao5, ao12, mean]}>
              <td className="muted">
                vs {against}:{' '}
                <span className="period-change">
                  best <ChangeText mark={bestMark} />
                </span>{' '}
                <span className="period-change">
                  ao5 <ChangeText mark={ao5Mark} />
                </span>
              </td>
            </FigureTableRow>
          ))}
        </FigureTable>
      </StatsSection>
      <WorldRecordComparison event={event} userPbSingleMs={single} userPbAvgMs={average} />
    </>
  );
}
