/**
 * A few pieces followed through the moves, as numbers.
 *
 * One piece is a code from 0 to 23: place × 2 + flip for an edge, place × 3 + twist for a corner. Several edges are
 * a coordinate: the rank of their places, then a bit for each flip. Neither knows which pieces it follows, so one
 * move table serves every colour.
 */
import type { CubieState } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { lazyEach } from '@tavrinel/puzzle-math/lazy.ts';
import { CUBIE_MOVES } from '../cubie/cubie-state.ts';

export const MOVES = 18;
export const CODES = 24;

function codeMoves(places: 'ep' | 'cp', turns: 'eo' | 'co', ways: number): Uint8Array {
  return Uint8Array.from({ length: MOVES * CODES }, (_, entry) => {
    const move = CUBIE_MOVES[Math.floor(entry / CODES)]!;
    const code = entry % CODES;
    const to = move[places].indexOf(Math.floor(code / ways));
    return to * ways + ((code + move[turns][to]!) % ways);
  });
}

/** By move × 24 + code. */
export const EDGE_CODE_MOVES = codeMoves('ep', 'eo', 2);
export const CORNER_CODE_MOVES = codeMoves('cp', 'co', 3);

export function edgeCodeOf({ ep, eo }: CubieState, piece: number): number {
  const place = ep.indexOf(piece);
  return place * 2 + eo[place]!;
}

export function cornerCodeOf({ cp, co }: CubieState, piece: number): number {
  const place = cp.indexOf(piece);
  return place * 3 + co[place]!;
}

/** In how many ways so many edges can be placed. */
export const arrangementCount = (edges: number): number =>
  edges === 0 ? 1 : (13 - edges) * arrangementCount(edges - 1);

export function rankArrangement(places: readonly number[]): number {
  let rank = 0;
  for (let i = 0; i < places.length; i++) {
    let digit = places[i]!;
    for (let before = 0; before < i; before++) if (places[before]! < places[i]!) digit--;
    rank = rank * (12 - i) + digit;
  }
  return rank;
}

export function unrankArrangement(rank: number, edges: number): number[] {
  const places = new Array<number>(edges).fill(0);
  for (let i = edges - 1, rest = rank; i >= 0; rest = Math.floor(rest / (12 - i)), i--) {
    places[i] = rest % (12 - i);
    for (let later = i + 1; later < edges; later++) if (places[later]! >= places[i]!) places[later]!++;
  }
  return places;
}

export const encodeEdges = (codes: readonly number[]): number =>
  codes.reduce(
    (value, code, i) => value | ((code & 1) << i),
    rankArrangement(codes.map((code) => code >> 1)) << codes.length,
  );

export const decodeEdges = (coord: number, edges: number): number[] =>
  unrankArrangement(coord >> edges, edges).map((place, i) => place * 2 + ((coord >> i) & 1));

export const edgesCoordOf = (state: CubieState, pieces: readonly number[]): number =>
  encodeEdges(pieces.map((piece) => edgeCodeOf(state, piece)));

/** By coordinate × 18 + move. What a move flips depends on the places alone, so only those are moved one by one. */
export const edgesMoveTable = lazyEach((edges: number) => {
  const table = new Int32Array((arrangementCount(edges) << edges) * MOVES);
  const moved = new Array<number>(edges).fill(0);
  for (let rank = 0; rank < arrangementCount(edges); rank++) {
    const places = unrankArrangement(rank, edges);
    for (let move = 0; move < MOVES; move++) {
      let flipped = 0;
      for (let i = 0; i < edges; i++) {
        const code = EDGE_CODE_MOVES[move * CODES + places[i]! * 2]!;
        moved[i] = code >> 1;
        flipped |= (code & 1) << i;
      }
      const to = (rankArrangement(moved) << edges) | flipped;
      for (let flips = 0; flips < 1 << edges; flips++) table[((rank << edges) | flips) * MOVES + move] = to ^ flips;
    }
  }
  return table;
});

export const crossMoveTable = (): Int32Array => edgesMoveTable(4);
