/** The ways out of stored data that can't be used. Each asks before it replaces anything. */

import { MAX_IMPORT_BYTES } from '../../records/timer-document.ts';
import type { TimerData } from '../../records/timer-records.ts';
import { backupWords } from '../../store/backup-words.ts';
import { CorruptTimerStoreError } from '../../store/timer-store.ts';
import type { AppServices } from '../app-services.ts';
import { languageOf } from '../core/root-selectors.ts';
import { loadStoredData } from '../start-app.ts';

/** Data that fails its checks or that the browser has lost, as against a database that failed just now. */
export const isDamage = (error: Error): boolean =>
  error instanceof CorruptTimerStoreError || error.name === 'NotReadableError';

/** Starts as at any start, so that solves which waited meanwhile go into the document. */
const startAnew = (services: AppServices): Promise<void> => loadStoredData(services, () => false);

async function replaceData(services: AppServices, replace: () => Promise<TimerData>): Promise<boolean> {
  const isReplaced = await services.changes.reporting(services.solveChanges.replaceAll(replace));
  if (isReplaced) await startAnew(services);
  return isReplaced;
}

export async function loadAgain(services: AppServices): Promise<void> {
  const { root, changes } = services;
  await startAnew(services);
  if (!root.getState().timerData) changes.toast(changes.copy.actionFailed);
}

export async function importFromRecoveryScreen(services: AppServices, file: File): Promise<void> {
  const { changes } = services;
  if (file.size > MAX_IMPORT_BYTES) return changes.toast(changes.copy.importTooLarge);
  try {
    const text = await file.text();
    const { incoming, current } = await changes.store.previewImport(text);
    if (!window.confirm(changes.copy.importConfirm(incoming.solveCount, current.solveCount))) return;
    if (await replaceData(services, () => changes.store.importJson(text))) changes.toast(changes.copy.importSuccess);
  } catch (error) {
    console.warn('[timer] backup not read:', error);
    changes.toast(changes.copy.actionFailed);
  }
}

export async function restoreFromRecoveryScreen(services: AppServices, key: string): Promise<void> {
  const { root, changes } = services;
  const language = () => languageOf(root.getState());
  if (!window.confirm(backupWords.restoreConfirm[language()])) return;
  if (await replaceData(services, () => changes.store.restoreBackup(key))) {
    changes.toast(backupWords.restored[language()]);
  }
}
