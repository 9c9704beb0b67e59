import type { LocalizedText } from '../base/localized-text.ts';

/** The words of the panel that generates scrambles of a wanted difficulty. Callers put figures in place of {…}. */
export const difficultyDialogTexts = Object.freeze({
  anyDifficulty: { en: 'Any difficulty', zh: '不限难度' },
  apply: { en: 'Apply', zh: '应用' },
  bestBlock: { en: 'Best block', zh: '最优块' },
  bestSlot: { en: 'Best slot', zh: '最优槽' },
  block: { en: 'Block', zh: '块' },
  bottomColor: { en: 'Bottom color', zh: '底色' },
  difficulty: { en: 'Difficulty', zh: '难度' },
  difficultyAria: { en: 'Generate by difficulty', zh: '按难度生成' },
  f2lSlot: { en: 'F2L slot', zh: 'F2L 槽位' },
  method: { en: 'Method', zh: '方法' },
  moreInfo: { en: 'More info', zh: '更多信息' },
  rare: { en: '{gaps} moves: too rare to draw', zh: '{gaps} 步太罕见,抽不出来' },
  stage: { en: 'Stage', zh: '阶段' },
  steps: { en: 'Step range', zh: '步数范围' },
  answerWhy: {
    en: "The axis runs to {god} because that difficulty really exists — the site's own data contains such states.\nBut deeper bands hold ever fewer states, and multi-colour / best-slot needs every colour and every slot to be that deep at once, which a uniform draw never hits. Where the whole band can be listed (40 states for six-colour cross at 8, 438 for six-colour XCross at 10) cases come straight off that list; only the bands we cannot list are greyed out.",
    zh: '刻度画到 {god} 步,是因为这个难度确实存在 —— 站内数据里见过这样的状态。\n但越深的档状态越少,多底色 / 最优槽还要每个底色、每个槽同时这么深,均匀随机撞不上。整档能一个不漏地列出来的(六色底十字 8 步共 40 个、六色底 XCross 10 步共 438 个)就直接从那份名单里出题,列不出来的才置灰。',
  },
} satisfies Record<string, LocalizedText>);

/** Another method or stage has other steps and slots, so both are chosen anew. */
export const clearGeneratedDifficulty = Object.freeze({ genDiffSteps: [] as number[], genDiffSlot: -1 });
