/**
 * The store's driver over the browser's database.
 *
 * It remembers the document it last read or wrote. As long as the keeper finds the same revision stored, a reading
 * costs nothing, and a write hands over only what changed.
 */
import { describeChange } from './document-changes.ts';
import type { DocumentKeeper, Recovery } from './document-keeper.ts';
import { startDocumentKeeper } from './document-keeper-client.ts';
import { askToKeepStorage } from './keep-storage.ts';
import type { TimerData } from './timer-records.ts';
import {
  assertCurrent,
  type BackupSummary,
  ForeignWriteError,
  type IsCurrent,
  type TimerStorage,
} from './timer-storage.ts';

interface Known {
  revision: number;
  value: unknown;
  /** The value, when it is a checked document of the present shape. */
  document: TimerData | undefined;
}

export interface TimerDatabaseOptions {
  keeper?: DocumentKeeper;
  /** Resolves when the timer rests: a backup of many solves takes a second in which documents wait to be written. */
  whenResting?: () => Promise<unknown>;
}

const shortly = () => new Promise((resolve) => setTimeout(resolve, 2000));

export class DatabaseTimerDriver implements TimerStorage {
  private readonly keeper: DocumentKeeper;
  private readonly whenResting: () => Promise<unknown>;
  private known: Known | undefined;
  private backupWaits = false;

  constructor({ keeper = startDocumentKeeper(), whenResting = shortly }: TimerDatabaseOptions = {}) {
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
    assertCurrent(isCurrent);
    const { revision, backupDue } = await this.handOver(() => this.keeper.write(change, known.revision));
    this.known = { revision, value: document, document };
    if (backupDue) void this.backUpWhenResting();
  }

  async readRecovery(): Promise<unknown> {
    return (await this.keeper.readRecovery()).value;
  }

  async writeWithRecovery(document: TimerData, recovery: unknown, isCurrent?: IsCurrent): Promise<void> {
    const known = this.known ?? (await this.readKnown());
    const change = describeChange(undefined, document);
    // The value that was just read is kept as it is stored, which spares sending it back.
    const kept: Recovery = recovery !== undefined && recovery === known.value ? 'stored' : { value: recovery };
    assertCurrent(isCurrent);
    const revision = await this.handOver(() => this.keeper.replace(change, known.revision, kept));
    this.known = { revision, value: document, document };
  }

  createBackup(document: TimerData): Promise<void> {
    const isStored = document.database === this.known?.document?.database;
    return this.keeper.createBackup(isStored ? undefined : JSON.stringify(document.database));
  }

  listBackups(): Promise<BackupSummary[]> {
    return this.keeper.listBackups();
  }

  readBackup(key: string): Promise<string | undefined> {
    return this.keeper.readBackup(key);
  }

  private async readKnown(): Promise<Known> {
    const reading = await this.keeper.read(this.known?.revision);
    if (reading) {
      const { revision, value, isClean } = reading;
      this.known = { revision, value, document: isClean ? (value as TimerData) : undefined };
    }
    return this.known!;
  }

  private async handOver<Result>(write: () => Promise<Result>): Promise<Result> {
    try {
      return await write();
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
      await this.keeper.createBackup();
    } catch {
      // The solves themselves are stored; the next backup covers these too.
    } finally {
      this.backupWaits = false;
    }
  }
}
