/** What the detail of one solve says. */
import type { LocalizedText } from '../../base/localized-text.ts';

/**
 * The satisfies check holds each entry to LocalizedText while the type keeps the exact key names,
 * so a misspelt key fails to compile. Freezing is shallow: entries cannot be added or replaced,
 * but the pairs inside are not frozen themselves.
 */
export const SOLVE_DETAIL_TEXTS = Object.freeze({
  attempted: { en: 'Attempted', zh: '已尝试' },
  chooseSession: { en: 'Choose…', zh: '选择分组…' },
  close: { en: 'Close', zh: '关闭' },
  comment: { en: 'Comment', zh: '注释' },
  commentPlaceholder: { en: 'Notes for this solve…', zh: '记录此次成绩的备注…' },
  cross: { en: 'Cross', zh: '十字' },
  date: { en: 'Date', zh: '日期' },
  delete: { en: 'Delete', zh: '删除' },
  execution: { en: 'Execution', zh: '执行' },
  memo: { en: 'Memo', zh: '记忆' },
  memoExecution: { en: 'Memo / Execution', zh: '记忆 / 执行' },
  moveToSession: { en: 'Move to session', zh: '移到分组' },
  multiBlindResult: { en: 'Multi-Blind result', zh: '多盲成绩' },
  netScore: { en: 'Net score', zh: '净得分' },
  noPenalty: { en: 'None', zh: '无' },
  penalty: { en: 'Penalty', zh: '罚时' },
  penaltyHelp: {
    en: 'DNS = did not start — scored like a DNF in every average',
    zh: 'DNS = 未开始，和 DNF 一样计入平均',
  },
  rawTime: { en: 'Raw time', zh: '原始时间' },
  rule9f12c: {
    en: 'Scored DNF by Regulation 9f12c: net score below 0, or only 1 puzzle solved.',
    zh: '按规则 9f12c 记 DNF：净得分小于 0，或只还原了 1 个魔方。',
  },
  scramble: { en: 'Scramble', zh: '打乱' },
  solved: { en: 'Solved', zh: '已还原' },
  stageSplits: { en: 'Stage splits', zh: '分阶段成绩' },
  time: { en: 'Time', zh: '用时' },
  total: { en: 'Total', zh: '总计' },
  unsolved: { en: 'Unsolved', zh: '未还原' },
} satisfies Record<string, LocalizedText>);

/**
 * The keys match the stage names used by the comparison of two solves. The cross shares its entry
 * with the texts above, so a change of wording there shows here as well.
 */
export const STAGE_SPLIT_LABELS = Object.freeze({
  cross: SOLVE_DETAIL_TEXTS.cross,
  f2l: { en: 'F2L', zh: 'F2L' },
  oll: { en: 'OLL', zh: 'OLL' },
  pll: { en: 'PLL', zh: 'PLL' },
} satisfies Record<string, LocalizedText>);

/**
 * The unit for speed is worded differently from the comparison's labels, which write TPS in both
 * languages.
 */
export const RECON_METRIC_TEXTS = Object.freeze({
  longestPause: { en: 'Longest pause', zh: '最长停顿' },
  metrics: { en: 'Reconstruction metrics', zh: '复盘指标' },
  tps: { en: 'tps', zh: '步/秒' },
} satisfies Record<string, LocalizedText>);
