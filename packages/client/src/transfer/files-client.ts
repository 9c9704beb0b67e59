/** Other timers' files and a session's exports, as the page asks for them. The work is done in a worker. */
import { createWorkerRpc } from '../base/workers/worker-rpc.ts';
import type { TimerEventId } from '../catalogue/timer-events.ts';
import type { ImportedSession } from '../records/imported-sessions.ts';
import type { SolvesByEvent } from '../records/timer-records.ts';
import { buffersOf, type PackedSolves, packSolves, unpackSolves } from '../store/packed-solves.ts';
import type { CloudUpload, FileRequest, PackedSession, SessionExportKind } from './file-work.ts';

/** The largest file of another timer that is opened. */
const MAX_FOREIGN_BYTES = 10_485_760;
/** A database can be made to compute for ever. */
const READING_TIMEOUT_MS = 60_000;

const worker = createWorkerRpc<FileRequest, unknown>({
  label: 'File worker',
  createWorker: () => new Worker(new URL('./files.worker.ts', import.meta.url), { type: 'module', name: 'files' }),
  makeRequest: (id, request) => ({ id, ...request }),
  transferOf: (request) => ('lists' in request ? buffersOf(request.lists.map(([, packed]) => packed)) : []),
});

/** The groups in another timer's file; none when it is no such file, and so may be a backup of our own. */
export async function readForeignFile(file: Blob): Promise<ImportedSession[]> {
  if (file.size > MAX_FOREIGN_BYTES) return [];
  const groups: ImportedSession[] = [];
  for (const group of (await worker.request({ file }, undefined, READING_TIMEOUT_MS)) as PackedSession[]) {
    groups.push({ ...group, solves: await unpackSolves(group.solves) });
  }
  return groups;
}

export const writeCloudUpload = async (ownBackup: Blob) => (await worker.request({ ownBackup })) as CloudUpload;

/** Null when the account has no backup. */
export const readCloudAnswer = async (cloudAnswer: Blob) => (await worker.request({ cloudAnswer })) as Blob | null;

export async function writeSessionExport(kind: SessionExportKind, byEvent: SolvesByEvent): Promise<Blob> {
  const lists: [TimerEventId, PackedSolves][] = [];
  for (const [event, solves] of Object.entries(byEvent)) lists.push([event as TimerEventId, await packSolves(solves)]);
  return (await worker.request({ kind, lists })) as Blob;
}
