/*
 * Checks how competition lists, their Chinese names and their scrambles are loaded, kept and
 * retried. Each test serves canned bodies through a stubbed global fetch, then serves others to
 * show what was kept and what is asked for again. The modules hold state, so each test imports
 * them itself after the reset.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

/** Serves these bodies by the end of their path; a number is a status. */
function serve(files: Record<string, unknown>) {
  const fetcher = vi.fn(async (address: string) => {
    // A path that matches no name is answered with 404.
    const body = Object.entries(files).find(([name]) => new URL(address).pathname.endsWith(name))?.[1] ?? 404;
    return typeof body === 'number' ? new Response('', { status: body }) : Response.json(body);
  });
  vi.stubGlobal('fetch', fetcher);
  return fetcher;
}

// Gives each test fresh modules; otherwise lists and names kept by one test would answer the next.
beforeEach(() => vi.resetModules());
afterEach(() => vi.unstubAllGlobals());

const row = (id: string, more = {}) => ({
  id,
  name: `${id} 2024`,
  country: 'China',
  start_date: '2024-03-09',
  ...more,
});
const indexes = (past: unknown, upcoming: unknown) => ({ 'past_comps.json': past, 'upcoming_comps.json': upcoming });

test('the lists are merged once, and names that failed to load are asked for again', async () => {
  const { loadCompetitions, localizeCompetitionName } = await import('./competition-index.ts');
  // A is in both lists: it keeps its first place but takes its city from the upcoming row. No
  // names are served, so that load fails and the English name is shown.
  serve(indexes([row('A'), row('B', { country: 'Multiple Countries' })], [row('C'), row('A', { city: 'Hangzhou' })]));
  expect(await loadCompetitions('zh')).toMatchObject([
    { displayName: 'A', displayCity: '杭州', country: 'CN', endDate: '2024-03-09' },
    { id: 'B', country: '' },
    { id: 'C' },
  ]);
  // The index files are gone now, so the rows below can only come from the merged list kept
  // earlier.
  serve({ 'names_zh.json': { 'A 2024': '2024年河畔赛', 'B 2024': 5 } });
  const [first, second] = await loadCompetitions('zh');
  expect(first).toMatchObject({
    displayName: '河畔赛',
    selectedDisplayName: '河畔赛2024',
    searchAliases: ['2024年河畔赛'],
  });
  // The 5 is not text, so B falls back to "B 2024", less the year of its start date.
  expect(second?.displayName).toBe('B');
  expect(localizeCompetitionName('A', 'A 2024', 'zh')).toBe('河畔赛2024');
});

// The first two cases fail while a file is parsed, the last two while the lists are merged. An id
// of one space passes the row check, which refuses only the empty text, but is empty once trimmed;
// " A" likewise trims to a duplicate of A.
test.each([
  [{}, [], 'competition indexes unavailable'],
  [[], [row('A', { start_date: undefined })], 'competition indexes unavailable'],
  [[row(' ')], [row('A'), row('A')], 'all_past_comps.json contains an invalid competition id'],
  [[], [row('A'), row(' A')], 'all_upcoming_comps.json contains duplicate competition id: A'],
])('a bad index fails and is not kept: %#', async (past, upcoming, message) => {
  const { loadCompetitionIndex } = await import('./competition-index.ts');
  serve(indexes(past, upcoming));
  await expect(loadCompetitionIndex()).rejects.toThrow(message);
  serve(indexes([row('A')], []));
  expect(await loadCompetitionIndex()).toHaveLength(1);
});

test('scrambles come from the WCA when ours are unsound; only a list is kept, and only an abort fails', async () => {
  const { loadCompetitionScrambles } = await import('./competition-scrambles.ts');
  const scramble = { event_id: '333', round_type_id: 'f', group_id: 'A', scramble: 'R', is_extra: 0, scramble_num: 1 };
  const silent = serve({});
  expect([await loadCompetitionScrambles('  '), await loadCompetitionScrambles('A')]).toEqual([undefined, undefined]);
  // Both calls belong to A, one for each server; the blank id asked nobody.
  expect(silent).toHaveBeenCalledTimes(2);

  // A scramble number of 0 makes the first answer unsound, so the second server is asked. This
  // also shows that the failed load of A was not kept.
  serve({ '/wca/scrambles': [{ ...scramble, scramble_num: 0 }], '/competitions/A/scrambles': [scramble] });
  const rows = await loadCompetitionScrambles('A');
  expect(rows).toMatchObject([{ scramble: 'R', scrambleNumber: 1 }]);
  // The id is trimmed before the lookup, so the very same array comes back.
  expect(await loadCompetitionScrambles(' A ')).toBe(rows);

  const caller = new AbortController();
  // The first server's 500 is passed over; the abort during the second request must reject instead
  // of giving undefined.
  const abortsAtTheWca = async (address: string) => {
    if (address.includes('/api/v0/')) caller.abort();
    return new Response('', { status: 500 });
  };
  await expect(loadCompetitionScrambles('A', abortsAtTheWca, caller.signal)).rejects.toMatchObject({
    name: 'AbortError',
  });
});
