/**
 * The stored document in the browser's database, with its recovery value and its backups.
 *
 * Every write raises a revision in its own transaction. A keeper thereby knows without reading 25 MB whether the
 * document it remembers is still the stored one, and never writes over what another tab has stored since.
 * It also leaves a receipt there, so that a write whose answer was lost can be asked for again and is not made twice.
 * Writes ask for strict durability: without it, browsers report them as complete while they wait in a buffer.
 */
import type { DBSchema } from 'idb';
import { createRandomId } from '../base/timer-environment.ts';
import type { TimerSettings } from '../records/settings/timer-settings.ts';
import {
  type BackupSource,
  countSessionsAndSolves,
  type MigrationOptions,
  parseTimerBackup,
  serializeTimerData,
  validateTimerData,
} from '../records/timer-document.ts';
import type { TimerData } from '../records/timer-records.ts';
import { applyChange, type DocumentChange } from './document-changes.ts';
import { lastingDatabase } from './lasting-database.ts';
import { type BackupSummary, ForeignWriteError } from './timer-storage.ts';

export interface StoredValue {
  value: unknown;
  /** Whether the value is a checked document of the present shape. */
  isClean: boolean;
}

export interface Reading extends StoredValue {
  revision: number;
}

/** What becomes the value before the import: the stored document, or a given value, or none. */
export type Recovery = 'stored' | 'stored if readable' | { value: unknown };

export interface DocumentKeeper {
  /** Nothing when the stored document is still that of the known revision. */
  read(knownRevision?: number): Promise<Reading | undefined>;
  readRecovery(): Promise<StoredValue>;
  /** When the document was last replaced as a whole. */
  readImportTime(): Promise<number | undefined>;
  /** The document that a backup stands for; no value when it is no backup. Nothing is stored. */
  parseBackup(source: BackupSource, settings: TimerSettings, migration: MigrationOptions): Promise<StoredValue>;
  /** The stored document as a backup file. */
  exportFile(): Promise<Blob>;
  /** Changes the document of that revision; tells the new one, and whether a backup is due. */
  write(change: DocumentChange, revision: number): Promise<{ revision: number; backupDue: boolean }>;
  /** Puts a whole document in the place of that revision, or of whatever is there. */
  replace(change: DocumentChange, recovery: Recovery, revision?: number): Promise<number>;
  /** Backs up the stored database. */
  createBackup(): Promise<void>;
  /** Does so if a backup is still due: another window may have made it. */
  createDueBackup(): Promise<void>;
  listBackups(): Promise<BackupSummary[]>;
  readBackup(key: string): Promise<string | undefined>;
}

interface BackupEntry extends BackupSummary {
  /** Earlier versions kept the text here, and wrote all backups anew for each. It now has a key of its own. */
  json?: string;
}

interface Receipt {
  changeId: string;
  revision: number;
  backupDue: boolean;
}

interface AppState extends DBSchema {
  'app-state': { key: string; value: unknown };
}

/** Far more than other tabs write in the seconds between a lost answer and the second asking. */
const MAX_RECEIPTS = 100;
const MAX_BACKUPS = 10;

const strict: IDBTransactionOptions = { durability: 'strict' };

const isOutOfSpace = (error: unknown): boolean => error instanceof DOMException && error.name === 'QuotaExceededError';

const solveCountOf = (document: TimerData | undefined): number =>
  document ? countSessionsAndSolves(document.database).solveCount : 0;

const backupTextKey = (key: string): string => `timer-backup ${key}`;

/** How many bytes backups may take: half of what is free without them, as the solves to come need the rest. */
async function roomForBackups(entries: readonly BackupEntry[]): Promise<number> {
  const { quota, usage } = (await globalThis.navigator?.storage?.estimate().catch(() => undefined)) ?? {};
  if (quota === undefined || usage === undefined) return Number.POSITIVE_INFINITY;
  return (quota - usage + bytesOf(entries)) / 2;
}

const bytesOf = (entries: readonly BackupEntry[]): number => entries.reduce((bytes, { size }) => bytes + size, 0);

export class DatabaseKeeper implements DocumentKeeper {
  private readonly open = lastingDatabase<AppState>('tavrinel-mobile', 'app-state');
  private remembered: { revision: number; document: TimerData } | undefined;

  async read(knownRevision?: number): Promise<Reading | undefined> {
    const { store } = (await this.open()).transaction('app-state');
    const revision = revisionOf(await store.get('timer-revision'));
    if (revision === knownRevision) return undefined;
    if (this.remembered?.revision === revision) {
      return { revision, value: this.remembered.document, isClean: true };
    }
    const value = await store.get('timer');
    return { revision, ...storedValue(value, this.remember(revision, value)) };
  }

  async readRecovery(): Promise<StoredValue> {
    const value = await (await this.open()).get('app-state', 'timer-before-import');
    return storedValue(value, validateTimerData(value));
  }

  async readImportTime(): Promise<number | undefined> {
    const time = await (await this.open()).get('app-state', 'timer-import-time');
    return typeof time === 'number' ? time : undefined;
  }

  async parseBackup(source: BackupSource, settings: TimerSettings, migration: MigrationOptions): Promise<StoredValue> {
    const value = parseTimerBackup(typeof source === 'string' ? source : await source.text(), settings, migration);
    return { value, isClean: value !== undefined };
  }

  async exportFile(): Promise<Blob> {
    return new Blob([serializeTimerData(await this.storedDocument())]);
  }

  write(change: DocumentChange, revision: number): Promise<{ revision: number; backupDue: boolean }> {
    return this.makingRoom(async () => {
      const transaction = (await this.open()).transaction('app-state', 'readwrite', strict);
      const { store } = transaction;
      const [storedRevision, storedCounter, wasBackupDue, receipts] = await Promise.all([
        store.get('timer-revision'),
        store.get('timer-backup-counter'),
        store.get('timer-backup-due'),
        store.get('timer-receipts'),
      ]);
      const landed = receiptFor(change, receipts);
      if (landed) return landed;
      if (revisionOf(storedRevision) !== revision) throw new ForeignWriteError();
      let before = this.remembered?.revision === revision ? this.remembered.document : undefined;
      if (!before) {
        const value = await store.get('timer');
        before = this.remember(revision, value);
        // The change was made for a sound document: whoever reads again finds the damage.
        if (!before && value !== undefined) throw new ForeignWriteError();
      }
      const document = applyChange(before, change);
      const counter = typeof storedCounter === 'number' ? storedCounter : 0;
      const added = Math.max(0, solveCountOf(document) - solveCountOf(before));
      const every = document.settings.autoBackupEvery;
      const isTurn = every > 0 && Math.floor((counter + added) / every) > Math.floor(counter / every);
      // Not after a deletion: the backup would lack what was deleted, and take the place of one that has it.
      const backupDue = isTurn || (every > 0 && added > 0 && wasBackupDue === true);
      const receipt = { changeId: change.id, revision: revision + 1, backupDue };
      await Promise.all([
        store.put(document, 'timer'),
        store.put(withReceipt(receipts, receipt), 'timer-receipts'),
        added > 0 && store.put(counter + added, 'timer-backup-counter'),
        // A backup waits until the timer rests, and the app may be closed before.
        isTurn && store.put(true, 'timer-backup-due'),
        store.put(revision + 1, 'timer-revision'),
        transaction.done,
      ]);
      this.remembered = { revision: revision + 1, document };
      return receipt;
    });
  }

  replace(change: DocumentChange, recovery: Recovery, revision?: number): Promise<number> {
    const document = applyChange(undefined, change);
    return this.makingRoom(async () => {
      const keepsEarlier = recovery === 'stored if readable' && !(await this.isReadable());
      const transaction = (await this.open()).transaction('app-state', 'readwrite', strict);
      const { store } = transaction;
      const receipts = await store.get('timer-receipts');
      const landed = receiptFor(change, receipts);
      if (landed) return landed.revision;
      const storedRevision = revisionOf(await store.get('timer-revision'));
      if (storedRevision !== (revision ?? storedRevision)) throw new ForeignWriteError();
      if (!keepsEarlier) {
        const remembered = this.remembered?.revision === storedRevision ? this.remembered.document : undefined;
        const value = typeof recovery === 'string' ? (remembered ?? (await store.get('timer'))) : recovery.value;
        if (value === undefined) await store.delete('timer-before-import');
        else await store.put(value, 'timer-before-import');
      }
      const receipt = { changeId: change.id, revision: storedRevision + 1, backupDue: false };
      await Promise.all([
        store.put(document, 'timer'),
        store.put(withReceipt(receipts, receipt), 'timer-receipts'),
        store.put(Date.now(), 'timer-import-time'),
        store.put(storedRevision + 1, 'timer-revision'),
        transaction.done,
      ]);
      this.remembered = { revision: storedRevision + 1, document };
      return storedRevision + 1;
    });
  }

  async createBackup(): Promise<void> {
    try {
      await this.addBackup(JSON.stringify((await this.storedDocument()).database));
    } finally {
      // One that failed is not tried again with every solve.
      await (await this.open()).delete('app-state', 'timer-backup-due');
    }
  }

  async createDueBackup(): Promise<void> {
    if (await (await this.open()).get('app-state', 'timer-backup-due')) await this.createBackup();
  }

  async addBackup(json: string): Promise<void> {
    const size = new TextEncoder().encode(json).length;
    const entry: BackupEntry = { key: createRandomId(), ts: Date.now(), size, json };
    const room = await roomForBackups(await this.backupEntries());
    await this.makingRoom(() =>
      this.changeBackups((entries) => {
        const kept = [entry, ...entries].slice(0, MAX_BACKUPS);
        while (kept.length > 1 && bytesOf(kept) > room) kept.pop();
        return kept;
      }),
    );
  }

  async listBackups(): Promise<BackupSummary[]> {
    return (await this.backupEntries()).map(({ key, ts, size }) => ({ key, ts, size }));
  }

  async readBackup(key: string): Promise<string | undefined> {
    const entry = (await this.backupEntries()).find((entry) => entry.key === key);
    const text = entry?.json ?? (entry && (await (await this.open()).get('app-state', backupTextKey(key))));
    return typeof text === 'string' ? text : undefined;
  }

  private async storedDocument(): Promise<TimerData> {
    await this.read(this.remembered?.revision);
    if (!this.remembered) throw new Error('There is no valid document to back up');
    return this.remembered.document;
  }

  /** Asked in a transaction of its own: a failed reading ends the one it happens in. */
  private async isReadable(): Promise<boolean> {
    const reading = (await this.open()).get('app-state', 'timer');
    return reading.then(
      () => true,
      () => false,
    );
  }

  private async backupEntries(): Promise<BackupEntry[]> {
    return entriesOf(await (await this.open()).get('app-state', 'timer-backups'));
  }

  private async changeBackups(change: (entries: BackupEntry[]) => BackupEntry[]): Promise<void> {
    const transaction = (await this.open()).transaction('app-state', 'readwrite', strict);
    const { store } = transaction;
    const entries = entriesOf(await store.get('timer-backups'));
    const kept = change(entries);
    const dropped = entries.filter((entry) => !kept.includes(entry));
    await Promise.all([
      ...dropped.map(({ key }) => store.delete(backupTextKey(key))),
      ...kept.map(({ key, json }) => json !== undefined && store.put(json, backupTextKey(key))),
      store.put(
        kept.map(({ key, ts, size }) => ({ key, ts, size })),
        'timer-backups',
      ),
      transaction.done,
    ]);
  }

  /** Runs a write; while there is no space for it, the oldest backup goes, but never the last one. */
  private async makingRoom<Result>(write: () => Promise<Result>): Promise<Result> {
    for (;;) {
      try {
        return await write();
      } catch (error) {
        if (!isOutOfSpace(error)) throw error;
        const { length } = await this.backupEntries();
        if (length < 2) throw error;
        await this.keepBackups(length - 1);
      }
    }
  }

  /** Those of earlier versions are written anew, which takes space as well: as many stay as there is space for. */
  private async keepBackups(count: number): Promise<void> {
    try {
      await this.changeBackups((entries) => entries.slice(0, count));
    } catch (error) {
      if (!isOutOfSpace(error) || count === 1) throw error;
      await this.keepBackups(count - 1);
    }
  }

  private remember(revision: number, value: unknown): TimerData | undefined {
    const document = validateTimerData(value);
    this.remembered = document && { revision, document };
    return document;
  }
}

function storedValue(value: unknown, document: TimerData | undefined): StoredValue {
  const isClean = document !== undefined && (value as TimerData).schemaVersion === document.schemaVersion;
  return { value: isClean ? document : value, isClean };
}

const revisionOf = (value: unknown): number => (typeof value === 'number' ? value : 0);

const receiptsOf = (value: unknown): Receipt[] => (Array.isArray(value) ? value : []);

const receiptFor = ({ id }: DocumentChange, stored: unknown): Receipt | undefined =>
  receiptsOf(stored).find(({ changeId }) => changeId === id);

const withReceipt = (stored: unknown, receipt: Receipt): Receipt[] =>
  [...receiptsOf(stored), receipt].slice(-MAX_RECEIPTS);

const entriesOf = (value: unknown): BackupEntry[] => (Array.isArray(value) ? value : []);
