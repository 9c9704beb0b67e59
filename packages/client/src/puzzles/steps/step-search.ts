/**
 * The shortest way to a goal, for any puzzle whose state is a text: iterative deepening, bounded by a map of
 * distances that grows outward from the goals. Of equally short ways the first in the order of the moves is taken.
 */
import type { FaceletToken, MoveCodeMap } from './facelet-moves.ts';

export type StepMove = (state: string, token: FaceletToken) => string | undefined;

export interface StepSolver {
  search(start: string, minDepth: number, maxDepth: number): FaceletToken[] | undefined;
}

/** One way to finish a step. */
export interface StepTarget {
  readonly solver: StepSolver;
  /** A bit for each thing that it completes. */
  readonly mask: number;
  readonly target: string;
}

/**
 * For each move the places of those that may follow it, and in a last row those that may come first: never the same
 * face twice, and turns of one axis in alphabetical order only.
 */
export function followersOf(moveCodes: MoveCodeMap): number[][] {
  const moves = [...moveCodes];
  const followers = moves.map(([last, lastCode]) =>
    moves.flatMap(([token, code], move) =>
      code === lastCode || ((code & 15) === (lastCode & 15) && token <= last) ? [] : move,
    ),
  );
  return [...followers, [...moves.keys()]];
}

/** No new level of distances is begun once this many are known. */
const MAX_PRUN_SIZE = 100_000;

/** The moves must hold each one's inverse. */
export class StepSearchSolver implements StepSolver {
  private readonly doMove: StepMove;
  private readonly movesList: readonly FaceletToken[];
  private readonly followers: readonly (readonly number[])[];
  /** Holds every state within `prunDepth` moves of a goal. */
  private readonly prunTable: Map<string, number>;
  private prunDepth = 0;
  private frontier: readonly string[];

  constructor(solvedStates: readonly string[], doMove: StepMove, moveCodes: MoveCodeMap) {
    this.doMove = doMove;
    this.movesList = [...moveCodes.keys()];
    this.followers = followersOf(moveCodes);
    this.prunTable = new Map(solvedStates.map((state) => [state, 0]));
    this.frontier = [...solvedStates];
  }

  search(start: string, minDepth: number, maxDepth: number): FaceletToken[] | undefined {
    const path: FaceletToken[] = [];
    const visited = new Map<string, number>();
    const reaches = (state: string, left: number, last: number): boolean => {
      if ((this.prunTable.get(state) ?? this.prunDepth + 1) > left) return false;
      if (left === 0) return true;
      if ((visited.get(state) ?? Infinity) < path.length) return false;
      visited.set(state, path.length);
      for (const move of this.followers[last]!) {
        const token = this.movesList[move]!;
        const next = this.doMove(state, token);
        if (next === undefined || next === state) continue;
        path.push(token);
        if (reaches(next, left - 1, move)) return true;
        path.pop();
      }
      return false;
    };
    for (let depth = minDepth; depth <= maxDepth; depth++) {
      this.growTo(Math.ceil(depth / 2));
      if (reaches(start, depth, this.movesList.length)) return path;
    }
    return undefined;
  }

  private growTo(depth: number): void {
    while (this.prunDepth < depth && this.prunTable.size < MAX_PRUN_SIZE) {
      const level: string[] = [];
      this.prunDepth++;
      for (const state of this.frontier) {
        for (const token of this.movesList) {
          const next = this.doMove(state, token);
          if (next === undefined || this.prunTable.has(next)) continue;
          this.prunTable.set(next, this.prunDepth);
          level.push(next);
        }
      }
      this.frontier = level;
    }
  }
}

/**
 * The shortest way to any target that keeps what `mask` says is done; the first listed wins a tie.
 * One of `firstMoves` may go ahead of it for free.
 */
export function searchStepTargets(
  doMove: StepMove,
  movesSoFar: readonly FaceletToken[],
  targets: readonly StepTarget[],
  mask: number,
  maxDepth: number,
  firstMoves: readonly FaceletToken[] = [],
): { sol: FaceletToken[] | undefined; mask: number } {
  const after = (state: string, tokens: readonly FaceletToken[]) =>
    tokens.reduce((reached, token) => doMove(reached, token) ?? reached, state);
  const openings = [[], ...firstMoves.map((token) => [token])];
  const attempts = targets
    .filter((target) => (target.mask & mask) === mask)
    .flatMap((target) => {
      const start = after(target.target, movesSoFar);
      return openings.map((opening) => ({ target, opening, start: after(start, opening) }));
    });
  for (let depth = 0; depth <= maxDepth; depth++) {
    for (const { target, opening, start } of attempts) {
      const found = target.solver.search(start, depth, depth);
      if (found) return { sol: [...opening, ...found], mask: mask | target.mask };
    }
  }
  return { sol: undefined, mask };
}
