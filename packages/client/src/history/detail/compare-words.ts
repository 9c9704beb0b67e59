/** What the comparison of two solves says. */

import type { Language } from '../../base/localized-text.ts';
import { timerEventName } from '../../catalogue/timer-events.ts';
import type { SolveRecord } from '../../records/timer-records.ts';

const en = {
  locale: 'en',
  title: 'Compare solves',
  // The count is the number picked so far, out of the two that a comparison takes.
  selected: (count: number) => `Pick 2 solves to compare (${count}/2 selected)`,
  compareSelected: 'Compare these 2',
  cancel: 'Cancel',
  close: 'Close',
  // Takes the whole solve, though only its event is read.
  eventName: ({ event }: SolveRecord) => timerEventName(event, 'en'),
  delta: 'Delta',
  deltaDirection: 'Delta (B − A)',
  bBetter: 'B better',
  bWorse: 'B worse',
  tie: 'tie',
  greenMeansBetter: 'Green = B better',
  noStageA: 'A has no stage data — try Reanalyze in settings',
  noStageB: 'B has no stage data — try Reanalyze in settings',
  noStageBoth: 'Neither solve has stage data — try Reanalyze in settings',
  stage: { cross: 'Cross', f2l: 'F2L', oll: 'OLL', pll: 'PLL' },
  total: 'Total',
  htm: 'HTM',
  tps: 'TPS',
  moves: 'moves',
};

/**
 * Derived from the English words, so a key added there and left out of the Chinese ones fails to
 * compile.
 */
export type CompareLabels = typeof en;

/**
 * The declared type also gives the parameters of the functions below their types.
 */
const zh: CompareLabels = {
  locale: 'zh-CN',
  title: '对比成绩',
  selected: (count) => `选择 2 个成绩进行对比 (已选 ${count}/2)`,
  compareSelected: '对比这 2 个',
  cancel: '取消',
  close: '关闭',
  eventName: ({ event }) => timerEventName(event, 'zh'),
  delta: '差异',
  deltaDirection: '差异 (B − A)',
  bBetter: 'B 更好',
  bWorse: 'B 更差',
  tie: '持平',
  greenMeansBetter: '绿色 = B 更好',
  noStageA: 'A 没有阶段数据 — 可在设置中重新分析',
  noStageB: 'B 没有阶段数据 — 可在设置中重新分析',
  noStageBoth: '两次成绩都没有阶段数据 — 可在设置中重新分析',
  stage: { cross: '十字', f2l: 'F2L', oll: 'OLL', pll: 'PLL' },
  total: '合计',
  htm: '步数',
  tps: 'TPS',
  moves: '步',
};

/**
 * The record needs an entry for each Language. Its key is not the locale: "zh" leads to labels
 * whose dates are written as "zh-CN".
 */
export const compareLabels: Readonly<Record<Language, CompareLabels>> = { en, zh };
