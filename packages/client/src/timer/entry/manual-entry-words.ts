/** What the form for a result timed elsewhere says. */
import type { Language, LocalizedText } from '../../base/localized-text.ts';

/**
 * Holds both languages of each message under its code. `satisfies` checks the entries but keeps
 * the exact keys, from which `ManualEntryError` is derived.
 */
const errors = {
  'time-required': { en: 'Enter time', zh: '请输入时间' },
  'time-invalid': { en: 'Invalid time', zh: '时间格式无效' },
  'plus-two-under-two': { en: '+2 time must be ≥ 2 seconds', zh: '+2 时间须 ≥ 2 秒' },
  'fmc-required': { en: 'Enter a solution or a move count', zh: '请输入解法或步数' },
  'fmc-move-count-invalid': { en: 'Move count must be a non-negative integer', zh: '步数必须是非负整数' },
  'fmc-solution-invalid': { en: 'The solution contains invalid notation', zh: '解法包含无法识别的记号' },
  'mbld-attempted-invalid': {
    en: 'Attempted must be a whole number of at least 2',
    zh: '尝试个数必须是不小于 2 的整数',
  },
  'mbld-solved-invalid': { en: 'Solved must be a whole number of at least 0', zh: '还原个数必须是不小于 0 的整数' },
  'mbld-solved-exceeds-attempted': {
    en: 'Solved cannot be greater than attempted',
    zh: '还原个数不能多于尝试个数',
  },
  'mbld-time-invalid': { en: 'Enter a time greater than zero, e.g. 58:02', zh: '请输入大于 0 的时间，例如 58:02' },
} as const satisfies Record<string, LocalizedText>;

/**
 * A code added to the table joins this union at once; removing one that is still used elsewhere
 * fails to compile.
 */
export type ManualEntryError = keyof typeof errors;

export const manualEntryErrorEn = (code: ManualEntryError): string => errors[code].en;
export const manualEntryErrorZh = (code: ManualEntryError): string => errors[code].zh;

/**
 * Left without a type annotation, because its inferred type is the shape that the Chinese texts
 * must match. The cast on `language` matters for that: it would otherwise widen to string.
 */
const en = {
  language: 'en' as Language,
  error: manualEntryErrorEn,
  title: 'Manual entry',
  time: 'Time',
  timePlaceholder: 'e.g. 12.34 or 1:23.45 or DNF',
  penalty: 'Penalty',
  scramble: 'Scramble (optional, defaults to current)',
  comment: 'Comment',
  commentPlaceholder: 'Optional notes…',
  fmcComment: 'Comment (saved below the solution)',
  solution: 'Solution',
  solutionPlaceholder: "e.g. R U R' U' F2 …",
  moveCount: 'Move count (optional — derived from the solution)',
  moveCountPlaceholder: 'e.g. 26',
  // The dialog looks up these four texts by the status of the check, so their keys must stay equal
  // to the `FmcCheckStatus` values, plus 'checking' for no verdict yet.
  checking: (count: number) => `Checking — ${count} moves`,
  solved: (count: number) => `Solved — ${count} moves`,
  unsolved: (count: number) => `Not solved — ${count} moves`,
  unchecked: (count: number) => `Could not verify — ${count} moves`,
  invalidToken: (token: string) => `Invalid token: ${token}`,
  solvedCount: 'Solved',
  solvedPlaceholder: 'e.g. 11',
  attemptedCount: 'Attempted',
  attemptedPlaceholder: 'e.g. 13',
  mbldTime: 'Time (mm:ss)',
  mbldTimePlaceholder: 'e.g. 58:02',
  // Points can be negative, so the singular goes by the absolute value: "-1 point", "0 points", "9
  // points".
  points: (points: number) => `${points} ${Math.abs(points) === 1 ? 'point' : 'points'}`,
  mbldDnf: 'Scored DNF by Regulation 9f12c (net score below 0, or only 1 solved)',
  save: 'Save',
  cancel: 'Cancel',
};

export type ManualEntryLabels = typeof en;

/**
 * The annotation makes a missing or misspelt label a type error.
 */
const zh: ManualEntryLabels = {
  language: 'zh',
  error: manualEntryErrorZh,
  title: '手动录入成绩',
  time: '时间',
  timePlaceholder: '例如：12.34 或 1:23.45 或 DNF',
  penalty: '罚时',
  scramble: '打乱（留空则用当前打乱）',
  comment: '注释',
  commentPlaceholder: '可选备注…',
  fmcComment: '注释（保存在解法之后）',
  solution: '解法',
  solutionPlaceholder: "例如：R U R' U' F2 …",
  moveCount: '步数（留空则按解法自动计算）',
  moveCountPlaceholder: '例如：26',
  checking: (count) => `正在验证 · ${count} 步`,
  solved: (count) => `已还原 · ${count} 步`,
  unsolved: (count) => `未还原 · ${count} 步`,
  unchecked: (count) => `暂时无法验证 · ${count} 步`,
  invalidToken: (token) => `无法识别的记号：${token}`,
  solvedCount: '已还原',
  solvedPlaceholder: '例如：11',
  attemptedCount: '已尝试',
  attemptedPlaceholder: '例如：13',
  mbldTime: '用时（分:秒）',
  mbldTimePlaceholder: '例如：58:02',
  // Chinese needs no plural form, so the number is simply put in.
  points: (points) => `净得分 ${points}`,
  mbldDnf: '按规则 9f12c 记 DNF（净得分小于 0，或只还原了 1 个）',
  save: '保存',
  cancel: '取消',
};

/**
 * Goes by the start of the language tag, ignoring case: "zh-CN" and "ZH" get the Chinese texts,
 * and other tags such as "en-GB" get the English ones.
 */
export const manualEntryLabels = (languageTag: string): ManualEntryLabels => (/^zh/i.test(languageTag) ? zh : en);
