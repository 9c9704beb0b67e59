/** The case sets of the 2x2x2, told by the bottom layer or by the stickers, and scrambles that lead to them. */
import type { Scramble222Type } from '../../records/settings/timer-settings.ts';
import {
  type Cube222State,
  MOVE_NAMES_222,
  parse222Scramble,
  random222State,
  randomFaceAfter,
  scrambleOfSolution,
} from './cube222-model.ts';
import { solve222AtLeast, solve222Optimal } from './cube222-search.ts';
import { hasBar } from './cube222-stickers.ts';

export type Special222Flags = Record<Exclude<Scramble222Type, 'full' | '3gen'>, boolean>;

const [DFR, DFL, DBR] = [4, 5, 7] as const;

export function classify222State(state: Cube222State): Special222Flags {
  const { cp, co } = state;
  // Each slot holds some bottom piece, untwisted, in any order. DBL needs no check because it
  // never moves.
  const eg = [DFR, DFL, DBR].every((slot) => cp[slot]! >= DFR && co[slot] === 0);
  const lacksOneSlot = [DFL, DBR].every((slot) => cp[slot] === slot && co[slot] === 0);
  const isPlaced = lacksOneSlot && cp[DFR] === DFR;
  const cll = eg && isPlaced;
  // DFR is home while DFL and DBR are swapped, as in 4, 7, 6, 5 for positions 4 to 7. The other
  // unsolved orders are eg1.
  const eg2 = eg && cp[DFR] === DFR && !cll;
  return {
    ...{ eg, cll, eg1: eg && !cll && !eg2, eg2 },
    ...{ tcllp: isPlaced && co[DFR] === 1, tclln: isPlaced && co[DFR] === 2, tcll: isPlaced && co[DFR] !== 0 },
    ...{ ls: lacksOneSlot && cp[DFR]! < DFR, nobar: !hasBar(state) },
  };
}

/**
 * A type without a flag reads as undefined and so matches no state.
 */
const belongsTo = (state: Cube222State, type: string): boolean =>
  classify222State(state)[type as keyof Special222Flags] === true;

export function is222Family(scramble: string, type: string): boolean {
  const state = parse222Scramble(scramble);
  return state !== undefined && belongsTo(state, type);
}

function randomTurns(count: number, rng: () => number): string {
  let face = -1;
  return Array.from({ length: count }, () => {
    face = randomFaceAfter(face, rng);
    // Face 1 with a draw of 0.5 gives 3 + 1 = 4, which is R2.
    return MOVE_NAMES_222[face * 3 + Math.floor(rng() * 3)];
  }).join(' ');
}

/** A case takes at least nine moves to set up, so that its scramble does not give it away. */
export function generate222Special(type: string, rng: () => number = Math.random, tries = 1_000_000): string {
  // This type is a way of scrambling and has no flag, so it must return before the sampling loop.
  if (type === '3gen') return randomTurns(25, rng);
  for (let draw = 0; draw < tries; draw++) {
    const state = random222State(rng);
    // States that two moves or fewer solve are drawn again.
    if (belongsTo(state, type) && solve222Optimal(state).length > 2)
      return scrambleOfSolution(solve222AtLeast(state, 9));
  }
  // A type without a flag also ends here, once all tries are spent.
  throw new Error(`unable to sample 2x2 state family: ${type}`);
}
