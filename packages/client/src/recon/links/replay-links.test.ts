/*
 * Checks that a solve survives the way into a link and back, and that faulty input gives nothing.
 * One sample solve, with an orientation track and a reconstruction, is encoded and loaded again,
 * whole or with fields changed. Faulty payloads are built by hand, past the encoder, because that
 * drops or mends much of what the decoder refuses. The server is a stub with a set answer.
 */
import { expect, test, vi } from 'vitest';
import { seededRandom } from '../../records/solve-fixtures.ts';
import { logOf, sampleScramble, sampleSolve } from '../recon-fixtures.ts';
import { extractReplayParam, loadReplay } from './replay-links.ts';
import { buildReplayUrl, decodeReplayPayload, encodeReplayPayload } from './replay-payload.ts';
import { postReplayShare } from './replay-shares.ts';

/**
 * Three question marks in a row put a '/' in base64 and three '>' a '+', wherever they fall, so
 * the token needs both replacements.
 */
const solve = {
  ...sampleSolve(sampleScramble(3), { gyro: true }).solve,
  reconstruction: ['z2 // 观察', '(R U)2 // ???>>>'],
};
/**
 * A body can be read only once, so each call gets a new Response.
 */
const answering = (body: string, status = 200) => ({
  apiUrl: (path: string) => path,
  fetcher: vi.fn(async () => new Response(body, { status })),
});
const api = answering('', 404);
const encoded = (fields: object) =>
  Buffer.from(JSON.stringify({ e: '333', s: 'R', m: [["R'", 0]], t: 5, ...fields })).toString('base64url');

test('a solve comes back from its link, its query and its bare token', async () => {
  const link = buildReplayUrl({ ...solve, comment: 'mine' }, 'https://site.test/zh/timer?old=1#top');
  expect(link).toMatch(/^https:\/\/site\.test\/zh\/timer\?replay=[\w-]+$/);
  for (const text of [` ${link}#end\n`, link.slice(link.indexOf('?')), link.split('=')[1]!])
    expect(await loadReplay(text, [], api)).toEqual({
      ...solve,
      id: expect.stringMatching(/^replay-\d+$/),
      ts: expect.any(Number),
    });
  // A bare token needs more than 30 characters; thirty are read as a query, which here holds no
  // replay.
  expect([30, 31].map((length) => extractReplayParam('a'.repeat(length))?.length)).toEqual([undefined, 31]);
});

test('a solve whose first move came late keeps its moves in step with its orientation track', async () => {
  // The link stores these times from 0, and 640 in `o`, which decoding adds back.
  const late = { ...solve, moves: solve.moves.map(({ m, ts }) => ({ m, ts: ts + 640 })) };
  const token = encodeReplayPayload(late);
  expect(await loadReplay(token, [], api)).toMatchObject({ moves: late.moves, gyro: late.gyro });
  expect(JSON.parse(Buffer.from(token, 'base64url').toString()).m[0][1]).toBe(0);
});

test("one's own solve adds what its link lacks", async () => {
  // The link rounds the late start to 40 ms, yet both logs give the same whole times from their
  // first move, so they match.
  const own = { ...solve, moves: solve.moves.map(({ m, ts }) => ({ m, ts: ts + 40.2 })) };
  const { gyro, device, reconstruction, ...bare } = own;
  const token = encodeReplayPayload(bare);
  expect(await loadReplay(token, [own], api)).toMatchObject({ gyro, device, reconstruction });
  expect(await loadReplay(token, [{ ...own, moves: own.moves.slice(1) }], api)).not.toHaveProperty('gyro');
});

// The third log becomes R2' at 9, 3Rw at 9 and x at 20: the unreadable word goes, and a time that
// runs backwards is raised to the latest before it.
test.each([
  { scramble: '(1,0)/ (-3,3)/ (0,-1)/', event: 'sq1' as const, moves: [] },
  { scramble: "[R, U]3 (R U)105 1) R2' 3Rw\n2) F" },
  { moves: logOf("R2' ? 3Rw x", [9, 8, 7, 20]), gyro: '', device: { model: '', name: '' }, reconstruction: ['', 'R'] },
  { reconstruction: ['R'.repeat(1001)] },
])('a link is readable whatever the stored solve held (%#)', (fields) => {
  expect(decodeReplayPayload(encodeReplayPayload({ ...solve, ...fields }))).toBeDefined();
});

// Repeated empty brackets count too, as (0 + 1) * 999999999 turns, and forty nested square
// brackets double forty times. The last reconstruction spreads its repetition over two lines,
// which is why lines are joined before counting.
test.each([
  ...[{ e: 'toString' }, { s: 5 }, { t: -1 }, { t: '5' }, { m: {} }, { m: [['R', 0, 0]] }, { m: [['', 0]] }],
  ...[
    { m: [['R', -1]] },
    {
      m: [
        ['R', 9],
        ['U', 8],
      ],
    },
    { m: [['R U', 0]] },
    { m: [['(R)999999999', 0]] },
    { m: [['R99', 0]] },
  ],
  ...['(R)999999999', '(((R)99)99)99', '()999999999', 'R999999999', `${'[R,'.repeat(40)}U${']'.repeat(40)}`].map(
    (s) => ({ s }),
  ),
  ...[{ t: 1e300 }, { m: [['R', 1e300]] }, { o: 1e300 }],
  ...[{ o: -1 }, { o: '5' }, { g: '' }, { g: null }, { d: ['', 'name'] }, { d: ['model'] }],
  ...[[], [''], Array(65).fill('R'), ['R'.repeat(1001)], ['(R', ')999999999']].map((r) => ({ r })),
])('faulty payload %# is refused', (fields) => {
  // The unchanged payload must decode, or a refusal would prove nothing about the changed field.
  expect(decodeReplayPayload(encoded({}))).toBeDefined();
  expect(decodeReplayPayload(encoded(fields))).toBeUndefined();
});

test('garbage and damaged links give a solve that reads again, or nothing', async () => {
  const random = seededRandom(11);
  const below = (limit: number) => Math.floor(random() * limit);
  const pieces = [
    'https://',
    '?',
    'replay=',
    'share=',
    '%',
    '&',
    '#',
    '=',
    'e30',
    'bnVsbA',
    '../',
    '\ud800',
    'A'.repeat(31),
    ' ',
  ];
  const token = encodeReplayPayload(solve);
  for (let round = 0; round < 1000; round++) {
    const garbage = Array.from({ length: below(8) }, () => pieces[below(pieces.length)]).join('');
    expect(await loadReplay(garbage, [], api)).toBeUndefined();
    const at = below(token.length);
    // The new character goes in between, or takes the place of one or two others.
    const found = await loadReplay(token.slice(0, at) + 'Az09_-'[below(6)] + token.slice(at + below(3)), [], api);
    if (found) expect(decodeReplayPayload(encodeReplayPayload(found))?.moves).toHaveLength(found.moves!.length);
  }
});

test("the server's answers are checked too", async () => {
  const hostile = answering(JSON.stringify({ solve: { ...solve, scramble: '(R)999999999' } }));
  for (const text of ['share=abc', 'share=../../abcdefgh', 'https://site.test/timer?share=abcdefgh'])
    expect(await loadReplay(text, [], hostile)).toBeUndefined();
  // The match covers the number of calls too: the first two ids are refused before any request.
  expect(hostile.fetcher.mock.calls).toMatchObject([['/v1/timer/replay-shares/abcdefgh', { cache: 'no-store' }]]);
  await expect(postReplayShare(solve, 'token', answering('{"id":"abc"}'))).rejects.toThrow(
    'Invalid replay share response',
  );
});
