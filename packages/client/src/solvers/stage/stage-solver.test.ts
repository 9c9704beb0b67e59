/** The solver's logic on the real engine, whose workers run in this thread. */

import { builtFile } from '@tavrinel/cross-engine/built-file-fixtures.ts';
import { NONE } from '@tavrinel/cross-engine/core/lengths.ts';
import * as engine from '@tavrinel/cross-engine/cross_solver.ts';
import { EDGE_PLACES, StickerCube } from '@tavrinel/cross-engine/sticker-cube-fixtures.ts';
import { serveSolvers } from '@tavrinel/cross-engine/workers/solver-service.ts';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { FakeWorker } from '../../base/workers/worker-fixtures.ts';
import { disposeCrossSolverPool } from './pool/shared-pool.ts';
import { preRotateSolution } from './solution-rotations.ts';
import type { SolverMethod } from './stage-methods.ts';
import { gripOf, StageSolver } from './stage-solver.ts';
import { STAGE_VIEWS } from './stage-views.ts';

// Runs before any test, since each EngineWorker serves this one module instance.
await engine.default(builtFile('cross_solver_bg.wasm'));

const SCRAMBLE = "D2 F' R2 B U2 L2 F' D2 B2 R' U B' L D' F2 R U' L2 B R'";
const CROSS = 'DF DR DB DL';

let asked: string[];
class EngineWorker extends FakeWorker {
  private readonly serve = serveSolvers(
    (reply) => this.reply(reply),
    async () => engine,
  );
  /**
   * A scramble is noted when it is posted, not when it is solved. The timer leaves a gap in which
   * a worker can be ended, and its request is then dropped.
   */
  override postMessage(request: { id: number; type: string; scramble?: string }): void {
    if (request.scramble) asked.push(request.scramble);
    setTimeout(() => this.isEnded || this.serve(request));
  }
}

const fromBuild = async (url: string) => new Response(builtFile(/tables\/[^?]+/.exec(url)![0]));
let solver: StageSolver;
let leave: () => void;

beforeEach(() => {
  asked = [];
  vi.stubGlobal('Worker', EngineWorker);
  vi.stubGlobal('location', new URL('https://app.test/'));
  vi.stubGlobal('fetch', fromBuild);
  vi.stubGlobal('requestAnimationFrame', setTimeout);
  solver = new StageSolver(SCRAMBLE);
  leave = solver.start();
});
// The shared pool outlives a solver, so without this the next test would be given workers of the
// last one.
afterEach(() => {
  leave();
  disposeCrossSolverPool();
});

const now = () => solver.state.getState();
const until = (holds: () => unknown) => expect.poll(holds, { interval: 2 }).toBeTruthy();
/**
 * A list that is still being revealed carries ms 0, so a truthy ms marks the final answer. Each
 * solution is returned in the grip chosen for it.
 */
async function listed() {
  await until(() => now().enumeration?.ms);
  return now().enumeration!.sols.map(({ m }) => preRotateSolution(m, gripOf(now(), m)));
}

/**
 * A grip turns the whole cube about y, so the solved pieces may end up in any of four positions.
 */
const inSomeGrip = (places: string) => (cube: StickerCube) =>
  ['', 'y', 'y2', "y'"].some((grip) => cube.after(grip).hasSolved(places));
/**
 * Edge orientation depends on the axis of the line, so the caller also tries the cube after y.
 */
const hasLine = (cube: StickerCube) => cube.hasSolved('DF DB') && EDGE_PLACES.every((edge) => cube.isOriented(edge));

test.each<[SolverMethod, number, (cube: StickerCube) => boolean]>([
  ['std', 0, inSomeGrip(CROSS)],
  ['f2leo', 1, inSomeGrip(`${CROSS} FR DFR`)],
  ['block', 1, inSomeGrip('DL FL BL DFL DBL')],
  ['block', 2, inSomeGrip('DF DR FR DFR')],
  ['eoline', 1, (cube) => hasLine(cube) || hasLine(cube.after('y'))],
  ['first_layer', 4, inSomeGrip(`${CROSS} DFR DFL DBL DBR`)],
])(
  '%s, stage %i: the better of white and yellow is listed, and every solution solves it',
  async (method, stage, done) => {
    solver.setStage(method, stage);
    const solutions = await listed();
    const { values, view } = now();
    // A tie stays with view 0: the sort in bestView is stable and only a smaller value moves
    // ahead.
    expect(view).toBe(values[1]! < values[0]! ? 1 : 0);
    expect(solutions.length).toBeGreaterThan(0);
    for (const solution of solutions) {
      const cube = new StickerCube().after(`${SCRAMBLE} ${solution}`);
      // The colour on D is compared as well, so that a solution meant for another view does not
      // pass.
      expect([cube.colourAt('D', 'D'), done(cube)], solution).toEqual([STAGE_VIEWS[view!]!.face, true]);
    }
  },
);

// Leaving out only B gives the mask 0x7fff and stays with the fast solver. The second set holds r
// and M, so it goes to the restricted one; M has index 12, hence bits 36 to 38, which travel in
// the upper of the two numbers.
test.each([
  [[...'UDLRF'], /B/],
  [[...'URFDrM'], /[LB]/],
])('with only %s allowed, no grip brings back a forbidden move', async (families, forbidden) => {
  solver.restrict({ families });
  for (const solution of await listed()) {
    expect(solution).not.toMatch(forbidden);
    expect(new StickerCube().after(`${SCRAMBLE} ${solution}`).hasSolved(CROSS)).toBe(true);
  }
  // With nothing to turn there is no list to wait for, so the test waits for the end of the
  // overview. NONE is not below UNDECIDED, so no view qualifies as best.
  solver.restrict({ families: [] });
  await until(() => !now().isSolvingAll);
  expect(now()).toMatchObject({ values: Array(6).fill(NONE), view: undefined });
});

test('answers for an earlier scramble never show, and scrambles passed over are not asked', async () => {
  await until(() => now().status === 'ready');
  solver.setStage('std', 0);
  solver.setScramble('F');
  solver.setScramble('y B');
  const seen = new Set<number | undefined>();
  solver.state.subscribe(({ values }) => seen.add(values[0]));
  await listed();
  // A single face turn leaves the opposite face's cross whole and costs the other five one move,
  // hence the one 0.
  expect(now().values).toEqual([1, 1, 1, 0, 1, 1]);
  // F would also give 1 here, so this only rules out values of the first scramble; the check of
  // what was asked covers F.
  expect([...seen]).toEqual([undefined, 1]);
  expect(asked).not.toContain('F');
});

test('searches that still wait for a worker are withdrawn with their scramble', async () => {
  await listed();
  asked = [];
  solver.restrict({ families: [...'UDLRF'] });
  // Awaiting a resolved promise runs microtasks but no timers, so no worker has begun to serve a
  // request when the posted ones are counted. The loop ends only because posting needs no timer.
  while (asked.length === 0) await Promise.resolve();
  const begun = asked.length;
  solver.setScramble('F');
  await listed();
  expect(asked.filter((scramble) => scramble === SCRAMBLE)).toHaveLength(begun);
});

test('the selection follows the colours and the presses; after Stop nothing arrives', async () => {
  await listed();
  solver.setColors('G');
  expect(now().view).toBe(4);
  // Pressing the selected view clears the selection, and showing more colours afterwards does not
  // choose a new one.
  solver.pressView(4);
  solver.setColors('BG');
  expect(now()).toMatchObject({ view: undefined, enumeration: undefined });

  // The new restriction blanks the values, so after Stop only the view that is pressed gets one.
  solver.restrict({ families: [...'UDLRF'] });
  solver.stop();
  solver.pressView(5);
  await listed();
  expect(now().values.map((value) => value !== undefined)).toEqual([false, false, false, false, false, true]);
});

test('a slot that is chosen is no longer the free pair, and another stage forgets both', () => {
  solver.refine({ freePair: '2' });
  solver.refine({ slots: '0' });
  expect(now().freePair).toBe('2');
  solver.refine({ slots: '2' });
  expect(now().freePair).toBe('');
  // Stage 4 is beyond what f2leo offers, so it comes out as 3.
  solver.setStage('f2leo', 4);
  expect(now()).toMatchObject({ stage: 3, slots: '' });
});

// These workers never answer, so the table stays in the making for the whole test. Only workers
// created after the stub are of this kind; the pool's earlier one is still an EngineWorker.
test('leaving while the xcross table is made does not call that off', async () => {
  await listed();
  const makers: FakeWorker[] = [];
  vi.stubGlobal(
    'Worker',
    class extends FakeWorker {
      override postMessage = () => void makers.push(this);
    },
  );
  solver.setStage('std', 1);
  await until(() => makers.length > 0);
  leave();
  // Nor does a quick look at the crosses.
  new StageSolver(SCRAMBLE).start()();
  expect(makers.map(({ isEnded }) => isEnded)).not.toContain(true);
});

test('a solver that cannot start says why, and starts at a second try', async () => {
  vi.stubGlobal('fetch', async () => new Response(null, { status: 503 }));
  await until(() => now().status === 'error');
  expect(now().error).toContain('503');
  vi.stubGlobal('fetch', fromBuild);
  // The shared pool is forgotten once its start has failed, so asking again creates a new one,
  // which now finds its tables.
  solver.retry();
  expect(await listed()).not.toEqual([]);
});
