/** The words of the choice of what the 2x2 is scrambled to. */
import type { LocalizedText } from '../../base/localized-text.ts';

export const scramble222Texts = Object.freeze({
  modeAriaLabel: { en: '2x2 scramble style', zh: '2x2 打乱口径' },
  modeLabel: { en: 'style', zh: '口径' },
  optimal: { en: 'Optimal', zh: '最优' },
  type: { en: 'Type', zh: '类型' },
  typeAriaLabel: { en: '2x2 scramble type', zh: '2x2 打乱类型' },
  wca11Move: { en: 'WCA 11-move', zh: 'WCA 11 步' },
} satisfies Record<string, LocalizedText>);
