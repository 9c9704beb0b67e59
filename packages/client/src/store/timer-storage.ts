/** What the timer store asks of the place where its document is kept. */
import type { TimerSettings } from '../records/settings/timer-settings.ts';
import type { BackupSource, MigrationOptions } from '../records/timer-document.ts';
import type { TimerData } from '../records/timer-records.ts';

/** Whether the caller still wants the write; asked right before anything changes. */
export type IsCurrent = () => boolean;

export interface BackupSummary {
  key: string;
  ts: number;
  /** Bytes of UTF-8. */
  size: number;
}

/** In place of a recovery value that could not be read. Should it stay unreadable, the one of an earlier import stays. */
export const UNREADABLE = Symbol('unreadable');

export interface TimerStorage {
  /** The stored value as it is, checked by nobody; `undefined` when there is none. */
  read(): Promise<unknown>;
  /** Replaces the document that the last `read` gave; refuses with `ForeignWriteError` when it is no longer there. */
  write(document: TimerData, isCurrent?: IsCurrent): Promise<void>;
  /** The value that stood before the last import. */
  readRecovery(): Promise<unknown>;
  writeWithRecovery(document: TimerData, recovery: unknown, isCurrent?: IsCurrent): Promise<void>;
  /** Runs an operation while no other tab writes. */
  withoutOthers?<Result>(operation: () => Promise<Result>): Promise<Result>;
  readImportTime(): Promise<number | undefined>;
  /** What a backup stands for, if it is one. Reading and writing years of solves is no work for the UI thread. */
  parseBackup(source: BackupSource, settings: TimerSettings, migration: MigrationOptions): Promise<unknown>;
  exportFile(): Promise<Blob>;
  createBackup?(document: TimerData): Promise<void>;
  listBackups?(): Promise<BackupSummary[]>;
  readBackup?(key: string): Promise<string | undefined>;
}

/** Another tab has written since the document was read: what was built on that reading must be built anew. */
export class ForeignWriteError extends Error {
  override readonly name = 'ForeignWriteError';

  constructor() {
    super('The stored timer data was changed elsewhere');
  }
}

export function assertCurrent(isCurrent: IsCurrent | undefined, message = 'Import cancelled'): void {
  if (isCurrent && !isCurrent()) throw new Error(message);
}
