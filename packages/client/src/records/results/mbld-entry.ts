/** The check of a multi-blind result that was typed in. */

export type MbldValidation =
  | { ok: true; solved: number; attempted: number; ms: number }
  | { ok: false; reason: 'attempted' | 'solved' | 'solved-exceeds-attempted' | 'time' };

/**
 * Number.isSafeInteger turns down null, undefined, NaN and fractions without converting them, so
 * the type predicate holds for what passes.
 */
const isCount = (value: number | null | undefined, least: number): value is number =>
  Number.isSafeInteger(value) && (value as number) >= least;

export function validateMbldResult(
  solved: number | null | undefined,
  attempted: number | null | undefined,
  ms: number | null | undefined,
): MbldValidation {
  // Both counts must pass before they are compared, so the order decides the reason given: 1 of 1
  // fails as 'attempted'.
  if (!isCount(attempted, 2)) return { ok: false, reason: 'attempted' };
  if (!isCount(solved, 0)) return { ok: false, reason: 'solved' };
  if (solved > attempted) return { ok: false, reason: 'solved-exceeds-attempted' };
  if (ms == null || !Number.isFinite(ms) || ms <= 0) return { ok: false, reason: 'time' };
  return { ok: true, solved, attempted, ms };
}
