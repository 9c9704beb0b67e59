/** The ways by which solves come in or come back, from the settings and from the recovery screen. */

import { isAttemptInactive } from '../../base/timer-phase.ts';
import type { ResolvedSession } from '../../records/imported-sessions.ts';
import type { SolveRecord, TimerData, TimerDatabase } from '../../records/timer-records.ts';
import { assertCurrent, type IsCurrent } from '../../store/timer-storage.ts';
import { checkedSessions } from '../../transfer/formats/staged-sessions.ts';
import { lostByUndoText } from '../../transfer/transfer-words.ts';
import type { AppServices } from '../app-services.ts';
import { languageOf } from '../core/root-selectors.ts';
import { screenCopyOf } from '../core/screen-copy.ts';
import type { Change } from '../core/store-changes.ts';

/** The one road of everything that replaces all data. Fails as that failed, or with "Timer busy". */
export async function commitRestoredData({ timerDriver, solveChanges }: AppServices, replace: Change): Promise<void> {
  timerDriver.cancelArm();
  await solveChanges.replaceAll(replace);
}

/** Asks before it replaces anything, and tells whether it did. */
export async function importBackup(services: AppServices, file: Blob, isWanted?: IsCurrent): Promise<boolean> {
  const { root, changes } = services;
  await changes.settled;
  const { incoming, current } = await changes.store.previewImport(file);
  assertCurrent(isWanted);
  if (!window.confirm(screenCopyOf(root).importConfirm(incoming.solveCount, current.solveCount))) return false;
  await commitRestoredData(services, () => changes.store.importJson(file, isWanted));
  return true;
}

/** Leaving the settings or beginning an attempt cancels what a panel has under way. */
export const whileInSettings =
  ({ root, timerDriver }: AppServices, isShown: IsCurrent): IsCurrent =>
  () =>
    isShown() && root.getState().view === 'settings' && isAttemptInactive(timerDriver.machine.phase);

export async function importSessions(
  { changes }: AppServices,
  sessions: readonly ResolvedSession[],
  isWanted: IsCurrent,
): Promise<void> {
  const checked = await checkedSessions(sessions);
  await changes.runMutation(() => changes.store.importSessions(checked, isWanted));
}

export async function restoreLocalBackup(services: AppServices, key: string, isWanted?: IsCurrent): Promise<void> {
  assertCurrent(isWanted, 'Timer busy');
  await commitRestoredData(services, () => services.changes.store.restoreBackup(key, isWanted));
}

/** Those solved since, and all in sessions made since: another timer's solves keep their old dates. */
const addedSince = (moment: number, { sessions, dataBySession }: TimerDatabase): SolveRecord[] =>
  sessions.flatMap(({ id, createdTs }) =>
    Object.values(dataBySession[id] ?? {}).flatMap((solves) =>
      createdTs > moment ? solves : solves.filter(({ ts }) => ts > moment),
    ),
  );

export async function undoLastImport(services: AppServices): Promise<void> {
  const { root, timerDriver, changes } = services;
  const undo = async () => {
    await changes.settled;
    const importedAt = (await changes.store.importTime()) ?? Number.POSITIVE_INFINITY;
    const lost = new Set(addedSince(importedAt, (await changes.store.load()).database).map(({ id }) => id));
    const question = screenCopyOf(root).undoImportConfirm;
    const warning = lost.size > 0 ? `\n${lostByUndoText(lost.size)[languageOf(root.getState())]}` : '';
    if (!window.confirm(question + warning)) return;
    if (timerDriver.machine.phase === 'running') return changes.showToast(changes.copy.finishAttemptFirst);
    if (root.getState().mutationBusy) return;
    const isAgreed = ({ database }: TimerData) => addedSince(importedAt, database).every(({ id }) => lost.has(id));
    await commitRestoredData(services, () => changes.store.restoreImportRecovery(isAgreed));
    changes.showToast(screenCopyOf(root).undoImportSuccess);
  };
  await changes.reporting(undo());
}
