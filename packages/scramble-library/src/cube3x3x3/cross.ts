/**
 * Crosses, and crosses with one pair, that need a chosen number of moves; the shortest crosses of a scramble.
 *
 * The two decimal digits of a `length` are the ends of the range, in either order. The tables keep the cross on D with
 * numbers of their own; what is handed out is turned over by x2, so that the cross is that of U.
 */

import type { RandomSource } from '@tavrinel/puzzle-math/library-random.ts';
import { getPruning, type PruningTable, Searcher } from '@tavrinel/puzzle-math/pruning-search.ts';
import { crossEdges, crossStates, crossTables, noEdge, pairOf, slotTables } from './cross-tables.ts';
import type { PartialState } from './partial-state.ts';

/** The cube's number of each place of the tables. */
const EMAP = [7, 6, 5, 4, 10, 9, 8, 11, 3, 2, 1, 0] as const;
const CMAP = [6, 5, 4, 7, 2, 1, 0, 3] as const;

const farthestCross = 8;
const batchSize = 500;
/** The faces that may not follow each face: itself, and its opposite if that comes earlier. */
const barredFaces = [1, 2, 4, 9, 18, 36];

function rangeOf(length: number): [least: number, most: number] {
  if (!Number.isInteger(length) || length < 0) throw new Error(`no such range of moves: ${length}`);
  const digits = [length % 10, Math.floor(length / 10)];
  return [Math.min(...digits, farthestCross), Math.max(...digits)];
}

/** A session asks for one range again and again, and listing it costs more than the rest of a scramble. */
let lastListed: { least: number; most: number; crosses: Int32Array } | undefined;

/** In rising order. */
export function crossesWithin(least: number, most: number): ArrayLike<number> {
  if (lastListed?.least === least && lastListed.most === most) return lastListed.crosses;
  const { CrossFullPrun } = crossTables();
  const crosses = new Int32Array(crossStates);
  let count = 0;
  for (let cross = 0; cross < crossStates; cross++) {
    const distance = getPruning(CrossFullPrun, cross);
    if (distance >= least && distance <= most) crosses[count++] = cross;
  }
  lastListed = { least, most, crosses: crosses.subarray(0, count) };
  return lastListed.crosses;
}

const freePlaces = (count: number) => new Array<number>(count).fill(-1);

function decodeCrossState(cross: number) {
  const state = { ep: freePlaces(12), eo: freePlaces(12), cp: freePlaces(8), co: freePlaces(8) };
  crossEdges(cross).forEach((edge, place) => {
    if (edge === noEdge) return;
    state.ep[EMAP[place]!] = edge >> 1;
    state.eo[EMAP[place]!] = edge & 1;
  });
  return state;
}

export const getEasyCross = ({ rndEl }: RandomSource, length: number): PartialState =>
  decodeCrossState(rndEl(crossesWithin(...rangeOf(length))));

/** A cross and all four pairs, of which the easiest is solved with the cross in a number of moves within the range. */
export function getEasyXCross({ rndEl, rn, rndPerm }: RandomSource, length: number): PartialState {
  const [least, most] = rangeOf(length);
  const pool = crossesWithin(0, most);
  const movesNeeded = xcrossSearcher();

  const withPairs = (cross: number): PartialState | undefined => {
    const cornerPlaces = rndPerm(8).slice(4);
    const labels = rndPerm(8);
    const edges = crossEdges(cross).map((edge) => (edge === noEdge ? labels.pop() : undefined));
    const state = decodeCrossState(cross);
    let found = false;
    for (const [slot, cornerAt] of cornerPlaces.entries()) {
      const [edgeAt, twist, flip] = [edges.indexOf(slot), rn(3), rn(2)];
      // Once one pair is easy enough, all that matters of the others is that none is too easy.
      const needed = movesNeeded(cross, pairOf(cornerAt, twist, edgeAt, flip), slot, found ? least - 1 : most);
      if (needed !== undefined && needed < least) return undefined;
      if (needed !== undefined) found = true;
      state.ep[EMAP[edgeAt]!] = EMAP[slot + 4]!;
      state.eo[EMAP[edgeAt]!] = flip;
      state.cp[CMAP[cornerAt]!] = CMAP[slot + 4]!;
      state.co[CMAP[cornerAt]!] = (3 - twist) % 3;
    }
    return found ? state : undefined;
  };

  for (;;) {
    const batch = Array.from({ length: batchSize }, () => rndEl(pool)).sort((a, b) => a - b);
    for (const pick of rndPerm(batchSize)) {
      const state = withPairs(batch[pick]!);
      if (state) return state;
    }
  }
}

/**
 * How many moves a cross and the pair of a slot need together, if no more than `limit`. A scramble asks this of
 * hundreds of states, so it walks plain numbers and keeps no moves, which a `Searcher` would.
 */
function xcrossSearcher(): (cross: number, pair: number, slot: number, limit: number) => number | undefined {
  const { turn, CrossFullPrun } = crossTables();
  const { pairTurns, SlotPrun } = slotTables();

  function solvesIn(left: number, cross: number, pair: number, pairDistances: PruningTable, barred: number): boolean {
    if (left === 0) return true;
    for (let face = 0; face < 6; face++) {
      if ((barred >> face) & 1) continue;
      const pairTurn = pairTurns[face]!;
      for (let power = 0, nextCross = cross, nextPair = pair; power < 3; power++) {
        nextPair = pairTurn[nextPair]!;
        nextCross = turn(nextCross, face);
        const distance = Math.max(getPruning(CrossFullPrun, nextCross), getPruning(pairDistances, nextPair));
        // The face's other turns are one move from here: they cannot be near enough either.
        if (distance > left) break;
        if (distance < left && solvesIn(left - 1, nextCross, nextPair, pairDistances, barredFaces[face]!)) return true;
      }
    }
    return false;
  }

  return (cross, pair, slot, limit) => {
    const atLeast = Math.max(getPruning(CrossFullPrun, cross), getPruning(SlotPrun[slot]!, pair));
    for (let length = atLeast; length <= limit; length++) {
      if (solvesIn(length, cross, pair, SlotPrun[slot]!, 0)) return length;
    }
    return undefined;
  };
}

const faceNames = 'FRUBLD';
/** Which faces are taken for F R U B L D, to have the cross on D, U, L, R, F and B. */
const CROSS_ORIENTATIONS = ['FRUBLD', 'FLDBRU', 'FDRBUL', 'FULBDR', 'URBDLF', 'DRFULB'] as const;

/** A face of "FRUBLD" and its quarter turns; what stands between them is not read. */
export type CrossMove = readonly [face: number, layers: number, quarters: number, ...rest: unknown[]];

/** A shortest cross on each of the six faces, written as the cube is held for it. */
export function solve(moves: readonly CrossMove[]): string[][] {
  const { turn, CrossFullPrun } = crossTables();
  const crossSearcher = new Searcher<number>(
    null,
    (cross) => getPruning(CrossFullPrun, cross),
    turn,
    6,
    3,
    barredFaces,
  );
  return CROSS_ORIENTATIONS.map((held) => {
    let cross = 0;
    for (const [face, , quarters] of moves) {
      for (let i = 0; i < quarters; i++) cross = turn(cross, held.indexOf(faceNames[face]!));
    }
    return crossSearcher.solve(cross, 0, farthestCross)!.map(([face, power]) => `${faceNames[face]}${" 2'"[power]}`);
  });
}
