/** How a report prints its numbers and names its stages. */
import type { LocalizedText } from '../../base/localized-text.ts';
import { formatSeconds } from '../../records/results/solve-results.ts';
import type { StageKind } from '../analysis/analysis-results.ts';

export const ABSENT = '–';

/**
 * Only undefined becomes the dash; 0 is a real time and is formatted.
 */
export const secondsText = (ms: number | undefined): string => (ms === undefined ? ABSENT : formatSeconds(ms));

/**
 * Kinds other than cross read the same in both languages: f2l gives F2L.
 */
export const stageName = (kind: StageKind): LocalizedText =>
  kind === 'cross' ? { en: 'Cross', zh: '十字' } : { en: kind.toUpperCase(), zh: kind.toUpperCase() };
