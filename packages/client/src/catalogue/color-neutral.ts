/** How many colours a person starts on, and the rotations put before a scramble. */

import { COLOR_NEUTRAL_ORIENTATIONS } from './cube-orientations.ts';
import { eventCubeOrder, isTrainingEvent } from './timer-events.ts';

export type ColorNeutralMode = 'none' | 'single' | 'dual' | 'six';

export type ColorNeutralLevel = ColorNeutralMode;

export interface PreScrambleSettings {
  preScr: string;
  preScrT: string;
}

export const normalizeColorNeutralLevel = (value: unknown): ColorNeutralLevel =>
  value === 'single' || value === 'dual' || value === 'six' ? value : 'none';

const orientationCounts: Readonly<Record<ColorNeutralLevel, number>> = { none: 1, single: 4, dual: 8, six: 24 };

/** The rotations that lead to every way in which a person of this level may hold the cube. */
export const colorNeutralOrientations = (level: ColorNeutralLevel): string[] =>
  COLOR_NEUTRAL_ORIENTATIONS.slice(0, orientationCounts[level]).map(({ value }) => value);

export const prefixRotation = (scramble: string, rotation: string): string =>
  rotation ? `${rotation} ${scramble}` : scramble;

const rotationText = /^(?:[xyz][2']?(?:\s+[xyz][2']?)*)?$/;

function rotationOr(value: unknown, fallback: string): string {
  if (typeof value !== 'string' || value.length > 128) return fallback;
  const rotation = value.trim();
  return rotationText.test(rotation) ? rotation : fallback;
}

export const normalizePreScrambleSettings = (
  settings: { readonly preScr?: unknown; readonly preScrT?: unknown } = {},
): PreScrambleSettings => ({
  preScr: rotationOr(settings.preScr, ''),
  preScrT: rotationOr(settings.preScrT, 'z2'),
});

/** Which of two rotations an event uses. Only cubes can be held another way. */
export function valueForEventKind(event: string, ordinary: string, training: string): string {
  if (eventCubeOrder(event) === undefined) return '';
  return isTrainingEvent(event) ? training : ordinary;
}
