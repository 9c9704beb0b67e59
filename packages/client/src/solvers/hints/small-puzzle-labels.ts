/** Which events have small-puzzle hints, and their words: apart from the solvers, so that a screen loads no search. */
import type { Language } from '../../base/localized-text.ts';

/**
 * The type below is derived from this list, so adding an event here also demands its texts and its
 * solver before the code compiles.
 */
const HINT_EVENTS = ['222', 'pyra', 'skewb'] as const;
export type HintEvent = (typeof HINT_EVENTS)[number];

/**
 * Compares one by one because `includes` on this tuple would not accept a plain string; a match
 * narrows the type for the caller.
 */
export const hasSmallPuzzleHints = (event: string): event is HintEvent => HINT_EVENTS.some((id) => id === event);

/**
 * Shared by the two puzzles with six faces; the pyraminx has its own wording.
 */
const perFace = { en: 'Per-face', zh: '六个面' };
const eventTexts = Object.freeze({
  '222': { title: { en: '2x2 solver hints', zh: '二阶解法提示' }, perFace },
  pyra: {
    title: { en: 'Pyraminx solver hints', zh: '金字塔解法提示' },
    perFace: { en: 'Per-face V', zh: '四个面 (V)' },
  },
  skewb: { title: { en: 'Skewb solver hints', zh: '斜转解法提示' }, perFace },
});

export const smallPuzzleHintLabels = (event: HintEvent, language: Language) => ({
  alreadySolved: { en: 'already solved', zh: '已还原' }[language],
  computing: { en: 'Computing…', zh: '计算中…' }[language],
  failed: { en: 'Unable to compute hints', zh: '未能计算解法' }[language],
  fullSolve: { en: 'Full solve', zh: '完整还原' }[language],
  perFace: eventTexts[event].perFace[language],
  title: eventTexts[event].title[language],
});
