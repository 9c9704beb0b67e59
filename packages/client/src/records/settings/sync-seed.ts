/**
 * Where a shared seed stands, so that seeded scrambles repeat on every device.
 *
 * The revision tells one use of a seed from the next: a scramble drawn before the seed was
 * applied anew can't move the counter of the new round.
 */

import { isText, isWholeNumberIn } from '../../base/value-checks.ts';
import type { SyncSeedState } from './timer-settings.ts';

/** One seeded scramble. */
export interface SeedTicket {
  seed: string;
  index: number;
  revision: number;
}

const count = (value: unknown): number => (isWholeNumberIn(value, 0) ? value : 0);

export function readSyncSeedState(settings?: { [Field in keyof SyncSeedState]?: unknown } | null): SyncSeedState {
  const { syncSeed, syncSeedCounter, syncSeedRevision } = settings ?? {};
  return {
    syncSeed: isText(syncSeed) && syncSeed !== '' ? syncSeed : null,
    syncSeedCounter: count(syncSeedCounter),
    syncSeedRevision: count(syncSeedRevision),
  };
}

/** Applies or clears a seed; with the present one it starts its scrambles again. */
export function reseedSettings(settings: SyncSeedState, seed: string | null = settings.syncSeed): SyncSeedState {
  const { syncSeedRevision } = readSyncSeedState(settings);
  return { syncSeed: seed || null, syncSeedCounter: 0, syncSeedRevision: syncSeedRevision + 1 };
}

export function currentSeedTicket(settings: SyncSeedState): SeedTicket | null {
  const { syncSeed, syncSeedCounter, syncSeedRevision } = readSyncSeedState(settings);
  return syncSeed === null ? null : { seed: syncSeed, index: syncSeedCounter, revision: syncSeedRevision };
}

/** The state once the ticket's scramble is used; none when the ticket isn't of this round. */
export function advanceSeedCounter(settings: SyncSeedState, ticket: SeedTicket): SyncSeedState | null {
  const state = readSyncSeedState(settings);
  const isOfThisRound = state.syncSeed === ticket.seed && state.syncSeedRevision === ticket.revision;
  if (!isOfThisRound || state.syncSeedCounter < ticket.index || ticket.index >= Number.MAX_SAFE_INTEGER) return null;
  return { ...state, syncSeedCounter: Math.max(state.syncSeedCounter, ticket.index + 1) };
}

/** Keeps two copies of one round in step. */
export function mergeSeedCounter(local: SyncSeedState, other: SyncSeedState): SyncSeedState {
  if (local.syncSeed !== other.syncSeed || local.syncSeedRevision !== other.syncSeedRevision) return local;
  return { ...local, syncSeedCounter: Math.max(local.syncSeedCounter, other.syncSeedCounter) };
}
