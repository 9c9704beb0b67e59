/** How a report prints its numbers and names its stages. */
import type { LocalizedText } from '../../base/localized-text.ts';
import type { StageKind } from '../analysis/analysis-results.ts';

export const ABSENT = '–';

export const secondsText = (ms: number | undefined): string => (ms === undefined ? ABSENT : (ms / 1000).toFixed(2));

/** Cut off, as results are: the same solve must not read 3.06 in one place and 3.07 in another. */
export const reachedText = (ms: number): string => secondsText(10 * Math.floor(Math.round(ms) / 10));

export const stageName = (kind: StageKind): LocalizedText =>
  kind === 'cross' ? { en: 'Cross', zh: '十字' } : { en: kind.toUpperCase(), zh: kind.toUpperCase() };
