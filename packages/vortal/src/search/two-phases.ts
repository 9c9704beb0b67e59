/** Searches in two phases for puzzles whose turns all go a third of the way round: the best of a few tries is taken. */
import type { Step } from '@tavrinel/puzzle-math/pruning-search.ts';

export interface TwoPhases<State> {
  readonly moveNames: readonly string[];
  /** How many solutions of phase 1 are tried. */
  readonly candidates: number;
  turn(state: State, axis: number): State;
  /** Offers the solutions of phase 1, shortest first, until `isEnough` says so. */
  phase1(state: State, isEnough: (steps: readonly Step[]) => boolean): void;
  /** The shortest way to finish, if there is one of at most `limit` moves. */
  phase2(state: State, limit: number): readonly Step[] | undefined;
}

/** No shorter solution is looked for after one that was found later than this. */
const BUDGET_MS = 300;

export function solveInTwoPhases<State>(search: TwoPhases<State>, state: State): string {
  const deadline = performance.now() + BUDGET_MS;
  const seen = new Set<string>();
  let best: Step[] | undefined;
  let tried = 0;

  search.phase1(state, (opening) => {
    let reached = state;
    for (const [axis, power] of opening) for (let i = 0; i <= power; i++) reached = search.turn(reached, axis);
    const key = JSON.stringify(reached);
    const limit = (best?.length ?? Number.POSITIVE_INFINITY) - opening.length - 1;
    const ending = seen.has(key) ? undefined : search.phase2(reached, limit);
    seen.add(key);
    if (ending) best = [...opening, ...ending];
    return ++tried === search.candidates || (ending !== undefined && performance.now() > deadline);
  });
  return best!.map(([axis, power]) => search.moveNames[axis] + (power === 0 ? '' : "'")).join(' ');
}

/** The sources of a turn that brings to each place of a cycle the piece from the next. */
export function sourcesOf(size: number, ...cycles: readonly (readonly number[])[]): number[] {
  const sources = Array.from({ length: size }, (_, place) => place);
  for (const cycle of cycles) for (const [i, place] of cycle.entries()) sources[place] = cycle[(i + 1) % cycle.length]!;
  return sources;
}

export const permuted = (pieces: readonly number[], sources: readonly number[]): number[] =>
  sources.map((place) => pieces[place]!);

/** The twists after a turn about one corner. */
export const twisted = (twists: readonly number[], corner: number): number[] =>
  twists.with(corner, (twists[corner]! + 2) % 3);
