/** What the worker for files does: other timers' files, a session's exports, and the cloud backup's wrapping. */
import { asRecord, isText } from '../base/value-checks.ts';
import type { TimerEventId } from '../catalogue/timer-events.ts';
import type { ImportedSession } from '../records/imported-sessions.ts';
import { countSessionsAndSolves } from '../records/timer-document.ts';
import type { SolvesByEvent, TimerData } from '../records/timer-records.ts';
import { type PackedSolves, packSolves, unpackSolves } from '../store/packed-solves.ts';
import { buildQuarnelExport, parseQuarnelExport } from './formats/quarnel-file.ts';
import { buildSolvesCsv, buildTimesText } from './formats/solve-tables.ts';
import { hasSqliteHeader } from './formats/sqlite-header.ts';

/**
 * The keys here are the export kinds. A new one also needs an entry in `fileTypes` of
 * export-files.ts, or that file stops compiling. The last writer flattens all events into one
 * list; the other two receive them still apart.
 */
const writers = {
  quarnel: (byEvent: SolvesByEvent) => buildQuarnelExport(byEvent).json,
  csv: (byEvent: SolvesByEvent) => buildSolvesCsv(byEvent).csv,
  speedstacks: (byEvent: SolvesByEvent) => buildTimesText(Object.values(byEvent).flat()),
};

export type SessionExportKind = keyof typeof writers;
export type PackedSession = Omit<ImportedSession, 'solves'> & { solves: PackedSolves };
export type CloudUpload = { solveCount: number; body: Blob };
/**
 * The variants are told apart by which property is present, and files-client.ts spreads them
 * beside the message's `id`, so no variant may have a field of that name.
 */
export type FileRequest =
  | { file: Blob }
  | { ownBackup: Blob }
  | { cloudAnswer: Blob }
  | { kind: SessionExportKind; lists: [TimerEventId, PackedSolves][] };

/** A file is known by its content, whatever its name. */
async function readGroups(file: Blob): Promise<ImportedSession[]> {
  const bytes = new Uint8Array(await file.arrayBuffer());
  // Text that is no export gives an empty list here, not an error.
  if (!hasSqliteHeader(bytes)) return parseQuarnelExport(new TextDecoder().decode(bytes));
  // Imported on demand, so the SQLite engine is fetched only for a file with the SQLite header.
  const groups = await (await import('./formats/dctimer-database.ts')).parseDctimerExport(bytes);
  // The reader returns an empty list both for a foreign database and for a broken one. Either
  // becomes an error here, since a SQLite file can't be a JSON backup of our own.
  if (groups.length === 0) throw new Error('Invalid dcTimer file');
  return groups;
}

async function cloudUploadOf(ownBackup: Blob): Promise<CloudUpload> {
  const { database }: TimerData = JSON.parse(await ownBackup.text());
  const { solveCount } = countSessionsAndSolves(database);
  // The database is stringified twice, so `blob` is a text field within the body. `backupIn` can
  // then hand that text on without parsing it.
  return { solveCount, body: new Blob([JSON.stringify({ blob: JSON.stringify(database), solveCount })]) };
}

async function backupIn(cloudAnswer: Blob): Promise<Blob | null> {
  const { exists, blob } = asRecord(JSON.parse(await cloudAnswer.text()));
  // Null means that there is no backup. An answer without `exists` goes on to the next check and
  // throws if it has no text either.
  if (exists === false) return null;
  if (!isText(blob)) throw new Error('Invalid backup');
  return new Blob([blob]);
}

export async function answerFileRequest(request: FileRequest): Promise<PackedSession[] | Blob | CloudUpload | null> {
  if ('ownBackup' in request) return cloudUploadOf(request.ownBackup);
  if ('cloudAnswer' in request) return backupIn(request.cloudAnswer);
  if ('file' in request) {
    const groups = await readGroups(request.file);
    return Promise.all(groups.map(async (group) => ({ ...group, solves: await packSolves(group.solves) })));
  }
  const byEvent: SolvesByEvent = {};
  for (const [event, packed] of request.lists) byEvent[event] = await unpackSolves(packed);
  return new Blob([writers[request.kind](byEvent)]);
}
