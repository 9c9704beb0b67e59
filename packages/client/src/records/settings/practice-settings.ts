/** What a person practises for: target times, a daily goal and simulated rounds. */

import { asRecord, isFiniteNumber, isWholeNumberIn, oneOf } from '../../base/value-checks.ts';
import { TIMER_EVENTS } from '../../catalogue/timer-events.ts';
import type { PracticeSettings, RoundFormat, RoundSettings } from './timer-settings.ts';

const roundFormats: readonly RoundFormat[] = Object.freeze(['ao5', 'mo3', 'bo3', 'bo1', 'bo2', 'bo5']);

/**
 * Zero, negative numbers, fractions and text all become null, which means that no time is set.
 */
const wholeMsOrNull = (value: unknown): number | null => (isWholeNumberIn(value, 1) ? value : null);

/**
 * The test comes before the cut: 12.9 gives 12, but 0.9 gives the fallback and not 0. The
 * fallback's type is kept, so a goal may be null while the attempts stay a number.
 */
const countOr = <Fallback>(value: unknown, fallback: Fallback): number | Fallback =>
  isFiniteNumber(value) && value >= 1 ? Math.trunc(value) : fallback;

function normalizeRound(value: unknown): RoundSettings {
  const round = asRecord(value);
  return {
    on: round.on === true,
    format: oneOf(round.format, roundFormats, 'ao5'),
    cutoffMs: wholeMsOrNull(round.cutoffMs),
    cutoffAttempts: countOr(round.cutoffAttempts, 2),
    limitMs: wholeMsOrNull(round.limitMs),
    cumulative: round.cumulative === true,
  };
}

/**
 * Targets are looked up by the known events, not by the stored keys. Unknown events therefore
 * vanish, and an invalid target leaves no entry at all.
 */
export function normalizePracticeSettings(value?: unknown): PracticeSettings {
  const settings = asRecord(value);
  const targets = asRecord(settings.targetMsByEvent);
  return {
    targetMsByEvent: Object.fromEntries(
      TIMER_EVENTS.flatMap(({ id }) => (isWholeNumberIn(targets[id], 1) ? [[id, targets[id]]] : [])),
    ),
    dailySolveGoal: countOr(settings.dailySolveGoal, null),
    round: normalizeRound(settings.round),
  };
}
