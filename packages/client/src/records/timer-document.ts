/**
 * The stored document as a whole: its checks, its older shapes, and its text as the app's own backup file.
 *
 * Nothing here repairs a broken document. Whoever reads one that fails leaves what is stored as it is.
 */

import type { Language } from '../base/localized-text.ts';
import { isRecord } from '../base/value-checks.ts';
import { isTimerEventId, type TimerEventId } from '../catalogue/timer-events.ts';
import type { TimerSettings } from './settings/timer-settings.ts';
import { defaultTimerSettings, normalizeTimerSettings } from './settings/timer-settings-record.ts';
import { isRecordId, isTimestamp, validateTimerSession } from './solve-checks.ts';
import { validateSolveList } from './solve-lists.ts';
import type { SolveList, SolvesByEvent, TimerData, TimerDatabase, TimerSession } from './timer-records.ts';

/** The text of a backup, or the file that holds it. */
export type BackupSource = string | Blob;

/** The largest own backup that a person may import, in bytes of UTF-8: over 600,000 plain solves. */
export const MAX_IMPORT_BYTES = 209_715_200;

/** Whether a backup is too large to be imported as a file: an export that is should say so. */
export const exceedsImportLimit = (source: BackupSource): boolean =>
  // Each unit of a text takes at least a byte, and to count them exactly copies the whole text.
  (typeof source === 'string' && source.length > MAX_IMPORT_BYTES) || new Blob([source]).size > MAX_IMPORT_BYTES;

/** What an old database without sessions gets as its one session. */
export interface MigrationOptions {
  nowMs: number;
  sessionId: string;
  language: Language;
}

export const normalizeMigrationOptions = (
  options: {
    readonly [Field in keyof MigrationOptions]?: unknown;
  },
): MigrationOptions => ({
  nowMs: isTimestamp(options.nowMs) ? options.nowMs : 0,
  sessionId: isRecordId(options.sessionId) ? options.sessionId : 'default',
  language: options.language === 'zh' ? 'zh' : 'en',
});

export const defaultSessionName = (language: unknown): string => (language === 'zh' ? '默认' : 'Default');

export function wrapSolvesAsDatabase(solves: SolvesByEvent, options: Partial<MigrationOptions>): TimerDatabase {
  const { nowMs, sessionId, language } = normalizeMigrationOptions(options);
  return {
    version: 3,
    sessions: [{ id: sessionId, name: defaultSessionName(language), createdTs: nowMs }],
    activeSessionId: sessionId,
    dataBySession: { [sessionId]: solves },
  };
}

export const createEmptyDatabase = (nowMs: number, sessionId: string, language: Language = 'en'): TimerDatabase =>
  wrapSolvesAsDatabase({}, { nowMs, sessionId, language });

export const createDefaultTimerData = (nowMs: number, sessionId: string, language: Language = 'en'): TimerData => ({
  schemaVersion: 2,
  database: createEmptyDatabase(nowMs, sessionId, language),
  settings: defaultTimerSettings(language),
});

export function validateSessionSolves(value: unknown): SolvesByEvent | undefined {
  if (!isRecord(value)) return undefined;
  const byEvent: SolvesByEvent = {};
  for (const [event, list] of Object.entries(value)) {
    const solves = isTimerEventId(event) && validateSolveList(list, event);
    if (!solves) return undefined;
    byEvent[event as TimerEventId] = solves;
  }
  return byEvent;
}

export function validateTimerDatabase(value: unknown): TimerDatabase | undefined {
  if (!isRecord(value) || value.version !== 3 || !Array.isArray(value.sessions) || !isRecord(value.dataBySession)) {
    return undefined;
  }
  const stored = value.dataBySession;
  const sessions: TimerSession[] = [];
  const dataBySession: TimerDatabase['dataBySession'] = {};
  for (const item of value.sessions) {
    const session = validateTimerSession(item);
    if (!session || Object.hasOwn(dataBySession, session.id) || !Object.hasOwn(stored, session.id)) return undefined;
    const solves = validateSessionSolves(stored[session.id]);
    if (!solves) return undefined;
    sessions.push(session);
    dataBySession[session.id] = solves;
  }
  const { activeSessionId } = value;
  if (!isRecordId(activeSessionId) || !Object.hasOwn(dataBySession, activeSessionId)) return undefined;
  if (Object.keys(stored).length !== sessions.length) return undefined;
  return { version: 3, sessions, activeSessionId, dataBySession };
}

/** The first databases kept a list of events; one event could stand there several times. */
function joinEventLists(rows: readonly unknown[]): SolvesByEvent | undefined {
  const joined = new Map<unknown, unknown[]>();
  for (const row of rows) {
    if (!isRecord(row) || !isTimerEventId(row.event) || !Array.isArray(row.solves)) return undefined;
    const solves = joined.get(row.event) ?? [];
    for (const solve of row.solves) solves.push(solve);
    joined.set(row.event, solves);
  }
  return validateSessionSolves(Object.fromEntries(joined));
}

/** Reads a database of any version, bare or inside a document. */
export function migrateTimerDatabase(
  value: unknown,
  migration: Partial<MigrationOptions> = {},
): TimerDatabase | undefined {
  if (!isRecord(value)) return undefined;
  if (value.schemaVersion === 2) return migrateTimerDatabase(value.database, migration);
  if (value.schemaVersion === 1) {
    const { sessions, activeSessionId, dataBySession } = value;
    return validateTimerDatabase({ version: 3, sessions, activeSessionId, dataBySession });
  }
  if (value.version === 3) return validateTimerDatabase(value);
  const solves =
    value.version === 2
      ? validateSessionSolves(value.byEvent)
      : value.version === 1 && Array.isArray(value.sessions)
        ? joinEventLists(value.sessions)
        : undefined;
  return solves && wrapSolvesAsDatabase(solves, migration);
}

/** Checked settings stay the same object through every write that leaves them alone, so nothing takes them for new. */
const cleanSettings = new WeakSet<object>();

function validateSettings(value: unknown): TimerSettings | undefined {
  if (isRecord(value) && cleanSettings.has(value)) return value as unknown as TimerSettings;
  const settings = normalizeTimerSettings(value);
  if (settings) cleanSettings.add(settings);
  return settings;
}

/** What a person chooses anew all the time: the event, and the session that its solves go to. */
export interface Choice {
  readonly event: TimerEventId;
  readonly sessionId: string;
}

export const choiceOf = ({ database, settings }: TimerData): Choice => ({
  event: settings.event,
  sessionId: database.activeSessionId,
});

/** Settings that differ in the event alone: going from one to the other and back makes no new object either. */
const settingsTwins = new WeakMap<TimerSettings, TimerSettings>();

function withEvent(settings: TimerSettings, event: TimerEventId): TimerSettings {
  if (settings.event === event) return settings;
  const known = settingsTwins.get(settings);
  if (known?.event === event) return known;
  const twin = { ...settings, event };
  if (cleanSettings.has(settings)) cleanSettings.add(twin);
  settingsTwins.set(settings, twin).set(twin, settings);
  return twin;
}

/** The same document under another choice; its session must be there. */
export const withChoice = (document: TimerData, { event, sessionId }: Choice): TimerData => ({
  ...document,
  database: { ...document.database, activeSessionId: sessionId },
  settings: withEvent(document.settings, event),
});

export function validateTimerData(value: unknown): TimerData | undefined {
  if (!isRecord(value) || (value.schemaVersion !== 1 && value.schemaVersion !== 2)) return undefined;
  const settings = validateSettings(value.settings);
  const database = settings && migrateTimerDatabase(value);
  return database && { schemaVersion: 2, database, settings };
}

/** Reads a backup: a whole document, or a database that takes the settings in use now. */
export function parseTimerBackup(
  text: string,
  currentSettings: unknown,
  migration: Partial<MigrationOptions> = {},
): TimerData | undefined {
  let value: unknown;
  try {
    value = JSON.parse(text);
  } catch {
    return undefined; // not JSON, so no backup: the caller says so
  }
  const document = validateTimerData(value);
  if (document) return document;
  const database = migrateTimerDatabase(value, migration);
  const settings = database && normalizeTimerSettings(currentSettings);
  return settings && { schemaVersion: 2, database, settings };
}

export function serializeTimerData(data: TimerData): string {
  const clean = validateTimerData(data);
  if (!clean) throw new Error('Cannot serialize invalid timer data');
  return `${JSON.stringify(clean, null, 2)}\n`;
}

export function countSessionsAndSolves({ sessions, dataBySession }: TimerDatabase): {
  sessionCount: number;
  solveCount: number;
} {
  let solveCount = 0;
  for (const { id } of sessions) {
    for (const solves of Object.values(dataBySession[id] ?? {})) solveCount += solves.length;
  }
  return { sessionCount: sessions.length, solveCount };
}

export const activeEventSolves = ({ database }: TimerData, event: TimerEventId): SolveList =>
  database.dataBySession[database.activeSessionId]?.[event] ?? [];
