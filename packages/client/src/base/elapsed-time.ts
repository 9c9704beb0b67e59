/** Durations from clocks and devices, made fit to count with. */

export const finiteOrZero = (ms: number): number => (Number.isFinite(ms) ? ms : 0);
export const clampElapsedMs = (ms: number): number => Math.max(0, finiteOrZero(ms));
