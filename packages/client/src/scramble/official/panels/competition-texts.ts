/*
 * Holds English and Chinese wording for choosing a competition or a date range, plus a helper that
 * shortens a span of dates. The texts are plain data; the group label is a function because it
 * contains the group's name.
 */
import type { LocalizedText } from '../../../base/localized-text.ts';

export const competitionTexts = Object.freeze({
  range: { en: 'Real-scramble range', zh: '真题范围' },
  comp: { en: 'Competition', zh: '比赛' },
  date: { en: 'Date', zh: '日期' },
  dateRange: { en: 'Date range', zh: '日期范围' },
  search: { en: 'Search competition', zh: '搜索比赛' },
  clear: { en: 'Clear competition', zh: '清除比赛' },
  listLoading: { en: 'Loading competitions…', zh: '正在加载比赛…' },
  listFailed: { en: 'Could not load competitions.', zh: '无法加载比赛列表。' },
  retry: { en: 'Try again', zh: '重试' },
  noMatch: { en: 'No matching competitions.', zh: '没有匹配的比赛。' },
  rowsLoading: { en: 'Loading rounds and groups…', zh: '正在加载轮次与组别…' },
  rowsFailed: { en: 'Could not load this competition’s rounds and groups.', zh: '无法加载该比赛的轮次与组别。' },
  noEvent: { en: 'This competition has no scrambles for the current event.', zh: '该比赛没有当前项目的打乱。' },
  round: { en: 'Round', zh: '轮次' },
  group: { en: 'Group', zh: '组别' },
  all: { en: 'All', zh: '全部' },
} satisfies Record<string, LocalizedText>);

export const groupText = (group: string): LocalizedText => ({ en: `Group ${group}`, zh: `${group} 组` });

/** The end without what it shares with the start. */
export function competitionDates(start: string, end: string): string {
  // A missing end counts as a single day.
  if (!end || end === start) return start;
  // Tries year and month first, then the year: 2024-05-01 to 2024-05-03 gives `2024-05-01~03`, and
  // an end of 2024-06-02 gives `~06-02`. Across years the end stays whole.
  const shared = [8, 5].find((length) => start.slice(0, length) === end.slice(0, length)) ?? 0;
  return `${start}~${end.slice(shared)}`;
}
