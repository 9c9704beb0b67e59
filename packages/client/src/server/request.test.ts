/*
 * Runs the request helpers, the static-file cache and the address functions against made-up
 * fetchers and environment variables, so no network is touched. Timers, stubs and module state are
 * shared by the tests, and are therefore put back or reset around them.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { type Fetcher, requestJson, requestWithTimeout } from './request.ts';
import { loadCachedStaticJson } from './static-files.ts';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
});

/**
 * The headers come at once, but the stream neither delivers nor closes, so reading the body never
 * ends.
 */
const stalledBody: Fetcher = async () => new Response(new ReadableStream());

test('a body that stalls runs into the time-out, and an abort is told apart from that', async () => {
  vi.useFakeTimers();
  const caller = new AbortController();
  // The first request has no signal, so the clock alone can end it.
  const failures = [{}, { signal: caller.signal }].map((options) =>
    requestWithTimeout(stalledBody, '/x', options).catch((error) => error.name),
  );
  caller.abort();
  // Exactly the default time-out of `requestWithTimeout`; fake time makes it pass at once.
  await vi.advanceTimersByTimeAsync(12_000);
  expect(await Promise.all(failures)).toEqual(['TimeoutError', 'AbortError']);
});

// The 204 counts as OK, so it gets past the status check and fails when its empty body is parsed.
test.each([
  [Response.json(7, { status: 503 }), 'HTTP 503'],
  [Response.json('seven'), 'invalid server answer'],
  [new Response(null, { status: 204 }), 'JSON'],
])('an answer is not believed: %#', async (response, message) => {
  const parseNumber = (body: unknown) => (typeof body === 'number' ? body : undefined);
  await expect(requestJson(async () => response, '/x', parseNumber)).rejects.toThrow(message);
});

test('a static file is kept once it has arrived, a failure is not', async () => {
  const fetcher = vi
    .fn<Fetcher>(async () => Response.json({ a: 1 }))
    .mockResolvedValueOnce(new Response('', { status: 500 }));
  const load = () => loadCachedStaticJson({ fetcher, url: '/file?x=1' });
  await expect(load()).rejects.toThrow('HTTP 500');
  expect(await load()).toBe(await load());
  // Three loads make two fetches: the failed one and the first success.
  expect(fetcher.mock.calls.map(([address]) => address)).toEqual(Array(2).fill('/file?x=1&v=20260821-222-types'));
});

test('a build that names its servers uses no other address', async () => {
  for (const name of ['api', 'static', 'site'])
    vi.stubEnv(`TAVRINEL_${name.toUpperCase()}_BASE`, `https://${name}.example`);
  vi.stubEnv('TAVRINEL_WCA_BASE', '');
  vi.stubEnv('DEV', false);
  // Drops modules already loaded, so that the imports below evaluate them under the stubbed
  // variables.
  vi.resetModules();
  const { mobileApiUrl, statsUrl, staticAssetUrl, wcaApiUrl } = await import('./addresses.ts');
  expect([mobileApiUrl('v1/x'), mobileApiUrl(''), wcaApiUrl('/x'), statsUrl('/x'), staticAssetUrl('x')]).toEqual([
    'https://api.example/v1/x',
    'https://api.example/',
    'https://api.example/api/v0/x',
    'https://static.example/x',
    'https://static.example/x',
  ]);
  expect(await import('../base/build-addresses.ts')).toMatchObject({
    namesRealServer: true,
    siteOrigin: 'https://site.example',
  });
});
