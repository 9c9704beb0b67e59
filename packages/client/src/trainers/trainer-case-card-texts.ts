import type { LocalizedText } from '../base/localized-text.ts';

/** The card of a practised case: its reveal button goes answer, solving, hide, or retry after a failure. */
export const trainerCaseCardTexts = Object.freeze({
  answer: { en: 'Answer', zh: '答案' },
  solving: { en: 'Solving', zh: '求解中' },
  hide: { en: 'Hide', zh: '收起' },
  retry: { en: 'Retry', zh: '重试' },
  error: { en: 'Could not solve.', zh: '求解失败。' },
  moves: { en: 'moves', zh: '步' },
} satisfies Record<string, LocalizedText>);

export const caseDepthText = (depth: number): LocalizedText => ({
  en: `${depth} ${depth === 1 ? 'move' : trainerCaseCardTexts.moves.en}`,
  zh: `${depth} ${trainerCaseCardTexts.moves.zh}`,
});
