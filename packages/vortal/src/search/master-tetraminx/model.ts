/** The pieces of the master tetraminx and its eight turns. Each list gives for a place the piece that is there. */
import { permuted, sourcesOf, twisted } from '../two-phases.ts';

export interface TetraminxState {
  /** The twists of the four corners, which never change place. */
  readonly co: readonly number[];
  /** The middle edges as twelve halves; k and k + 6 belong together. */
  readonly mp: readonly number[];
  /** The wings, numbered as the half beside which they belong. */
  readonly wp: readonly number[];
  /** The face centres. */
  readonly cp: readonly number[];
}

const corners = [
  { outer: [1, 9, 11], inner: [7, 3, 5], centres: [0, 2, 3, 1] },
  { outer: [0, 7, 2], inner: [6, 1, 8], centres: [3, 1, 0, 2] },
  { outer: [3, 6, 10], inner: [9, 0, 4], centres: [1, 3, 2, 0] },
  { outer: [4, 8, 5], inner: [10, 2, 11], centres: [2, 0, 1, 3] },
];

/** The small letters turn the deeper layer with the corner; this puzzle has no tips. */
export const moveNames = [...'ulrbULRB'];
export const WIDE_TURNS = 4;

export const turns = [
  ...corners.map(({ outer, inner, centres }) => {
    const edges = sourcesOf(12, outer, inner);
    return { mp: edges, wp: edges, cp: centres };
  }),
  ...corners.map(({ outer }) => ({ mp: sourcesOf(12), wp: sourcesOf(12, outer), cp: sourcesOf(4) })),
];

export const solvedState: TetraminxState = { co: [0, 0, 0, 0], mp: sourcesOf(12), wp: sourcesOf(12), cp: sourcesOf(4) };

export function turn({ co, mp, wp, cp }: TetraminxState, axis: number): TetraminxState {
  const sources = turns[axis]!;
  return {
    co: twisted(co, axis % WIDE_TURNS),
    mp: permuted(mp, sources.mp),
    wp: permuted(wp, sources.wp),
    cp: permuted(cp, sources.cp),
  };
}
