/*
 * Runs the solver service without a worker, on the real engine and the built tables, with a
 * stubbed fetch as the host. workerFor sends the init message as a page would and hands back the
 * replies to it, along with a function that sends one request and returns what came of it. Each
 * reading empties the list of replies, so a test sees only the answers to its own request.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { builtFile, builtTable } from '../built-file-fixtures.ts';
import { NONE } from '../core/lengths.ts';
import * as engine from '../cross_solver.ts';
import type { SolverReply } from './solver-protocol.ts';
import { serveSolvers } from './solver-service.ts';

// Loaded once: all the services below are handed this same module instead of importing one.
await engine.default(builtFile('cross_solver_bg.wasm'));
afterEach(() => vi.unstubAllGlobals());

const tablesBase = 'https://app.test/tables';
/**
 * Serves the built file that the URL's path names, without its query. The xcross table is always
 * missing, which the cases on ensure_xcross count on.
 */
const fromBuild = (url: string) =>
  url.includes('cross_C4E0')
    ? new Response(null, { status: 404 })
    : new Response(builtFile(new URL(url).pathname.slice(1)));

async function workerFor(need: string, host = fromBuild) {
  vi.stubGlobal('fetch', async (url: string) => host(url));
  const replies: SolverReply[] = [];
  const handle = serveSolvers(
    (reply) => replies.push(reply),
    async () => engine,
  );
  await handle({ type: 'init', glueUrl: '', moduleUrl: '', tablesBase, tableQuery: 'tv=1', need });
  const ask = async (type: string, fields = {}) => {
    // The fields come last, so a case can replace the scramble or the id.
    await handle({ type, id: 7, scramble: 'R', ...fields });
    // The handler has been awaited, so interim and closing replies are all here, in the order
    // sent.
    return replies.splice(0);
  };
  return { started: replies.splice(0), ask };
}

/**
 * The scramble is a single R, so one move solves it.
 */
const undone = { len: 1, sols: [{ m: "R'" }] };
const allTurns = { lo: 2 ** 18 - 1, hi: 0 };

// Each row gives the need, the request's type, its fields and the expected replies. Some rows hold
// rules that are easy to break: an unknown need works as 'cross', 'toString' gets no reply, and a
// roux223 worker answers for block222 as well.
test.each([
  ['anything else', 'solve', {}, [{ type: 'result', values: [1, 1, 0, 1, 1, 1] }]],
  ['cross', 'face', { mask: 0 }, [{ type: 'face', value: NONE }]],
  [
    'cross',
    'moves',
    {},
    [
      { type: 'moves_partial', m: "R'", len: 1 },
      { type: 'moves', data: undone },
    ],
  ],
  ['cross', 'face', { variant: 1 }, [{ type: 'error', error: 'xcross table not attached' }]],
  ['cross', 'ensure_xcross', {}, [{ type: 'error', error: `fetch ${tablesBase}/pt_cross_C4E0.bin.gz?tv=1: 404` }]],
  ['cross', 'ensure_xcross', { xcrossBytes: new Uint8Array(9) }, [{ error: 'solver table does not fit' }]],
  ['cross', 'first_layer_stage', {}, [{ operation: 'first_layer_stage', error: 'first-layer solver not initialized' }]],
  ['cross', 'toString', {}, []],
  ['daisy', 'ensure_xcross', {}, [{ operation: 'ensure_xcross', error: 'cross solver not initialized' }]],
  ['cross_restrict', 'cr_face', { ...allTurns, face: 1 }, [{ value: 1 }]],
  ['cross_restrict', 'cr_face', { ...allTurns, face: 2 }, [{ value: 0 }]],
  ['xcross_restrict', 'xcr_grid', { lo: 0 }, [{ values: [NONE, NONE, 0, NONE, NONE, NONE] }]],
  ['f2leo', 'f2leo_stage', {}, [...Array(6).fill({ type: 'face_progress' }), { type: 'f2leo' }]],
  ['roux223', 'block222_stage', {}, [{ type: 'variant', values: [0, 0, 0, 1, 0, 0] }]],
  ['first_layer', 'first_layer_moves', { stage: 1 }, [{ type: 'first_layer_moves', data: undone }]],
  ['skewb', 'skewb_len', {}, [{ type: 'variant', values: [1] }]],
])('a worker for %s answers %s %j', async (need, type, fields, replies) => {
  const { started, ask } = await workerFor(need);
  expect(started).toEqual([{ type: 'ready' }]);
  // Every reply must carry the request's id, the interim ones and the errors too. Only the listed
  // fields are compared, so `ms` may go unmentioned, but the number of replies has to match.
  expect(await ask(type, fields)).toMatchObject(replies.map((reply) => ({ ...reply, id: 7 })));
});

test('a table is taken packed or unpacked, but never damaged', async () => {
  const table = builtTable('pt_cross');
  expect((await workerFor('cross', () => new Response(table))).started).toEqual([{ type: 'ready' }]);
  // One flipped bit leaves the size right, so the checksum alone can notice it.
  table[999]! ^= 1;
  expect((await workerFor('cross', () => new Response(table))).started).toEqual([
    { type: 'error', operation: 'init', error: 'pt_cross table checksum mismatch' },
  ]);
});

// With its table missing, the solver is built without one and still gives the right answer.
test('a small puzzle does without its table', async () => {
  const { ask } = await workerFor('pyraminx', () => new Response(null, { status: 404 }));
  expect(await ask('pyraminx_moves')).toMatchObject([{ data: undone }]);
});

// The first address ends in `.gz` and fails; the second try, without that ending, gets the plain
// table.
test('tables are found where the phone has unpacked them', async () => {
  const { ask } = await workerFor('cross', (url) =>
    url.includes('.gz') ? new Response(null, { status: 404 }) : new Response(builtTable('pt_cross')),
  );
  expect(await ask('solve')).toMatchObject([{ values: [1, 1, 0, 1, 1, 1] }]);
});
