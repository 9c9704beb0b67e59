/** What the time spent inspecting costs, and what the timer shows meanwhile. */
import type { Penalty } from '../timer-records.ts';

/** Seconds past the limit within which a start costs +2; after them it is a DNF. */
const GRACE_SEC = 2;

export type InspectionPenalty = Exclude<Penalty, 'DNS'>;

/** A limit of 0 means that inspection is off. */
export function inspectionPenaltyFor(elapsedMs: number, limitSec: number): InspectionPenalty {
  if (limitSec <= 0 || !Number.isFinite(elapsedMs) || elapsedMs <= 0) return 'ok';
  if (elapsedMs > (limitSec + GRACE_SEC) * 1000) return 'DNF';
  return elapsedMs > limitSec * 1000 ? '+2' : 'ok';
}

/** Whole seconds, counting up; past the limit the penalty that a start would now earn. */
export function inspectionDisplayText(elapsedMs: number, limitSec: number): string {
  if (!(Number.isFinite(elapsedMs) && Number.isFinite(limitSec) && elapsedMs > 0 && limitSec > 0)) return '0';
  const penalty = inspectionPenaltyFor(elapsedMs, limitSec);
  return penalty === 'ok' ? String(Math.floor(elapsedMs / 1000)) : penalty;
}
