/*
 * Compares the sessions of one event in a table, a row for each and a foot for all together.
 * `sessionRows` makes the cells from the raw solves, and `FigureTable` lays them out. Nothing is
 * kept here but the memoised rows, which are made anew when the data or the event changes.
 */
import { useMemo } from 'react';
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import type { EventSummaryCells } from '../case-tables.ts';
import { useChartLocalize } from '../use-chart-localize.ts';
import { FigureTable, FigureTableRow } from './figure-table.tsx';
import { type SessionSolves, sessionRows } from './session-rows.ts';

export interface CrossSessionTableProps {
  event: TimerEventId;
  data: readonly SessionSolves[];
  /**
   * Only marks a row; it does not change which sessions are shown.
   */
  activeId: string;
}

/**
 * The order must match the heads after the first one, since cells are placed by position. Rows and
 * foot share it.
 */
const figuresOf = ({ count, best, ao5, ao12, mean }: EventSummaryCells) => [count, best, ao5, ao12, mean];

export function CrossSessionTable({ event, data, activeId }: CrossSessionTableProps) {
  const localize = useChartLocalize();
  const { rows, all } = useMemo(() => sessionRows(data, event), [data, event]);
  if (rows.length === 0) return <p className="stats-note">{localize({ en: 'No data yet', zh: '暂无数据' })}</p>;
  return (
    <FigureTable
      className="figure-table--dense"
      heads={localize({
        en: ['Session', 'n', 'best', 'ao5', 'ao12', 'mean'],
        zh: ['分组', 'n', 'best', 'ao5', 'ao12', '平均'],
      })}
      foot={<FigureTableRow name={localize({ en: 'All', zh: '合计' })} figures={figuresOf(all)} />}
    >
      {rows.map(({ session: { id, name }, cells }) => (
        <FigureTableRow key={id} name={name} tip={name} figures={figuresOf(cells)} isCurrent={id === activeId} />
      ))}
    </FigureTable>
  );
}
