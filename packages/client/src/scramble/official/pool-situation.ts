/** Which sources and filters stand behind the current slot, as far as its status text must know. */
import { toWcaEventId } from '../../catalogue/wca-event-ids.ts';
import { byStepsFilterFor } from '../../records/settings/by-steps.ts';
import { effectiveWcaSource } from '../../records/settings/official-scramble-settings.ts';
import type { PoolSituation } from '../scramble-status.ts';
import { hasSpecial222Type, type ScrambleWishes } from '../scramble-wishes.ts';
import { resolveWcaDifficultyFilter } from './official-difficulty.ts';

/**
 * A type filter hides a step filter: with both set, only `hasTypeFilter` is true. That is the
 * precedence by which the pool filters its rows, so the status names the filter that is at work.
 */
export function poolSituationOf(wishes: ScrambleWishes, competitionUnindexed: boolean): PoolSituation {
  const { event, settings, isOfficial } = wishes;
  const hasTypeFilter = hasSpecial222Type(event, settings);
  // Official scrambles have their step filter read from the settings for the `wca` source; for
  // others the wish already carries it.
  const steps = isOfficial ? byStepsFilterFor(event, 'wca', settings) : wishes.bySteps;
  // Resolved for any source, but reported below only for official ones.
  const difficulty = resolveWcaDifficultyFilter(toWcaEventId(event), settings, { competitionUnindexed });
  return {
    optimal: wishes.optimalAwaitingAuth || wishes.optimalQueueKey !== '',
    official: isOfficial,
    hasTypeFilter,
    hasByStepsFilter: !hasTypeFilter && steps !== undefined,
    hasDifficultyFilter: isOfficial && difficulty !== undefined,
    mode: effectiveWcaSource(settings).mode,
    competitionUnindexed,
  };
}
