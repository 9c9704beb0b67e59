/**
 * The four edges of a cross as one number, and how far each of the 190,080 numbers is from solved; the same for the
 * edge and the corner of a slot.
 *
 * The cross lies on D, and faces are numbered F R U B L D. Edge places: UF UL UB UR, FL BL BR FR, DF DL DB DR; corner
 * places: UFL ULB UBR URF, DLF DBL DRB DFR. Slot k has edge k + 4 and corner k + 4.
 */

import { lazy } from '@tavrinel/puzzle-math/lazy.ts';
import { Cnk, edgeMove, getNPerm, permMul4, setNPerm } from '@tavrinel/puzzle-math/permutations.ts';
import { createPrun, type PruningTable, pruningTable } from '@tavrinel/puzzle-math/pruning-search.ts';

const placeSets = 495;
/** A cross is 384 × its set of places + 16 × the order of its edges + their flips. */
export const crossStates = placeSets * 384;

export const noEdge = -1;

/** For each place twice its cross edge (DR DB DL DF) plus the flip, or `noEdge`. The highest place comes first in the number. */
export function crossEdges(cross: number): number[] {
  const order = setNPerm([], (cross >> 4) % 24, 4);
  let rest = Math.floor(cross / 384);
  let left = 4;
  return Array.from({ length: 12 }, (_, place) => {
    if (rest < Cnk[11 - place]![left]!) return noEdge;
    rest -= Cnk[11 - place]![left--]!;
    return order[left]! * 2 + ((cross >> (3 - left)) & 1);
  });
}

/** A turn may flip `noEdge` too: whatever is negative is no edge. */
function crossOf(edges: readonly number[]): number {
  const order: number[] = [];
  let [places, flips] = [0, 0];
  for (let place = 11; place >= 0; place--) {
    if (edges[place]! < 0) continue;
    places += Cnk[11 - place]![order.push(edges[place]! >> 1)]!;
    flips = flips * 2 + (edges[place]! & 1);
  }
  return places * 384 + getNPerm(order, 4) * 16 + flips;
}

export interface CrossTables {
  /** The cross after a quarter turn. */
  turn(cross: number, face: number): number;
  readonly CrossFullPrun: PruningTable;
}

export const crossTables = lazy(buildCrossTables);

/** Only the sets of places get a table of moves: it tells how a turn reorders and flips whatever edges stand there. */
function buildCrossTables(): CrossTables {
  const CrossCombMove = Int32Array.from({ length: placeSets * 6 }, (_, i) => {
    const edges = crossEdges(Math.floor(i / 6) * 384);
    edgeMove(edges, i % 6);
    return crossOf(edges);
  });
  const PermComposeTable = Uint8Array.from(permMul4.flat());
  const FlipPermuteTable = Uint8Array.from({ length: 16 * 24 }, (_, i) =>
    setNPerm([], i >> 4, 4).reduce((flips, from) => flips * 2 + ((i >> (3 - from)) & 1), 0),
  );
  const turn = (cross: number, face: number) => {
    const moved = CrossCombMove[((cross / 384) | 0) * 6 + face]!;
    const reordering = (moved >> 4) % 24;
    const order = PermComposeTable[((cross >> 4) % 24) * 24 + reordering]!;
    return (
      (((moved >> 4) - reordering + order) << 4) | (FlipPermuteTable[reordering * 16 + (cross & 15)]! ^ (moved & 15))
    );
  };
  const CrossFullPrun = pruningTable(crossStates);
  createPrun(CrossFullPrun, 0, crossStates, 7, turn, 6, 3, 6);
  return { turn, CrossFullPrun };
}

/** For each face, where a corner goes from each place and which twist it gains. */
// biome-ignore format: one face a line
const cornerTurns = [
  [[3, 1, 2, 7, 0, 5, 6, 4], [2, 0, 0, 1, 1, 0, 0, 2]],
  [[0, 1, 6, 2, 4, 5, 7, 3], [0, 0, 1, 2, 0, 0, 2, 1]],
  [[1, 2, 3, 0, 4, 5, 6, 7], [0, 0, 0, 0, 0, 0, 0, 0]],
  [[0, 5, 1, 3, 4, 6, 2, 7], [0, 1, 2, 0, 0, 2, 1, 0]],
  [[4, 0, 2, 3, 5, 1, 6, 7], [1, 2, 0, 0, 2, 1, 0, 0]],
  [[0, 1, 2, 3, 7, 4, 5, 6], [0, 0, 0, 0, 0, 0, 0, 0]],
] as const;

const pairStates = 24 * 24;

export const pairOf = (cornerAt: number, twist: number, edgeAt: number, flip: number) =>
  24 * (3 * cornerAt + twist) + 2 * edgeAt + flip;

export interface SlotTables {
  /** For each face, the pair after a quarter turn. */
  readonly pairTurns: Int32Array[];
  /** For each slot, the distances of its pair. */
  readonly SlotPrun: readonly PruningTable[];
}

export const slotTables = lazy(buildSlotTables);

function buildSlotTables(): SlotTables {
  const pairTurns = cornerTurns.map(([targets, twists], face) => {
    const edges = Array.from({ length: 12 }, (_, place) => 2 * place);
    edgeMove(edges, face);
    return Int32Array.from({ length: pairStates }, (_, pair) => {
      const cornerAt = Math.floor(pair / 72);
      const edgeTo = edges.findIndex((edge) => edge >> 1 === (pair % 24) >> 1);
      const twist = (Math.floor(pair / 24) + twists[cornerAt]!) % 3;
      return pairOf(targets[cornerAt]!, twist, edgeTo, (pair ^ edges[edgeTo]!) & 1);
    });
  });
  const SlotPrun = [4, 5, 6, 7].map((home) => {
    const distances = pruningTable(pairStates);
    createPrun(distances, pairOf(home, 0, home, 0), pairStates, undefined, pairTurns);
    return distances;
  });
  return { pairTurns, SlotPrun };
}
