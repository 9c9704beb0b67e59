/** The official and the optimal source as the first load has them: who they are, and where their code is. */
import { hasServer } from '../../base/build-addresses.ts';
import { late } from '../../base/late.ts';
import { wcaRequestIdentity } from '../../scramble/official/official-request.ts';
import type { OfficialSource, OptimalBaseSource, OptimalSource } from '../../scramble/scramble-sources.ts';
import { ownerKey, settingsOf } from '../core/root-selectors.ts';
import type { RootStore } from '../core/root-store.ts';

export function createOfficialSource(root: RootStore): OfficialSource {
  const pool = late(() => import('./official-pool.ts'));
  return {
    isAvailable: hasServer,
    identity: (event, settings) => wcaRequestIdentity({ ...settings, event }),
    isCompetitionUnindexed: () => pool.loaded?.isCompetitionUnindexed(settingsOf(root.getState())) ?? false,
    take: (event, settings) => pool.loaded?.takeOfficial({ ...settings, event }),
    next: async (event, settings, signal) => (await pool()).nextOfficial({ ...settings, event }, signal),
    cancelSource: () => pool.loaded?.officialPool.cancelSource(),
  };
}

export function createOptimalSource(root: RootStore): OptimalSource {
  const queue = late(async () => (await import('./optimal-stream.ts')).createOptimalQueue(root));
  let wanted: OptimalBaseSource | undefined;
  return {
    account() {
      const state = root.getState();
      // The first scramble does not wait for the stored session to be read: most people have none.
      if (state.account.busy) return { pending: true };
      return state.account.session && { pending: false, key: ownerKey(state) };
    },
    // The session mostly comes after the first scramble: the queue loads with it, so that the second is ready in time.
    prefetch(base) {
      wanted = base;
      if (queue.loaded || !base) queue.loaded?.prefetch(base);
      else
        queue().then(
          (loaded) => loaded.prefetch(wanted),
          () => {}, // the next slot tries again
        );
    },
    retry: () => queue.loaded?.retry(),
    next: async (base, signal) => (await queue()).next(base, signal),
  };
}
