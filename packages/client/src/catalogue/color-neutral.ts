/** How many colours a person starts on, and the rotations put before a scramble. */

import { rewriteRotationFree } from '../puzzles/notation/rotation-free.ts';
import { COLOR_NEUTRAL_ORIENTATIONS } from './cube-orientations.ts';
import { eventCubeOrder, isTrainingEvent, scrambleTypeOfEvent, type TimerEventId } from './timer-events.ts';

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

/** The same case on other colours. Draws exactly once, so that a seeded source gives one text on every device. */
export function randomColorNeutralTrainingScramble(
  scramble: string,
  level: ColorNeutralLevel,
  random: () => number = Math.random,
): string {
  if (level === 'none') return scramble;
  const rotations = colorNeutralOrientations(level);
  const rotation = rotations[Math.floor(random() * rotations.length)] ?? '';
  const rewritten = rewriteRotationFree(prefixRotation(scramble, rotation));
  if (rewritten === undefined) throw new Error('Invalid color-neutral training scramble');
  return rewritten;
}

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

function trainsOn3x3x3(event: TimerEventId): boolean {
  const { puzzle, scrambleType } = scrambleTypeOfEvent(event);
  return puzzle === '333' && scrambleType !== 'wca';
}

export const trainingPreRotation = (event: TimerEventId, preScrT?: string): string =>
  trainsOn3x3x3(event) ? normalizePreScrambleSettings({ preScrT }).preScrT : '';

/** A training scramble as face turns of a cube held the usual way; what can't be rewritten stays as it is. */
export function applyTrainingPreRotation(event: TimerEventId, scramble: string, preScrT?: string): string {
  if (!trainsOn3x3x3(event)) return scramble;
  return rewriteRotationFree(prefixRotation(scramble, trainingPreRotation(event, preScrT))) ?? scramble;
}

/** Which of two rotations an event uses. Only cubes can be held another way. */
export function valueForEventKind(event: string, ordinary: string, training: string): string {
  if (eventCubeOrder(event) === undefined) return '';
  return isTrainingEvent(event) ? training : ordinary;
}
