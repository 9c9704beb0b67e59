/*
 * Sets the personal best single and average beside the world records of an event. The outer
 * component looks the record up and gives each of the two lines its part of it; a line then
 * decides for itself whether it can be shown and whether a gap can be worked out. The gap reuses
 * the mark type of the overview, with words in place of an arrow.
 */
import { formatSolveTime, type StatisticValue } from '../../records/results/solve-results.ts';
import { StatsSection } from '../tables/figure-table.tsx';
import { useChartLocalize } from '../use-chart-localize.ts';
import { WORLD_RECORDS_AS_OF, worldRecordFor } from '../world-records.ts';
import { ChangeText } from './change-text.tsx';
import { type ChangeMark, isResult } from './overview-figures.ts';

export interface WorldRecordComparisonProps {
  event: string;
  /**
   * In milliseconds. Any value that is not a finite number is shown as having no personal best
   * yet.
   */
  userPbSingleMs: StatisticValue;
  userPbAvgMs: StatisticValue;
}

/** The event's world records, and how far the personal bests are from them. */
export function WorldRecordComparison({ event, userPbSingleMs, userPbAvgMs }: WorldRecordComparisonProps) {
  const localize = useChartLocalize();
  const record = worldRecordFor(event);
  // An event without a record entry gets no section at all, not even the title.
  if (!record) return null;
  const title = (
    <>
      {localize({ en: 'WCA records', zh: 'WCA 记录' })}{' '}
      <small className="muted">{`(${localize({ en: 'as of', zh: '截至' })} ${WORLD_RECORDS_AS_OF})`}</small>
    </>
  );
  return (
    <StatsSection title={title}>
      <WorldRecordLine
        label={localize({ en: 'WR single', zh: 'WR 单次' })}
        userLabel={localize({ en: 'your PB', zh: '你的 PB' })}
        ms={record.wrSingleMs}
        text={record.singleText}
        holder={record.wrSingleHolder}
        date={record.wrSingleDate}
        userMs={userPbSingleMs}
      />
      <WorldRecordLine
        label={localize({ en: 'WR average', zh: 'WR 平均' })}
        userLabel={localize({ en: 'your best avg', zh: '你的最佳平均' })}
        ms={record.wrAverageMs}
        text={record.averageText}
        holder={record.wrAverageHolder}
        date={record.wrAverageDate}
        userMs={userPbAvgMs}
      />
    </StatsSection>
  );
}

interface WorldRecordLineProps {
  label: string;
  userLabel: string;
  /**
   * The time and the text may each be missing. The text is preferred for display, but only the
   * time allows a gap to be worked out.
   */
  ms: number | undefined;
  text: string | undefined;
  holder: string | undefined;
  date: string | undefined;
  userMs: StatisticValue;
}

function WorldRecordLine({ label, userLabel, ms, text, holder, date, userMs }: WorldRecordLineProps) {
  const localize = useChartLocalize();
  // With neither a time nor a text there is no record to show, so the line disappears while the
  // other one can remain.
  if (ms === undefined && text === undefined) return null;
  // The gap is the user's time minus the record: 9000 against 4000 leaves 5000, shown as a gap and
  // marked worse.
  const gapMark = (gap: number): ChangeMark =>
    gap > 0
      ? { text: `(${localize({ en: 'gap', zh: '差' })} ${formatSolveTime(gap)})`, tone: 'worse' }
      : { text: `(${localize({ en: 'beat WR', zh: '已超 WR' })})`, tone: 'better' };
  return (
    <p className="world-record-line">
      <span>
        {label} <strong>{text ?? formatSolveTime(ms)}</strong>{' '}
        <small className="muted">{[holder, date].filter(Boolean).join(', ')}</small>
      </span>{' '}
      {isResult(userMs) ? (
        <span>
          — {userLabel} <strong>{formatSolveTime(userMs)}</strong>{' '}
          {ms !== undefined && <ChangeText mark={gapMark(userMs - ms)} />}
        </span>
      ) : (
        <span className="muted">({localize({ en: 'no PB yet', zh: '暂无 PB' })})</span>
      )}
    </p>
  );
}
