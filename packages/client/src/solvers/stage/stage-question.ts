/** What the stage solver is asked, which moves that allows, and the requests to a pool that answer it. */
import type { OnFace } from '@tavrinel/cross-engine/core/search.ts';
import type { CrossSolverPool, Enumeration, OnPartial } from './pool/cross-solver-pool.ts';
import { isPairMethod, isSlotMethod, type SolverMethod, slotCountOf, solveKindOf, variantOf } from './stage-methods.ts';
import { STAGE_VIEWS } from './stage-views.ts';

/** In the order of the engine's masks, three bits each. */
export const MOVE_FAMILIES: readonly string[] = [...'UDLRFBudlrfbMESxyz'];
export const FACE_FAMILIES = MOVE_FAMILIES.slice(0, 6);
export const UNLIMITED = 100_000;

export interface StageQuestion {
  /** In face turns. */
  readonly scramble: string;
  readonly method: SolverMethod;
  readonly stage: number;
  /** What the standard method may turn. */
  readonly families: readonly string[];
  /** The rest of the cross family can do without one face at most. */
  readonly forbiddenFace: string | undefined;
  /** How many moves longer than the shortest a listed solution may be. */
  readonly extra: number;
  readonly cap: number;
  /** Slot numbers joined by commas; empty leaves the choice to the engine. */
  readonly slots: string;
  readonly freePair: string;
}

export const firstQuestion: StageQuestion = {
  scramble: '',
  method: 'std',
  stage: 0,
  families: FACE_FAMILIES,
  forbiddenFace: undefined,
  extra: 2,
  cap: 10,
  slots: '',
  freePair: '',
};

export const allowedFamilies = ({ method, families, forbiddenFace }: StageQuestion): readonly string[] =>
  method === 'std' ? families : FACE_FAMILIES.filter((face) => !isSlotMethod(method) || face !== forbiddenFace);

const moveBits = (families: readonly string[]): bigint =>
  families.reduce((bits, family) => bits | (7n << BigInt(3 * MOVE_FAMILIES.indexOf(family))), 0n);

export const isRestricted = (question: StageQuestion): boolean =>
  moveBits(allowedFamilies(question)) !== moveBits(FACE_FAMILIES);

/** Wide turns, slices and rotations have a solver of their own; leaving out faces stays with the fast one. */
export const needsRestrictedSolver = (question: StageQuestion): boolean =>
  allowedFamilies(question).some((family) => !FACE_FAMILIES.includes(family));

export interface StageRequests {
  /** Tells each view's value, as early as the solver can. */
  overview(onFace: OnFace): Promise<readonly number[] | undefined>;
  list(view: number, onPartial: OnPartial): Promise<Enumeration>;
}

/** `pool` is of the method's need, or the restricted one where that is needed. */
export function stageRequests(pool: CrossSolverPool, question: StageQuestion): StageRequests {
  const { scramble, method, stage, families, extra, cap, slots, freePair } = question;
  const bits = moveBits(allowedFamilies(question));
  const combo = slots.split(',').length === slotCountOf(method, stage) ? slots : '';

  if (needsRestrictedSolver(question)) {
    const maxRot = families.some((family) => 'xyz'.includes(family)) ? 2 : 0;
    const moves = [Number(bits & 0xffff_ffffn), Number(bits >> 32n), maxRot] as const;
    return {
      overview: () => pool.solveXCrossRestrictGrid(scramble, ...moves, stage),
      list: (view, found) => pool.solveXCrossRestrictMoves(scramble, view, ...moves, extra, cap, stage, combo, found),
    };
  }

  const mask = isRestricted(question) ? Number(bits) : undefined;
  const limits = { extra, cap };
  const options = { ...limits, combo, mask };
  const base = isPairMethod(method) && freePair ? Number(freePair) : -1;
  const pseudo = method === 'pseudo_f2leo';
  const plain = (six: typeof pool.solveFrStage, one: typeof pool.solveFrMoves): StageRequests => ({
    overview: () => six(scramble),
    list: (view) => one(scramble, view, limits),
  });
  const staged = (six: typeof pool.solveEoDrStage, one: typeof pool.solveEoDrMoves, at = stage): StageRequests => ({
    overview: () => six(scramble, at),
    list: (view) => one(scramble, at, view, limits),
  });

  const byKind: Record<ReturnType<typeof solveKindOf>, StageRequests> = {
    std: {
      // A request for each view, so that the workers share them; one that fails leaves the others their time.
      async overview(onFace) {
        const views = STAGE_VIEWS.map(async (_, view) => {
          onFace(view, (await pool.solveFace(scramble, stage, view, mask)).value);
        });
        await Promise.allSettled(views);
        await Promise.all(views);
        return undefined;
      },
      list: (view, found) => pool.solveMoves(scramble, stage, view, options, found),
    },
    f2leo: {
      overview: (onFace) => pool.solveF2leoStage(scramble, pseudo, stage, mask, onFace),
      list: (view) => pool.solveF2leoMoves(scramble, pseudo, view, stage, options),
    },
    variant: {
      overview: (onFace) => pool.solveVariantStage(scramble, variantOf(method), stage, mask, onFace),
      list: (view) => pool.solveVariantMoves(scramble, variantOf(method), view, stage, { ...options, base }),
    },
    daisy: plain(pool.solveDaisyStage, pool.solveDaisyMoves),
    block222: plain(pool.solveBlock222Stage, pool.solveBlock222Moves),
    htr: plain(pool.solveHtrStage, pool.solveHtrMoves),
    htr2: plain(pool.solveHtr2Stage, pool.solveHtr2Moves),
    fr: plain(pool.solveFrStage, pool.solveFrMoves),
    first_layer: staged(pool.solveFirstLayerStage, pool.solveFirstLayerMoves),
    roux223: staged(pool.solveRoux223Stage, pool.solveRoux223Moves),
    eodr: staged(pool.solveEoDrStage, pool.solveEoDrMoves, method === 'dr' ? 2 : stage),
  };
  return byKind[solveKindOf(method, stage)];
}
