/*
 * Fixed English and Chinese wording shown around official scrambles; `satisfies` checks the
 * entries against LocalizedText while callers still see the exact keys.
 */
import type { LocalizedText } from '../../base/localized-text.ts';

export const OFFICIAL_SCRAMBLE_TEXTS = Object.freeze({
  viewCompetition: { en: 'View this competition', zh: '查看该比赛打乱' },
  competition: { en: 'Competition', zh: '比赛' },
  nonOptimalLabel: { en: 'non-optimal', zh: '非最优' },
  nonOptimalTitle: {
    en: 'No optimal-equivalent scramble for this difficulty — showing the original WCA scramble',
    zh: '该难度档暂无最优等态打乱,显示原始 WCA 打乱',
  },
} satisfies Record<string, LocalizedText>);
