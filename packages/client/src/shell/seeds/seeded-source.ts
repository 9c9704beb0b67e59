/** A seeded scramble is shown only once the store has counted it, so a restart never brings it again. */
import { mergeSeedCounter, readSyncSeedState } from '../../records/settings/sync-seed.ts';
import type { TimerSettings } from '../../records/settings/timer-settings.ts';
import type { SeededScrambleRequest, SeededScrambleResult } from '../../scramble/scramble-sources.ts';
import { requestSeededScramble } from '../../scramble/seeded/seeded-client.ts';
import type { RootStore } from '../core/root-store.ts';
import type { SourceServices } from '../scramble/source-services.ts';

/** While later changes wait, the screen keeps its older document. The next ticket is read from that one. */
function showCounter(root: RootStore, committed: TimerSettings): void {
  const { timerData } = root.getState();
  if (!timerData) return;
  const { syncSeedCounter } = mergeSeedCounter(readSyncSeedState(timerData.settings), committed);
  if (syncSeedCounter === timerData.settings.syncSeedCounter) return;
  root.setState({ timerData: { ...timerData, settings: { ...timerData.settings, syncSeedCounter } } });
}

export async function nextSeededScramble(
  { root, changes }: SourceServices,
  request: SeededScrambleRequest,
  signal: AbortSignal,
): Promise<SeededScrambleResult> {
  const result = await requestSeededScramble(request, signal);
  // Never alone: meanwhile an earlier scramble may be solved, and neither that nor any control may have to wait.
  await changes.runMutation(async () => {
    const data = await changes.store.commitSeed(request.ticket, () => !signal.aborted);
    showCounter(root, data.settings);
    return data;
  });
  return result;
}
