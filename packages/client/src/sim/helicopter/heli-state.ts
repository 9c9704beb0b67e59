/** The Helicopter Cube's notation and pieces. Every move is a half turn about an edge, and so its own inverse. */
import { isInOwnSlots, ownSlots, wordsOf } from '../toolbox/move-words.ts';

export interface HeliMove {
  readonly edge: number;
}

/** Corners, their twists, and the triangles round the middles of the faces, all by slot. */
export type HeliState = Readonly<Record<'cp' | 'co' | 'wp', readonly number[]>>;

type Swap = readonly [number, number];

interface HeliEdge {
  readonly name: string;
  readonly corners: Swap;
  /** Gained by the corner that arrives in each of the two slots. */
  readonly twists: Swap;
  readonly wings: readonly Swap[];
}

// biome-ignore format: one edge a row
export const HELI_EDGES: readonly HeliEdge[] = [
  { name: 'UF', corners: [1, 3], twists: [2, 1], wings: [[1, 9], [2, 8]] },
  { name: 'UR', corners: [2, 3], twists: [1, 2], wings: [[0, 5], [1, 4]] },
  { name: 'UB', corners: [0, 2], twists: [1, 2], wings: [[0, 21], [3, 20]] },
  { name: 'UL', corners: [0, 1], twists: [2, 1], wings: [[2, 17], [3, 16]] },
  { name: 'FR', corners: [3, 5], twists: [1, 2], wings: [[5, 10], [6, 8]] },
  { name: 'BR', corners: [2, 4], twists: [2, 1], wings: [[4, 22], [7, 20]] },
  { name: 'BL', corners: [0, 7], twists: [0, 0], wings: [[17, 23], [19, 21]] },
  { name: 'FL', corners: [1, 6], twists: [1, 2], wings: [[9, 18], [11, 16]] },
  { name: 'DF', corners: [5, 6], twists: [2, 1], wings: [[10, 13], [11, 12]] },
  { name: 'DR', corners: [4, 5], twists: [1, 2], wings: [[6, 14], [7, 12]] },
  { name: 'DB', corners: [4, 7], twists: [2, 1], wings: [[14, 23], [15, 22]] },
  { name: 'DL', corners: [6, 7], twists: [1, 2], wings: [[13, 19], [15, 18]] },
];

export const heliSolvedState = (): HeliState => ({ cp: ownSlots(8), co: Array(8).fill(0), wp: ownSlots(24) });

export const isHeliSolved = ({ cp, co, wp }: HeliState): boolean =>
  isInOwnSlots(cp) && isInOwnSlots(wp) && co.every((twist) => twist === 0);

const swapped = (slots: readonly number[], [a, b]: Swap): number[] => slots.with(a, slots[b]!).with(b, slots[a]!);

export function applyHeliMove({ cp, co, wp }: HeliState, { edge }: HeliMove): HeliState {
  const { corners, twists, wings } = HELI_EDGES[edge]!;
  return {
    cp: swapped(cp, corners),
    co: swapped(co, corners).map((twist, slot) => (twist + (twists[corners.indexOf(slot)] ?? 0)) % 3),
    wp: wings.reduce(swapped, wp),
  };
}

export const parseHeliMoves = (text: string): HeliMove[] =>
  wordsOf(text)
    .map((word) => ({ edge: HELI_EDGES.findIndex(({ name }) => name === word) }))
    .filter(({ edge }) => edge >= 0);

export const formatHeliMove = ({ edge }: HeliMove): string => HELI_EDGES[edge]!.name;
