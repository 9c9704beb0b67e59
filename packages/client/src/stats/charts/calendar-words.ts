/** What the charts say of days, weeks and years. */
import type { Language } from '../../base/localized-text.ts';

/**
 * Singular for exactly 1, so zero reads "0 solves".
 */
const solves = (count: number) => `${count} ${count === 1 ? 'solve' : 'solves'}`;

/**
 * The English words also set the shape of the other languages. They are left without `as const`,
 * so that the texts have type string and not their literal values.
 */
const en = {
  weekdays: ['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun'],
  months: ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'],
  solves,
  // The headline over the calendar, and the accessible name of its grid.
  total: (count: number, year: number) => `${solves(count)} in ${year}`,
  streak: (days: number) => `${days} ${days === 1 ? 'day' : 'days'} streak`,
  noStreak: 'no streak today',
  streakMeaning: 'Consecutive days with at least one solve',
  none: 'none',
  best: 'best',
  average: 'avg',
  allDnf: 'all DNF',
  emptyYear: 'No solves yet.',
  show: 'Show calendar',
  hide: 'Hide calendar',
  previousYear: 'Previous year',
  nextYear: 'Next year',
};

/**
 * A key added to the English words becomes required in the others.
 */
export type CalendarWords = typeof en;

/**
 * Keyed by language, so a language without words fails to compile.
 */
export const calendarWords: Readonly<Record<Language, CalendarWords>> = {
  en,
  zh: {
    weekdays: ['周一', '周二', '周三', '周四', '周五', '周六', '周日'],
    months: en.months.map((_, month) => `${month + 1}月`),
    solves: (count) => `${count} 次`,
    total: (count, year) => `${count} 次于 ${year}`,
    streak: (days) => `${days} 天连续`,
    noStreak: '今日未练',
    streakMeaning: '连续每日至少完成一次还原',
    none: '无',
    best: '最佳',
    average: '平均',
    allDnf: '无有效成绩',
    emptyYear: '还没有成绩。',
    show: '展开日历',
    hide: '收起日历',
    previousYear: '上一年',
    nextYear: '下一年',
  },
};
