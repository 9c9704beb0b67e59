/** The panels of the Data category, joined to the app's services. */
import { useEffect, useMemo, useState, useTransition } from 'react';
import { hasServer } from '../../base/build-addresses.ts';
import { isAttemptInactive } from '../../base/timer-phase.ts';
import { countSessionsAndSolves } from '../../records/timer-document.ts';
import { type SettingsPanelProps, SettingsSection } from '../../settings/settings-rows.tsx';
import { BackupPanel } from '../../transfer/panels/backup-panel.tsx';
import { CloudBackupPanel, CloudSignInPanel } from '../../transfer/panels/cloud-backup-panel.tsx';
import { ExportPanel } from '../../transfer/panels/export-panel.tsx';
import { ImportPanel } from '../../transfer/panels/import-panel.tsx';
import { Button } from '../../ui/controls/buttons.tsx';
import { useApp, useRoot, useTimerPhase } from '../core/app-context.ts';
import { signedInSession } from '../core/root-selectors.ts';
import { useScreenCopy } from '../core/screen-copy.ts';
import { cloudBackupOf } from './cloud-backup.ts';
import { exportByKind } from './exports.ts';
import { importBackup, importSessions, restoreLocalBackup, undoLastImport, whileInSettings } from './imports.ts';

/**
 * True while a change to the stored data is under way or an attempt is not inactive. The panels
 * that undo, restore or import disable their controls by it.
 */
export function useControlsRest(): boolean {
  const phase = useTimerPhase();
  // The phase is read above and `useRoot` stands first in the `||`, so neither hook is skipped by
  // the short circuit.
  return useRoot((state) => state.mutationBusy) || !isAttemptInactive(phase);
}

/** Asked here and after each long change, not at every start: the answer takes reading a whole document. */
function useImportUndoAvailable(): boolean {
  const { store } = useApp().changes;
  const busy = useRoot((state) => state.mutationBusy);
  const [importUndoAvailable, setAvailable] = useState(false);
  useEffect(() => {
    // `busy` is a dependency, so the end of a change runs the effect again and the question is
    // asked then. Until the answer comes, the former one stands.
    if (busy) return;
    // A failed read is only logged and leaves the former answer, which is false at the start: the
    // undo button then stays hidden.
    store.hasImportRecovery().then(setAvailable, (error) => console.warn('[timer] undo point not read:', error));
  }, [store, busy]);
  return importUndoAvailable;
}

export function StoredDataPanel() {
  const services = useApp();
  const copy = useScreenCopy();
  const count = useRoot(({ timerData }) => (timerData ? countSessionsAndSolves(timerData.database).solveCount : 0));
  const resting = useControlsRest();
  // The pending flag disables the button for its own undo, in addition to what `resting` covers.
  const [isUndoing, startUndo] = useTransition();
  return (
    <SettingsSection aria-label={copy.data}>
      <p>{`${count} ${copy.dataCount}`}</p>
      {useImportUndoAvailable() && (
        <div className="action-row">
          <Button disabled={resting || isUndoing} onClick={() => startUndo(() => undoLastImport(services))}>
            {copy.undoImport}
          </Button>
        </div>
      )}
    </SettingsSection>
  );
}

export function LocalBackupsPanel({ language, settings, onChange }: SettingsPanelProps) {
  const services = useApp();
  const { store } = services.changes;
  return (
    <BackupPanel
      language={language}
      every={settings.autoBackupEvery}
      onEveryChange={(autoBackupEvery) => onChange({ autoBackupEvery })}
      local={{
        create: () => store.createBackup(),
        list: () => store.listBackups(),
        // Creating and listing go straight to the store. Restoring replaces data, so it goes
        // through the services and carries a condition built from `isShown`.
        restore: (key, isShown) => restoreLocalBackup(services, key, whileInSettings(services, isShown)),
      }}
      disabled={useControlsRest()}
    />
  );
}

export function CloudPanel({ language }: SettingsPanelProps) {
  const services = useApp();
  const disabled = useControlsRest();
  const actions = useRoot((state) => state.account.actions);
  const token = useRoot((state) => signedInSession(state)?.token);
  // The backup object is bound to one token, which it sends with its requests and compares with
  // the signed-in session. A new token therefore needs a new object; without a token the sign-in
  // panel is shown.
  const cloud = useMemo(() => token && cloudBackupOf(services, token), [services, token]);
  if (!hasServer) return null;
  if (!cloud) return <CloudSignInPanel language={language} login={() => void actions?.login()} />;
  // Keyed by the token, the panel is mounted afresh for another sign-in and keeps no state from
  // the one before.
  return <CloudBackupPanel key={token} language={language} cloud={cloud} disabled={disabled} />;
}

/**
 * Both kinds of import get the same condition around `isShown` as a local restore does.
 */
export function FileImportPanel({ language }: SettingsPanelProps) {
  const services = useApp();
  return (
    <ImportPanel
      language={language}
      disabled={useControlsRest()}
      importBackup={(file, isShown) => importBackup(services, file, whileInSettings(services, isShown))}
      importSessions={(sessions, isShown) => importSessions(services, sessions, whileInSettings(services, isShown))}
    />
  );
}

/**
 * Exporting changes no stored solves, so this panel does not use `useControlsRest`; it is disabled
 * only while its own export is pending.
 */
export function FileExportPanel({ localize }: SettingsPanelProps) {
  const services = useApp();
  const [isExporting, startExport] = useTransition();
  return (
    <ExportPanel
      localize={localize}
      disabled={isExporting}
      onExport={(kind) => startExport(() => exportByKind(services, kind))}
    />
  );
}
