/** Everything that the overview says of a list of solves, as texts; the copied text is made of the same. */
import type { Language, LocalizedText } from '../../base/localized-text.ts';
import {
  bestAverageOf,
  bestAverageStandardDeviation,
  bestMeanOf,
  bestOfAnyWindow,
  standardDeviationOfLast,
} from '../../records/results/list-figures.ts';
import {
  bestSingle,
  bestSingleIndex,
  defaultResultFormat,
  formatEventResult,
  type StatisticValue,
} from '../../records/results/solve-results.ts';
import type { SolveList } from '../../records/timer-records.ts';
import { eventSummaryCells } from '../case-tables.ts';
import { longestDayStreak } from '../local-calendar.ts';
import { referenceMarks } from '../reference-marks.ts';
import { SessionSummarizer } from '../session-summary.ts';
import { calendarRanges, summarizeSolvesBetween } from '../solve-periods.ts';

/**
 * The tone is kept apart from the text because an arrow alone does not settle it: in the daily
 * rows a ▼ can be the better result.
 */
export interface ChangeMark {
  readonly text: string;
  readonly tone: 'better' | 'worse' | 'same';
}

/**
 * Only a finite number passes, so undefined, NaN and infinite values are all kept out of
 * subtractions and comparisons. As a type guard it also narrows the value for the caller.
 */
export const isResult = (value: StatisticValue): value is number => Number.isFinite(value);

/** The arrow points up for progress, that is for a lower value. */
export function periodDeltaMark(
  current: StatisticValue,
  previous: StatisticValue,
  format: (value: number) => string,
): ChangeMark | undefined {
  // With a result missing on either side there is nothing to compare, which is not the same as no
  // change.
  if (!isResult(current) || !isResult(previous)) return undefined;
  if (current === previous) return { text: '=', tone: 'same' };
  const difference = format(Math.abs(current - previous));
  // A best of 10000 after 9000 gives "▼ 1.00" and worse; an ao5 of 12000 after 14000 gives "▲
  // 2.00" and better. The difference is formatted without its sign, so the arrow alone carries the
  // direction.
  return current < previous ? { text: `▲ ${difference}`, tone: 'better' } : { text: `▼ ${difference}`, tone: 'worse' };
}

// biome-ignore format: one period a row
const periods = [
  [{ en: 'Today', zh: '今日' }, { en: 'yesterday', zh: '昨日' }, 'yesterdayStart', 'todayStart', 'tomorrowStart'],
  [{ en: 'Week', zh: '本周' }, { en: 'last week', zh: '上周' }, 'prevWeekStart', 'weekStart', 'nextWeekStart'],
  [{ en: 'Month', zh: '本月' }, { en: 'last month', zh: '上月' }, 'prevMonthStart', 'monthStart', 'nextMonthStart'],
  [{ en: 'Year', zh: '今年' }, { en: 'last year', zh: '去年' }, 'prevYearStart', 'yearStart', 'nextYearStart'],
] as const;

/**
 * Gives one row for each calendar period around `now`, with marks against the period before. All
 * boundaries come from a single `calendarRanges` call, so the four rows agree on what today is.
 */
function periodRows(solves: SolveList, event: string, language: Language, now: number) {
  const starts = calendarRanges(now);
  const format = (value: StatisticValue) => formatEventResult(event, value);
  return periods.map(([name, nameBefore, before, start, end]) => {
    // A period includes its start and excludes its end, which is the start of the next one, so a
    // solve at midnight belongs to one day only.
    const [from, to] = [starts[start], starts[end]];
    const names = { label: name[language], against: nameBefore[language] };
    // A multi-blind attempt is ranked by its score: a shorter one is no better.
    if (event === '333mbld') {
      const cells = eventSummaryCells(
        solves.filter(({ ts }) => from <= ts && ts < to),
        event,
      );
      // An empty period shows a dash as its best. Both marks stay undefined, since a difference in
      // time would say nothing about the score.
      return { ...names, ...cells, best: cells.count > 0 ? cells.best : '-', bestMark: undefined, ao5Mark: undefined };
    }
    const { count, best, ao5, ao12, mean } = summarizeSolvesBetween(solves, from, to);
    // The earlier period ends where this one starts. It is taken whole, even when the current one
    // has only just begun.
    const previous = summarizeSolvesBetween(solves, starts[before], from);
    return {
      ...names,
      ...{ count, best: format(best), ao5: format(ao5), ao12: format(ao12), mean: format(mean) },
      bestMark: periodDeltaMark(best, previous.best, format),
      ao5Mark: periodDeltaMark(ao5, previous.ao5, format),
    };
  });
}

/**
 * Its keys are the result formats other than `single`, so that the format can pick the function
 * directly. Each takes a list and the number of solves in a window.
 */
const bestByFormat = { ao5: bestAverageOf, mo3: bestMeanOf, bo3: bestOfAnyWindow };
/**
 * These sizes also build the field names `ao5` and `bestAo5` read from the summary, so a new size
 * needs both fields there.
 */
const AVERAGE_SIZES = [5, 12, 50, 100, 1000] as const;

export function overviewOf(solves: SolveList, event: string, name: string, language: Language, now = Date.now()) {
  // The summary has found the best windows; a long list is not searched for them again.
  const summarizer = new SessionSummarizer();
  // Must run before `bestWindow` is asked for anything, as the summarizer keeps the windows found
  // here.
  const summary = summarizer.summarize(solves, event);
  const { kind, n } = defaultResultFormat(event);
  const single = bestSingle(solves, event);
  // For an empty list this is undefined whatever the index, and the date row is then left out.
  const bestSolve = solves[bestSingleIndex(solves, event)];
  const streak = longestDayStreak(solves);

  const rows: [label: string, value: string][] = [];
  // Rows appear in the order of these calls, in the tab as in the copied text. The spread is
  // rounded to a whole number before formatting, so 1414.2 is written as σ 1.41; without a spread
  // the value stands alone.
  const row = (label: LocalizedText | string, value: string, spread?: number) =>
    rows.push([
      typeof label === 'string' ? label : label[language],
      spread === undefined ? value : `${value} (σ ${formatEventResult(event, Math.round(spread))})`,
    ]);
  const best = (what: string) => ({ en: `Best ${what}`, zh: `最佳 ${what}` });
  row({ en: 'Event', zh: '项目' }, name);
  row({ en: 'Count', zh: '次数' }, String(solves.length));
  if (single !== undefined) row({ en: 'Best single', zh: '最佳单次' }, summary.best);
  if (bestSolve) row({ en: 'PB date', zh: 'PB 日期' }, new Date(bestSolve.ts).toLocaleDateString());
  row({ en: 'Mean', zh: '平均' }, summary.mean);
  row('σ', summary.sd);
  if (kind === 'mo3') {
    row('mo3', summary.mo3, standardDeviationOfLast(solves, 3));
    row(best('mo3'), summary.bestMo3);
  }
  if (kind === 'bo3') {
    row('bo3', summary.bo3);
    row(best('bo3'), summary.bestBo3);
  }
  // Unlike the mo3 and bo3 rows, these are added for every event, whatever its format.
  for (const size of AVERAGE_SIZES) row(`ao${size}`, summary[`ao${size}`], standardDeviationOfLast(solves, size));
  for (const size of AVERAGE_SIZES)
    row(best(`ao${size}`), summary[`bestAo${size}`], bestAverageStandardDeviation(summarizer.bestWindow(size), size));
  if (streak > 0) row({ en: 'Longest streak', zh: '最长连续天数' }, `${streak} ${{ en: 'days', zh: '天' }[language]}`);

  // For ao5 only the best window already found is averaged again; the mean and best of three
  // search the whole list. An event judged by singles has its best single as its average too.
  const average =
    kind === 'single' ? single : bestByFormat[kind](kind === 'ao5' ? summarizer.bestWindow(5) : solves, n);
  return { rows, bestSolve, single, average, periods: periodRows(solves, event, language, now) };
}

export type Overview = ReturnType<typeof overviewOf>;

export function overviewText({ rows, periods }: Overview, solves: SolveList, name: string, language: Language): string {
  const words = {
    en: { stats: 'Stats', marks: 'Sub-X breakdown:', periods: 'Time periods:' },
    zh: { stats: '统计', marks: 'sub-X 分布：', periods: '时间段：' },
  }[language];
  // One solve under 10 seconds among ten becomes "sub-10.00: 10.0%". With no marks at all, the
  // heading and the blank line above it are dropped as well.
  const marks = referenceMarks(solves).map(({ label, pct }) => `  ${label}: ${pct.toFixed(1)}%`);
  return [
    `${name} — ${words.stats} (n=${solves.length})`,
    ...rows.map(([label, value]) => `${label}: ${value}`),
    ...(marks.length > 0 ? ['', words.marks, ...marks] : []),
    '',
    words.periods,
    ...periods.map(
      ({ label, count, best, ao5, ao12, mean }) =>
        `  ${label}: n=${count}  best=${best}  ao5=${ao5}  ao12=${ao12}  mean=${mean}`,
    ),
  ].join('\n');
}
