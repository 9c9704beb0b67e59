/** The skewb's notation and pieces. A move turns half the puzzle about a corner, which stays in its place. */
import type { Triple } from '../define.ts';
import {
  type CornerMove,
  cycled,
  formatCornerMove,
  isInOwnSlots,
  ownSlots,
  parseCornerMoves,
  wordsOf,
} from '../toolbox/move-words.ts';

/** Of the whole puzzle, about x, y or z, in clockwise quarters. */
export interface SkewbRotation {
  readonly rot: number;
  readonly dir: 1 | -1 | 2;
}

/**
 * The two are told apart by the presence of `rot`.
 */
export type SkewbMove = CornerMove | SkewbRotation;

/**
 * Indexed by slot: the two perms hold the number of the piece that sits there, and cornerOri its
 * twist from 0 to 2.
 */
export type SkewbState = Readonly<Record<'cornerPerm' | 'cornerOri' | 'centerPerm', readonly number[]>>;

interface Grip {
  readonly name: string;
  readonly at: Triple;
  /** Both in the order in which a primed move carries them round. */
  readonly neighbours: readonly number[];
  readonly centers: readonly number[];
  /**
   * Thirds of a turn that a move with dir 1 adds to the four corners it touches, modulo 3.
   */
  readonly twist: number;
}

/**
 * A grip's index is its corner's slot number, which `neighbours` refers to. Neighbours differ from
 * `at` in one sign, and twist is 1 where the product of the three signs is positive, otherwise 2.
 */
export const SKEWB_GRIPS: readonly Grip[] = [
  { name: 'F', at: [1, 1, 1], neighbours: [1, 4, 2], centers: [0, 2, 4], twist: 1 },
  { name: 'UL', at: [-1, 1, 1], neighbours: [0, 3, 5], centers: [0, 5, 2], twist: 2 },
  { name: 'UR', at: [1, 1, -1], neighbours: [0, 6, 3], centers: [0, 4, 3], twist: 2 },
  { name: 'U', at: [-1, 1, -1], neighbours: [1, 2, 7], centers: [0, 3, 5], twist: 1 },
  { name: 'D', at: [1, -1, 1], neighbours: [0, 5, 6], centers: [1, 4, 2], twist: 2 },
  { name: 'L', at: [-1, -1, 1], neighbours: [1, 7, 4], centers: [1, 2, 5], twist: 1 },
  { name: 'R', at: [1, -1, -1], neighbours: [2, 4, 7], centers: [1, 3, 4], twist: 1 },
  { name: 'B', at: [-1, -1, -1], neighbours: [3, 6, 5], centers: [1, 5, 3], twist: 2 },
];

const gripNames = SKEWB_GRIPS.map(({ name }) => name);

export const skewbSolvedState = (): SkewbState => ({
  cornerPerm: ownSlots(8),
  cornerOri: Array(8).fill(0),
  centerPerm: ownSlots(6),
});

/**
 * Whole-puzzle rotations are not part of the state, so a solved skewb counts as solved whichever
 * way it is held.
 */
export const isSkewbSolved = ({ cornerPerm, cornerOri, centerPerm }: SkewbState): boolean =>
  isInOwnSlots(cornerPerm) && isInOwnSlots(centerPerm) && cornerOri.every((twist) => twist === 0);

export function applySkewbMove(state: SkewbState, move: SkewbMove): SkewbState {
  if ('rot' in move) return state;
  const { corner, dir } = move;
  const { neighbours, centers, twist } = SKEWB_GRIPS[corner]!;
  // The added 3 keeps the remainder from going negative: before 0, dir -1 and twist 2 give 1.
  const twisted = (before: number) => (before + dir * twist + 3) % 3;
  // Three corners change slots and twist on the way; the turned corner keeps its slot, is not
  // among the neighbours, and so gets its twist separately.
  return {
    cornerPerm: cycled(state.cornerPerm, neighbours, dir),
    cornerOri: cycled(state.cornerOri, neighbours, dir, twisted).with(corner, twisted(state.cornerOri[corner]!)),
    centerPerm: cycled(state.centerPerm, centers, dir),
  };
}

export function parseSkewbMoves(text: string): SkewbMove[] {
  return wordsOf(text).flatMap((word): SkewbMove[] => {
    // Lower-case x, y and z are rotations, so "x'" gives rot 0 and dir -1, and "y2" gives rot 1
    // and dir 2. A word that doesn't match leaves `axis` undefined and goes to the corner parser.
    const [, axis, suffix] = /^([xyz])(['2]?)$/.exec(word) ?? [];
    if (!axis) return parseCornerMoves(word, /^([A-Z]+)('?)$/, gripNames);
    return [{ rot: 'xyz'.indexOf(axis), dir: suffix === '2' ? 2 : suffix ? -1 : 1 }];
  });
}

/**
 * Writes what parseSkewbMoves reads: rot 2 with dir -1 becomes "z'".
 */
export const formatSkewbMove = (move: SkewbMove): string =>
  'rot' in move ? 'xyz'.charAt(move.rot) + { 1: '', 2: '2', '-1': "'" }[move.dir] : formatCornerMove(move, gripNames);
