/** What the worker for files does: it reads other timers' files, and writes the exports of a session. */
import type { TimerEventId } from '../catalogue/timer-events.ts';
import type { ImportedSession } from '../records/imported-sessions.ts';
import type { SolvesByEvent } from '../records/timer-records.ts';
import { type PackedSolves, packSolves, unpackSolves } from '../store/packed-solves.ts';
import { buildQuarnelExport, parseQuarnelExport } from './formats/quarnel-file.ts';
import { buildSolvesCsv, buildTimesText } from './formats/solve-tables.ts';
import { hasSqliteHeader } from './formats/sqlite-header.ts';

const writers = {
  quarnel: (byEvent: SolvesByEvent) => buildQuarnelExport(byEvent).json,
  csv: (byEvent: SolvesByEvent) => buildSolvesCsv(byEvent).csv,
  speedstacks: (byEvent: SolvesByEvent) => buildTimesText(Object.values(byEvent).flat()),
};

export type SessionExportKind = keyof typeof writers;
export type PackedSession = Omit<ImportedSession, 'solves'> & { solves: PackedSolves };
export type FileRequest = { file: Blob } | { kind: SessionExportKind; lists: [TimerEventId, PackedSolves][] };

/** A file is known by its content, whatever its name. */
async function readGroups(file: Blob): Promise<ImportedSession[]> {
  const bytes = new Uint8Array(await file.arrayBuffer());
  if (!hasSqliteHeader(bytes)) return parseQuarnelExport(new TextDecoder().decode(bytes));
  const groups = await (await import('./formats/dctimer-database.ts')).parseDctimerExport(bytes);
  if (groups.length === 0) throw new Error('Invalid dcTimer file');
  return groups;
}

export async function answerFileRequest(request: FileRequest): Promise<PackedSession[] | Blob> {
  if ('file' in request) {
    const groups = await readGroups(request.file);
    return Promise.all(groups.map(async (group) => ({ ...group, solves: await packSolves(group.solves) })));
  }
  const byEvent: SolvesByEvent = {};
  for (const [event, packed] of request.lists) byEvent[event] = await unpackSolves(packed);
  return new Blob([writers[request.kind](byEvent)]);
}
