/**
 * The store's driver over the browser's database.
 *
 * It remembers the document it last read or wrote. As long as the keeper finds the same revision stored, a reading
 * costs nothing, and a write hands over only what changed.
 */

import type { TimerData } from '../records/timer-records.ts';
import { describeChange } from './document-changes.ts';
import type { DocumentKeeper, Recovery } from './document-keeper.ts';
import { startDocumentKeeper } from './document-keeper-client.ts';
import { askToKeepStorage } from './keep-storage.ts';
import {
  assertCurrent,
  type BackupSummary,
  ForeignWriteError,
  type IsCurrent,
  type TimerStorage,
  UNREADABLE,
} from './timer-storage.ts';
import { WriteTurns } from './write-turns.ts';

interface Known {
  revision: number;
  value: unknown;
  /** The value, when it is a checked document of the present shape. */
  document: TimerData | undefined;
}

export interface TimerDatabaseOptions {
  keeper?: DocumentKeeper;
  whenResting?: () => Promise<unknown>;
}

export class DatabaseTimerDriver implements TimerStorage {
  /** Resolves when the timer rests: a backup of many solves takes a second in which documents wait to be written. */
  whenResting: () => Promise<unknown>;
  private readonly keeper: DocumentKeeper;
  private known: Known | undefined;
  private backupWaits = false;
  private readonly turns = new WriteTurns();

  constructor({ keeper = startDocumentKeeper(), whenResting = async () => {} }: TimerDatabaseOptions = {}) {
    this.keeper = keeper;
    this.whenResting = whenResting;
  }

  async read(): Promise<unknown> {
    return (await this.readKnown()).value;
  }

  async write(document: TimerData, isCurrent?: IsCurrent): Promise<void> {
    const known = this.known ?? (await this.readKnown());
    askToKeepStorage();
    const change = describeChange(known.document, document);
    const { revision, backupDue } = await this.handOver(() => this.keeper.write(change, known.revision), isCurrent);
    this.known = { revision, value: document, document };
    if (backupDue) void this.backUpWhenResting();
  }

  async readRecovery(): Promise<unknown> {
    return (await this.keeper.readRecovery()).value;
  }

  async writeWithRecovery(document: TimerData, recovery: unknown, isCurrent?: IsCurrent): Promise<void> {
    const change = describeChange(undefined, document);
    const revision = await this.handOver(
      () => this.keeper.replace(change, this.recoveryOf(recovery), this.known?.revision),
      isCurrent,
    );
    this.known = { revision, value: document, document };
  }

  withoutOthers<Result>(operation: () => Promise<Result>): Promise<Result> {
    return this.turns.take(operation);
  }

  readImportTime(): Promise<number | undefined> {
    return this.keeper.readImportTime();
  }

  async parseBackup(...inputs: Parameters<TimerStorage['parseBackup']>): Promise<unknown> {
    return (await this.keeper.parseBackup(...inputs)).value;
  }

  exportFile(): Promise<Blob> {
    return this.keeper.exportFile();
  }

  /** Backs up what the store has just read: the keeper has it already. */
  createBackup(): Promise<void> {
    return this.keeper.createBackup();
  }

  listBackups(): Promise<BackupSummary[]> {
    return this.keeper.listBackups();
  }

  readBackup(key: string): Promise<string | undefined> {
    return this.keeper.readBackup(key);
  }

  private async readKnown(): Promise<Known> {
    const revision = this.known?.revision;
    const reading = await this.keeper.read(revision).catch((error) => {
      this.known = undefined;
      throw error;
    });
    if (reading) {
      const { value, isClean } = reading;
      this.known = { revision: reading.revision, value, document: isClean ? (value as TimerData) : undefined };
    }
    return this.known!;
  }

  /** The value that was just read is kept as it is stored, which spares sending it back. */
  private recoveryOf(recovery: unknown): Recovery {
    if (recovery === UNREADABLE) return 'stored if readable';
    return recovery !== undefined && recovery === this.known?.value ? 'stored' : { value: recovery };
  }

  private async handOver<Result>(write: () => Promise<Result>, isCurrent?: IsCurrent): Promise<Result> {
    const checkedWrite = async () => {
      assertCurrent(isCurrent);
      return write();
    };
    try {
      // The first document of all has nobody to wait for, and the first screen waits for it.
      return await (this.known?.revision === 0 ? checkedWrite() : this.turns.write(checkedWrite));
    } catch (error) {
      if (error instanceof ForeignWriteError) this.known = undefined;
      throw error;
    }
  }

  private async backUpWhenResting(): Promise<void> {
    if (this.backupWaits) return;
    this.backupWaits = true;
    try {
      await this.whenResting();
      await this.keeper.createDueBackup();
    } catch {
      // The solves themselves are stored; the next backup covers these too.
    } finally {
      this.backupWaits = false;
    }
  }
}
