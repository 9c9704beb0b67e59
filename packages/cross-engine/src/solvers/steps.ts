/** What the solvers without slots share. Their labels name faces of the scramble, not of the view. */
import { type Frame, facesIn, followedBy, inverseOf } from '../core/cube.ts';
import {
  checkedIndex,
  findSolutions,
  type Goal,
  LENGTH_ONLY,
  type Listing,
  type Restriction,
  sixViews,
  viewFrame,
} from '../core/search.ts';

/** The goals of a step in one view. */
export type Step = (view: number, scramble: string) => Goal[];

/** Which faces of the scramble these are, for a table that sees the view through `frame`. */
export const scrambleFaces = (view: number, faces: string, frame?: Frame): string =>
  facesIn(inverseOf(frame ? followedBy(viewFrame(view), frame) : viewFrame(view)), faces);

/** The same in the order in which pieces and axes are named: "DBL", "FB". */
export const scrambleName = (view: number, faces: string, frame?: Frame): string =>
  [...'UDFBLR'].filter((face) => scrambleFaces(view, faces, frame).includes(face)).join('');

export class OneStepSolver {
  readonly #find;

  constructor(step: Step, restriction?: Restriction) {
    this.#find = (scramble: string, view: number, listing: Listing) =>
      findSolutions(scramble, view, step(view, scramble), listing, restriction);
  }

  solve(scramble: string): Uint32Array {
    return sixViews((view) => this.#find(scramble, view, LENGTH_ONLY).len);
  }

  solve_moves(scramble: string, face: number, extra: number, cap: number): string {
    return JSON.stringify(this.#find(scramble, face, { extra, cap }));
  }
}

export class StagedSolver {
  readonly #stage: (stage: number) => OneStepSolver;

  constructor(steps: readonly Step[]) {
    this.#stage = (stage) => new OneStepSolver(steps[checkedIndex('stage', stage, steps.length)]!);
  }

  solve_stage(scramble: string, stage: number): Uint32Array {
    return this.#stage(stage).solve(scramble);
  }

  solve_moves(scramble: string, stage: number, face: number, extra: number, cap: number): string {
    return this.#stage(stage).solve_moves(scramble, face, extra, cap);
  }
}
