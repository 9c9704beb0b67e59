/** Finds the way back to the scrambled state for a cube that may go on moving while the way is searched. */
import type { CubieState } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import type { FaceletString } from '../../../puzzles/cube/facelet-cube.ts';
import { invertCubieState, multiplyCubieStates } from '../../../puzzles/cubie/cubie-state.ts';
import { applyFaceletMove } from '../../../puzzles/steps/facelet-moves.ts';
import { faceletsToPackedCubie, unpackCubieState } from '../../../puzzles/training/packed-cubie.ts';
import { type Correction, type GuidanceHint, scrambleGuidanceHint } from './guidance-hints.ts';

export type SolveBetween = (from: FaceletString, to: FaceletString) => Promise<string | undefined>;

export interface CorrectionSolverOptions {
  /** As they are at this moment. */
  facelets(): FaceletString | undefined;
  solve: SolveBetween;
  /** The correction is still wanted. */
  valid(target: FaceletString): boolean;
}

type Answer = (Correction & { hint: GuidanceHint }) | undefined;

/** What a solved cube becomes by the moves that lead from the one state to the other. */
export function relativeCubieState(from: FaceletString, to: FaceletString): CubieState | undefined {
  const [start, end] = [faceletsToPackedCubie(from), faceletsToPackedCubie(to)];
  return start && end && multiplyCubieStates(invertCubieState(unpackCubieState(start)), unpackCubieState(end));
}

export function createCorrectionSolver({ facelets, solve, valid }: CorrectionSolverOptions) {
  let inFlight: { target: FaceletString; answer: Promise<Answer> } | undefined;

  async function search(target: FaceletString): Promise<Answer> {
    // Again for as long as the cube moves on: after the last turn nothing else would ask.
    for (;;) {
      const fromFacelets = facelets();
      if (!fromFacelets || !valid(target)) return undefined;
      const scramble = await solve(fromFacelets, target);
      const now = facelets();
      if (!scramble || !now || !valid(target)) return undefined;
      const hint = scrambleGuidanceHint(scramble, now, fromFacelets);
      if (hint?.complete || (!hint && now === fromFacelets)) return undefined;
      // A turn made meanwhile may be half of the next move or against it, and nobody could tell what is left of that.
      const isBetweenMoves = hint?.done.reduce(applyFaceletMove, fromFacelets) === now;
      if (hint && isBetweenMoves) return { fromFacelets, scramble, hint };
    }
  }

  function request(target: FaceletString): Promise<Answer> {
    if (inFlight) return inFlight.target === target ? inFlight.answer : inFlight.answer.then(() => request(target));
    const answer = search(target)
      .catch(() => undefined) // the next turn asks again
      .finally(() => (inFlight = undefined));
    inFlight = { target, answer };
    return answer;
  }

  return { busy: () => inFlight !== undefined, request };
}
