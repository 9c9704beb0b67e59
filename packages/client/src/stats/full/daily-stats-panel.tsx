/*
 * Shows a table of figures for one day of practice, with the change from the practice day before,
 * or for all days together without changes. The solves are grouped by day, a position counted back
 * from the newest day picks the one shown, and dailyRows turns its solves into rows. The arrows
 * move that position, stepping over days without solves because those are not in the list.
 */
import { ChevronLeft, ChevronRight } from 'lucide-react';
import { useMemo, useState } from 'react';
import type { SolveList } from '../../records/timer-records.ts';
import { IconButton } from '../../ui/controls/buttons.tsx';
import { groupSolvesByDay, solveDays } from '../local-calendar.ts';
import { FigureTable, FigureTableRow } from '../tables/figure-table.tsx';
import { useChartLocalize } from '../use-chart-localize.ts';
import { ChangeText } from './change-text.tsx';
import { dailyRows } from './daily-figures.ts';

export interface DailyStatsPanelProps {
  solves: SolveList;
  event: string;
}

/** One day with solves against the one before it, or all days together. */
export function DailyStatsPanel({ solves, event }: DailyStatsPanelProps) {
  const localize = useChartLocalize();
  const [perDay, setPerDay] = useState(true);
  // Counted from the newest day, so 0 stays on the latest one when another day is added.
  const [daysBack, setDaysBack] = useState(0);
  const days = useMemo(() => solveDays(solves), [solves]);
  const groups = useMemo(() => groupSolvesByDay(solves), [solves]);
  // The list may shrink below the stored count: 4 back with three days left becomes 2, the oldest.
  // The arrows step from this limited value, so no click is lost on the excess.
  const offset = Math.min(daysBack, days.length - 1);
  // Days run from oldest to newest: of five, 1 back is index 3. With no days the offset is -1 and
  // this comes to 0.
  const shown = days.length - 1 - offset;
  const rows = useMemo(() => {
    if (!perDay) return dailyRows(solves, undefined, event);
    // More than one group can belong to the same day, so all that match are joined.
    const solvesOn = (index: number) => groups.filter(({ day }) => day === days[index]).flatMap((run) => run.solves);
    // The oldest day has nothing before it and gets no changes.
    return dailyRows(solvesOn(shown), shown > 0 ? solvesOn(shown - 1) : undefined, event);
  }, [perDay, solves, groups, days, shown, event]);
  // Stands after the hooks, which must run in the same order on every render.
  if (days.length === 0) return <p className="chart-hint">{localize({ en: 'No data yet', zh: '暂无数据' })}</p>;

  // The third head belongs to the change column, which is dropped along with its cells when all
  // days are shown.
  const heads = localize({ en: ['Stat', 'Value', 'vs last'], zh: ['统计项', '统计数据', '较上次'] });
  return (
    <div className="daily-stats">
      <div className="daily-stats-head">
        {perDay ? (
          <div className="daily-stats-day">
            <IconButton
              label={localize({ en: 'Previous day with solves', zh: '上一次练的那天' })}
              icon={ChevronLeft}
              disabled={shown === 0}
              onClick={() => setDaysBack(offset + 1)}
            />
            <span aria-live="polite">{days[shown]}</span>
            <IconButton
              label={localize({ en: 'Next day with solves', zh: '下一次练的那天' })}
              icon={ChevronRight}
              disabled={offset === 0}
              onClick={() => setDaysBack(offset - 1)}
            />
          </div>
        ) : (
          <span>{localize({ en: `All ${days.length} days`, zh: `全部 ${days.length} 天` })}</span>
        )}
        <fieldset className="toggle-set" aria-label={localize({ en: 'Per day or all-time', zh: '按天看还是看全部' })}>
          <button type="button" aria-pressed={perDay} onClick={() => setPerDay(true)}>
            {localize({ en: 'Day', zh: '日' })}
          </button>
          <button type="button" aria-pressed={!perDay} onClick={() => setPerDay(false)}>
            {localize({ en: 'All', zh: '总' })}
          </button>
        </fieldset>
      </div>
      <FigureTable heads={perDay ? heads : heads.slice(0, 2)}>
        {rows.map(({ key, label, note, value, change }) => (
          <FigureTableRow
            key={key}
            name={
              <>
                {localize(label)} {note && <small className="muted">{localize(note)}</small>}
              </>
            }
            figures={[value]}
          >
            {perDay && (
              <td>
                <ChangeText mark={change} />
              </td>
            )}
          </FigureTableRow>
        ))}
      </FigureTable>
    </div>
  );
}
