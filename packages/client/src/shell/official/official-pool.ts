/** The timer's one pool of official scrambles, asked in the terms of its settings. */
import type { WcaSourceRequest } from '../../scramble/official/official-request.ts';
import { poolRowToCompetitionScramble, type WcaPoolRow } from '../../scramble/official/official-rows.ts';
import { createMobileWcaScramblePool } from '../../scramble/official/pool/mobile-pool.ts';
import { buildWcaPoolSource, isAllTimeWcaSource } from '../../scramble/official/pool/pool-source.ts';

/**
 * Created once with the module, so the functions below and whoever cancels through it share the
 * same state.
 */
export const officialPool = createMobileWcaScramblePool();

const served = (row: WcaPoolRow) => ({ slotId: row.slot, record: poolRowToCompetitionScramble(row) });

/**
 * Answers at once from what the pool holds and starts no request; without a row the empty answer
 * is passed on.
 */
export function takeOfficial(request: WcaSourceRequest) {
  const row = officialPool.peekWcaRow(buildWcaPoolSource(request));
  return row && served(row);
}

/**
 * Resolves to a scramble, or to undefined when the pool is confirmed to be empty; any other
 * outcome is thrown. The check for an abort comes before the start because a listener added to an
 * already aborted signal is not called, and the request would run on.
 */
export async function nextOfficial(request: WcaSourceRequest, signal: AbortSignal) {
  signal.throwIfAborted();
  const { result, cancel } = officialPool.startNext(buildWcaPoolSource(request));
  signal.addEventListener('abort', cancel);
  const outcome = await result;
  if (outcome.kind === 'ready') return served(outcome.value);
  if (outcome.kind === 'confirmed-empty') return undefined;
  throw new Error(`official scrambles ${outcome.kind}`);
}

export const isCompetitionUnindexed = (request: WcaSourceRequest): boolean =>
  officialPool.isWcaCompUnindexed(buildWcaPoolSource(request));

/**
 * Progress is reported for an all-time source; other requests get undefined.
 */
export const poolProgress = (request: WcaSourceRequest) =>
  isAllTimeWcaSource(request) ? officialPool.wcaPoolProgress(buildWcaPoolSource(request)) : undefined;
