/*
 * Checks the rank client and the badges made from ranks. The client runs on a fake fetcher that
 * hands out queued responses and records its calls, which lets the tests tell a cached answer from
 * a fetched one. The badge functions are given plain data.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { Fetcher } from '../../server/request.ts';
import { personalRank, rankBadges, rankTitle } from './rank-badges.ts';
import { createRankClient } from './rank-client.ts';

afterEach(() => vi.useRealTimers());

function clientWith(...answers: Response[]) {
  // Once the queued responses are used up, every further call gets a world rank of 5.
  const fetcher = vi.fn<Fetcher>(async () => answers.shift() ?? Response.json({ rank: 5 }));
  return { fetcher, client: createRankClient({ apiUrl: (path) => path, fetcher }) };
}
const refusal = () => new Response('', { status: 503 });

test.each([
  ['333bld', 949.6, 'single', 'event=333bf&type=single&centis=950'],
  ['333ni', 950.4, 'average', 'event=333bf&type=average&centis=950'],
  ['333fm', 25, 'single', 'event=333fm&type=single&centis=25'],
  ['333fm', 25, 'average', undefined],
  ['333mr', 950, 'single', undefined],
  ['333', 0.4, 'single', undefined],
  ['333', Number.NaN, 'single', undefined],
] as const)('%s, %d, %s asks for %s', async (event, centis, type, query) => {
  const { client, fetcher } = clientWith();
  expect(await client.fetchRankFor(event, centis, type)).toEqual(query ? { world: { rank: 5, total: 0 } } : null);
  expect(fetcher.mock.calls[0]?.[0]).toBe(query && `/v1/wca/rank-for?v=2&${query}`);
});

test('an answer lasts a minute, even a useless one; a refusal does not', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const { client, fetcher } = clientWith(refusal(), Response.json({ national: { rank: 1 } }));
  // The first call is refused and keeps nothing. The second gets a reply without a world rank,
  // kept as null, and 'us' finds it under the same key: two requests for three calls.
  for (const country of ['US', 'US', 'us']) expect(await client.fetchRankFor('333', 950, 'single', country)).toBeNull();
  expect(fetcher).toHaveBeenCalledTimes(2);
  // At exactly 60 seconds the entry counts as expired.
  vi.setSystemTime(Date.now() + 60_000);
  expect(await client.fetchRankFor('333', 950, 'single', 'US')).toMatchObject({ world: { rank: 5 } });
});

test('batches ask for each rank once, and again after a refusal', async () => {
  const { client, fetcher } = clientWith(refusal(), Response.json({ results: [{ rank: 7, total: 9 }] }));
  // 950.2 rounds to the same key as 950, and 0 can have no rank, so only the first and last items
  // are sent.
  const items = [950, 950.2, 0, 1200].map((value) => ({ event: '333', value, type: 'single' as const }));
  await client.prefetchRanksForWca(items, 'Comp');
  // The first of these claims both keys before it waits for the reply, so the second has nothing
  // to send.
  await Promise.all([client.prefetchRanksForWca(items, 'Comp'), client.prefetchRanksForWca(items, 'Comp')]);
  const sent = { excludeComp: 'Comp', items: [items[0], items[3]] };
  expect(fetcher.mock.calls.map(([, options]) => JSON.parse(options!.body as string))).toEqual([sent, sent]);
  // 1200 is null because the reply holds one result for two items; 1300 was not asked for and
  // stays undefined.
  const cached = [950, 1200, 1300].map((value) => client.getCachedRankForWca('333', value, 'single', '', 'Comp'));
  expect(cached).toEqual([{ world: { rank: 7, total: 9 } }, null, undefined]);
});

test('a personal rank counts the finished results that are strictly better', () => {
  const rows = [
    { event_id: '333', attempts: [1000, -1, 0, 1200], average: 1100 },
    { event_id: '333', live: true, attempts: [900], average: 900 },
    { event_id: '222', attempts: null },
    null,
  ];
  // Only 1000 and 1200 are counted here: -1 and 0 are dropped, and so is the live 900.
  expect([1000, 1001, 1300].map((centis) => personalRank(rows, '333', 'single', centis))).toEqual([1, 2, 3]);
  expect(personalRank(rows, '333', 'average', 1300)).toBe(2);
  expect(personalRank(rows, '222', 'single', 300)).toBeUndefined();
});

test('a record hides the narrower ranks, and the title spells the rest out', () => {
  const at = (rank: number) => ({ rank, total: 5000 });
  const official = { national: at(1), continental: at(3), world: at(1240) };
  const badges = rankBadges(['WR', 'CR', 'NR', 'PR'], 1, official, 'cn');
  expect(badges.map(({ label }) => label)).toEqual(['NR', 'AsR', 'WR']);
  // 'constructor' is no country but a name that plain objects inherit; the label must still fall
  // back to 'CR'.
  expect(rankBadges(['PR', 'CR'], 2, official, 'constructor').map(({ label }) => label)).toEqual(['PR', 'CR']);
  expect(rankTitle(badges, 'minx', 'single', 'en')).toBe(
    'National #1 / Continent #3 / World #1,240 (WCA Mega single, vs historical competition results, not a live official rank)',
  );
});
