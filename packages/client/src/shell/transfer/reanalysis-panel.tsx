/** The row that reanalyses the active session, joined to the store. */
import type { SettingsPanelProps } from '../../settings/settings-rows.tsx';
import { ReanalyzePanel } from '../../transfer/panels/reanalyze-panel.tsx';
import { useApp } from '../core/app-context.ts';
import type { StoreChanges } from '../core/store-changes.ts';
import { useControlsRest } from './data-panels.tsx';

/**
 * The callback has to return the new data to `runAlone`, so the counts leave it through the outer
 * variable; they stay at zero if the callback does not reach the assignment.
 */
async function reanalyzeActiveSession(changes: StoreChanges) {
  let counts = { scanned: 0, updated: 0 };
  await changes.runAlone(async () => {
    const { reanalyzeInWorker } = await import('../../recon/reanalysis/reanalysis-client.ts');
    // The session id is taken from the store's loaded data inside the exclusive run, not from what
    // the panel showed when clicked.
    const { database } = await changes.store.load();
    const { data, ...found } = await changes.store.reanalyze(database.activeSessionId, reanalyzeInWorker);
    counts = found;
    return data;
  });
  return counts;
}

export function ReanalysisPanel({ language }: SettingsPanelProps) {
  const { changes } = useApp();
  return (
    <ReanalyzePanel language={language} run={() => reanalyzeActiveSession(changes)} disabled={useControlsRest()} />
  );
}
