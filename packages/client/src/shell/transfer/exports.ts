/** The files that the settings offer, each made from all solves there are when it is asked for. */
import { activeEventSolves, exceedsImportLimit } from '../../records/timer-document.ts';
import { type ExportKind, exportFileOf, saveExportFile } from '../../transfer/export-files.ts';
import type { SessionExportKind } from '../../transfer/file-work.ts';
import { writeSessionExport } from '../../transfer/files-client.ts';
import { transferWords } from '../../transfer/transfer-words.ts';
import type { AppServices } from '../app-services.ts';
import { languageOf } from '../core/root-selectors.ts';
import { screenCopyOf } from '../core/screen-copy.ts';
import { backupWithPending, documentWithPending } from './all-solves.ts';

async function exportOwnBackup({ root, host, changes }: AppServices): Promise<void> {
  const file = await backupWithPending({ root, changes });
  // A falsy answer from the save ends the export without a toast, so nothing claims success for a
  // file that was not stored.
  if (!(await saveExportFile(host, file))) return;
  const tooLarge = transferWords.exportTooLarge[languageOf(root.getState())];
  // By now the backup has been saved: passing the import limit only swaps the success toast for
  // the warning and does not hold the file back.
  changes.showToast(exceedsImportLimit(file) ? tooLarge : screenCopyOf(root).exportSuccess);
}

async function exportSession({ root, host, changes }: AppServices, kind: SessionExportKind): Promise<void> {
  // Settings and solves come from one document, so the event, the language and the session id
  // agree with the data that is written.
  const data = await documentWithPending({ root, changes });
  const { event, language } = data.settings;
  const { dataBySession, activeSessionId } = data.database;
  // For 'speedstacks' the record has a single key, the current event; another kind gets all events
  // of the active session, or an empty record where the session has no entry.
  const byEvent =
    kind === 'speedstacks' ? { [event]: activeEventSolves(data, event) } : (dataBySession[activeSessionId] ?? {});
  // `every` is also true for an empty record, so a session without an entry stops here just like
  // one whose lists are all empty, before a file is built.
  if (Object.values(byEvent).every((solves) => solves.length === 0)) {
    return changes.showToast(transferWords.nothingToExport[language]);
  }
  const file = await writeSessionExport(kind, byEvent);
  if (await saveExportFile(host, file, exportFileOf(kind))) changes.showToast(screenCopyOf(root).exportSuccess);
}

export async function exportByKind(services: AppServices, kind: ExportKind): Promise<void> {
  await services.changes.settled; // the solve of a moment ago belongs into the file
  await services.changes.reporting(kind === 'tavrinel' ? exportOwnBackup(services) : exportSession(services, kind));
}
