/*
 * Checks the session operations, and the merging of imported sessions, against one small shared
 * database. The tables compute their mutations while the tests are being collected, all from the
 * same `database` object, so the cases rely on the operations leaving their input untouched.
 * Refusals and calls with nothing to do are checked by the identity of the database they return,
 * real changes by the parts they touch.
 */
import { describe, expect, it } from 'vitest';
import { mergeImportedSessions } from './imported-sessions.ts';
import * as sessions from './session-operations.ts';
import type { SolveRecord, TimerDatabase } from './timer-records.ts';

/**
 * Every solve takes the same 1 ms, so a list can only get its order from `ts`.
 */
const solve = (id: string, ts: number, event: SolveRecord['event'] = '333'): SolveRecord => ({
  ...{ id, timeMs: 1, penalty: 'ok', scramble: '', event, ts },
});

/** Main is active and bound to 333; Mixed has solves of two events; Small only of 222. */
const database: TimerDatabase = {
  version: 3,
  sessions: [
    { id: 'main', name: 'Main', createdTs: 1, event: '333' },
    { id: 'mixed', name: 'Mixed', createdTs: 2 },
    { id: 'small', name: 'Small', createdTs: 3 },
  ],
  activeSessionId: 'main',
  dataBySession: {
    main: { '333': [solve('a', 1), solve('b', 5)], '444': [] },
    mixed: { '333': [solve('c', 3)], '222': [solve('d', 4, '222')] },
    small: { '222': [solve('e', 1, '222')], '333': [] },
  },
};
/**
 * The blank name gives way to the fallback, which is trimmed to `Default`.
 */
const input = { id: 'new', name: '  ', createdTs: 9, fallbackName: ' Default ' };
/**
 * A move takes its solve from the active session, so moving out of Mixed needs Mixed active.
 */
const active = (id: string): TimerDatabase => ({ ...database, activeSessionId: id });
/**
 * Main alone, as the refusal to delete the last session needs it.
 */
const single = sessions.deleteSessionIn(sessions.deleteSessionIn(database, 'mixed').database, 'small').database;

describe('session operations', () => {
  // `d` does exist, but in Mixed and not in the active Main, so the move finds nothing. `toString`
  // is inherited by every plain object: a lookup without an own-key check would take it for a
  // session.
  it.each<[string, sessions.SessionMutation, sessions.SessionFailure]>([
    ['select', sessions.selectSessionIn(database, 'x'), 'unknown-session'],
    ['add', sessions.addSessionIn(database, { ...input, id: 'main' }), 'duplicate-session-id'],
    ['add nameless', sessions.addSessionIn(database, { ...input, fallbackName: ' ' }), 'empty-name'],
    ['rename', sessions.renameSessionIn(database, 'main', ' '), 'empty-name'],
    ['delete the only one', sessions.deleteSessionIn(single, 'main'), 'last-session'],
    ['find none', sessions.activateSessionForEventIn(database, '777'), 'no-matching-session'],
    ['move to itself', sessions.moveSolveToSessionIn(database, 'a', 'main'), 'same-session'],
    ['move nothing', sessions.moveSolveToSessionIn(database, 'd', 'small'), 'unknown-solve'],
    ['clear', sessions.clearSessionIn(database, 'toString'), 'unknown-session'],
  ])('refuse to %s', (_name, mutation, failure) => {
    expect(mutation).toMatchObject({ failure, changed: false });
    // `toContain` compares by identity, so a copy with equal contents would fail.
    expect([database, single]).toContain(mutation.database);
  });

  it.each<[string, sessions.SessionMutation]>([
    ['the active session', sessions.selectSessionIn(database, 'main')],
    ['the same name', sessions.renameSessionIn(database, 'main', ' Main ')],
    ['an empty list', sessions.clearSessionEventIn(database, 'main', '444')],
    ['the event in use', sessions.selectEventIn(database, '333', true)],
  ])('change nothing for %s', (_name, mutation) => {
    expect(mutation).toMatchObject({ changed: false, activeSessionId: 'main' });
    expect(mutation.database).toBe(database);
  });

  it('create, clear and delete', () => {
    const created = sessions.createAndSelectSessionIn(database, input);
    expect(created).toMatchObject({ changed: true, sessionId: 'new', activeSessionId: 'new' });
    expect(created.database.sessions.at(-1)).toEqual({ id: 'new', name: 'Default', createdTs: 9 });
    // The event keys go too, even that of the empty 444 list.
    expect(sessions.clearSessionIn(database, 'main').database.dataBySession.main).toEqual({});
    // Main stays active, so no session was selected and the key itself must be absent.
    expect(sessions.deleteSessionIn(database, 'mixed')).not.toHaveProperty('sessionId');
    expect(sessions.deleteSessionIn(database, 'main')).toMatchObject({ sessionId: 'mixed', activeSessionId: 'mixed' });
  });

  it('find the session of an event, the active one first, and bind it', () => {
    // Main is bound to 333 and Mixed has solves of two events, so Small is the first match; its
    // empty 333 list does not count.
    const small = sessions.selectEventIn(database, '222', true);
    expect(small).toMatchObject({ changed: true, sessionId: 'small' });
    expect(small.database.sessions[2]).toMatchObject({ event: '222' });
    // Without the automatic choice Main stays active and is itself rebound from 333 to 222.
    const stays = sessions.selectEventIn(database, '222', false);
    expect(stays).toMatchObject({ changed: true, sessionId: 'main' });
    expect(stays.database.sessions[0]).toMatchObject({ event: '222' });
    expect(sessions.eventAfterSessionSwitch(database, 'small', '333', true)).toBe('222');
    expect(sessions.eventAfterSessionSwitch(database, 'mixed', '444', true)).toBe('444');
    expect(sessions.eventAfterSessionSwitch(database, 'small', '333', false)).toBe('333');
  });

  it('move a solve to its place in time', () => {
    // `c` has `ts` 3 and belongs between `a` at 1 and `b` at 5.
    const moved = sessions.moveSolveToSessionIn(active('mixed'), 'c', 'main').database;
    expect(moved.dataBySession.main?.['333']?.map(({ id }) => id)).toEqual(['a', 'c', 'b']);
    expect(moved.dataBySession.mixed?.['333']).toEqual([]);
    const bound = sessions.moveSolveToSessionIn(database, 'a', 'small').database;
    expect(bound.sessions[2]).toMatchObject({ event: '333' });
  });
});

it('imported sessions are added beside the others, or not at all', () => {
  // `main` is taken in the database and the second `new` by the first import, so another id is
  // drawn after each clash.
  const ids = ['main', 'new', 'new', 'newer'];
  const options = { createId: () => ids.shift()!, now: () => 7, defaultName: 'Default' };
  const imported = [
    { name: ' Old ', event: '222' as const, solves: [solve('z', 2), solve('y', 1)] },
    { name: ' ', solves: [] },
  ];
  const merged = mergeImportedSessions(database, imported, options);
  expect(merged.sessions.slice(3)).toEqual([
    { id: 'new', name: ' Old ', createdTs: 7, event: '222' },
    { id: 'newer', name: 'Default', createdTs: 7 },
  ]);
  // Both solves were built as 333 in falling order; they take the event of their session and are
  // sorted by `ts`.
  expect(merged.dataBySession.new).toEqual({ '222': [solve('y', 1, '222'), solve('z', 2, '222')] });
  expect(merged).toMatchObject({ activeSessionId: 'main', dataBySession: { newer: {} } });
  // Nothing to import, and solves without an event for their session, both throw. The nameless
  // session above had no event either, but also no solves.
  for (const unresolved of [[], [{ name: 'x', solves: [solve('q', 1)] }]]) {
    expect(() => mergeImportedSessions(database, unresolved, options)).toThrow('Unresolved import');
  }
});
