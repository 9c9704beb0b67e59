/*
 * Checks how timer documents and backups are validated, migrated, measured and written. The
 * helpers build one sound document, and the cases break or reshape parts of it. Damaged documents
 * go straight to `validateTimerData`, older shapes go through `parseTimerBackup` as JSON text, and
 * an undefined result means a refusal. The validator recognises lists and settings it has checked
 * by identity, so a second full check needs fresh copies.
 */
import { describe, expect, it } from 'vitest';
import { defaultTimerSettings } from './settings/timer-settings-record.ts';
import {
  countSessionsAndSolves,
  createDefaultTimerData,
  exceedsImportLimit,
  MAX_IMPORT_BYTES,
  parseTimerBackup,
  serializeTimerData,
  validateTimerData,
} from './timer-document.ts';
import type { SolveRecord, TimerData } from './timer-records.ts';

/**
 * `more` is spread last and typed as a plain object, so a case can override a field with a value
 * that SolveRecord would forbid, such as the penalty 'dns'.
 */
const solve = (id: string, ts: number, more: object = {}): SolveRecord => ({
  ...{ id, timeMs: 12_345.6, penalty: 'ok', scramble: "R U R'", event: '333', ts },
  ...more,
});

const segments = {
  ...{ crossDoneMs: 900, f2lDoneMs: null, ollDoneMs: null, solvedMs: null },
  ...{ crossMs: 900, f2lMs: null, ollMs: null, pllMs: null, crossHtm: 6, f2lHtm: null, ollHtm: null, pllHtm: null },
  ...{ crossEndIdx: 5, crossSide: 'D', ollCase: null, pllCase: null },
};

/**
 * The fields stand in stored order, because the first test compares this object with the cleaned
 * one as JSON text, where key order counts.
 */
const full = solve('full', 5, {
  comment: '好',
  stages: { cross: 900, pll: 12_345.6 },
  bld: { memoMs: 10 },
  mbld: { solved: 2, attempted: 3 },
  caseId: 'OLL 1',
  scrambleSource: { kind: 'wca', identity: 'x' },
  moves: [{ m: 'R', ts: 0 }],
  inspectionMs: 8000,
  device: { model: 'm', name: 'n' },
  stageSegments: segments,
  gyro: 'AA',
  reconstruction: ['R // cross'],
  reconOk: true,
  tags: ['pb'],
});

const documentWith = (solves: unknown[], changes: object = {}): unknown => ({
  schemaVersion: 2,
  database: {
    version: 3,
    sessions: [{ id: 's', name: 'Main', createdTs: 1 }],
    activeSessionId: 's',
    dataBySession: { s: { '333': solves } },
    ...changes,
  },
  settings: defaultTimerSettings('zh'),
});

describe('a document', () => {
  it('is cleaned: known fields in order, solves by time, and written as the backup text', () => {
    // Times 9, 5, 5 and 1 come out as c, a, b, full: the sort is stable, so a stays before b at
    // the same time.
    const messy = documentWith([{ ...full, ts: 9, extra: 1 }, solve('a', 5), solve('b', 5), solve('c', 1)]);
    const clean = validateTimerData(messy)!;
    expect(clean.database.dataBySession.s!['333']!.map(({ id }) => id)).toEqual(['c', 'a', 'b', 'full']);
    expect(JSON.stringify(clean.database.dataBySession.s!['333']![3])).toBe(JSON.stringify({ ...full, ts: 9 }));
    const text = serializeTimerData(clean);
    expect(text).toMatch(/^\{\n {2}"schemaVersion": 2,\n {2}"database": \{\n {4}"version": 3,.*\n\}\n$/s);
    expect(parseTimerBackup(text, undefined)).toEqual(clean);
    expect(() => serializeTimerData({ ...clean, schemaVersion: 3 } as never)).toThrow(
      'Cannot serialize invalid timer data',
    );
  });

  const session = { id: 's', name: 'Main', createdTs: 1 };
  it.each<[string, unknown]>([
    ['an id twice in a list', documentWith([solve('a', 1), solve('a', 2)])],
    ['a solve under another event', documentWith([solve('a', 1, { event: '222' })])],
    ['a misspelled penalty', documentWith([solve('a', 1, { penalty: 'dns' })])],
    ['memorisation longer than the solve', documentWith([solve('a', 1, { bld: { memoMs: 20_000 } })])],
    ['a field that is null', documentWith([solve('a', 1, { comment: null })])],
    ['missing stage data', documentWith([solve('a', 1, { stageSegments: { ...segments, pllCase: undefined } })])],
    ['a session without solves entry', documentWith([], { dataBySession: {} })],
    ['solves of an unknown session', documentWith([], { dataBySession: { s: {}, t: {} } })],
    ['a reserved id', documentWith([], { sessions: [{ ...session, id: 'constructor' }] })],
    ['two sessions of one id', documentWith([], { sessions: [session, session] })],
    ['no active session', documentWith([], { activeSessionId: 't' })],
    ['a later version', { ...(documentWith([]) as object), schemaVersion: 3 }],
  ])('is refused for %s', (_fault, document) => {
    expect(validateTimerData(document)).toBeUndefined();
  });

  it('never throws and never passes on what it would refuse later, whatever is damaged', () => {
    let seed = 7;
    const random = (below: number) => {
      // The product stays below 2 ** 53, so each step is exact and every run damages the same
      // places. From 7 the first step gives 337,897, and modulo 3 keys that is 1: `database`.
      seed = (seed * 48_271) % 2_147_483_647;
      return seed % below;
    };
    const rubbish = [null, -1, '', 'x', [], {}, Number.NaN, 1e300, true, '__proto__', undefined];
    let refused = 0;
    for (let round = 0; round < 2000; round++) {
      // The copy keeps damage within its round; without it a write could land in `full` or
      // `segments`, which all rounds share.
      const document = structuredClone(documentWith([full, solve('a', 1), solve('b', 2)])) as Record<string, unknown>;
      let place = document;
      for (;;) {
        const keys = Object.keys(place);
        const key = keys[random(keys.length)]!;
        const next = place[key];
        // Goes deeper four times in five. An empty object is replaced instead, as it has no key to
        // pick: modulo 0 would give NaN.
        if (typeof next === 'object' && next !== null && Object.keys(next).length > 0 && random(5) > 0) {
          place = next as Record<string, unknown>;
          continue;
        }
        place[key] = rubbish[random(rubbish.length)];
        break;
      }
      const clean = validateTimerData(document);
      // A copy has new identities, so its lists and settings are checked anew rather than
      // recognised as already clean.
      if (clean) expect(validateTimerData(structuredClone(clean))).toEqual(clean);
      else refused++;
    }
    expect(refused).toBeGreaterThan(500);
  });
});

describe('a backup', () => {
  const current = defaultTimerSettings('en');
  const migration = { nowMs: 77, sessionId: 'k9', language: 'zh' } as const;
  const read = (value: unknown) => parseTimerBackup(JSON.stringify(value), current, migration);
  const solvesOf = (data: TimerData | undefined) =>
    data && Object.values(data.database.dataBySession).map((byEvent) => byEvent['333']?.map(({ id }) => id));

  // Both old shapes hold b before a, and version 1 spreads the event over two rows, so the joined
  // list must be sorted as one. The last two fail as whole documents, so only their database is
  // kept.
  it.each<[string, unknown, string]>([
    ['of version 2', { version: 2, byEvent: { '333': [solve('b', 2), solve('a', 1)] } }, 'k9'],
    [
      'of version 1',
      {
        version: 1,
        sessions: [['b', 2] as const, ['a', 1] as const].map(([id, ts]) => ({ event: '333', solves: [solve(id, ts)] })),
      },
      'k9',
    ],
    ['without settings', (documentWith([solve('a', 1), solve('b', 2)]) as TimerData).database, 's'],
    ['with broken settings', { ...(documentWith([solve('a', 1), solve('b', 2)]) as TimerData), settings: {} }, 's'],
  ])('%s takes the settings in use', (_kind, value, sessionId) => {
    const data = read(value);
    expect(solvesOf(data)).toEqual([['a', 'b']]);
    expect(data?.settings).toEqual(current);
    expect(data?.database.activeSessionId).toBe(sessionId);
    if (sessionId === 'k9') expect(data?.database.sessions).toEqual([{ id: 'k9', name: '默认', createdTs: 77 }]);
  });

  it('of a whole document of version 1 keeps its own settings', () => {
    const { database, settings } = documentWith([solve('a', 1)]) as TimerData;
    // Version 1 holds the sessions beside the settings instead of under `database`; both forms
    // must clean to the same document.
    expect(read({ schemaVersion: 1, ...database, settings })).toEqual(validateTimerData(documentWith([solve('a', 1)])));
  });

  // The first two are not JSON; the others parse but are no record of a known version.
  it.each(['', '{', '3', '[]', '{"version":4}'])('cannot be %j', (text) => {
    expect(parseTimerBackup(text, current, migration)).toBeUndefined();
  });

  it('may be 200 MiB large as a file, counted in bytes', () => {
    // Two bytes short of the limit: 'xx' fills it exactly, which is allowed, while '好' is one
    // character but three bytes and goes one over.
    const nearlyFull = new Blob([new Uint8Array(MAX_IMPORT_BYTES - 2)]);
    expect(exceedsImportLimit(new Blob([nearlyFull, 'xx']))).toBe(false);
    expect(exceedsImportLimit(new Blob([nearlyFull, '好']))).toBe(true);
  });
});

it('a new document has one session named in the language of the system', () => {
  const data = createDefaultTimerData(5, 'first', 'zh');
  expect(data.database.sessions).toEqual([{ id: 'first', name: '默认', createdTs: 5 }]);
  // The empty session still needs its entry in `dataBySession`, or the check would refuse the
  // document.
  expect(validateTimerData(data)).toEqual(data);
  expect(countSessionsAndSolves(data.database)).toEqual({ sessionCount: 1, solveCount: 0 });
});
