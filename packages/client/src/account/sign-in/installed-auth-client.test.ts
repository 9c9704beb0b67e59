/*
 * Drives the client against an in-memory keychain, a clock set by hand and requests that hang
 * until a test answers them. That control over timing lets the tests place a sign-out, another
 * sign-in or an expiry between a request and its answer. They then compare what the client
 * returned with what the keychain holds.
 */
import { createHash, randomBytes } from 'node:crypto';
import { afterEach, expect, test, vi } from 'vitest';
import { APP_IDS } from './auth-callback.ts';
import { parseAuthSession } from './auth-records.ts';
import { InstalledAuth } from './installed-auth.ts';
import { InstalledAuthClient } from './installed-auth-client.ts';

const NOW = 1_800_000_000_000;
/**
 * Equals the client's renewal window, so the default session, with 60 days left, is not renewed.
 */
const DAYS_30 = 2_592_000_000;

function sessionOf(uid: number, endsInMs = 2 * DAYS_30) {
  // `exp` is in seconds, while the clock runs in milliseconds. The uid in the last part keeps the
  // tokens of two people apart even when they end together, and the client compares sessions by
  // token.
  const token = `header.${btoa(JSON.stringify({ exp: (NOW + endsInMs) / 1000 }))}.signature-${uid}`;
  // Going through the parser fills in the defaults, such as `avatarSource`, so that the session
  // equals what the client reads back.
  return parseAuthSession({ token, user: { uid, wcaId: null, name: '', avatar: '' } })!;
}

/** A client whose requests wait until the test answers them. */
function phoneWith(stored?: object) {
  const keychain = new Map(stored ? [['session', JSON.stringify(stored)]] : []);
  const asked = new Map<string, (response: Response) => void>();
  const clock = { now: NOW };
  const openBrowser = vi.fn(async (_address: string) => {});
  const client = new InstalledAuthClient(
    {
      storage: {
        getItem: async (key) => keychain.get(key) ?? null,
        setItem: async (key, text) => void keychain.set(key, text),
        removeItem: async (key) => void keychain.delete(key),
      },
      // Requests are filed under the last part of their path: "mobile-session/exchange" waits as
      // "exchange", "web-session/ticket" as "ticket".
      fetcher: (address) => new Promise((resolve) => asked.set(address.split('/').at(-1)!, resolve)),
      now: () => clock.now,
      randomBytes,
      digestSha256: async (bytes) => createHash('sha256').update(bytes).digest(),
      getAppId: async () => APP_IDS.release,
      openBrowser,
      // Fails in each test, so a sign-in completes here only because the client ignores a browser
      // that cannot be closed.
      closeBrowser: () => Promise.reject(new Error('closed already')),
    },
    'https://site.example',
  );
  async function seeAsked(call: string) {
    // The client reads storage, in turn, before it sends anything, so the request appears only
    // some ticks after the call.
    await expect.poll(() => asked.has(call), { interval: 1 }).toBe(true);
    return asked.get(call)!;
  }
  async function answer(call: string, body: object | number) {
    (await seeAsked(call))(typeof body === 'number' ? new Response(null, { status: body }) : Response.json(body));
    // Forgotten once answered, so that a later wait for the same call finds the new request and
    // not this one.
    asked.delete(call);
  }
  async function startForLink() {
    await client.start('en');
    // The link is built from the address the browser was given, so it carries the state of the
    // request that is stored.
    const query = new URL(openBrowser.mock.lastCall![0]).searchParams;
    return `${query.get('callback_url')}?ticket=${'t'.repeat(43)}&state=${query.get('state')}`;
  }
  async function signIn(session: object) {
    // `finish` cannot settle before the exchange is answered, so both have to be awaited together.
    await Promise.all([client.finish(await startForLink()), answer('exchange', session)]);
  }
  return { client, keychain, clock, openBrowser, seeAsked, answer, startForLink, signIn };
}

afterEach(() => vi.useRealTimers());

test('a callback counts with the right state, within ten minutes, and once', async () => {
  const { client, keychain, clock, answer, startForLink } = phoneWith();
  const expired = await startForLink();
  clock.now += 600_000;
  // Exactly 600,000 ms is still within the lifetime, so the second start reuses the stored request
  // and its state. One millisecond more ends it.
  expect(await startForLink()).toBe(expired);
  clock.now++;
  await expect(client.finish(expired)).rejects.toThrow('mobile auth request expired');

  const link = await startForLink();
  await expect(client.finish(expired)).rejects.toThrow('mobile auth state mismatch');
  // Both calls share one run, so a single answer to the exchange settles the two.
  const [first, second] = await Promise.all([
    client.finish(link),
    client.finish(link),
    answer('exchange', sessionOf(1)),
  ]);
  expect([first, second, [...keychain.keys()]]).toEqual([sessionOf(1), sessionOf(1), ['session']]);
  // The stored request went with the first success, so the link has nothing left to match.
  expect(await client.finish(link)).toBeUndefined();
});

test('the link that once launched the app is no failure at later starts, though nobody is signed in', async () => {
  const { client, clock, startForLink } = phoneWith();
  const old = await startForLink();
  await client.logout();
  expect(await client.finish(old)).toBeUndefined();
  await startForLink();
  clock.now += 600_001;
  // What waits now is an expired request with another state. It is removed quietly, where the
  // expired request's own link would have thrown.
  expect(await client.finish(old)).toBeUndefined();
});

test('nor is it one while a new sign-in waits, which its own link still finishes', async () => {
  const { client, clock, answer, startForLink } = phoneWith();
  const old = await startForLink();
  clock.now += 600_001;
  const link = await startForLink();
  const tell = vi.fn();
  let open = (_: string): void => {};
  const binding = {
    client,
    getLaunchUrls: async () => [old],
    listen: async (onAddress: typeof open) => {
      open = onAddress;
      return { remove() {} };
    },
  };
  new InstalledAuth(binding, () => 'en', tell).begin();
  open(old);
  await expect.poll(() => tell).toHaveBeenCalled();
  // The newer request is still valid and has another state, so `finish(old)` rejects with a
  // mismatch. What is told must nevertheless carry no error.
  expect(tell.mock.calls).toEqual([[{ session: undefined, loading: false }]]);
  open(link);
  await answer('exchange', sessionOf(1));
  await expect.poll(() => tell.mock.lastCall![0]).toMatchObject({ session: sessionOf(1), error: false });
});

test('a browser that does not open leaves no request behind', async () => {
  const { client, keychain, openBrowser } = phoneWith();
  openBrowser.mockRejectedValue(new Error('no browser'));
  await expect(client.start('zh', 'wca')).rejects.toThrow('no browser');
  expect(openBrowser.mock.lastCall![0]).toMatch(
    /mobile\?callback_url=.*&code_challenge=.*&lang=zh&state=.*&provider=wca$/,
  );
  // The request is stored before the browser opens, so the failed start has to remove it again.
  expect(keychain.size).toBe(0);
});

/**
 * Renewal starts when no more than 30 days are left: `ending` has exactly 30 and is renewed,
 * `lasting` has one second more and is not.
 */
const [lasting, ending, renewed] = [sessionOf(1, DAYS_30 + 1000), sessionOf(1, DAYS_30), sessionOf(1)];
const renamed = { ...lasting, user: { ...lasting.user, name: 'Ann' } };

test.each([
  ['takes a new name', lasting, { me: renamed }, renamed],
  ['renews a token near its end', ending, { refresh: renewed, me: 500 }, renewed],
  ['keeps the session through failures', ending, { refresh: 500, me: {} }, ending],
  ['signs out when the token is refused', ending, { refresh: 401 }, undefined],
  ['signs out when the renewed one is', ending, { refresh: renewed, me: 401 }, undefined],
  ['drops what is no session', { token: 1 }, {}, undefined],
])('restoring %s', async (_, stored, answers, expected) => {
  const { client, keychain, answer } = phoneWith(stored);
  const restored = client.restore();
  // The answers must be listed in the order of the requests, "refresh" before "me", as the second
  // is sent only after the first is settled.
  for (const [call, body] of Object.entries(answers)) await answer(call, body);
  // For a session that is gone both sides are undefined: `JSON.stringify(undefined)` gives
  // undefined, as does a missing key.
  expect([await restored, keychain.get('session')]).toEqual([expected, JSON.stringify(expected)]);
});

test('a token that is being renewed is not given out; the new one is, before the server has confirmed it', async () => {
  const { client, seeAsked, answer } = phoneWith(ending);
  const meanwhile = vi.fn();
  const restored = client.restore(meanwhile);
  await answer('refresh', renewed);
  await seeAsked('me');
  // The "me" request is still unanswered here, so the new token was handed over without waiting
  // for it.
  expect(meanwhile.mock.calls).toEqual([[renewed]]);
  await Promise.all([restored, answer('me', renewed)]);
});

test.each([
  ['me', renamed, undefined],
  ['me', renamed, sessionOf(2)],
  ['me', 401, sessionOf(2)],
  ['ticket', 401, sessionOf(2)],
])('a late answer to "%s" leaves alone what has happened since', async (call, body, since) => {
  const { client, seeAsked, answer, signIn } = phoneWith(lasting);
  const asking = call === 'me' ? client.restore() : client.issueWebSessionTicket();
  // The request must have left with the old token before the session changes, or there would be no
  // late answer to test.
  await seeAsked(call);
  await (since ? signIn(since) : client.logout());
  // The refused ticket call rejects, which is expected here, as only the stored session matters.
  await Promise.allSettled([asking, answer(call, body)]);
  expect(await client.readSession()).toEqual(since);
});

test.each([
  [401, [[{ session: undefined }]]],
  [500, []],
])('a ticket answered %i ends the shown session only if the stored one has gone', async (status, told) => {
  const { client, answer } = phoneWith(lasting);
  const tell = vi.fn();
  const binding = { client, getLaunchUrls: async () => [], listen: async () => ({ remove() {} }) };
  const refused = expect(new InstalledAuth(binding, () => 'en', tell).issueWebSessionTicket()).rejects.toThrow(
    'failed',
  );
  await Promise.all([refused, answer('ticket', status)]);
  // Gives callbacks still queued a chance to run, so that the empty list for status 500 means
  // nothing was told, not that it was checked too early.
  await new Promise((resolve) => setImmediate(resolve));
  expect(tell.mock.calls).toEqual(told);
});

test('signing out voids an exchange under way', async () => {
  const { client, keychain, seeAsked, answer, startForLink } = phoneWith();
  const finished = client.finish(await startForLink());
  // By now the exchange has noted the count of sign-outs. `logout` raises it, so the answer is
  // discarded before anything is saved.
  await seeAsked('exchange');
  await client.logout();
  await answer('exchange', lasting);
  expect([await finished, keychain.size]).toEqual([undefined, 0]);
});

test('an answer that stalls after its headers is given up, and the link still works', async () => {
  vi.useFakeTimers();
  const { client, keychain, seeAsked, startForLink } = phoneWith();
  const failure = client.finish(await startForLink()).catch((error) => error.name);
  // The stream never delivers or closes, so the headers arrive and reading the body hangs until
  // the timeout.
  (await seeAsked('exchange'))(new Response(new ReadableStream()));
  await vi.advanceTimersByTimeAsync(12_000);
  // The timeout is thrown before the pending request is touched, so it stays stored for another
  // try.
  expect([await failure, [...keychain.keys()]]).toEqual(['TimeoutError', ['pending_auth']]);
});
