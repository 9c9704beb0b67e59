/*
 * Runs the listener for a stored solve against a real root store and marks cache, with only the
 * network replaced. The cases vary the setting, the penalty and the owner at the start of the
 * save, and each compares the method and time of the requests that were sent.
 */
import { expect, test } from 'vitest';
import type { AuthSession } from '../../account/auth-state.ts';
import { createDefaultTimerData } from '../../records/timer-document.ts';
import type { SolveRecord } from '../../records/timer-records.ts';
import { competitionSlotId } from '../../scramble/official/competition-slots.ts';
import { MarksCache } from '../../scramble/official/marks/marks-cache.ts';
import { createRootStore } from '../core/root-store.ts';
import { autoMarkListener } from './auto-mark.ts';

const slot = { competitionId: 'Madeup2099', eventId: '333', roundTypeId: 'f', groupId: 'A', scrambleNumber: 1 };
/**
 * Built with the same module that the listener parses it with, so the test does not fix the format
 * of the identity.
 */
const scrambleSource = { kind: 'wca', identity: competitionSlotId({ ...slot, isExtra: false }) } as const;

// The solve takes 10,345 ms. With +2 that is 12,345 ms, or 1234.5 hundredths, rounded to 1235;
// without it 1034.5 becomes 1035. With the switch off a mark is patched, not posted. A DNF or a
// different owner sends nothing.
test.each([
  { on: true, penalty: '+2', owner: 'u1', sent: [['POST', 1235]] },
  { on: false, penalty: 'ok', owner: 'u1', sent: [['PATCH', 1035]] },
  { on: true, penalty: 'DNF', owner: 'u1', sent: [] },
  { on: true, penalty: 'ok', owner: 'u2', sent: [] },
  { on: true, penalty: 'ok', owner: '', sent: [] },
] as const)('switch $on, $penalty, solved by "$owner" and saved under u1', async ({ on, penalty, owner, sent }) => {
  const root = createRootStore('en', 800);
  const data = createDefaultTimerData(0, 'session', 'en');
  const session = { token: 'token', user: { uid: 1, wcaId: null } } as AuthSession;
  // The account here is the one whose owner key is `u1`, so only the cases with that owner get
  // past the first check.
  root.setState({
    timerData: { ...data, settings: { ...data.settings, autoMarkWcaScramble: on } },
    account: { busy: false, loading: false, session },
  });
  const writes: unknown[] = [];
  const cache = new MarksCache({
    apiBase: '',
    // Answers each request alike, with fields for both writes and reads. Only requests with a body
    // are recorded, so loading the marks again does not show up in `writes`.
    async fetcher(_address, { method, body } = {}) {
      if (body) writes.push([method, JSON.parse(body as string).timeCs]);
      return Response.json({ ok: true, updated: true, createdAt: 1, count: 0, marks: [] });
    },
  });
  const solve: SolveRecord = { id: 'a', ts: 0, event: '333', scramble: 'R', timeMs: 10_345, penalty, scrambleSource };
  const saved = { solve, sessionId: 'session', ownerAtSaveStart: owner, isLatestAttempt: true };
  await autoMarkListener(root, cache).saved?.(saved);
  expect(writes).toEqual(sent);
});
