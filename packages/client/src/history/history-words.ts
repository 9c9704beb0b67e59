/** What the list of past solves says. */
import type { Language, LocalizedText } from '../base/localized-text.ts';

/**
 * Returns the noun without the number, which the callers put in front. Every count but 1 gets the
 * "s", so 0 gives "solves"; it suits only nouns with a regular plural.
 */
const plural = (count: number, noun: string): string => `${noun}${count === 1 ? '' : 's'}`;

/**
 * This table also sets the shape for other languages. It is not "as const", so its texts have the
 * type string and a translation may differ from them.
 */
const en = {
  locale: 'en',
  title: 'History',
  searchName: 'Search comment or scramble',
  search: 'Search comment or scramble…',
  searchShort: 'Search…',
  clearSearch: 'Clear search',
  matches: (count: number) => `${count} matches`,
  filters: 'Filters',
  // 1 gives "1 filter active", 2 gives "2 filters active".
  filtersActive: (count: number) => `${count} ${plural(count, 'filter')} active`,
  clearFilters: 'Clear filters',
  clearFiltersTitle: 'Clear all filters',
  clearFiltersLink: 'Clear filters',
  dateFrom: 'Date from',
  dateTo: 'Date to',
  timeMin: 'Min (s)',
  timeMax: 'Max (s)',
  penalty: 'Penalty',
  ollCase: 'OLL case',
  ollExample: 'e.g. OLL 21',
  pllCase: 'PLL case',
  pllExample: 'e.g. Aa',
  tags: 'Tags',
  result: 'Result',
  time: 'Time',
  // The bare number, made a string because the entry must return text in each language; the
  // Chinese one adds a measure word.
  dayCount: (count: number) => String(count),
  noSolves: 'No solves yet. Hold space to start.',
  noMatches: 'No solves match these filters',
  solveCount: (count: number) => `${count} ${plural(count, 'solve')}`,
  resultsView: 'Results view',
  moreActions: 'More actions',
  didNotStart: 'Did Not Start',
  compare: 'Compare',
  compareTitle: 'Compare two solves',
  select: 'Select',
  selectTitle: 'Select multiple to delete',
  selected: (count: number) => `${count} selected`,
  selectAllVisible: (count: number) => `Select all visible (${count})`,
  selectNone: 'Select none',
  cancel: 'Cancel',
  deleteSelected: (count: number) => `Delete ${count} selected`,
  // For 1 this reads "Delete 1 selected solve? This cannot be undone." The browser tests compare
  // that wording exactly, and they find the delete button by the text of deleteSelected, so a
  // change here needs one there.
  deleteQuestion: (count: number) => `Delete ${count} selected ${plural(count, 'solve')}? This cannot be undone.`,
  deleteFailed: 'Unable to delete solves. Try again.',
};

/**
 * Taken from the English table, so a key added there stops the Chinese one from compiling until it
 * has the key too.
 */
export type HistoryWords = typeof en;

/**
 * The parameters take their types from HistoryWords. Nouns do not change with the count in
 * Chinese, so plural is not needed here.
 */
const zh: HistoryWords = {
  locale: 'zh-CN',
  title: '历史',
  searchName: '搜索注释或打乱',
  search: '搜索注释或打乱…',
  searchShort: '搜索…',
  clearSearch: '清空搜索',
  matches: (count) => `${count} 条匹配`,
  filters: '筛选',
  filtersActive: (count) => `${count} 个筛选生效`,
  clearFilters: '清空',
  clearFiltersTitle: '清空所有筛选',
  clearFiltersLink: '清空筛选',
  dateFrom: '日期 起',
  dateTo: '日期 止',
  timeMin: '最短 (秒)',
  timeMax: '最长 (秒)',
  penalty: '罚时',
  ollCase: 'OLL 公式',
  ollExample: '例如 OLL 21',
  pllCase: 'PLL 公式',
  pllExample: '例如 Aa',
  tags: '标签',
  result: '成绩',
  time: '时间',
  dayCount: (count) => `${count} 次`,
  noSolves: '还没有成绩。按住空格开始计时。',
  noMatches: '没有匹配的成绩。',
  solveCount: (count) => `${count} 次`,
  resultsView: '成绩视图',
  moreActions: '更多操作',
  didNotStart: '未开始（DNS）',
  compare: '对比',
  compareTitle: '对比两次成绩',
  select: '选择',
  selectTitle: '多选删除',
  selected: (count) => `已选 ${count} 条`,
  selectAllVisible: (count) => `全选可见 (${count})`,
  selectNone: '清空选择',
  cancel: '取消',
  deleteSelected: (count) => `删除选中 ${count}`,
  deleteQuestion: (count) => `确认删除选中的 ${count} 条成绩？此操作无法撤销。`,
  deleteFailed: '删除成绩失败，请重试。',
};

/**
 * The Record over Language demands a table for each language: a new member of that union fails to
 * compile here until its words exist.
 */
export const historyWords: Readonly<Record<Language, HistoryWords>> = { en, zh };

/** When a solve was done, to the second. */
export const solveDateText = (ts: number, locale: string): string =>
  new Date(ts).toLocaleString(locale, { dateStyle: 'medium', timeStyle: 'medium' });

/** "OK" stands for no penalty, as on a scorecard. */
export const penaltyNames = { ok: 'OK', '+2': '+2', DNF: 'DNF', DNS: 'DNS' } as const;

/**
 * "satisfies" checks that each view has its texts, while "as const" keeps the exact keys and texts
 * in the type instead of widening them to string.
 */
export const resultsViews = {
  history: { en: 'History', zh: '历史' },
  stats: { en: 'Stats', zh: '统计' },
  chart: { en: 'Charts', zh: '图表' },
} as const satisfies Record<string, LocalizedText>;
