/*
 * Checks which source the timer starts with for combinations of server, connection and saved pool.
 * The build flag is mocked, and the browser's globals are stubbed anew for each case.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { firstScrambleSource } from './first-source.ts';
import { buildWcaPoolSource, wcaPoolKey } from './official/pool/pool-source.ts';

/**
 * Hoisted because vi.mock runs before the imports; the mock returns this same object, so a case
 * can change the flag later.
 */
const build = vi.hoisted(() => ({ namesRealServer: false }));
vi.mock('../base/build-addresses.ts', () => build);
afterEach(() => void vi.unstubAllGlobals());

/**
 * The key comes from the real pool code, so the saved text is found exactly where the lookup
 * searches.
 */
function savedFor(event: '333' | '444'): string {
  const meta = { ci: 'Madeup2099', cn: 'Made-up', e: event, r: 'f', g: 'A', n: 1, x: 0 };
  return JSON.stringify({ t: Date.now(), pools: { [wcaPoolKey(buildWcaPoolSource({ event }))!]: [['R', meta]] } });
}
const saved = savedFor('333');

// A pool of another event does not help offline, and broken JSON must count as nothing saved
// instead of throwing.
test.each([
  { namesRealServer: false, onLine: true, pool: saved, source: 'random' },
  { namesRealServer: true, onLine: true, pool: null, source: 'wca' },
  { namesRealServer: true, onLine: false, pool: saved, source: 'wca' },
  { namesRealServer: true, onLine: false, pool: savedFor('444'), source: 'random' },
  { namesRealServer: true, onLine: false, pool: '{"t":', source: 'random' },
])('real server $namesRealServer, online $onLine: $source', async ({ namesRealServer, onLine, pool, source }) => {
  build.namesRealServer = namesRealServer;
  vi.stubGlobal('navigator', { onLine });
  vi.stubGlobal('localStorage', { getItem: () => pool });
  expect(await firstScrambleSource({ event: '333' })).toBe(source);
});
