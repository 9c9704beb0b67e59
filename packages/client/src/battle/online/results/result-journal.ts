/**
 * Brings every result of a room into the player's own history and to the server, whichever is out of reach and
 * whenever the app is closed. A result is written to the outbox first, and leaves it once both have it.
 *
 * An entry that can't be read or written is reported, and never keeps the others waiting.
 */
import { shallow } from 'zustand/vanilla/shallow';
import { createRandomId } from '../../../base/timer-environment.ts';
import type { AttemptKey, AttemptRecord } from '../../../recon/recording/attempt-recorder.ts';
import type { RoomResult } from '../room/room-state.ts';
import {
  type BattleJournalEntry as Entry,
  netResultSolveId,
  parseJournalEntry,
  roomResultOf,
  withPenaltyOf,
} from './journal-entry.ts';
import type { OutboxStorage } from './outbox-storage.ts';
import type { UploadOutcome } from './upload-result.ts';

export interface JournalSnapshot {
  readonly pending: number;
  readonly busy: boolean;
  /** A result would be lost with the app. */
  readonly volatile: boolean;
  /** The last flush could not read all of the outbox. */
  readonly blocked: boolean;
  /** Saved here, and refused by the room. */
  readonly rejected: number;
}

const idOf = (entry: Entry): string => entry.record.context.id;
const isRefused = (entry: Entry): boolean => entry.localSaved && entry.upload === 'rejected';
/** The snapshot tells the person, and the next flush tries again. */
const putOff = (error: unknown): void => console.warn('[battle] result put off:', error);

export class BattleResultJournal {
  private readonly records = new Map<string, Entry>();
  /** The entries that the outbox has not confirmed. */
  private readonly dirty = new WeakSet<Entry>();
  private readonly listeners = new Set<() => void>();
  /** Each stays known after it has left the outbox, since the room on the screen may not show it yet. */
  private readonly results = new Map<string, RoomResult>();
  private snapshot: JournalSnapshot = { pending: 0, busy: false, volatile: false, blocked: false, rejected: 0 };
  private uploader: ((record: AttemptRecord) => Promise<UploadOutcome>) | undefined;
  private writing: Promise<void> = Promise.resolve();
  private running: Promise<void> | undefined;

  constructor(
    private readonly save: (record: AttemptRecord) => Promise<unknown>,
    private readonly storage: OutboxStorage,
  ) {}

  setUploader(uploader: (record: AttemptRecord) => Promise<UploadOutcome>): void {
    this.uploader = uploader;
  }

  readonly getSnapshot = (): JournalSnapshot => this.snapshot;

  /** Also tells of a changed `result`. */
  readonly subscribe = (listener: () => void): (() => void) => {
    this.listeners.add(listener);
    return () => void this.listeners.delete(listener);
  };

  result(key: AttemptKey): RoomResult | undefined {
    return this.results.get(netResultSolveId(key));
  }

  /** Takes a finished attempt, or a new penalty for one. Ends when both places have been tried. */
  async enqueue(given: AttemptRecord, upload = false): Promise<void> {
    const entry = parseJournalEntry({
      version: 1,
      revision: createRandomId(),
      record: withPenaltyOf(given, this.records.get(given.context.id)?.record),
      localSaved: false,
      upload: upload ? 'pending' : 'none',
    });
    if (!entry) throw new Error('Invalid online result');
    this.dirty.add(entry);
    this.hold(entry);
    this.publish();
    await this.write(entry);
    // A flush that is about to end would not see the entry any more.
    await this.running;
    await this.retry();
  }

  /** Never fails. */
  readonly retry = (): Promise<void> => {
    if (this.running) return this.running;
    this.running = this.storage
      .exclusive(() => this.flush())
      .catch((error) => void putOff(error))
      .then((isWhole) => {
        this.running = undefined;
        this.publish({ busy: false, blocked: !isWhole });
      });
    this.publish({ busy: true });
    return this.running;
  };

  /** Gives up on what the room refused. The solves stay in the history. */
  readonly acknowledgeRejected = async (): Promise<void> => {
    await this.retry();
    try {
      await this.storage.exclusive(async () => {
        for (const entry of [...this.records.values()].filter(isRefused)) await this.remove(entry);
      });
      this.publish();
    } catch (error) {
      putOff(error);
      this.publish({ blocked: true });
    }
  };

  private isCurrent(entry: Entry): boolean {
    return this.records.get(idOf(entry)) === entry;
  }

  private hold(entry: Entry): void {
    this.records.set(idOf(entry), entry);
    this.results.set(idOf(entry), roomResultOf(entry.record.solve));
  }

  private publish(change?: Partial<JournalSnapshot>): void {
    const entries = [...this.records.values()];
    const next = {
      ...this.snapshot,
      pending: entries.length,
      rejected: entries.filter(isRefused).length,
      volatile: entries.some((entry) => this.dirty.has(entry)),
      ...change,
    };
    if (!shallow(next, this.snapshot)) this.snapshot = next;
    for (const listener of this.listeners) listener();
  }

  private write(entry: Entry): Promise<void> {
    const put = async () => {
      if (!this.dirty.has(entry) || !this.isCurrent(entry)) return;
      entry.record = (await this.storage.put(entry)).record;
      this.dirty.delete(entry);
      if (this.isCurrent(entry)) this.hold(entry);
      this.publish();
    };
    this.writing = this.writing.then(put).catch(putOff);
    return this.writing;
  }

  private async remove(entry: Entry): Promise<void> {
    await this.storage.remove(idOf(entry), entry.revision);
    if (this.isCurrent(entry)) this.records.delete(idOf(entry));
  }

  /** Answers whether all of the outbox could be read. */
  private async flush(): Promise<boolean> {
    for (const entry of this.records.values()) await this.write(entry);
    const isWhole = await this.mirrorOutbox().catch(putOff);
    const entries = [...this.records.values()];
    // All are saved first: a slow server must not keep a solve out of the history.
    for (const entry of entries) await this.saveLocally(entry).catch(putOff);
    for (const entry of entries) await this.deliver(entry).catch(putOff);
    return isWhole === true;
  }

  /** Takes over what earlier runs and other instances left, but for what is handed in here meanwhile. */
  private async mirrorOutbox(): Promise<boolean> {
    const confirmed = [...this.records.values()].filter((entry) => !this.dirty.has(entry));
    const stored = (await this.storage.load()).map(parseJournalEntry);
    for (const entry of confirmed) if (this.isCurrent(entry)) this.records.delete(idOf(entry));
    for (const entry of stored) if (entry && !this.records.has(idOf(entry))) this.hold(entry);
    this.publish();
    return !stored.includes(undefined);
  }

  private async saveLocally(entry: Entry): Promise<void> {
    if (entry.localSaved || !this.isCurrent(entry)) return;
    await this.save(entry.record);
    entry.localSaved = true;
    await this.storage.update(entry);
  }

  private async deliver(entry: Entry): Promise<void> {
    if (entry.upload === 'pending' && this.uploader && this.isCurrent(entry)) {
      const outcome = await this.uploader(entry.record);
      if (outcome === 'waiting') return;
      entry.upload = outcome;
      await this.storage.update(entry);
    }
    // An unconfirmed entry stays: the outbox may still hold the one that it replaces, with the old penalty.
    const isDone = entry.localSaved && (entry.upload === 'none' || entry.upload === 'uploaded');
    if (isDone && !this.dirty.has(entry)) await this.remove(entry);
  }
}
