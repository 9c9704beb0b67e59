import { afterEach, expect, test, vi } from 'vitest';
import { firstScrambleSource } from './first-source.ts';

const build = vi.hoisted(() => ({ namesRealServer: false }));
vi.mock('../base/build-addresses.ts', () => build);
afterEach(() => void vi.unstubAllGlobals());

const saved = JSON.stringify({ t: Date.now(), pools: { key: [['R', {}]] } });

test.each([
  { namesRealServer: false, onLine: true, pool: saved, source: 'random' },
  { namesRealServer: true, onLine: true, pool: null, source: 'wca' },
  { namesRealServer: true, onLine: false, pool: saved, source: 'wca' },
  { namesRealServer: true, onLine: false, pool: '{"t":', source: 'random' },
])('real server $namesRealServer, online $onLine: $source', ({ namesRealServer, onLine, pool, source }) => {
  build.namesRealServer = namesRealServer;
  vi.stubGlobal('navigator', { onLine });
  vi.stubGlobal('localStorage', { getItem: () => pool });
  expect(firstScrambleSource()).toBe(source);
});
