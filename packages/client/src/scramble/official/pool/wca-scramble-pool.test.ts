/*
 * Runs the whole pool against a scripted server, an in-memory store and a fake clock, and checks
 * what comes out of it. Most tests build a pool with `poolOver`, pull scrambles through `draw`,
 * and compare the texts and the number of requests. The cases cover small sources, competitions,
 * server faults, batches, examples, and rows restored from this or an older release. Because the
 * clock is fake, retries, timeouts and delayed saving pass without real waiting.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Fetcher } from '../../../server/request.ts';
import { type WcaSourceRequest, wcaRequestIdentity } from '../official-request.ts';
import { createScrambleStatsClient } from '../scramble-stats-client.ts';
import { olderRowsOf } from './older-rows.ts';
import { buildWcaPoolSource } from './pool-source.ts';
import type { SmallStore } from './pool-storage.ts';
import { hasSavedRow, SAVED_POOL_KEY } from './saved-pool.ts';
import { createWcaScramblePool, type WcaPoolOptions, type WcaScramblePool } from './wca-scramble-pool.ts';

const DAY = 86_400_000;
/**
 * A row as the server sends it. The text repeats the number, so an expected "R2" tells which row
 * was served.
 */
const row = (n: number, e = '333') => ({ scramble: `R${n}`, ci: 'Open2020', cn: 'Open', e, r: 'f', g: 'A', n, x: 0 });
const answer = (...scrambles: unknown[]) => Response.json({ scrambles });
/**
 * The fields that competition records share, in their long names; tests add the number and the
 * scramble.
 */
const place = { eventId: '333', roundTypeId: 'f', groupId: 'A', isExtra: false, optimalScramble: undefined };
/**
 * No competition and no dates, so rows come from random samples.
 */
const allTime = buildWcaPoolSource({ event: '333' });

let store: SmallStore;
// Each test starts with an empty store. Several pools within one test share it, which stands for
// restarts of the app.
beforeEach(() => {
  const items = new Map<string, string>();
  store = { getItem: (key) => items.get(key) ?? null, setItem: (key, text) => void items.set(key, text) };
  vi.useFakeTimers();
  vi.spyOn(console, 'debug').mockImplementation(() => {});
});
afterEach(() => void vi.useRealTimers());

/**
 * `String` as `apiUrl` leaves paths as they are. `more` is spread last, so a test can replace any
 * part.
 */
const poolOver = (fetcher: Fetcher, more: Partial<WcaPoolOptions> = {}) =>
  createWcaScramblePool({
    ...{ fetcher, apiUrl: String, storage: () => store, storageKey: SAVED_POOL_KEY },
    difficulty: createScrambleStatsClient({ fetcher, apiUrl: String, statsUrl: String }),
    // Out of order on purpose, so that the sorting shows.
    loadCompetition: async () => [3, 1, 2].map((n) => ({ ...place, scrambleNumber: n, scramble: `R${n}` })),
    loadExamples: async () => undefined,
    filterRows: async (_, rows) => rows,
    ...more,
  });

/**
 * Draws one after another and notes the scramble or, if there is none, the kind of outcome, so
 * failures can be compared like results.
 */
async function draw(pool: WcaScramblePool, count: number, source = allTime): Promise<string[]> {
  const drawn: string[] = [];
  while (drawn.length < count) {
    const { result } = pool.startNext(source);
    // Must run before the result is awaited: retries and timeouts wait on the fake clock, which
    // nothing else moves. It also lets the delayed save happen.
    await vi.runAllTimersAsync();
    const outcome = await result;
    drawn.push(outcome.kind === 'ready' ? outcome.value.scramble : outcome.kind);
  }
  return drawn;
}

test('a small source is asked once, drops bad rows, and never repeats a scramble at once', async () => {
  // Seven rows, of which three survive: one is a duplicate, one has the number 0, one is of
  // another event and one is null. Seven is below the batch size, so the source counts as complete
  // and one request is enough.
  const fetcher = vi.fn(async () => answer(row(1), row(1), row(2), row(3), row(0), row(4, '222'), null));
  const pool = poolOver(fetcher);
  expect(new Set(await draw(pool, 3)).size).toBe(3);
  expect(pool.wcaPoolProgress(allTime)).toEqual({ seen: 3, total: 3 });
  const drawn = await draw(pool, 200);
  // Compares each draw with the one before it; an empty result means no immediate repeat.
  expect(drawn.filter((scramble, at) => scramble === drawn[at - 1])).toEqual([]);
  expect(fetcher).toHaveBeenCalledOnce();
});

test('a competition goes round in its order, unfiltered where the index lacks it', async () => {
  // The statistics know step 5 of this stage, but the index answers with no scrambles at all for
  // the competition.
  const cross = { variants: { std: { data: { cross: { BGORWY: { min: 3.5, max: 5 } } } } } };
  const fetcher: Fetcher = async (address) =>
    Response.json(
      address.includes('stats') ? { sets: { wca: cross } } : { total: 0, page: 1, pageSize: 1, scrambles: [] },
    );
  const pool = poolOver(fetcher);
  const source = buildWcaPoolSource({ event: '333', wcaComp: 'Open2020', wcaDifficultyOn: true, wcaDiffSteps: [5] });
  // Five rounds of three make 15 rows; cutting the last two characters leaves the 14 that were
  // drawn.
  expect((await draw(pool, 14, source)).join('')).toBe('R1R2R3'.repeat(5).slice(0, -2));
  expect(pool.isWcaCompUnindexed(source)).toBe(true);
});

// Each case gives the fault, the outcome and the number of requests until then. A 404 settles the
// matter at once, while the other faults are tried again until the pool gives up.
test.each<[string, () => Promise<Response>, string, number]>([
  ['404', async () => new Response(null, { status: 404 }), 'confirmed-empty', 1],
  ['503', async () => new Response(null, { status: 503 }), 'exhausted', 7],
  ['no JSON', async () => new Response('<html>'), 'exhausted', 7],
  ['an empty list', async () => answer(), 'exhausted', 7],
  ['silence', () => new Promise(() => {}), 'exhausted', 7],
])('%s ends the wait, and the next try asks again', async (_, fault, outcome, requests) => {
  const fetcher = vi.fn(fault);
  const pool = poolOver(fetcher);
  expect([await draw(pool, 1), fetcher.mock.calls.length]).toEqual([[outcome], requests]);
  fetcher.mockImplementation(async () => answer(row(1)));
  // With a single row there is nothing else to serve, so here a repeat is right.
  expect(await draw(pool, 2)).toEqual(['R1', 'R1']);
});

test.each<[string, () => Promise<Response>, object]>([
  ['one row', async () => answer(row(1)), { kind: 'ready', rows: [{ scramble: 'R1' }], closed: true }],
  ['404', async () => new Response(null, { status: 404 }), { kind: 'confirmed-empty' }],
  ['503', async () => new Response(null, { status: 503 }), { kind: 'transient-error' }],
])('a batch joins the load under way, tells of %s and takes nothing', async (_, reply, batch) => {
  const fetcher = vi.fn(reply);
  const pool = poolOver(fetcher);
  // Starts the load that the batch has to join; a second request would break the count below.
  pool.prefetchWca(allTime);
  expect(await pool.loadBatch(allTime, new AbortController().signal)).toMatchObject(batch);
  expect(fetcher).toHaveBeenCalledOnce();
  // Peeking after the batch still finds the row, which shows that the batch did not use it up.
  expect(pool.peekWcaRow(allTime)?.scramble).toBe('rows' in batch ? 'R1' : undefined);
});

test('a batch that is called off ends its load, so that the next row does not wait for it', async () => {
  // The first request never ends and later ones answer. The last expectation can hold only if the
  // abort frees the pool to ask again.
  const pool = poolOver(vi.fn(async () => answer(row(1))).mockReturnValueOnce(new Promise(() => {})));
  const waiting = new AbortController();
  const batch = pool.loadBatch(allTime, waiting.signal);
  waiting.abort();
  expect(await batch).toEqual({ kind: 'transient-error' });
  expect(await pool.nextWcaRow(allTime, new AbortController().signal)).toMatchObject({ scramble: 'R1' });
});

test('the examples serve a case type that the server has no sample of', async () => {
  // The sample's id 7 points to its competition, event, number, round and group. The expected "F"
  // is its optimal scramble, not "R U".
  const puzzle = { types: { eg: [['7', 'R U', 'F']] }, idMeta: { 7: ['Open2020', '222', 1, 'f', 'A', 0] } };
  const pool = poolOver(async () => new Response(null, { status: 404 }), {
    loadExamples: async () => ({ puzzles: { 222: puzzle } }),
  });
  expect(await draw(pool, 2, buildWcaPoolSource({ event: '222', scramble222Type: 'eg' }))).toEqual(['F', 'F']);
});

// Rows stay good for a week, so 6 days pass and 8 don't. A negative age is a clock set back since
// the save: 4 minutes lie within the slack of 5, and 10 do not.
test.each([
  [6 * DAY, 'R2'],
  [8 * DAY, undefined],
  [-240_000, 'R2'],
  [-600_000, undefined],
])('a pool saved %d ms ago goes on with %s', async (age, scramble) => {
  // One draw from a full batch uses R1, so the saved queue begins with R2.
  await draw(
    poolOver(async () => answer(...Array.from({ length: 50 }, (_, at) => row(at + 1)))),
    1,
  );
  vi.setSystemTime(Date.now() + age);
  expect(hasSavedRow(() => store, { event: '333' })).toBe(scramble !== undefined);
  // This server never answers, so a row can only come from the store.
  expect(poolOver(() => new Promise(() => {})).peekWcaRow(allTime)?.scramble).toBe(scramble);
});

test('the rows of an older release are taken over once, and only for the source that they fit', () => {
  const record = { ...place, competitionId: 'Open2020', competitionName: 'Open', scrambleNumber: 1, scramble: 'old' };
  const stored = JSON.stringify({ savedAt: Date.now(), scrambles: [record] });
  store.setItem('tavrinel.mobile.real-scrambles.333.v1', stored);
  // The same records under the key of one particular competition, next to the document that names
  // no source.
  store.setItem(
    `tavrinel.mobile.real-scrambles.${wcaRequestIdentity({ event: '333', wcaComp: 'Open2020' })}.v6`,
    stored,
  );
  // Each call makes a new pool over the same store. The second plain wish finds the mark that its
  // rows were already taken over. "Other" has no document of its own, and the nameless one is not
  // used for a narrower wish.
  const first = (request: Partial<WcaSourceRequest>) =>
    poolOver(() => new Promise(() => {}), { restoreSource: (source) => olderRowsOf(source, () => store) }).peekWcaRow(
      buildWcaPoolSource({ event: '333', ...request }),
    )?.scramble;
  expect([{}, {}, { wcaComp: 'Other' }, { wcaComp: 'Open2020' }].map(first)).toEqual([
    'old',
    undefined,
    undefined,
    'old',
  ]);
});
