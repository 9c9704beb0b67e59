/** The app's side of a room against the stand-in, without a screen. */
import 'fake-indexeddb/auto';
import { randomUUID } from 'node:crypto';
import { OnlineBattle } from '@tavrinel/client/battle/online/online-battle.ts';
import { createOutboxStorage } from '@tavrinel/client/battle/online/results/outbox-storage.ts';
import { BattleResultJournal } from '@tavrinel/client/battle/online/results/result-journal.ts';
import { uploadBattleResult } from '@tavrinel/client/battle/online/results/upload-result.ts';
import { createBattleApiClient } from '@tavrinel/client/battle/online/room/battle-api.ts';
import { battleErrorText } from '@tavrinel/client/battle/online/room/battle-error-texts.ts';
import { createBattleSessionStore } from '@tavrinel/client/battle/online/room/session-store.ts';
import { createRoomVideoClient } from '@tavrinel/client/battle/online/video/video-client.ts';
import { scrambleToFacelets } from '@tavrinel/client/puzzles/training/packed-cubie.ts';
import type { SolveRecord } from '@tavrinel/client/records/timer-records.ts';
import { afterAll, afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { StandIn } from '../stand-in.ts';
import { Switches } from '../switches.ts';

const standIn = new StandIn();
const switches = new Switches(standIn);
const access = {
  apiUrl: (path: string) => `http://localhost${path}`,
  fetcher: async (address: string, options?: RequestInit) => standIn.answerApi(new Request(address, options)),
};
const client = createBattleApiClient(access);
/**
 * Asks again every 5 ms until the condition is truthy, for work that the app finishes by itself
 * without a promise to wait for.
 */
const until = (holds: () => unknown) => expect.poll(holds, { interval: 5 }).toBeTruthy();

vi.stubGlobal('requestAnimationFrame', () => 0).stubGlobal('cancelAnimationFrame', () => {});
vi.spyOn(console, 'warn').mockImplementation(() => {});
// The stand-in builds its scramblers when first asked. On a busy machine that takes longer than the app waits.
await access.fetcher('http://localhost/v1/wca/scrambles/random?event=333bf&count=1');
afterEach(() => {
  // This also gives back the real date to a test that moved it with setSystemTime.
  vi.useRealTimers();
  switches.reset();
});
afterAll(() => standIn.close());

/** A phone that has entered a room. It polls when it is woken, and at no other time. */
async function phoneIn(code?: string) {
  const secrets = new Map<string, string>();
  const sessions = createBattleSessionStore({
    getItem: async (key) => secrets.get(key) ?? null,
    setItem: async (key, text) => void secrets.set(key, text),
    removeItem: async (key) => void secrets.delete(key),
  });
  const solves = new Map<string, SolveRecord>();
  // A name of its own for each phone, as all of them share one fake database within this process.
  const outbox = createOutboxStorage(randomUUID());
  const journal = new BattleResultJournal(async ({ solve }) => solves.set(solve.id, solve), outbox);
  // The uploader goes through the same client and sessions as the battle, so switches that disturb
  // the API disturb uploads too.
  journal.setUploader((record) => uploadBattleResult(record, { client, sessions }));
  let wake = (): unknown => undefined;
  let isAwake = false;
  const page = {
    visible: () => isAwake,
    subscribeWake(listener: () => void) {
      wake = listener;
      return () => {};
    },
  };
  // Handed to the battle through a function that returns this same object, so a test can change a
  // field in the middle of a battle.
  const around = {
    sessionId: 'main',
    holdMs: 0,
    inspectionSec: 0,
    recordGyro: false,
    inputBlocked: false,
    uncover() {},
  };
  const battle = new OnlineBattle({ client, sessions }, journal, page, () => around);
  // open() returns its own clean-up, which runs when the test that called phoneIn ends.
  onTestFinished(battle.open());
  await (code ? battle.join(code, { name: 'Guest' }) : battle.create('333', { name: 'Host' }));
  const seat = () => battle.view.getState().seat!;
  // The room is entered before its scramble is there, and a solve needs one, so a phone is handed
  // out with both.
  await until(() => seat().scramble);
  return {
    ...{ battle, journal, outbox, solves, around, seat },
    code: seat().room.code,
    auth: seat().credentials,
    async poll() {
      isAwake = true;
      const polled = wake();
      // The wake is called while the page is visible, and visibility ends before the poll is
      // awaited, so the phone is asleep again by the time the answer is handled.
      isAwake = false;
      await polled;
    },
    async solve(timeMs: number) {
      battle.driver.startNow();
      battle.driver.stopExternal(timeMs);
      // The solve has to be saved and the journal at rest, or a test would look at the outbox
      // while it is still being written.
      await until(() => solves.size > 0 && !journal.getSnapshot().busy);
    },
  };
}

test('an unchanged poll tells the screen nothing, and an overtaken one takes nothing back', async () => {
  const host = await phoneIn();
  const draw = vi.fn();
  host.battle.view.subscribe(draw);
  // Two seconds on, the answer has a new now and a new seen, but the same revision.
  vi.setSystemTime(Date.now() + 2000);
  await host.poll();
  expect(draw).not.toHaveBeenCalled();

  const late = switches.hold('/v1/battle/rooms');
  const polled = host.poll();
  // The rename has to fall between the making of the poll's answer and its arrival, so that the
  // answer still carries the old name when it is let through.
  await late.made;
  host.battle.rename({ name: 'Renamed' });
  await until(() => !host.battle.view.getState().busy);
  late.release();
  await polled;
  expect(host.seat().room.players[host.auth.playerId]?.name).toBe('Renamed');
});

test('a wrong token and a removed player get neither the room nor its video', async () => {
  const host = await phoneIn();
  const guest = await phoneIn(host.code);
  // The guest's token is a real one, but belongs to another player id, so it does not match the
  // host's.
  const forged = { ...host.auth, playerToken: guest.auth.playerToken };
  await expect(client.getNetRoom(host.code, forged)).rejects.toThrow('invalid player capability');
  await expect(client.postNetKick(host.code, guest.auth, host.auth.playerId)).rejects.toThrow('not admin');

  standIn.rooms.videoUrl = 'ws://video.invalid';
  const grant = (protocol: string) =>
    createRoomVideoClient(access, protocol).getToken(host.code, guest.auth.playerId, guest.auth.playerToken);
  await expect(grant('http:')).resolves.toMatchObject({ identity: guest.auth.playerId });
  // The same grant is refused to a page on https:, since the address it names is a plain ws: one.
  await expect(grant('https:')).rejects.toThrow('unavailable');

  await client.postNetKick(host.code, host.auth, guest.auth.playerId);
  await expect(grant('http:')).rejects.toThrow();
  // The guest's token still matches after the kick, so the refusal is about the removal and not
  // about the token.
  await expect(client.postNetResult(host.code, guest.auth, 1, 1, 'ok')).rejects.toThrow('removed from room');
  await guest.poll();
  expect(guest.battle.view.getState()).toEqual({ error: battleErrorText('removed from room') });
});

test('an answer that stalls after its headers times out', async () => {
  const { code, auth } = await phoneIn();
  // Just the timeouts are faked: the app's time limit can be jumped over, while promises and the
  // date go on as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  switches.stall('/v1/battle');
  const failure = client.getNetRoom(code, auth).catch(battleErrorText);
  await vi.advanceTimersByTimeAsync(12_000);
  expect(await failure).toMatchObject({ en: 'Request timed out — check your connection and retry' });
});

test('a room that is entered after the screen has let go is left again', async () => {
  const [host, other] = [await phoneIn(), await phoneIn()];
  // The second phone gives up the room it made for itself, so that it is free to join the host's.
  other.battle.leave();
  const late = switches.hold(`/v1/battle/rooms/${host.code}/join`);
  const joined = other.battle.join(host.code, { name: 'Late' });
  await late.made;
  other.battle.leave();
  late.release();
  await joined;
  await until(() => standIn.rooms.find(host.code).players.size === 1);
  expect(other.seat()).toBeUndefined();
});

test('a start that is heard late counts the lateness, under a dialog too; a spectator follows by themselves', async () => {
  const host = await phoneIn();
  const { code } = host;
  const [rival, absent] = [await phoneIn(code), await phoneIn(code)];
  // Sixteen seconds are more than the 15 of PRESENCE_MS, so all three are offline until they ask
  // for something again. The host and the rival do so below; the third does not, and is left off
  // the roster.
  vi.setSystemTime(Date.now() + 16_000);
  await client.postNetSyncStart(code, host.auth, true);
  await client.postNetStatus(code, host.auth, 'ready');
  // The host's own ready found nobody else present, so it started nothing. This second one makes
  // two, and the start is set 3000 ms ahead.
  await client.postNetStatus(code, rival.auth, 'ready');
  await host.poll();
  expect(host.battle.view.getState().countdown).toBe(3);
  // The phone sleeps, and with it the clock that nobody sets.
  vi.setSystemTime(Date.now() + 3300);
  host.battle.openLayer('standings');
  host.around.inputBlocked = true;
  await host.poll();
  await until(() => host.battle.driver.machine.phase === 'running');
  expect(performance.now() - host.battle.driver.machine.startedAtMs!).toBeGreaterThan(200);
  expect(host.battle.view.getState().layer).toBeUndefined();

  await absent.poll();
  expect(absent.seat().isParticipant).toBe(false);
  host.battle.pressDown(performance.now());
  // Forced, because the rival is on the roster, was seen a few seconds ago and has no result.
  await host.battle.nextRound(true);
  await Promise.all([absent.poll(), rival.poll()]);
  // The spectator is taken along to round 2, while the rival, whose own solve is still open, stays
  // with round 1 until they ask to move on.
  expect([host, absent, rival].map(({ seat }) => seat().room.round)).toEqual([2, 2, 1]);
  await rival.battle.nextRound(false);
  expect(rival.seat().room.round).toBe(2);
});

test('a scrambled smart cube arms the timer, and its first turn is part of the solve', async () => {
  const { battle, seat, solves } = await phoneIn();
  const { onMove, onSolved } = battle.cubeHandlers;
  // This turn brings the facelets of the finished scramble and completes the scrambling. The R
  // after it is the first turn of the solve, and so the one move that is counted.
  onMove('U', performance.now(), scrambleToFacelets(seat().scramble));
  onMove('R', performance.now(), undefined);
  onSolved(performance.now());
  await until(() => solves.size > 0);
  expect([...solves.values()][0]?.moves).toHaveLength(1);
});

test('a result outlasts a failing server and a bad neighbour in the outbox, and a penalty replaces it', async () => {
  const { battle, journal, outbox, solves, solve, code, auth } = await phoneIn();
  // An entry without the usual fields, which the cast lets past the types. It must neither stop
  // the good result nor be thrown away.
  await outbox.put({ version: 2, record: { context: { id: 'bad' } } } as never);
  switches.fail('/v1/battle', 503);
  await solve(9876.4);
  expect(journal.getSnapshot()).toMatchObject({ pending: 1, blocked: true, volatile: false });

  switches.reset();
  // The penalty is given while the result is still waiting in the outbox, so the room gets to see
  // a dnf for this round.
  battle.setPenalty('dnf');
  await battle.nextRound(false);
  const { history } = await client.getNetRoom(code, auth);
  // The room takes whole milliseconds, so 9876.4 arrives as 9876, while the phone's own record
  // keeps the fraction.
  expect(history[0]?.results[auth.playerId]).toEqual({ t: 9876, p: 'dnf' });
  expect([...solves.values()]).toMatchObject([{ timeMs: 9876.4, penalty: 'DNF' }]);
  // The good result has left the outbox after its delivery, and the entry that remains is the bad
  // one.
  expect(await outbox.load()).toMatchObject([{ version: 2 }]);
});

test('where the outbox cannot be written the result still arrives, and one that could not be read back is refused', async () => {
  const { battle, journal, outbox, solve, around, code, auth } = await phoneIn();
  vi.spyOn(outbox, 'put').mockRejectedValue(new Error('quota'));
  await solve(5000);
  // Volatile means that the result is held in memory alone, and it must still reach the room from
  // there.
  expect(journal.getSnapshot().volatile).toBe(true);
  await battle.nextRound(false);
  // A player alone in a room wins the round with any time that is not a dnf, so the score shows
  // that the result arrived.
  expect((await client.getNetRoom(code, auth)).scores[auth.playerId]).toBe(1);

  around.sessionId = '';
  // Tried repeatedly, because the new round may not be ready to start at once.
  await until(() => battle.driver.startNow());
  battle.driver.stopExternal(4000);
  await until(() => battle.view.getState().error);
  // The refused result must not replace or join the one that is already pending.
  expect(journal.getSnapshot().pending).toBe(1);
});
