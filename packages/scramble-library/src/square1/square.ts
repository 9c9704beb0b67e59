/**
 * The Square-1 in cube shape, where only the order of the corners and that of the edges count.
 *
 * Quarter turns of the two layers join 16 orders into a set, and only the slice leaves it. So an order is kept as its
 * place: set · 16 + quarter turns of the top · 4 + those of the bottom. Layer turns are then sums, and what is known
 * about a whole set fits in one word, a bit for each member. Corners and edges share all tables.
 */

import { fact, getNPerm, setNPerm } from '@tavrinel/puzzle-math/permutations.ts';
import type { SqCubie } from './model.ts';

/** Ranks of the corners and of the edges, and whether a corner begins each layer. */
export interface Square {
  cornperm: number;
  edgeperm: number;
  topEdgeFirst: boolean;
  botEdgeFirst: boolean;
  ml: number;
}

const corners = new Uint8Array(8);
const edges = new Uint8Array(8);

export function FullCube_getSquare(state: SqCubie): Square {
  const topEdgeFirst = state.pieceAt(0) === state.pieceAt(1);
  const botEdgeFirst = state.pieceAt(12) === state.pieceAt(13);
  for (let i = 0; i < 8; i++) {
    corners[i] = state.pieceAt(3 * i + 1) >> 1;
    edges[i] = state.pieceAt(3 * i + ((i < 4 ? topEdgeFirst : botEdgeFirst) ? 2 : 0)) >> 1;
  }
  return { cornperm: getNPerm(corners, 8), edgeperm: getNPerm(edges, 8), topEdgeFirst, botEdgeFirst, ml: state.ml };
}

/** The place of an order after the quarter turns in `turns`, counted as in a place. */
export const turnedPlace = (place: number, turns: number): number =>
  (place & ~15) | (((place & 12) + (turns & 12)) & 12) | ((place + turns) & 3);

/** Members of a set as seen from one of its places: a bit for the quarter turns that lead to each. */
export function turnedMembers(members: number, place: number): number {
  const rows = (((members << 16) | members) >>> (place & 12)) & 0xffff;
  const turns = place & 3;
  const staying = 0x1111 * (15 >> turns);
  return ((rows >> turns) & staying) | ((rows << (4 - turns)) & (0xffff ^ staying));
}

/** The most moves that a search makes in cube shape. */
export const longestPhase2 = 16;

const orders = 40320;
/** Words for each distance: by set · 4 + middle layer · 2 + 1 if both layers begin with a corner. */
export const wordsPerDistance = (orders / 16) * 4;

export interface SquareTables {
  readonly placeOfRank: Uint16Array;
  /** The place after the slice. */
  readonly Square_TwistMove: Uint16Array;
  /** For each distance, the members of each set that can be solved in at most so many moves, a slice first. */
  readonly SquarePrun: Uint16Array;
}

let built: SquareTables | undefined;
export function squareTables(): SquareTables {
  built ??= Square_init();
  return built;
}

function Square_init(): SquareTables {
  const placeOfRank = placeOrders();
  const Square_TwistMove = slicedPlaces(placeOfRank);
  const SquarePrun = new Uint16Array((longestPhase2 + 1) * wordsPerDistance);
  const afterSlice = new Uint16Array(wordsPerDistance);
  for (let distance = 1; distance < longestPhase2; distance++) {
    addDistance(SquarePrun, afterSlice, Square_TwistMove, distance);
  }
  return { placeOfRank, Square_TwistMove, SquarePrun };
}

/**
 * For every `step`-th order of n pieces, the rank after place i has taken the piece of place `from[i]`.
 *
 * Ranks are lexicographic: the first pieces choose a block, the others an entry in it, the same in every block. So a
 * move that leaves the first pieces, or the last, needs only a small table.
 */
function movedRanks(n: number, from: readonly number[], step = 1): Uint16Array {
  const [pieces, moved] = [new Uint8Array(n), new Uint8Array(n)];
  const ranks = new Uint16Array(fact[n]! / step);
  for (let i = 0; i < ranks.length; i++) {
    setNPerm(pieces, i * step, n);
    for (let place = 0; place < n; place++) moved[place] = pieces[from[place]!]!;
    ranks[i] = getNPerm(moved, n);
  }
  return ranks;
}

function placeOrders(): Uint16Array {
  const topTurned = movedRanks(8, [1, 2, 3, 0, 4, 5, 6, 7], 24);
  const bottomTurned = movedRanks(4, [1, 2, 3, 0]);
  // Tops and bottoms are numbered apart: four that turn into each other in a row.
  const tops = inRowsOfFour(topTurned.map((rank) => rank / 24));
  const bottoms = inRowsOfFour(bottomTurned).map((bottom) => (bottom >> 2) * 16 + (bottom & 3));
  const places = new Uint16Array(orders);
  for (let block = 0; block < tops.length; block++) {
    const first = (tops[block]! >> 2) * 96 + (tops[block]! & 3) * 4;
    for (let entry = 0; entry < 24; entry++) places[block * 24 + entry] = first + bottoms[entry]!;
  }
  return places;
}

function inRowsOfFour(turned: Uint16Array): Int16Array {
  const numbers = new Int16Array(turned.length).fill(-1);
  for (let first = 0, next = 0; first < turned.length; first++) {
    for (let at = first; numbers[at] === -1; at = turned[at]!) numbers[at] = next++;
  }
  return numbers;
}

function slicedPlaces(placeOfRank: Uint16Array): Uint16Array {
  const sliced = movedRanks(6, [2, 3, 0, 1, 4, 5]);
  const places = new Uint16Array(orders);
  for (let block = 0; block < orders; block += 720) {
    for (let entry = 0; entry < 720; entry++)
      places[placeOfRank[block + entry]!] = placeOfRank[block + sliced[entry]!]!;
  }
  return places;
}

/** The members of a set that a turn of one layer, or none, takes to one of these. */
function oneTurnFrom(members: number): number {
  const pairs = members | (members >> 1);
  const halves = members | (members >> 8);
  return (((pairs | (pairs >> 2)) & 0x1111) * 15) | (((halves | (halves >> 4)) & 15) * 0x1111);
}

/** Finds what `distance` moves solve after a slice, and enters what comes before that slice one move farther. */
function addDistance(table: Uint16Array, afterSlice: Uint16Array, twistMove: Uint16Array, distance: number): void {
  const here = distance * wordsPerDistance;
  const [farther, nearer, twoNearer] = [here + wordsPerDistance, here - wordsPerDistance, here - 2 * wordsPerDistance];
  table.copyWithin(farther, here, farther);
  for (let word = 0; word < wordsPerDistance; word++) {
    let members = 0;
    if (distance === 1) {
      // Solved, the top begins with an edge and the bottom with a corner: one layer has to turn.
      if (word < 2) members = word === 0 ? 0x000f : 0x1111;
    } else if (word < 2 || table[twoNearer + word]! | table[twoNearer + (word ^ 1)]!) {
      members = 0xffff;
    } else {
      members = oneTurnFrom(table[nearer + word]!);
    }
    for (let found = members & ~afterSlice[word]!; found; found &= found - 1) {
      const place = twistMove[((word >> 2) << 4) | (31 - Math.clz32(found & -found))]!;
      table[farther + (((place >> 4) << 2) | ((word & 3) ^ 2))]! |= 1 << (place & 15);
    }
    afterSlice[word] = members;
  }
}
