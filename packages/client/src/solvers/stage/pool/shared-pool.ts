/** The app's one pool. It outlives the solver's screens, so that they reopen with their tables loaded. */
import type { SolverNeed } from '@tavrinel/cross-engine/tables/catalogue.ts';
import { type CrossSolverPool, createCrossSolverPool } from './cross-solver-pool.ts';

let held: { pool: CrossSolverPool; need: SolverNeed } | undefined;

/** A pool of another need is ended; one of this need is kept, whatever its size, unless it could not start. */
export function getCrossSolverPool(need: SolverNeed, size: number): CrossSolverPool {
  if (held?.need !== need) {
    disposeCrossSolverPool();
    const pool = createCrossSolverPool(size, need);
    held = { pool, need };
    pool.ready.catch(() => {
      if (held?.pool === pool) held = undefined;
    });
  }
  return held.pool;
}

export const isCrossSolverPoolReady = (need: SolverNeed): boolean => held?.need === need && held.pool.isReady();

export function disposeCrossSolverPool(): void {
  held?.pool.terminate();
  held = undefined;
}

/** A processor stays free for the screen. A worker may hold 130 MB, so phones and small memories get fewer. */
export function defaultCrossSolverPoolSize(): number {
  if (typeof navigator === 'undefined') return 2;
  const { hardwareConcurrency, deviceMemory: gigabytes = 8 } = navigator as Navigator & { deviceMemory?: number };
  const isPhone = ['(max-width: 768px)', '(max-height: 599px)'].some((size) => globalThis.matchMedia?.(size).matches);
  return Math.max(1, Math.min(isPhone ? 2 : 4, (hardwareConcurrency || 4) - 1, Math.floor(gigabytes / 2)));
}
