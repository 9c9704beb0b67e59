/** The words of a printed session, and how it writes dates, results and sources. */
import type { Language } from '../../base/localized-text.ts';
import { formatSolveResult } from '../../records/results/solve-results.ts';
import type { ScrambleSourceSnapshot, SolveRecord } from '../../records/timer-records.ts';

/**
 * The freeze covers the outer object only, not the pairs inside. Each entry needs both languages,
 * since callers index it by language.
 */
export const PRINT_TEXTS = Object.freeze({
  best: { en: 'Best', zh: '最佳' },
  comment: { en: 'Comment', zh: '备注' },
  current: { en: 'Current', zh: '当前' },
  date: { en: 'Date', zh: '日期' },
  empty: { en: 'No solves in this event.', zh: '当前项目还没有成绩。' },
  generated: { en: 'Generated', zh: '生成时间' },
  mean: { en: 'Mean', zh: '平均' },
  number: { en: '#', zh: '序号' },
  result: { en: 'Result', zh: '成绩' },
  results: { en: 'Results', zh: '成绩明细' },
  scramble: { en: 'Scramble', zh: '打乱' },
  session: { en: 'Session', zh: '分组' },
  source: { en: 'Source', zh: '来源' },
  sourceManual: { en: 'Manual input', zh: '手动输入' },
  sourceRandom: { en: 'Random state', zh: '随机状态' },
  sourceWca: { en: 'WCA real', zh: 'WCA 真题' },
  solved: { en: 'Solved', zh: '成功' },
  solves: { en: 'Solves', zh: '次数' },
  summary: { en: 'Summary', zh: '统计摘要' },
  timer: { en: 'Cube Timer', zh: '魔方计时器' },
  worst: { en: 'Worst', zh: '最慢' },
});

const dateStyles = { dateStyle: 'medium', timeStyle: 'medium' } as const;
/**
 * Built once and reused, as creating such formatters is slow. They take the device's time zone at
 * that moment.
 */
const dateFormats = {
  en: new Intl.DateTimeFormat('en-US', dateStyles),
  zh: new Intl.DateTimeFormat('zh-CN', dateStyles),
};

/**
 * Expects a valid time in milliseconds; format throws a RangeError on NaN.
 */
export const formatPrintDate = (ts: number, language: Language): string => dateFormats[language].format(ts);

/**
 * The mark is added for +2 alone; other penalties show just what formatSolveResult returns.
 */
export const printResultText = (solve: SolveRecord): string =>
  `${formatSolveResult(solve)}${solve.penalty === '+2' ? ' (+2)' : ''}`;

/**
 * The keys are the source kinds, so a new kind needs an entry here.
 */
const sourceTexts = { wca: PRINT_TEXTS.sourceWca, random: PRINT_TEXTS.sourceRandom, manual: PRINT_TEXTS.sourceManual };

/**
 * A missing or empty detail leaves the bare label; otherwise it follows after a dot, as in "Random
 * state · detail".
 */
export const printSourceLabel = (source: ScrambleSourceSnapshot['kind'], language: Language, detail?: string): string =>
  `${sourceTexts[source][language]}${detail ? ` · ${detail}` : ''}`;
