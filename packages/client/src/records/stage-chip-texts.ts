/*
 * Gives the English and Chinese wording of stage labels and key hints.
 */
import type { LocalizedText } from '../base/localized-text.ts';

/**
 * `satisfies` checks each entry yet keeps the literal keys, so a misspelled key fails to compile.
 */
export const STAGE_CHIP_TEXTS = Object.freeze({
  cross: { en: 'Cross', zh: '十字' },
  executing: { en: 'Executing…', zh: '执行中…' },
  memo: { en: 'Memo', zh: '记忆' },
  memoAction: { en: 'Memo… press Enter or tap', zh: '记忆中… 按 Enter 或点这里' },
  stageHint: {
    en: 'Press 1=Cross, 2=F2L, 3=OLL; auto-detected with a smart cube',
    zh: '按 1=Cross 完成，2=F2L，3=OLL；智能魔方连接时自动检测',
  },
  bldHint: { en: 'Press Enter while running to mark memo complete', zh: '运行中按 Enter 标记记忆完成' },
} satisfies Record<string, LocalizedText>);
