/*
 * Lists the times of the last two stages of a solve by the case that came up, in one table for OLL
 * and one for PLL. The rows are computed once from the solves and handed to `CaseStatsTable`,
 * which shortens the list and names the slowest cases. Whether a table is unfolded is held in the
 * outer component, separately for each. Nothing is drawn for events other than 3x3x3, and a note
 * takes the place of both tables if neither has rows.
 */
import { useMemo, useState } from 'react';
import { formatSolveTime } from '../../records/results/solve-results.ts';
import type { SolveList } from '../../records/timer-records.ts';
import { type StageCaseRow, stageCaseStats } from '../case-tables.ts';
import { useChartLocalize } from '../use-chart-localize.ts';
import { FigureTable, FigureTableRow, StatsSection } from './figure-table.tsx';

const ROWS_AT_FIRST = 20;
/**
 * Cases seen less often are left out of the slowest ones, where a single bad solve would otherwise
 * put them on top. They still have their row in the table.
 */
const FEWEST_TO_JUDGE = 3;

/** How long the last layer's stages took in 3x3x3 solves, by the case that came up. */
export function OllPllCaseStats({ event, solves }: { event: string; solves: SolveList }) {
  const localize = useChartLocalize();
  const [allOll, setAllOll] = useState(false);
  const [allPll, setAllPll] = useState(false);
  // The same function serves both stages; only the selector differs, naming the field of the case
  // and that of its time.
  const [oll, pll] = useMemo(
    () => [
      stageCaseStats(solves, ({ stageSegments }) => ({ id: stageSegments?.ollCase, ms: stageSegments?.ollMs })),
      stageCaseStats(solves, ({ stageSegments }) => ({ id: stageSegments?.pllCase, ms: stageSegments?.pllMs })),
    ],
    [solves],
  );
  // Must stay below the hooks: React needs them to run in the same order on every render, also
  // when the event changes.
  if (event !== '333') return null;
  // Only when both are empty. If one has rows, the other table draws nothing by itself.
  if (oll.length === 0 && pll.length === 0) {
    return (
      <StatsSection title={localize({ en: 'OLL / PLL case stats', zh: 'OLL / PLL Case 统计' })}>
        <p className="stats-note">
          {localize({
            en: "No reanalyzed solves yet. Click 'Reanalyze stage data' in settings.",
            zh: '尚无重新分析的成绩。请在设置中点击 "重新分析阶段数据"。',
          })}
        </p>
      </StatsSection>
    );
  }
  return (
    <>
      <CaseStatsTable
        title={localize({ en: 'OLL case stats', zh: 'OLL Case 统计' })}
        rows={oll}
        showAll={allOll}
        onToggle={() => setAllOll(!allOll)}
        cap={ROWS_AT_FIRST}
      />
      <CaseStatsTable
        title={localize({ en: 'PLL case stats', zh: 'PLL Case 统计' })}
        rows={pll}
        showAll={allPll}
        onToggle={() => setAllPll(!allPll)}
        cap={ROWS_AT_FIRST}
      />
    </>
  );
}

interface CaseStatsTableProps {
  title: string;
  /** Fastest first. */
  rows: readonly StageCaseRow[];
  showAll: boolean;
  onToggle: () => void;
  /**
   * Number of rows shown while folded; the slowest cases are still picked from all rows.
   */
  cap: number;
}

function CaseStatsTable({ title, rows, showAll, onToggle, cap }: CaseStatsTableProps) {
  const localize = useChartLocalize();
  if (rows.length === 0) return null;
  // With 23 rows and a cap of 20 this is 3; at 0 or below there is no button. It does not depend
  // on `showAll`, so the button remains for folding up again.
  const beyondCap = rows.length - cap;
  // `filter` makes a new array, so sorting it leaves the memoised `rows` fastest first. With
  // averages of 2.1 s in 5 solves, 3.0 s in 2 and 2.6 s in 3, the 3.0 s drops out and the order is
  // 2.6, 2.1.
  const slowest = rows
    .filter(({ count }) => count >= FEWEST_TO_JUDGE)
    .sort((a, b) => b.avg - a.avg)
    .slice(0, 3);
  // The times are formatted through a small arrow function because `map` would otherwise pass the
  // index to `formatSolveTime` as a second argument. The note on the slowest cases vanishes when
  // no case has enough solves.
  return (
    <StatsSection title={title}>
      <FigureTable
        heads={localize({ en: ['Case', 'N', 'Avg', 'Best', 'Worst'], zh: ['Case', '次数', '平均', '最佳', '最差'] })}
      >
        {(showAll ? rows : rows.slice(0, cap)).map(({ id, count, avg, best, worst }) => (
          <FigureTableRow
            key={id}
            name={id}
            tip={id}
            figures={[count, ...[avg, best, worst].map((ms) => formatSolveTime(ms))]}
          />
        ))}
      </FigureTable>
      {beyondCap > 0 && (
        <button type="button" className="stats-expand-toggle" aria-expanded={showAll} onClick={onToggle}>
          {localize(
            showAll ? { en: 'Collapse', zh: '收起' } : { en: `Show ${beyondCap} more`, zh: `展开剩余 ${beyondCap} 项` },
          )}
        </button>
      )}
      {slowest.length > 0 && (
        <p className="stats-note">
          {localize({ en: 'Top 3 slowest (drill candidates):', zh: '最慢 Top 3（建议刷）：' })}{' '}
          {slowest.map(({ id, avg, count }) => `${id} (${formatSolveTime(avg)} × ${count})`).join(' · ')}
        </p>
      )}
    </StatsSection>
  );
}
