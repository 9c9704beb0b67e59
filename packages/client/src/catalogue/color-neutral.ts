/** How many colours a person starts on, and the rotations put before a scramble. */
import type { ColorNeutralMode } from '../settings/timer-settings.ts';

export type ColorNeutralLevel = ColorNeutralMode;

export interface PreScrambleSettings {
  preScr: string;
  preScrT: string;
}

export const normalizeColorNeutralLevel = (value: unknown): ColorNeutralLevel =>
  value === 'single' || value === 'dual' || value === 'six' ? value : 'none';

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
