/** What the app does in the name of a signed-in person, against the stand-in. */

import { parseAuthSession } from '@tavrinel/client/account/sign-in/auth-records.ts';
import { defaultTimerSettings } from '@tavrinel/client/records/settings/timer-settings-record.ts';
import type { SolveRecord } from '@tavrinel/client/records/timer-records.ts';
import { competitionSlotId } from '@tavrinel/client/scramble/official/competition-slots.ts';
import { MarksCache } from '@tavrinel/client/scramble/official/marks/marks-cache.ts';
import type { OptimalBaseSource } from '@tavrinel/client/scramble/scramble-sources.ts';
import type { Fetcher } from '@tavrinel/client/server/request.ts';
import { ownerKey } from '@tavrinel/client/shell/core/root-selectors.ts';
import { createRootStore } from '@tavrinel/client/shell/core/root-store.ts';
import { autoMarkListener } from '@tavrinel/client/shell/official/auto-mark.ts';
import { createOptimalQueue } from '@tavrinel/client/shell/official/optimal-stream.ts';
import { createCloudBackupClient } from '@tavrinel/client/transfer/cloud-backup-client.ts';
import { fromScramble } from '@tavrinel/puzzle-math/cube3x3x3/twophase.ts';
import { afterAll, expect, onTestFinished, test, vi } from 'vitest';
import { USERS } from './accounts.ts';
import { StandIn } from './stand-in.ts';

const standIn = new StandIn();
afterAll(() => standIn.close());
/**
 * Requests are handed over within the process, so no port needs to be open.
 */
const fetcher: Fetcher = async (address, options) => standIn.answerApi(new Request(address, options));
const root = createRootStore('en', 800);

/**
 * Spies in place of the real actions; the second test counts the calls of logout.
 */
const actions = { login: vi.fn(), logout: vi.fn(), issueWebSessionTicket: vi.fn() };

/**
 * Without a token, each call opens a new session. A token that is passed in goes into the session
 * unchecked, which lets a real person be paired with a bad one.
 */
function signIn(person: 0 | 1, token = standIn.accounts.openSession(USERS[person]).token): void {
  const session = parseAuthSession({ token, user: USERS[person] });
  root.setState({ account: { busy: false, loading: false, session, actions } });
}

test('a stored solve marks its scramble, for the one who solved it and as the setting says', async () => {
  const cache = new MarksCache({ apiBase: 'http://localhost//', fetcher });
  const listener = autoMarkListener(root, cache);
  const slot = {
    competitionId: 'MadeupLakeOpen2021',
    eventId: '333',
    roundTypeId: 'f',
    groupId: 'A',
    isExtra: false,
    scrambleNumber: 1,
  };
  const scrambleSource = { kind: 'wca', identity: competitionSlotId(slot) };

  // Plays one save from start to end and returns all marks of the slot as "id time". The steps
  // below build on each other: each starts with the marks that the earlier ones left.
  async function timesAfter(solve: Partial<SolveRecord>, autoMarkWcaScramble: boolean, beforeSave = () => {}) {
    root.setState({ timerData: { settings: { ...defaultTimerSettings('en'), autoMarkWcaScramble } } as never });
    // Noted before beforeSave runs, so that a step can change the signed-in person while the solve
    // is being saved.
    const ownerAtSaveStart = ownerKey(root.getState());
    beforeSave();
    const stored = { penalty: 'ok', timeMs: 9000, scrambleSource, ...solve };
    await listener.saved?.({ solve: stored, ownerAtSaveStart } as never);
    await cache.loadMarks(slot);
    return cache.known.getState()[scrambleSource.identity]?.marks.map(({ wcaId, timeCs }) => `${wcaId} ${timeCs}`);
  }

  signIn(0);
  // With the setting off, a solve makes no mark.
  expect(await timesAfter({}, false)).toEqual([]);
  // A DNF makes none either, even with the setting on.
  expect(await timesAfter({ penalty: 'DNF' }, true)).toEqual([]);
  // The two seconds are added to the stored time: 12,345 + 2000 = 14,345 ms, which is 1435
  // hundredths when rounded.
  expect(await timesAfter({ penalty: '+2', timeMs: 12_345 }, true)).toEqual(['2099MADE01 1435']);
  // The setting governs only new marks. One that exists follows the latest solve even when it is
  // off: 9000 ms becomes 900.
  expect(await timesAfter({}, false)).toEqual(['2099MADE01 900']);
  // The solve began under the first person and was saved under the second, so it counts for
  // neither: the old mark keeps 900, and no 500 appears.
  expect(await timesAfter({ timeMs: 5000 }, true, () => signIn(1))).toEqual(['2099MADE01 900']);
  // Now the second person is signed in from the start. Having no WCA id, they appear as u2, and
  // toContain allows for the first person's mark beside theirs.
  expect(await timesAfter({ timeMs: 5000 }, true)).toContain('u2 500');
});

test('an optimal scramble leads to the state of its base, and a refused token signs out', async () => {
  const scramble = "R U2 F' L D";
  const base: OptimalBaseSource = { key: 'one', generateBase: async () => ({ kind: 'ready', scramble }) };
  // The queue's patience must not run out while the stand-in builds its solver.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // Registered at once, so that the real timers come back even if an expectation below fails.
  onTestFinished(() => void vi.useRealTimers());
  const queue = createOptimalQueue(root, fetcher);
  const { signal } = new AbortController();
  signIn(0);
  const outcome = await queue.next(base, signal);
  // States are compared, not moves, because the solver may find another way to the same state. An
  // outcome that is not ready makes the left side false, and the test fails.
  expect(outcome?.kind === 'ready' && fromScramble(outcome.scramble)).toEqual(fromScramble(scramble));

  // The person is a known one and only the token is bad, so the 401 can come from nothing else.
  signIn(0, 'a token that has long expired');
  await expect(queue.next({ ...base, key: 'two' }, signal)).rejects.toMatchObject({ status: 401 });
  // The count covers the whole run so far, so it also shows that the good session above was not
  // signed out.
  expect(actions.logout).toHaveBeenCalledOnce();
});

test("deleting a cloud backup leaves another person's, and fails for nobody's", async () => {
  // Each client carries its own token, which is all that tells the two people apart.
  const clientOf = (token: string) =>
    createCloudBackupClient({
      fetcher,
      apiUrl: (path) => `http://localhost${path}`,
      headers: () => ({ Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' }),
    });
  const clients = [USERS[0], USERS[1]].map((user) => clientOf(standIn.accounts.openSession(user).token));
  // Both must have a backup before one is deleted, or the second answer at the end would prove
  // nothing.
  for (const client of clients)
    await client.upload({ body: new Blob(['{"blob":"{}","solveCount":0}']), solveCount: 0 });
  await clients[0]!.delete();
  // A token that no session has must be refused, not pass as a deletion of nothing.
  await expect(clientOf('stale').delete()).rejects.toThrow('Backup failed: HTTP 401');
  // Each client asks about its own backup, in the order of the users: the first is gone, the
  // second still there.
  expect(await Promise.all(clients.map((client) => client.meta()))).toMatchObject([
    { exists: false },
    { exists: true },
  ]);
});
