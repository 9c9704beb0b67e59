/** What can be asked of a pool of solver workers: one operation for each type of request. */
import type { OnFace, Solution, Solutions } from '@tavrinel/cross-engine/core/search.ts';
import type { Chain } from '@tavrinel/cross-engine/solvers/chain-solver.ts';
import type { SolverNeed } from '@tavrinel/cross-engine/tables/catalogue.ts';
import type { Interim, SolveFields } from '@tavrinel/cross-engine/workers/solver-protocol.ts';
import { rewriteRotationFree } from '../../../puzzles/notation/rotation-free.ts';
import { SolverWorkers } from './solver-workers.ts';

export type Enumeration = Solutions & { ms: number };
export type OnPartial = (solution: Solution, len: number) => void;

/**
 * Unlike a plain optional key, this also admits an explicit undefined under strict optional types,
 * so the methods below can pass on their optional arguments unchecked.
 */
type Optional<Record> = { [Key in keyof Record]?: Record[Key] | undefined };
type Fields = Optional<SolveFields> & { scramble: string };
/**
 * Options are spread after the fixed fields, but this type has no scramble, face or stage, so they
 * are not meant to replace those.
 */
export type ListOptions = Optional<Pick<SolveFields, 'extra' | 'cap' | 'combo' | 'base' | 'mask'>>;

/**
 * Taken from the factory, so a new operation is declared in one place.
 */
export type CrossSolverPool = ReturnType<typeof createCrossSolverPool>;

/** What is left out of a request takes the worker's default. */
export function createCrossSolverPool(wantedSize: number, need: SolverNeed = 'cross') {
  // A pool without workers could never answer, so 0 or less becomes 1.
  const size = Math.max(1, wantedSize);
  const workers = new SolverWorkers(size, need);

  // The one way to the workers for solve requests: it drops absent fields, rewrites the scramble,
  // waits for the reply and unwraps it. The reply's type is asserted and not checked, so each
  // caller must name the shape that its request type really brings.
  async function ask<Reply>(type: string, fields: Fields, onInterim?: (interim: Interim) => void): Promise<Reply> {
    // An explicit undefined would still be a key in the request. Only undefined is dropped:
    // variant 0 and pseudo false are real values and must arrive.
    const given = Object.fromEntries(Object.entries(fields).filter(([, field]) => field !== undefined));
    // Whole-cube rotations are worked into the turns, so "y R" goes out as "B". Pyraminx and skewb
    // scrambles are sent as written, and so is any other that the rewriting cannot read.
    const faceTurns = /^(pyraminx|skewb)_/.test(type) ? undefined : rewriteRotationFree(fields.scramble);
    // The scramble must come after the spread, or the given one would overwrite the rewritten one.
    const reply = await workers.run({ ...given, type, scramble: faceTurns ?? fields.scramble }, onInterim);
    // A reply with values becomes the bare array and loses its time. Otherwise the fields of data,
    // or the single value, are joined with ms: a value of 7 after 1 ms gives { value: 7, ms: 1 }.
    if ('values' in reply) return reply.values as Reply;
    return { ...('data' in reply ? reply.data : { value: reply.value }), ms: reply.ms } as Reply;
  }
  // This fixes the reply's type without calling ask; the callers still give the request type and
  // the fields.
  const one = ask<{ value: number; ms: number }>;
  // Interim reports of another kind are passed over, and without onFace they have no effect; the
  // promise still brings the full array.
  const values = (type: string, fields: Fields, onFace?: OnFace) =>
    ask<number[]>(type, fields, (interim) => 'face' in interim && onFace?.(interim.face, interim.value));
  // Each solution found on the way is handed on with its length before the promise settles with
  // the whole list.
  const list = (type: string, fields: Fields, onPartial?: OnPartial) =>
    ask<Enumeration>(type, fields, (found) => 'm' in found && onPartial?.({ m: found.m, c: found.c }, found.len));

  // These helpers turn a request type into a finished method, for the operations that differ in
  // nothing but that name.
  const plainValues = (type: string) => (scramble: string) => values(type, { scramble });
  const plainList = (type: string) => (scramble: string) => list(type, { scramble });
  const viewList = (type: string) => (scramble: string, face: number, options?: ListOptions) =>
    list(type, { scramble, face, ...options });
  const stageValues = (type: string) => (scramble: string, stage: number) => values(type, { scramble, stage });
  // Stage comes before face here, while solveF2leoMoves and solveVariantMoves take face first.
  // Both are numbers, so the compiler does not notice a swap.
  const stageList = (type: string) => (scramble: string, stage: number, face: number, options?: ListOptions) =>
    list(type, { scramble, stage, face, ...options });

  return {
    size,
    ready: workers.ready,
    // A function, so that each call reads the present state; a plain property would keep the value
    // from the pool's creation. The promise in ready can be handed out once, as it settles by
    // itself.
    isReady: () => workers.isReady,
    hasXCross: () => workers.hasXCross(),
    isGettingXCross: () => workers.isGettingXCross,
    ensureXCross: () => workers.ensureXCross(),
    // Rejects the waiting jobs and leaves the running ones alone, whereas abort ends the busy
    // workers and keeps the idle ones for the next job.
    clearQueue: () => workers.clearQueue(),
    abort: () => workers.abort(),
    terminate: () => workers.terminate(),

    // Resolves to one number with its time. A mask left out is dropped in ask and does not reach
    // the worker.
    solveFace: (scramble: string, variant: number, face: number, mask?: number) =>
      one('face', { scramble, variant, face, mask }),
    solveMoves: (scramble: string, variant: number, face: number, options?: ListOptions, onPartial?: OnPartial) =>
      list('moves', { scramble, variant, face, ...options }, onPartial),

    solveCrossRestrictFace: (scramble: string, face: number, lo: number, hi: number, maxRot: number) =>
      one('cr_face', { scramble, face, lo, hi, maxRot }),
    // biome-ignore format: the arguments on one line
    solveCrossRestrictMoves: (
      scramble: string, face: number, lo: number, hi: number, maxRot: number, extra?: number, cap?: number,
    ) => list('cr_moves', { scramble, face, lo, hi, maxRot, extra, cap }),
    // The grid comes back as bare numbers without a time, unlike the two restricted searches above
    // and below it.
    solveXCrossRestrictGrid: (scramble: string, lo: number, hi: number, maxRot: number, k: number) =>
      values('xcr_grid', { scramble, lo, hi, maxRot, k }),
    // biome-ignore format: the arguments on two lines
    solveXCrossRestrictMoves: (
      scramble: string, face: number, lo: number, hi: number, maxRot: number,
      extra?: number, cap?: number, k?: number, combo?: string, onPartial?: OnPartial,
    ) => list('xcr_moves', { scramble, face, lo, hi, maxRot, extra, cap, k, combo }, onPartial),

    solveF2leo: (scramble: string, pseudo: boolean) => values('f2leo', { scramble, pseudo }),
    // onFace hears of single faces as they are done, so a caller can show them before the array is
    // complete.
    solveF2leoStage: (scramble: string, pseudo: boolean, stage: number, mask?: number, onFace?: OnFace) =>
      values('f2leo_stage', { scramble, pseudo, stage, mask }, onFace),
    solveF2leoMoves: (scramble: string, pseudo: boolean, face: number, stage: number, options?: ListOptions) =>
      list('f2leo_moves', { scramble, pseudo, face, stage, ...options }),

    solveVariant: (scramble: string, variant: number) => values('variant', { scramble, variant }),
    solveVariantStage: (scramble: string, variant: number, stage: number, mask?: number, onFace?: OnFace) =>
      values('variant_stage', { scramble, variant, stage, mask }, onFace),
    solveVariantMoves: (scramble: string, variant: number, face: number, stage: number, options?: ListOptions) =>
      list('variant_moves', { scramble, variant, face, stage, ...options }),

    solveBlock222Stage: plainValues('block222_stage'),
    solveBlock222Moves: viewList('block222_moves'),
    solveDaisyStage: plainValues('daisy_stage'),
    solveDaisyMoves: viewList('daisy_moves'),
    solveHtrStage: plainValues('htr_stage'),
    solveHtrMoves: viewList('htr_moves'),
    solveHtr2Stage: plainValues('htr2_stage'),
    solveHtr2Moves: viewList('htr2_moves'),
    solveFrStage: plainValues('fr_stage'),
    solveFrMoves: viewList('fr_moves'),
    solveFirstLayerStage: stageValues('first_layer_stage'),
    solveFirstLayerMoves: stageList('first_layer_moves'),
    solveRoux223Stage: stageValues('roux223_stage'),
    solveRoux223Moves: stageList('roux223_moves'),
    solveEoDrStage: stageValues('eodr_stage'),
    solveEoDrMoves: stageList('eodr_moves'),

    // Calls ask directly, since its reply is neither a single value nor a list of solutions: the
    // chains come out of the reply's data, with ms added. The config travels as the string it is
    // given.
    solveChain: (scramble: string, config: string) =>
      ask<{ chains: Chain[]; ms: number }>('chain_solve', { scramble, config }),
    solveCube222Len: plainValues('cube222_len'),
    solveCube222Moves: plainList('cube222_moves'),
    solvePyraminxLen: plainValues('pyraminx_len'),
    solvePyraminxMoves: plainList('pyraminx_moves'),
    solveSkewbLen: plainValues('skewb_len'),
    solveSkewbMoves: plainList('skewb_moves'),
  };
}
