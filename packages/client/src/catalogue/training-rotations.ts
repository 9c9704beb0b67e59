/** Training scrambles rewritten for a cube held another way. They need a move reader, which the first screen doesn't. */

import { invertAlgText } from '../puzzles/notation/invert-alg-text.ts';
import { rewriteRotationFree } from '../puzzles/notation/rotation-free.ts';
import { normalizeScrambleText } from '../puzzles/notation/scramble-text.ts';
import {
  type ColorNeutralLevel,
  colorNeutralOrientations,
  normalizePreScrambleSettings,
  prefixRotation,
} from './color-neutral.ts';
import { scrambleTypeOfEvent, type TimerEventId } from './timer-events.ts';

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

/**
 * The scramble of an earlier solve as `event` takes it. A smart cube's drill keeps its scramble as it was turned,
 * so the rotation that is to come again is first taken back.
 */
export function scrambleForReuse(
  solve: { event: TimerEventId; scramble: string; device?: unknown },
  event: TimerEventId,
  preScrT?: string,
): string {
  const { device } = solve;
  const scramble = normalizeScrambleText(solve.scramble);
  const rotation = device && trainsOn3x3x3(solve.event) ? trainingPreRotation(event, preScrT) : '';
  return (rotation && rewriteRotationFree(prefixRotation(scramble, invertAlgText(rotation)))) || scramble;
}
