/** The one rounding that a session's averages and a competition round's share. */

const WHOLE_SECONDS_FROM_MS = 600_000;

/** Averages and means are given in hundredths, from ten minutes on in whole seconds. */
export function roundResultMs(ms: number): number {
  if (!Number.isFinite(ms)) return ms;
  if (ms <= 0) return 0;
  const unit = ms >= WHOLE_SECONDS_FROM_MS ? 1000 : 10;
  return Math.round(ms / unit) * unit;
}
