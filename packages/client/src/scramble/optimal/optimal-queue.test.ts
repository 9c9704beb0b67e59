/*
 * Runs the queue, the server stream reader and the conversion to face turns together, with only
 * the fetcher and the 3x3 solver replaced. Each queue test hands the queue a scripted response,
 * then checks what next() gives or throws. Timeouts are faked, so the tests about lateness move
 * the clock themselves.
 */
import type { KPattern } from '@tavrinel/vortal/model/kpuzzle.ts';
import { Alg } from '@tavrinel/vortal/notation/alg.ts';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Fetcher } from '../../server/request.ts';
import type { OptimalBaseSource } from '../scramble-sources.ts';
import { OptimalQueue } from './optimal-queue.ts';
import { toPlainHtm333 } from './plain-face-turns.ts';
import { streamServerSolve } from './server-solve.ts';

// The solver runs in a worker; this one knows the positions one turn from solved.
vi.mock('@tavrinel/vortal/search/search-client.ts', () => ({
  // Tries the six inverse turns and keeps the one that brings the edges home. For the position
  // after R that is R', which the conversion inverts back to R.
  experimentalSolve3x3x3IgnoringCenters: async (state: KPattern) =>
    new Alg(
      [...'URFDLB']
        .map((face) => `${face}'`)
        .find((turn) => state.applyAlg(turn).patternData.EDGES!.pieces.every((piece, place) => piece === place)),
    ),
}));
// The queue's patience must not run out while a busy machine reads an answer.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
afterEach(() => void vi.useRealTimers());

const { signal } = new AbortController();
const base: OptimalBaseSource = { key: 'u1|normal', generateBase: async () => ({ kind: 'ready', scramble: 'R U' }) };
/**
 * The JSON is split over two data lines, which the reader must join before parsing. The solution
 * R2 U R' is inverted to the scramble R U' R2.
 */
const result = 'event: result\ndata: {"i": 0,\ndata: "solution": "R2 U R\'"}\n\n';

/** A byte at a time. */
const stream = (text: string) =>
  new Response(
    new ReadableStream({
      // Single bytes cut lines, events and the three-byte characters of 解不出 apart, so the reader
      // has to carry leftovers between chunks.
      start(body) {
        for (const byte of new TextEncoder().encode(text)) body.enqueue(Uint8Array.of(byte));
        body.close();
      },
    }),
  );
/**
 * Delivers another chunk whenever the reader pulls and never closes, so only a limit in the reader
 * can end it.
 */
const endless = (text: string) => {
  const bytes = new TextEncoder().encode(text.repeat(1000));
  return new Response(new ReadableStream({ pull: (body) => body.enqueue(bytes) }));
};
const server = { url: '/', headers: {} };
const queueOver = (fetcher: Fetcher) =>
  new OptimalQueue(async (base, signal) => (await streamServerSolve(base, { ...server, fetcher, signal })).scramble);

// A leading y leaves the later R on the right, whereas a y after R carries the turned face to the
// front, hence F.
test.each([
  ['  R   U2\n', 'R U2'],
  ['y R', 'R'],
  ['R y', 'F'],
])('%j is sent as %j', async (scramble, plain) => {
  expect(await toPlainHtm333(scramble)).toBe(plain);
});

// A queued event without a count is told as 0, and an unknown event is told as nothing.
test('the server tells how far it is before it answers', async () => {
  const events = [
    'loading\ndata: {}',
    'queued\ndata: {"ahead":2}',
    'queued\ndata: {}',
    'other\ndata: {}',
    'solving\ndata: {}',
  ];
  const fetcher = async () => stream(events.map((event) => `event: ${event}\n\n`).join('') + result);
  const phases: string[] = [];
  const onPhase = (told: object) => phases.push(Object.values(told).join(' '));
  const answer = await streamServerSolve('R', { ...server, fetcher, signal, onPhase });
  expect([...phases, answer]).toEqual([
    'loading',
    'queued 2',
    'queued 0',
    'solving',
    { scramble: "R U' R2", moves: 3 },
  ]);
});

test.each<[string, () => Response]>([
  ['解不出', () => stream('event: error\ndata: {"error":"解不出"}\n\n')],
  ['solve failed', () => stream('event: error\ndata: {}\n\n')],
  ['stream ended without a solution', () => stream('event: solving\ndata: {}\n\n')],
  ['answer without an end', () => endless('data: ')],
  ['answer without an end', () => endless('event: solving\ndata: {}\n\n')],
  ['Broken', () => new Response('<html>', { status: 500, statusText: 'Broken' })],
])('"%s" stays until it is tried again', async (message, fault) => {
  // Only the first request meets the fault; later ones get the good stream.
  const fetcher = vi.fn(async () => stream(`: hello\n\n${result}`)).mockImplementationOnce(async () => fault());
  const queue = queueOver(fetcher);
  await expect(queue.next(base, signal)).rejects.toThrow(message);
  await expect(queue.next(base, signal)).rejects.toThrow(message);
  queue.retry();
  expect(await queue.next(base, signal)).toEqual({ kind: 'ready', scramble: "R U' R2" });
  // One failed request, one for the scramble handed out and three to refill the queue make five.
  // The refill goes on after next() has answered, hence the poll.
  await expect.poll(() => fetcher).toHaveBeenCalledTimes(5);
});

test('a silent stream is waited for only once and briefly, then given up and asked anew', async () => {
  const fetcher = vi.fn(async () => stream(result)).mockResolvedValueOnce(new Response(new ReadableStream()));
  const queue = queueOver(fetcher);
  // The expectation is attached before the clock moves, since the rejection comes while it is
  // being advanced.
  const first = expect(queue.next(base, signal)).rejects.toThrow('server is late');
  await vi.advanceTimersByTimeAsync(2000);
  await first;
  // The run is still marked late, so this fails without any further time passing.
  await expect(queue.next(base, signal)).rejects.toThrow('server is late');
  await vi.advanceTimersByTimeAsync(59_000);
  expect(await queue.next(base, signal)).toMatchObject({ scramble: "R U' R2" });
});

// The new key replaces the run, and next() then finds that its own run is no longer the current
// one.
test('a wait ends with nothing when another base takes the queue', async () => {
  const queue = queueOver(async () => stream(result));
  const next = queue.next(base, signal);
  queue.prefetch({ ...base, key: 'u2|normal' });
  expect(await next).toBeUndefined();
});
