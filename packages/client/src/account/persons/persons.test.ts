/*
 * Checks the WCA person lookups and the persons index against a stubbed global fetch, so nothing
 * reaches the network. The remote cases compare the paths requested, to tell a remembered answer
 * from a repeated question; the index cases load a small file and scan it.
 */
import { gzipSync } from 'node:zlib';
import { afterEach, expect, test, vi } from 'vitest';
import { loadPersonsIndex, scanPersonsIndex } from './index-rows.ts';
import { lookupWcaPerson, searchWcaPersons } from './wca-persons.ts';

afterEach(() => vi.unstubAllGlobals());

const person = { id: '2099MADE01', name: 'Made-up (虚构)', country: { iso2: 'CN' } };
const parsed = { id: person.id, name: person.name, country_iso2: 'CN' };

test.each([
  ['/persons/2099MADE01', () => lookupWcaPerson(' 2099made01 '), { person }, undefined, parsed],
  ['/persons?q=a%20%26b', () => searchWcaPersons(' A &b', 1), [null, { person }, { person }], [], [parsed]],
])('%s: an answer is remembered and a failure is not', async (path, ask, body, nothing, answer) => {
  const fetch = vi.fn().mockRejectedValueOnce(new TypeError('offline')).mockResolvedValueOnce(Response.json(body));
  vi.stubGlobal('fetch', fetch);
  expect(await ask()).toEqual(nothing);
  // Two simultaneous asks and a later one share a single request, so with the failed first one
  // there are two calls in all.
  expect([...(await Promise.all([ask(), ask()])), await ask()]).toEqual([answer, answer, answer]);
  expect(fetch.mock.calls.map(([address]) => address.split('/api/v0')[1])).toEqual([path, path]);
});

const file = JSON.stringify([['2099MADE01', 'Ana (安娜)', 'BR'], null, [1, 2], ['2099MADE02', 'Diana', null]]);

test.each([
  ['packed', new Uint8Array(gzipSync(file))],
  ['unpacked', file],
])('the index may arrive %s, and damaged rows are left out', async (_, body) => {
  vi.stubGlobal('fetch', async () => new Response(body));
  const index = await loadPersonsIndex('/persons');
  // 'ANA' finds Ana and, in the middle of the word, Diana, whose null country reads as ''. The
  // rows null and [1, 2] are dropped.
  expect(scanPersonsIndex(index, ' ANA', 20)).toMatchObject([{ iso2: 'BR' }, { name: 'Diana', iso2: '' }]);
  expect(scanPersonsIndex(index, 'made', 1)).toHaveLength(1);
  expect(scanPersonsIndex(index, ' ', 20)).toEqual([]);
});
