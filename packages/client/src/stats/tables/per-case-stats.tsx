/*
 * Draws a table of one trainer event's solves grouped by case, or a short note when no case has
 * any. The solves pass through trainerCaseStats into rows, which keep the order they come in, and
 * the figures of each follow the order of the heads.
 */
import { useMemo } from 'react';
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import { OLL_CASES, PLL_CASES } from '../../puzzles/training/oll-pll-cases.ts';
import { formatSolveTime } from '../../records/results/solve-results.ts';
import type { SolveList } from '../../records/timer-records.ts';
import { caseDisplayName, trainerCaseStats } from '../case-tables.ts';
import { useChartLocalize } from '../use-chart-localize.ts';
import { FigureTable, FigureTableRow, StatsSection } from './figure-table.tsx';

const namedCases = { oll: OLL_CASES, pll: PLL_CASES };
/**
 * An infinite or NaN figure shows as a dash, while 0 is finite and is formatted as a time.
 */
const timeOrDash = (ms: number): string => (Number.isFinite(ms) ? formatSolveTime(ms) : '—');

/** The cases of a trainer event, the most practised first. */
export function PerCaseStats({ event, solves }: { event: TimerEventId; solves: SolveList }) {
  const localize = useChartLocalize();
  // Worked out again only for another list object: solves changed in place would leave the old
  // rows standing.
  const rows = useMemo(() => trainerCaseStats(solves), [solves]);
  return (
    <StatsSection title={localize({ en: 'Per-case stats', zh: '每 Case 统计' })}>
      {rows.length === 0 ? (
        <p className="stats-note">{localize({ en: 'No solves yet', zh: '尚无记录' })}</p>
      ) : (
        <FigureTable heads={localize({ en: ['Case', 'N', 'Best', 'Mean'], zh: ['Case', '次数', '最佳', '平均'] })}>
          {rows.map(({ id, count, best, mean }) => (
            <FigureTableRow
              key={id}
              name={caseDisplayName(event, id, namedCases)}
              tip={id}
              figures={[count, timeOrDash(best), timeOrDash(mean)]}
            />
          ))}
        </FigureTable>
      )}
    </StatsSection>
  );
}
