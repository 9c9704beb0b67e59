/*
 * Drives a registrar through a fake phone whose keychain, push status and server are plain objects
 * that a test can change between calls. Requests with a body are logged as method, installation id
 * and token, and the tests compare that log with the order in which registrations and withdrawals
 * must go out.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { type PushPort, PushRegistrar, type PushStatus } from './push-registrar.ts';

const [ann, bob] = [1, 2].map((uid) => ({ token: `token-${uid}`, user: { uid } }));

function phoneWith(change: Partial<PushStatus> = {}) {
  const keychain = new Map<string, string>();
  const status = { configured: true, enabled: true, clientId: 'phone', ...change };
  const server = { enabled: true, isReachable: true, onConfig: () => {} };
  const sent: string[] = [];
  // Counts up at each new identity, so '#2' in the log shows that the withdrawn '#1' was not used
  // again.
  let installations = 0;
  const port: PushPort = {
    storage: {
      getItem: async (key) => keychain.get(key) ?? null,
      setItem: async (key, text) => void keychain.set(key, text),
      removeItem: async (key) => void keychain.delete(key),
    },
    appId: async () => 'app',
    identity: () => ({ installationId: `#${++installations}`, secret: 'secret' }),
    start: async () => status,
    status: async () => status,
    stop: async () => {},
    async request(method, _path, body, token = '') {
      if (!server.isReachable) throw new Error('offline');
      // The config question has no body and goes to onConfig instead, where a test can step in
      // mid-pass. A DELETE carries no token, hence the trim.
      if (body) sent.push(`${method} ${(body as { installationId: string }).installationId} ${token}`.trim());
      else server.onConfig();
      return server;
    },
  };
  return { port, registrar: new PushRegistrar(port), keychain, server, sent };
}

afterEach(() => vi.useRealTimers());

test('a phone is registered once an hour, and withdrawn before another user gets it', async () => {
  vi.useFakeTimers();
  const { registrar, sent } = phoneWith();
  await Promise.all([registrar.sync(ann), registrar.sync(ann)]);
  // After exactly an hour the age is no longer below the limit, so the same id is put again.
  vi.advanceTimersByTime(3_600_000);
  await registrar.sync(ann);
  await registrar.sync(bob);
  await registrar.logout();
  // Bob's token is the one just signed out, so this sync adds no request.
  await registrar.sync(bob);
  expect(sent).toEqual(['PUT #1 token-1', 'PUT #1 token-1', 'DELETE #1', 'PUT #2 token-2', 'DELETE #2']);
});

test('a withdrawal that fails is made up for after a restart', async () => {
  const { port, registrar, keychain, server, sent } = phoneWith();
  await registrar.sync(ann);
  server.isReachable = false;
  await expect(registrar.logout()).rejects.toThrow('offline');
  server.isReachable = true;
  // A new registrar over the same keychain acts as the restart: it finds the noted withdrawal,
  // sends it and clears the entry.
  await new PushRegistrar(port).sync(undefined);
  expect([sent.at(-1), keychain.size]).toEqual(['DELETE #1', 0]);
});

test.each<[string, Partial<PushStatus>, (phone: ReturnType<typeof phoneWith>) => unknown]>([
  ['without a provider', { configured: false }, ({ server }) => Object.assign(server, { isReachable: false })],
  ['without permission', { enabled: false }, () => {}],
  ['when the server sends none', {}, ({ server }) => Object.assign(server, { enabled: false })],
  [
    'after a sign-out meanwhile',
    {},
    ({ server, registrar }) => Object.assign(server, { onConfig: () => registrar.logout() }),
  ],
])('nothing is registered %s', async (_, status, prepare) => {
  const phone = phoneWith(status);
  prepare(phone);
  await phone.registrar.sync(ann);
  expect(phone.sent).toEqual([]);
});
