/** The ways out of stored data that can't be used. Each asks before it replaces anything. */

import { exceedsImportLimit } from '../../records/timer-document.ts';
import { backupWords } from '../../store/backup-words.ts';
import { CorruptTimerStoreError } from '../../store/timer-store.ts';
import type { AppServices } from '../app-services.ts';
import { languageOf } from '../core/root-selectors.ts';
import { screenCopyOf } from '../core/screen-copy.ts';
import { loadStoredData } from '../start-app.ts';
import { importBackup, restoreLocalBackup } from '../transfer/imports.ts';

/** Data that fails its checks or that the browser has lost, as against a database that failed just now. */
export const isDamage = (error: Error): boolean =>
  error instanceof CorruptTimerStoreError || error.name === 'NotReadableError';

export async function loadAgain(services: AppServices): Promise<void> {
  const { root, changes } = services;
  await loadStoredData(services);
  // Missing timerData is the sign that loading failed again. Without the toast the screen would
  // look as if the button had done nothing.
  if (!root.getState().timerData) changes.showToast(changes.copy.actionFailed);
}

export async function importFromRecoveryScreen(services: AppServices, file: File): Promise<void> {
  const { root, changes } = services;
  // Checked before importBackup gets the file, so one that is too large ends here with the stored
  // data untouched.
  if (exceedsImportLimit(file)) return changes.showToast(screenCopyOf(root).importTooLarge);
  // The reload belongs to this chain, so a rejection from it reaches reporting just as one from
  // the import does.
  const importing = importBackup(services, file).then(async (isImported) => {
    if (!isImported) return;
    await loadStoredData(services);
    changes.showToast(screenCopyOf(root).importSuccess);
  });
  await changes.reporting(importing);
}

export async function restoreFromRecoveryScreen(services: AppServices, key: string): Promise<void> {
  const { root, changes } = services;
  // Asked anew each time, as the restored settings may bring another language: the question uses
  // the old one, the closing toast the new one.
  const language = () => languageOf(root.getState());
  if (!window.confirm(backupWords.restoreConfirm[language()])) return;
  // The reload and its toast follow only a truthy result.
  if (!(await changes.reporting(restoreLocalBackup(services, key)))) return;
  await loadStoredData(services);
  changes.showToast(backupWords.restored[language()]);
}
