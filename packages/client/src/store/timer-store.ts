/**
 * The one owner of the stored document.
 *
 * Operations run one after another, each on what is stored at that moment, and what fails its check is never written:
 * damaged data stays untouched until a person decides. When another tab wrote in between, the operation runs again on
 * that tab's document, so that neither loses anything.
 */

import { deviceEnvironment, type TimerEnvironment } from '../base/timer-environment.ts';
import type { TimerEventId } from '../catalogue/timer-events.ts';
import { holdsImportedSessions, mergeImportedSessions, type ResolvedSession } from '../records/imported-sessions.ts';
import {
  activateSessionForEventIn,
  clearSessionEventIn,
  clearSessionIn,
  createAndSelectSessionIn,
  deleteSessionIn,
  eventAfterSessionSwitch,
  locateSolve,
  moveSolveToSessionIn,
  renameSessionIn,
  type SessionFailure,
  type SessionMutation,
  selectEventIn,
  selectSessionIn,
  setSessionEventIn,
  solvesOfSession,
  withSessionSolves,
} from '../records/session-operations.ts';
import { advanceSeedCounter, type SeedTicket } from '../records/settings/sync-seed.ts';
import type { SettingsPatch, TimerSettings } from '../records/settings/timer-settings.ts';
import {
  insertSolveSorted,
  mergeNetSolve,
  withoutSolves,
  withPatchedSolve,
  withSolve,
} from '../records/solve-lists.ts';
import {
  type BackupSource,
  countSessionsAndSolves,
  createDefaultTimerData,
  defaultSessionName,
  exceedsImportLimit,
  type MigrationOptions,
  validateTimerData,
} from '../records/timer-document.ts';
import type { SolveList, SolveRecord, SolvesByEvent, TimerData, TimerDatabase } from '../records/timer-records.ts';
import {
  assertCurrent,
  type BackupSummary,
  ForeignWriteError,
  type IsCurrent,
  type TimerStorage,
  UNREADABLE,
} from './timer-storage.ts';
import { WindowChoice } from './window-choice.ts';

export class CorruptTimerStoreError extends Error {
  override readonly name = 'CorruptTimerStoreError';

  constructor() {
    super('Stored timer data is invalid');
  }
}

export class TimerSessionRepositoryError extends Error {
  override readonly name = 'TimerSessionRepositoryError';
  readonly failure: SessionFailure;

  constructor(failure: SessionFailure, options?: ErrorOptions) {
    super(`Timer session operation failed: ${failure}`, options);
    this.failure = failure;
  }
}

export type NewSolve = Omit<SolveRecord, 'id' | 'ts'>;

export interface StageReanalysis {
  byEvent: SolvesByEvent;
  scanned: number;
  updated: number;
}

export interface ImportCounts {
  sessionCount: number;
  solveCount: number;
}

/** So many races an operation loses to busy tabs before these have to wait for it. */
const MAX_LOST_RACES = 3;
/** Only where tabs can't wait for each other does it come to this. */
const MAX_ATTEMPTS = 100;

const always = () => true;

const checked = (value: unknown): TimerData => {
  const document = validateTimerData(value);
  if (!document) throw new CorruptTimerStoreError();
  return document;
};

const sessionSolves = (database: TimerDatabase, sessionId: string): SolvesByEvent => {
  const solves = solvesOfSession(database, sessionId);
  if (!solves) throw new TimerSessionRepositoryError('unknown-session');
  return solves;
};

export const withEventSolves = (
  data: TimerData,
  sessionId: string,
  event: TimerEventId,
  change: (solves: SolveList) => SolveList,
): TimerData => {
  const byEvent = sessionSolves(data.database, sessionId);
  const solves = change(byEvent[event] ?? []);
  return { ...data, database: withSessionSolves(data.database, sessionId, { ...byEvent, [event]: solves }) };
};

export class TimerStore {
  private queue: Promise<unknown> = Promise.resolve();
  private readonly choice = new WindowChoice();
  /** A backup is looked at before it is restored, and reading a long one takes a second. */
  private readonly lookedAt = new WeakMap<Blob, { settingsText: string; document: TimerData }>();

  constructor(
    private readonly driver: TimerStorage,
    private readonly environment: TimerEnvironment = deviceEnvironment,
  ) {}

  load(): Promise<TimerData> {
    return this.run(() => this.loadUnlocked());
  }

  save(document: TimerData): Promise<TimerData> {
    return this.run(async () => {
      await this.loadUnlocked(); // refuses while the stored data is damaged
      return this.write(document);
    });
  }

  /** Writes the changed document, unless the change gives the loaded one back. */
  change(change: (data: TimerData) => TimerData | Promise<TimerData>): Promise<TimerData> {
    return this.run(async () => {
      const data = await this.loadUnlocked();
      const next = await change(data);
      return next === data ? data : this.writeSessionData(next);
    });
  }

  /** Adds a solve under a new id and the present time. */
  async addSolve(solve: NewSolve, sessionId?: string): Promise<TimerData> {
    let record: SolveRecord | undefined;
    const add = async (): Promise<TimerData> => {
      record ??= { ...solve, id: this.environment.createId(), ts: this.environment.now() };
      const { id, event } = record;
      const data = await this.loadUnlocked();
      const target = sessionId ?? data.database.activeSessionId;
      if (sessionSolves(data.database, target)[event]?.some((stored) => stored.id === id)) return data;
      return this.write(withEventSolves(data, target, event, (solves) => withSolve(solves, record!)));
    };
    return this.run(async () => {
      try {
        return await add();
      } catch (error) {
        if (!isWriteFault(error)) throw error;
      }
      try {
        return await add();
      } catch (error) {
        if (!isWriteFault(error)) throw error;
        const data = await this.loadUnlocked().catch(() => undefined); // the write's own error says more
        const target = data && solvesOfSession(data.database, sessionId ?? data.database.activeSessionId);
        if (data && target?.[record!.event]?.some((stored) => stored.id === record!.id)) return data;
        throw error;
      }
    });
  }

  /**
   * Without a session, in the one that is active when the change has its turn. As a function the patch is given the
   * stored solve, and asked for again when another tab wrote in between.
   */
  updateSolve(
    event: TimerEventId,
    id: string,
    patch: Partial<SolveRecord> | ((stored: SolveRecord) => Promise<Partial<SolveRecord>>),
    sessionId?: string,
  ): Promise<TimerData> {
    const change = async (solves: SolveList) => {
      const stored = solves.find((solve) => solve.id === id);
      if (!stored) return solves;
      return withPatchedSolve(solves, id, typeof patch === 'function' ? await patch(stored) : patch);
    };
    return this.changeList(event, change, sessionId);
  }

  deleteSolve(event: TimerEventId, id: string): Promise<TimerData> {
    return this.changeList(event, (solves) => withoutSolves(solves, new Set([id])));
  }

  deleteSolves(sessionId: string, event: TimerEventId, ids: readonly string[]): Promise<TimerData> {
    return this.change((data) =>
      withEventSolves(data, sessionId, event, (solves) => withoutSolves(solves, new Set(ids))),
    );
  }

  /** Stores a room's result in the session that knows the solve already, else in the given one. */
  saveNetSolve(sessionId: string, solve: SolveRecord): Promise<TimerData> {
    return this.change((data) => {
      const holder = Object.entries(data.database.dataBySession).find(([, byEvent]) =>
        Object.values(byEvent).some((solves) => solves.some(({ id }) => id === solve.id)),
      );
      return withEventSolves(data, holder?.[0] ?? sessionId, solve.event, (solves) => mergeNetSolve(solves, solve));
    });
  }

  /**
   * Puts a solve (back) into the document with its own id and time; one that any session has stays as it is.
   * `isLetGo` tells that another window has saved it meanwhile: what the document then lacks was deleted there.
   */
  restoreSolve(sessionId: string, solve: SolveRecord, isLetGo = async () => false): Promise<TimerData> {
    return this.run(async () => {
      const data = await this.loadUnlocked();
      if (locateSolve(data.database, solve)) return data;
      if (await isLetGo()) return this.loadUnlocked();
      return this.writeSessionData(
        withEventSolves(data, sessionId, solve.event, (solves) => insertSolveSorted(solves, solve).solves),
      );
    });
  }

  commitSeed(ticket: SeedTicket, isCurrent: IsCurrent): Promise<TimerData> {
    return this.run(async () => {
      const data = await this.loadUnlocked();
      assertCurrent(isCurrent, 'Seed request cancelled');
      const seed = advanceSeedCounter(data.settings, ticket);
      if (!seed) throw new Error('Seed position changed');
      const next: TimerData = { ...data, settings: { ...data.settings, ...seed } };
      await this.put(next, isCurrent);
      return next;
    });
  }

  updateSettings(patch: SettingsPatch): Promise<TimerData> {
    return this.run(async () => {
      const data = await this.loadUnlocked();
      const changes = typeof patch === 'function' ? patch(data.settings) : patch;
      return this.write({ ...data, settings: { ...data.settings, ...changes } });
    });
  }

  activateSession(id: string): Promise<TimerData> {
    return this.changeSessions((database) => selectSessionIn(database, id), id);
  }

  createSession(name: string, event?: TimerEventId): Promise<TimerData> {
    return this.run(async () => {
      const data = await this.loadUnlocked();
      const { createId, now, language } = this.environment;
      let mutation: SessionMutation;
      do {
        const session = { id: createId(), name, createdTs: now(), fallbackName: defaultSessionName(language()), event };
        mutation = createAndSelectSessionIn(data.database, session);
      } while (mutation.failure === 'duplicate-session-id');
      return this.persistSessionMutation(data, mutation, mutation.sessionId);
    });
  }

  renameSession(id: string, name: string): Promise<TimerData> {
    return this.changeSessions((database) => renameSessionIn(database, id, name));
  }

  clearSession(id: string): Promise<TimerData> {
    return this.changeSessions((database) => clearSessionIn(database, id));
  }

  clearSessionEvent(id: string, event: TimerEventId): Promise<TimerData> {
    return this.changeSessions((database) => clearSessionEventIn(database, id, event));
  }

  deleteSession(id: string): Promise<TimerData> {
    return this.changeSessions((database) => deleteSessionIn(database, id));
  }

  setSessionEvent(id: string, event: TimerEventId): Promise<TimerData> {
    return this.changeSessions((database) => setSessionEventIn(database, id, event));
  }

  activateSessionForEvent(event: TimerEventId): Promise<{ data: TimerData; sessionId?: string }> {
    return this.run(async () => {
      const data = await this.loadUnlocked();
      const mutation = activateSessionForEventIn(data.database, event);
      if (mutation.failure === 'no-matching-session') return { data };
      const written = await this.persistSessionMutation(data, mutation);
      return { data: written, ...(mutation.sessionId !== undefined && { sessionId: mutation.sessionId }) };
    });
  }

  selectEvent(event: TimerEventId): Promise<TimerData> {
    return this.run(async () => {
      const data = await this.loadUnlocked();
      const { database, changed, failure } = selectEventIn(data.database, event, data.settings.autoSessionForEvent);
      if (failure) throw new TimerSessionRepositoryError(failure);
      if (!changed && data.settings.event === event) return data;
      return this.writeSessionData({ ...data, database, settings: { ...data.settings, event } });
    });
  }

  moveSolveToSession(solveId: string, targetId: string): Promise<TimerData> {
    return this.changeSessions((database) => moveSolveToSessionIn(database, solveId, targetId));
  }

  /** Safe to repeat: sessions that have arrived are not added again. */
  importSessions(sessions: readonly ResolvedSession[], isCurrent: IsCurrent = always): Promise<TimerData> {
    return this.run(async () => {
      const data = await this.loadUnlocked();
      if (holdsImportedSessions(data.database, sessions)) return data;
      const { createId, now } = this.environment;
      const defaultName = defaultSessionName(data.settings.language);
      const database = mergeImportedSessions(data.database, sessions, { createId, now, defaultName });
      assertCurrent(isCurrent);
      return this.writeSessionData({ ...data, database }, isCurrent);
    });
  }

  /** Computes the stage data of a session's recorded solves anew. */
  reanalyze(
    sessionId: string,
    reanalyzeStages: (byEvent: SolvesByEvent) => Promise<StageReanalysis>,
  ): Promise<{ data: TimerData; scanned: number; updated: number }> {
    return this.run(async () => {
      const data = await this.loadUnlocked();
      const { byEvent, scanned, updated } = await reanalyzeStages(sessionSolves(data.database, sessionId));
      if (updated === 0) return { data, scanned, updated };
      const database = withSessionSolves(data.database, sessionId, byEvent);
      return { data: await this.writeSessionData({ ...data, database }), scanned, updated };
    });
  }

  createBackup(): Promise<void> {
    return this.run(async () => {
      if (!this.driver.createBackup) throw new Error('Backup storage unavailable');
      await this.driver.createBackup(await this.loadUnlocked());
    });
  }

  /** Newest first. Works without the document, so that a damaged one can be replaced. */
  async listBackups(): Promise<BackupSummary[]> {
    if (!this.driver.listBackups) throw new Error('Backup storage unavailable');
    return this.driver.listBackups();
  }

  async restoreBackup(key: string, isCurrent: IsCurrent = always): Promise<TimerData> {
    const text = await this.driver.readBackup?.(key);
    if (text === undefined) throw new Error('Backup unavailable');
    return this.restoreJson(text, isCurrent);
  }

  /** The app's own backup file. */
  exportJson(): Promise<Blob> {
    return this.run(async () => {
      await this.loadUnlocked(); // refuses while the stored data is damaged
      return this.driver.exportFile();
    });
  }

  /** Refuses a file that is too large to be read. */
  assertBackupSize(source: BackupSource): void {
    if (exceedsImportLimit(source)) throw new CorruptTimerStoreError();
  }

  /** What an import of this backup would replace, and by how much. */
  previewImport(source: BackupSource): Promise<{ current: ImportCounts; incoming: ImportCounts }> {
    return this.run(async () => {
      this.assertBackupSize(source);
      const { current } = await this.importContext();
      const incoming = await this.parseBackup(source, current.settings);
      return {
        current: countSessionsAndSolves(current.database),
        incoming: countSessionsAndSolves(incoming.database),
      };
    });
  }

  /** Replaces everything by the content of a file that a person chose. */
  importJson(source: BackupSource, isCurrent: IsCurrent = always): Promise<TimerData> {
    return this.run(async () => {
      this.assertBackupSize(source);
      return this.replaceBy(source, isCurrent);
    });
  }

  /** The same for a backup the app made itself, local or in the cloud: it may have any size. */
  restoreJson(source: BackupSource, isCurrent: IsCurrent = always): Promise<TimerData> {
    return this.run(() => this.replaceBy(source, isCurrent));
  }

  /** What restoring it would store. */
  readJson(source: BackupSource): Promise<TimerData> {
    return this.run(async () => this.parseBackup(source, (await this.loadUnlocked()).settings));
  }

  hasImportRecovery(): Promise<boolean> {
    return this.run(async () => validateTimerData(await this.driver.readRecovery()) !== undefined);
  }

  /** When the import that can be taken back was made. */
  importTime(): Promise<number | undefined> {
    return this.run(() => this.driver.readImportTime());
  }

  /** Takes the last import back. What that loses is judged as it is then: another tab may have added solves. */
  restoreImportRecovery(isAgreed: (replaced: TimerData) => boolean = always): Promise<TimerData> {
    return this.run(async () => {
      const document = checked(await this.driver.readRecovery());
      const replaced = validateTimerData(await this.driver.read());
      if (replaced && !isAgreed(replaced)) throw new Error('Solves were added meanwhile');
      await this.driver.writeWithRecovery(document, undefined);
      this.choice.follow(document);
      return document;
    });
  }

  /** Appends an operation to the chain; its failure is the caller's alone. */
  private run<Result>(operation: () => Promise<Result>): Promise<Result> {
    const outcome = this.queue.then(async () => {
      for (let attempt = 1; ; attempt++) {
        try {
          if (attempt <= MAX_LOST_RACES || !this.driver.withoutOthers) return await operation();
          return await this.driver.withoutOthers(operation);
        } catch (error) {
          if (!(error instanceof ForeignWriteError) || attempt === MAX_ATTEMPTS) throw error;
        }
      }
    });
    this.queue = outcome.catch(() => undefined); // the caller received it
    return outcome;
  }

  private async loadUnlocked(): Promise<TimerData> {
    const stored = await this.driver.read();
    if (stored === undefined) {
      const { now, createId, language } = this.environment;
      return this.write(createDefaultTimerData(now(), createId(), language()));
    }
    const document = checked(stored);
    if ((stored as { schemaVersion: unknown }).schemaVersion !== document.schemaVersion) {
      await this.driver.write(document);
    }
    return this.choice.layOver(document);
  }

  private async put(document: TimerData, isCurrent?: IsCurrent): Promise<void> {
    await this.driver.write(this.choice.takeOff(document), isCurrent);
    this.choice.follow(document);
  }

  private async write(document: TimerData, isCurrent?: IsCurrent): Promise<TimerData> {
    const clean = checked(document);
    await this.put(clean, isCurrent);
    return clean;
  }

  private async writeSessionData(document: TimerData, isCurrent?: IsCurrent): Promise<TimerData> {
    const clean = checked(document);
    try {
      await this.put(clean, isCurrent);
    } catch (error) {
      if (error instanceof ForeignWriteError) throw error;
      throw new TimerSessionRepositoryError('write-failure', { cause: error });
    }
    return clean;
  }

  private async persistSessionMutation(
    data: TimerData,
    { database, changed, failure }: SessionMutation,
    sessionId?: string,
  ): Promise<TimerData> {
    if (failure) throw new TimerSessionRepositoryError(failure);
    const { event: current, autoEventForSession } = data.settings;
    const event = eventAfterSessionSwitch(database, sessionId, current, autoEventForSession);
    if (!changed && event === current) return data;
    return this.writeSessionData({ ...data, database, settings: { ...data.settings, event } });
  }

  private changeList(
    event: TimerEventId,
    change: (solves: SolveList) => SolveList | Promise<SolveList>,
    sessionId?: string,
  ): Promise<TimerData> {
    return this.run(async () => {
      const data = await this.loadUnlocked();
      const target = sessionId ?? data.database.activeSessionId;
      const changed = await change(sessionSolves(data.database, target)[event] ?? []);
      return this.write(withEventSolves(data, target, event, () => changed));
    });
  }

  /** `selectedId`: the session whose event may become the current one; a deletion names its successor itself. */
  private changeSessions(
    change: (database: TimerDatabase) => SessionMutation,
    selectedId?: string,
  ): Promise<TimerData> {
    return this.run(async () => {
      const data = await this.loadUnlocked();
      const mutation = change(data.database);
      return this.persistSessionMutation(data, mutation, selectedId ?? mutation.sessionId);
    });
  }

  private async importContext(): Promise<{ current: TimerData; raw: unknown }> {
    // A value that the browser can't read any more must not keep a backup from taking its place.
    const raw = await this.driver.read().catch(() => UNREADABLE);
    const { nowMs, sessionId, language } = this.migrationEnvironment();
    const stored = validateTimerData(raw);
    const current = stored ? this.choice.layOver(stored) : createDefaultTimerData(nowMs, sessionId, language);
    return { current, raw };
  }

  private migrationEnvironment(): MigrationOptions {
    const { now, createId, language } = this.environment;
    return { nowMs: now(), sessionId: createId(), language: language() };
  }

  private async parseBackup(source: BackupSource, settings: TimerSettings): Promise<TimerData> {
    const parse = async () => checked(await this.driver.parseBackup(source, settings, this.migrationEnvironment()));
    if (typeof source === 'string') return parse();
    // A backup without settings of its own takes the present ones.
    const settingsText = JSON.stringify(settings);
    const earlier = this.lookedAt.get(source);
    const document = earlier?.settingsText === settingsText ? earlier.document : await parse();
    this.lookedAt.set(source, { settingsText, document });
    return document;
  }

  private async replaceBy(source: BackupSource, isCurrent: IsCurrent): Promise<TimerData> {
    const { current, raw } = await this.importContext();
    const parsed = await this.parseBackup(source, current.settings);
    if (typeof source !== 'string') this.lookedAt.delete(source);
    assertCurrent(isCurrent);
    await this.driver.writeWithRecovery(parsed, raw, isCurrent);
    this.choice.follow(parsed);
    return parsed;
  }
}

/** A refused operation or a damaged document fails the same way again; a failed write may not. */
const isWriteFault = (error: unknown): boolean =>
  !(error instanceof TimerSessionRepositoryError) &&
  !(error instanceof CorruptTimerStoreError) &&
  !(error instanceof ForeignWriteError);
