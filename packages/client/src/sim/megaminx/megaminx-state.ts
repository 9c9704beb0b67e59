/** The megaminx's corners and edges, counted against centres that stay where they are. */
import { cycled, isInOwnSlots, ownSlots } from '../toolbox/move-words.ts';
import type { MegaminxMove } from './megaminx-notation.ts';

/** By slot: which corner and its twist, which edge and its flip. */
export type MegaminxState = Readonly<Record<'cp' | 'co' | 'ep' | 'eo', readonly number[]>>;

/** For each of `MEGAMINX_FACES`: its slots clockwise, and what a piece gains on its way from each to the next. */
// biome-ignore format: one face a line
const FACE_TURNS: readonly Readonly<Record<'corners' | 'twists' | 'edges' | 'flips', readonly number[]>>[] = [
  { corners: [0, 2, 3, 4, 1], twists: [0, 0, 0, 0, 0], edges: [0, 1, 2, 3, 4], flips: [0, 0, 0, 0, 0] },
  { corners: [6, 7, 5, 0, 1], twists: [0, 0, 2, 2, 2], edges: [7, 8, 5, 0, 6], flips: [0, 0, 1, 1, 0] },
  { corners: [5, 9, 8, 2, 0], twists: [2, 0, 2, 2, 0], edges: [10, 11, 9, 1, 5], flips: [0, 0, 1, 0, 1] },
  { corners: [8, 11, 10, 3, 2], twists: [2, 0, 2, 2, 0], edges: [13, 14, 12, 2, 9], flips: [0, 0, 1, 0, 1] },
  { corners: [10, 13, 12, 4, 3], twists: [2, 0, 2, 2, 0], edges: [16, 17, 15, 3, 12], flips: [0, 0, 1, 0, 1] },
  { corners: [12, 14, 6, 1, 4], twists: [2, 2, 0, 2, 0], edges: [19, 18, 6, 4, 15], flips: [0, 1, 0, 0, 1] },
  { corners: [16, 15, 7, 6, 14], twists: [0, 2, 2, 0, 2], edges: [21, 22, 20, 7, 18], flips: [0, 0, 1, 0, 1] },
  { corners: [15, 17, 9, 5, 7], twists: [2, 2, 0, 2, 0], edges: [20, 24, 23, 10, 8], flips: [1, 0, 1, 0, 0] },
  { corners: [17, 18, 11, 8, 9], twists: [2, 2, 0, 2, 0], edges: [23, 26, 25, 13, 11], flips: [1, 0, 1, 0, 0] },
  { corners: [18, 19, 13, 10, 11], twists: [2, 2, 0, 2, 0], edges: [25, 28, 27, 16, 14], flips: [1, 0, 1, 0, 0] },
  { corners: [19, 16, 14, 12, 13], twists: [1, 0, 0, 2, 0], edges: [27, 29, 21, 19, 17], flips: [1, 1, 0, 0, 0] },
  { corners: [18, 17, 15, 16, 19], twists: [0, 0, 2, 1, 0], edges: [28, 26, 24, 22, 29], flips: [0, 0, 0, 0, 0] },
];

export const megaminxSolvedState = (): MegaminxState => ({
  cp: ownSlots(20),
  co: Array(20).fill(0),
  ep: ownSlots(30),
  eo: Array(30).fill(0),
});

export const isMegaminxSolved = ({ cp, co, ep, eo }: MegaminxState): boolean =>
  isInOwnSlots(cp) && isInOwnSlots(ep) && [...co, ...eo].every((turned) => turned === 0);

/** A deep move carries the centres off, which these tables can't follow: it changes nothing. */
export function applyMegaminxStateMove(state: MegaminxState, { face, dir, deep }: MegaminxMove): MegaminxState {
  if (deep) return state;
  const { corners, twists, edges, flips } = FACE_TURNS[face]!;
  return {
    cp: cycled(state.cp, corners, dir),
    co: cycled(state.co, corners, dir, (twist, k) => (twist + dir * twists[k]! + 3) % 3),
    ep: cycled(state.ep, edges, dir),
    eo: cycled(state.eo, edges, dir, (flip, k) => flip ^ flips[k]!),
  };
}
