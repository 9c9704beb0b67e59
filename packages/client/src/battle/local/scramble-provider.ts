/** Scrambles for a local battle, from a pool of its own: none that the single player has waiting is used up. */
import { hasWcaEventId } from '../../catalogue/wca-event-ids.ts';
import type { StoredWcaSettings } from '../../records/settings/official-scramble-settings.ts';
import { boundedIdentity } from '../../records/solve-checks.ts';
import { competitionSlotId } from '../../scramble/official/competition-slots.ts';
import { wcaRequestIdentity } from '../../scramble/official/official-request.ts';
import { poolRowToCompetitionScramble } from '../../scramble/official/official-rows.ts';
import { createMobileWcaScramblePool } from '../../scramble/official/pool/mobile-pool.ts';
import { buildWcaPoolSource } from '../../scramble/official/pool/pool-source.ts';
import { createScrambleGenerator } from '../../scramble/random/scramble-generator.ts';
import { RETRY_DELAYS_MS } from '../../scramble/retry-policy.ts';
import type { LocalBattleScrambleProvider } from './battle-scrambles.ts';

/** Players who wait together are told of a failure soon, and try again by a tap. */
const delaysMs = RETRY_DELAYS_MS.slice(0, 1);

/**
 * One generator serves the random provider and the WCA provider's fallback.
 */
const generator = createScrambleGenerator();

/**
 * The identity holds just the event, so two random scrambles of one event carry the same one.
 */
const randomScramble: LocalBattleScrambleProvider = async (event, signal) => {
  const result = await generator.generate({ event }, signal);
  if (!result.ok || result.kind !== 'generated') throw new Error('Scramble generation failed');
  return { scramble: result.scramble, source: { kind: 'random', identity: `random|${event}` } };
};

/**
 * The settings are bound when the provider is made, so changed settings need a new provider.
 */
export function createLocalBattleScrambleProvider(
  kind: 'wca' | 'random',
  settings: StoredWcaSettings,
): LocalBattleScrambleProvider {
  if (kind === 'random') return randomScramble;
  // Made once per provider and kept in the closure, so that successive calls draw from the same
  // pool.
  const pool = createMobileWcaScramblePool(() => undefined);
  return async (event, signal) => {
    // An event without a WCA id gets a random scramble even for kind 'wca', so callers must read
    // source.kind from the result.
    if (!hasWcaEventId(event)) return randomScramble(event, signal);
    const request = { ...settings, event };
    const { result, cancel } = pool.startNext(buildWcaPoolSource(request), delaysMs);
    signal.addEventListener('abort', cancel);
    const outcome = await result;
    signal.removeEventListener('abort', cancel);
    // Tested before the outcome, so that an aborted call rejects as cancelled whatever the pool
    // answered.
    if (signal.aborted) throw new Error('Cancelled');
    if (outcome.kind !== 'ready') throw new Error('No WCA scrambles');
    const wca = poolRowToCompetitionScramble(outcome.value);
    // Joins what was asked for with the slot that was drawn, so two slots of one request differ
    // before the bounding.
    const identity = boundedIdentity(`${wcaRequestIdentity(request)}|${competitionSlotId(wca)}`);
    return { scramble: wca.scramble, source: { kind: 'wca', identity }, wca };
  };
}
