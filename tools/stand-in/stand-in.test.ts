/** The stand-in as the app meets it: over HTTP, inside Vite's dev server. */
import { createHash } from 'node:crypto';
import { tmpdir } from 'node:os';
import { count222Steps } from '@tavrinel/client/difficulty/cube222/cube222-metrics.ts';
import { parseByDifficultyResponse } from '@tavrinel/client/scramble/official/official-rows.ts';
import { loadCompetitions } from '@tavrinel/client/server/competitions/competition-index.ts';
import { loadCompetitionScrambles } from '@tavrinel/client/server/competitions/competition-scrambles.ts';
import { type Fetcher, requestWithTimeout } from '@tavrinel/client/server/request.ts';
import { fromScramble } from '@tavrinel/puzzle-math/cube3x3x3/twophase.ts';
import { createServer } from 'vite';
import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { USERS } from './accounts.ts';
import { standInOf, standInServer } from './plugin.ts';
import { crossLengths } from './scrambles/cross-lengths.ts';
import { Switches } from './switches.ts';

/**
 * Every test in this file shares this one server and what it keeps in memory, so a mark or session
 * made by one test is still there for the next. Port 0 lets the system pick a free port, which is
 * why the address is read back after listening.
 */
const server = await createServer({
  ...{ configFile: false, root: tmpdir(), logLevel: 'error', plugins: [standInServer()] },
  ...{ server: { port: 0, watch: null, ws: false }, optimizeDeps: { noDiscovery: true } },
});
await server.listen();
const base = server.resolvedUrls!.local[0]!;
/**
 * The site answers on a port of its own. Its number is read from a tag that the plugin puts into
 * the page's head, so a missing tag ends the run here, before any test.
 */
const site = `http://localhost:${/"site-port" content="(\d+)"/.exec(await server.transformIndexHtml('/', '<head></head>'))![1]}`;
const standIn = standInOf(server);
const switches = new Switches(standIn);
const [token, otherToken] = USERS.map((user) => standIn.accounts.openSession(user).token);

// The reset also lets go of answers that are still stalled or held, so a test that fails halfway
// leaves no request hanging.
afterEach(() => {
  switches.reset();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});
afterAll(() => server.close());

/**
 * Taken before a test puts `ask` in place of the global fetch. Without it, `ask` would then call
 * itself without end.
 */
const realFetch = fetch;
const ask: Fetcher = (address, options) => realFetch(new URL(address.replace('http://localhost/', '/'), base), options);
const get = async (path: string) => (await ask(path)).json();
/**
 * A body that is already a string goes out untouched, which lets a test send broken JSON. A bearer
 * of undefined means the first user, while an empty string sends no token at all.
 */
const send = (path: string, body: unknown, bearer = token, method = 'POST') =>
  ask(path, {
    method,
    headers: { Authorization: `Bearer ${bearer}` },
    body: typeof body === 'string' ? body : JSON.stringify(body),
  });

const [codeVerifier, state] = ['v'.repeat(43), 's'.repeat(43)];
/**
 * The page gets only the SHA-256 hash of the verifier. The verifier itself is first sent at the
 * exchange, where the two must match.
 */
function openSignInPage(callback = 'org.example.app://auth/callback') {
  const challenge = createHash('sha256').update(codeVerifier).digest('base64url');
  const query = new URLSearchParams({ callback_url: callback, code_challenge: challenge, lang: 'en', state });
  // The redirect leads to an app's scheme, which fetch cannot follow, so it is kept as the answer
  // and its Location header can be read.
  return ask(`${site}/auth/mobile?${query}`, { redirect: 'manual' });
}
const newTicket = async () => new URL((await openSignInPage()).headers.get('Location')!).searchParams.get('ticket');
const exchange = (ticket: unknown, verifier = codeVerifier) =>
  send('/v1/auth/mobile-session/exchange', { ticket, codeVerifier: verifier });

test('a ticket opens one session, which can be renewed and handed to the site', async () => {
  const ticket = await newTicket();
  const session = await (await exchange(ticket)).json();
  // The first exchange used the ticket up, so the same ticket with the right verifier is now
  // refused.
  expect((await exchange(ticket)).status).toBe(401);
  const renewed = await (await send('/v1/auth/refresh', '', session.token)).json();
  const me = await ask('/v1/auth/me', { headers: { Authorization: `Bearer ${renewed.token}` } });
  expect(await me.json()).toEqual({ user: USERS[0] });
  expect((await (await send('/v1/auth/web-session/ticket', '', renewed.token)).json()).ticket).toMatch(/^[\w-]{43}$/);
});

test('no session for a wrong verifier, an old ticket or a callback on the web', async () => {
  expect((await exchange(await newTicket(), 'w'.repeat(43))).status).toBe(401);
  expect((await openSignInPage('https://auth/callback')).status).toBe(400);
  const ticket = await newTicket();
  // Only Date is faked, because the HTTP calls still need working timers. The server runs in this
  // process and sees the same clock, so the ticket, made just before, is now about 121 seconds
  // old.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 121_000 });
  expect((await exchange(ticket)).status).toBe(401);
});

/**
 * The refused requests below and the marks test use the same key. A refused mark that was stored
 * after all would make the first PATCH there report an update.
 */
const key = { ci: 'MadeupLakeOpen2021', e: '333', r: '1', g: 'A', x: 0, n: 1 };

// Each request is wrapped in a function so that it is sent inside its own test and not while the
// table is built.
test.each([
  ['a forged token', () => send('/v1/auth/refresh', '', `${token}x`), 401],
  ['a solve without a token', () => send('/v1/scramble/optimal-solve', { scrambles: ['R'] }, ''), 401],
  ['broken JSON', () => send('/v1/scramble-marks', '{"ci'), 400],
  ['a body of null', () => send('/v1/scramble-marks', 'null'), 400],
  ['two megabytes', () => send('/v1/scramble-marks', ' '.repeat(2e6)), 413],
  ['a time of nothing', () => send('/v1/scramble-marks', { ...key, country: '', timeCs: 0 }), 400],
  ['a wide move', () => send('/v1/scramble/optimal-solve', { scrambles: ['Rw'] }), 400],
  ['too many', () => ask('/v1/wca/scrambles/random?event=333&count=100000'), 400],
  ['days without competitions', () => ask('/v1/wca/scrambles/random?event=333&count=5&to=2001-01-01'), 404],
  [
    'a stage that is not indexed',
    () => ask('/v1/wca/scrambles/random?event=333&count=5&variant=dr&stage=dr&colors=W&steps=9'),
    404,
  ],
  ['a broken escape', () => ask('/api/v0/competitions/%E0%A4%A/scrambles'), 404],
])('refuses %s', async (_, request, status) => {
  const response = await request();
  expect([response.status, await response.json()]).toEqual([status, { error: expect.any(String) }]);
});

test('marks: one a person, and an update makes none', async () => {
  const mark = (timeCs: number | null, bearer: string | undefined, method: string) =>
    send('/v1/scramble-marks', { ...key, country: '', timeCs }, bearer, method).then((response) => response.json());
  // Nothing is stored yet, so this PATCH must change nothing. The later one runs after the POST
  // and must keep its `createdAt`.
  expect(await mark(900, token, 'PATCH')).toEqual({ ok: true, createdAt: null, updated: false });
  const { createdAt } = await mark(1000, token, 'POST');
  await mark(null, otherToken, 'POST');
  expect(await mark(800, token, 'PATCH')).toEqual({ ok: true, createdAt, updated: true });
  expect(await get(`/v1/scramble-marks?ci=${key.ci}&e=333&r=1&g=A&x=0&n=1`)).toMatchObject({
    count: 2,
    marks: [
      { wcaId: USERS[0].wcaId, timeCs: 800 },
      { wcaId: 'u2', timeCs: null },
    ],
  });
});

test('the client reads the competitions, and the same scrambles from the WCA when the API fails', async () => {
  // The stand-in makes these when first asked. On a busy machine that takes longer than the client waits.
  await get(`/v1/wca/scrambles?compId=${key.ci}`);
  // `loadCompetitions` is not handed a fetcher, so the global one is replaced. The scramble loader
  // below gets `ask` directly.
  vi.stubGlobal('fetch', ask);
  expect(await loadCompetitions('zh')).toContainEqual(
    expect.objectContaining({ displayName: '虚构湖畔公开赛', displayCity: '杭州, 浙江' }),
  );
  const ours = (await loadCompetitionScrambles(key.ci, ask))!;
  const small = ours.find(({ eventId }) => eventId === '222')!;
  expect(small.optimalScramble!.split(' ')).toHaveLength(count222Steps(small.scramble, 'htm')!);
  // The switch matches by the start of the path and lasts until the reset, so retries fail too.
  // The rows must then come from the other source, which has no optimal scramble; `toEqual` treats
  // an undefined field like an absent one.
  switches.fail('/v1/wca/scrambles', 500);
  expect(await loadCompetitionScrambles(key.ci, ask)).toEqual(
    ours.map((row) => ({ ...row, optimalScramble: undefined })),
  );
});

// A wide turn also turns the cube in the hand, so the moves after it act on other faces. In the
// fourth row `Rw U Rw'` does the same as `L F L'`, and `L F' L'` undoes that, leaving every cross
// at 0. Reading `Rw` as a plain `R` would break this.
test.each([
  ['R', { W: 1, Y: 1, G: 1, B: 1, R: 1, O: 0 }],
  ["R U R'", { Y: 0 }],
  ['R2 L2 F2 B2', { W: 4, Y: 4 }],
  ["Rw U Rw' L F' L'", { W: 0, Y: 0, G: 0, B: 0, R: 0, O: 0 }],
  ["Fw U Fw' B L' B' Dw F Dw' U L' U'", { W: 0, Y: 0, G: 0, B: 0, R: 0, O: 0 }],
])('the crosses after %s', (scramble, lengths) => {
  expect(crossLengths(scramble)).toMatchObject(lengths);
});

test('statistics, samples and the index of difficulties agree', async () => {
  const { sets } = await get('/stats/scramble/distribution.json');
  const { min, max } = sets.wca.variants.std.data.cross.WY;
  const target = 'variant=std&stage=cross&colors=WY';
  const ofBin = async (bin: number, more = '') =>
    parseByDifficultyResponse(await get(`/v1/wca/scrambles/by-difficulty?${target}&bin=${bin}${more}`))!;
  expect([(await ofBin(max)).total > 0, (await ofBin(max + 1)).total]).toEqual([true, 0]);
  expect((await ofBin(5, '&names=Made-up Championship 2025')).total).toBe(0);

  const { scrambles } = await ofBin(min);
  const { W, Y } = crossLengths(scrambles[0]!.scramble);
  // WY counts the easier of the two colours, so the smaller length must equal the bin: with W 3
  // and Y 1 the scramble belongs in bin 1.
  expect(Math.min(W!, Y!)).toBe(min);
  const drawn = await get(`/v1/wca/scrambles/random?event=333&count=50&family=1&${target}&steps=${min}`);
  // Compared as sets because a draw has its own order. They can be equal only while the whole bin
  // fits both into the first answer and into a draw of 50.
  expect(new Set(drawn.scrambles)).toEqual(new Set(scrambles));

  // Keys that are whole numbers come in ascending order, so this is the shortest length, as a
  // string.
  const [length] = Object.keys((await get('/stats/scramble/event_lengths.json')).events['333oh'].counts);
  const short = await get(`/v1/wca/scrambles/random?event=333oh&count=1&variant=length&stage=length&steps=${length}`);
  expect(short.scrambles[0].scramble.split(' ')).toHaveLength(Number(length));

  const { metrics, idMeta, comps } = (await get('/stats/scramble/puzzle_examples.json?v=1')).puzzles['222'];
  // The pair comes from the bin for 4 steps. Its id leads to an entry in `idMeta`, whose first
  // item is the position of the competition in `comps`.
  const [id, example] = metrics.face.bins[4][0];
  expect([count222Steps(example, 'face'), comps[idMeta[id][0]][0]]).toEqual([4, expect.stringMatching(/^Made-up/)]);
});

test('a solution arrives as the last event of a stream', async () => {
  const scramble = "R U2 F' L D B2 R' U F2 D'";
  const stream = await (await send('/v1/scramble/optimal-solve', { scrambles: [scramble] })).text();
  expect(stream.match(/(?<=^event: ).*/gm)).toEqual(['loading', 'solving', 'result']);
  const { i, solution } = JSON.parse(stream.trim().split('data: ').at(-1)!);
  // The solution is checked by its effect: scramble and solution together must give a solved cube.
  // Its exact moves are left open, since a scramble can have several solutions.
  expect([i, fromScramble(`${scramble} ${solution}`)]).toEqual([0, fromScramble('')]);
});

test('switches make an answer stall, come late, or be overtaken', async () => {
  // A path for each: a request that was given up may reach a busy machine's server after the next switch is set.
  const stalled = '/stats/all_past_comps.json';
  const slow = '/stats/all_upcoming_comps.json';
  const overtaken = '/stats/comp_names_zh.json';
  const timesOut = (path: string) =>
    expect(requestWithTimeout(ask, path, { timeoutMs: 50 })).rejects.toThrow('request timed out');
  switches.stall(stalled);
  // The headers arrive although the body stalls, so the request itself succeeds. The next line
  // therefore shows that the client's time limit also covers reading the body.
  expect((await ask(stalled)).status).toBe(200);
  await timesOut(stalled);
  switches.slow(slow, 1000);
  await timesOut(slow);

  const order: string[] = [];
  const held = switches.hold(overtaken);
  const first = ask(overtaken).then(() => order.push('first'));
  // Holding applies to one request only. Waiting here makes sure the first one has taken the
  // switch; otherwise the second could be held in its place.
  await held.made;
  await ask(overtaken).then(() => order.push('second'));
  // The release must come before waiting for `first`, which would otherwise never settle.
  held.release();
  await first;
  expect(order).toEqual(['second', 'first']);
});
