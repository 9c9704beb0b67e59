/**
 * The stored solves on their way to the cloud and back, in the name of one session.
 *
 * Either way replaces everything at its end, so it first asks when that would cost solves: on a new phone the two
 * buttons are a slip of the thumb apart.
 */
import type { LocalizedText } from '../../base/localized-text.ts';
import { pauseIfDue } from '../../base/pauses.ts';
import type { TimerData } from '../../records/timer-records.ts';
import { mobileApiUrl } from '../../server/addresses.ts';
import { platformFetcher } from '../../server/request.ts';
import { assertCurrent } from '../../store/timer-storage.ts';
import { createCloudBackupClient } from '../../transfer/cloud-backup-client.ts';
import { lostByRestoreQuestion, smallerUploadQuestion } from '../../transfer/cloud-words.ts';
import { writeCloudUpload } from '../../transfer/files-client.ts';
import type { CloudBackup } from '../../transfer/panels/cloud-backup-panel.tsx';
import type { AppServices } from '../app-services.ts';
import { languageOf, signedInSession } from '../core/root-selectors.ts';
import { backupWithPending } from './all-solves.ts';
import { commitRestoredData, whileInSettings } from './imports.ts';

/** With pauses: there may be years of them. */
async function forEachId({ database }: TimerData, visit: (id: string) => void): Promise<void> {
  for (const solves of Object.values(database.dataBySession).flatMap((byEvent) => Object.values(byEvent))) {
    for (let index = 0; index < solves.length; index++) {
      if (index % 1000 === 0) await pauseIfDue();
      visit(solves[index]!.id);
    }
  }
}

async function countLacking(backup: TimerData, stored: TimerData): Promise<number> {
  const kept = new Set<string>();
  let count = 0;
  await forEachId(backup, (id) => kept.add(id));
  await forEachId(stored, (id) => {
    if (!kept.has(id)) count++;
  });
  return count;
}

export function cloudBackupOf(services: AppServices, token: string): CloudBackup {
  const { root, changes } = services;
  const client = createCloudBackupClient({
    fetcher: platformFetcher,
    apiUrl: mobileApiUrl,
    headers: () => ({ 'Content-Type': 'application/json', Authorization: `Bearer ${token}` }),
  });
  const isSameAccount = () => signedInSession(root.getState())?.token === token;
  const agrees = (question: LocalizedText) => window.confirm(question[languageOf(root.getState())]);

  return {
    meta: client.meta,

    async upload(isShown) {
      const inCloud = (await client.meta()).solveCount;
      await changes.settled; // the solve of a moment ago belongs into the backup
      const upload = await writeCloudUpload(await backupWithPending(services));
      const { solveCount } = upload;
      assertCurrent(isSameAccount, 'Account changed');
      if (solveCount < inCloud && !(isShown() && agrees(smallerUploadQuestion(inCloud, solveCount)))) return 'declined';
      await client.upload(upload);
      return 'uploaded';
    },

    async restore(isShown) {
      const isWanted = whileInSettings(services, () => isShown() && isSameAccount());
      const blob = await client.download();
      if (!blob) return 'none';
      await changes.settled;
      const lacking = await countLacking(await changes.store.readJson(blob), await changes.store.load());
      assertCurrent(isSameAccount, 'Account changed');
      assertCurrent(isWanted, 'Timer busy');
      if (lacking > 0 && !agrees(lostByRestoreQuestion(lacking))) return 'declined';
      await commitRestoredData(services, () => changes.store.restoreJson(blob, isWanted));
      return 'restored';
    },
  };
}
