/**
 * The goals of a cross on D with the pair at FR, and perhaps a second one.
 *
 * Deep states are drawn by trial. Shallow ones are too few to be hit that way, and so few enough to be listed.
 */
import { lazy, lazyEach } from '@tavrinel/puzzle-math/lazy.ts';
import { pickInBand } from './depth-tables.ts';
import {
  arrangementCount,
  CODES,
  CORNER_CODE_MOVES,
  cornerCodeOf,
  crossMoveTable,
  EDGE_CODE_MOVES,
  edgeCodeOf,
  edgesCoordOf,
  MOVES,
  unrankArrangement,
} from './piece-codes.ts';
import { completeRandomState, cornerPin, edgePin, type Random, randomBelow } from './random-states.ts';
import { CROSS_EDGES, createSlotSearch, type PairAim, type PairTables, pairTables } from './slot-search.ts';
import type { StageGoal } from './stage-goal.ts';
import { edgePinsAt } from './table-goals.ts';

const CROSSES = arrangementCount(4) * 16;
const PAIR_CODES = CODES * CODES;

/** For each arrangement of the cross, a bit for each place it takes. */
const takenPlaces = lazy(() =>
  new Uint16Array(arrangementCount(4)).map((_, rank) =>
    unrankArrangement(rank, 4).reduce((bits, place) => bits | (1 << place), 0),
  ),
);

/** Fills in corners and edges by turns, none in the place of another or of the cross. */
function drawCodes(cross: number, codes: Uint8Array, random: Random): void {
  let edges = takenPlaces()[cross >> 4]!;
  let corners = 0;
  for (let i = 0; i < codes.length; i += 2) {
    do codes[i] = randomBelow(CODES, random);
    while (corners & (1 << (codes[i]! / 3)));
    do codes[i + 1] = randomBelow(CODES, random);
    while (edges & (1 << (codes[i + 1]! >> 1)));
    corners |= 1 << (codes[i]! / 3);
    edges |= 1 << (codes[i + 1]! >> 1);
  }
}

/** A listed value is the cross followed by the codes as digits: this writes the codes and answers the cross. */
function unpack(value: number, codes: Uint8Array): number {
  const span = CODES ** codes.length;
  const cross = Math.floor(value / span);
  for (let i = codes.length - 1, rest = value - cross * span; i >= 0; i--, rest = Math.floor(rest / CODES))
    codes[i] = rest % CODES;
  return cross;
}

/** The values of each depth, listed as far as they have been asked for. */
function createLayers([first, second]: readonly PairTables[]): (depth: number) => readonly number[][] {
  const moves = crossMoveTable();
  const codes = new Uint8Array(second ? 4 : 2);
  const withSecond = (value: number) => [...second!.goals].map((other) => value * PAIR_CODES + (other % PAIR_CODES));
  const layers = [second ? [...first!.goals].flatMap(withSecond) : [...first!.goals]];
  return (depth) => {
    while (layers.length <= depth) {
      // A move leads at most one layer back.
      const seen = new Set(layers.slice(-2).flat());
      const known = seen.size;
      for (const value of layers.at(-1)!) {
        const cross = unpack(value, codes);
        for (let move = 0; move < MOVES; move++) {
          let next = moves[cross * MOVES + move]!;
          for (let i = 0; i < codes.length; i++)
            next = next * CODES + (i % 2 ? EDGE_CODE_MOVES : CORNER_CODE_MOVES)[move * CODES + codes[i]!]!;
          seen.add(next);
        }
      }
      layers.push([...seen].slice(known));
    }
    return layers;
  };
}

/** Beyond `listedDepth`, one trial in some thousands at worst is a hit, and a miss costs four reads. */
function slotGoal(pairs: readonly PairTables[], listedDepth: number): StageGoal {
  const depthOf = createSlotSearch(pairs[0]!, pairs[1]);
  const layersTo = createLayers(pairs);
  const codes = new Uint8Array(pairs.length * 2);

  function stateAt(cross: number, random: Random) {
    const edges = pairs.map(({ edge }, i) => edgePin(edge, codes[i * 2 + 1]!));
    const corners = pairs.map(({ corner }, i) => cornerPin(corner, codes[i * 2]!));
    return completeRandomState([...edgePinsAt(cross, CROSS_EDGES), ...edges], corners, random);
  }

  return {
    depth(state, maxDepth) {
      pairs.forEach(({ corner, edge }, i) => {
        codes[i * 2] = cornerCodeOf(state, corner);
        codes[i * 2 + 1] = edgeCodeOf(state, edge);
      });
      return depthOf(edgesCoordOf(state, CROSS_EDGES), codes, maxDepth);
    },
    sample(lo, hi, random, tries) {
      if (hi <= listedDepth) {
        const layers = layersTo(hi);
        const sizes = layers.map((layer) => layer.length);
        const picked = pickInBand(sizes, lo, hi, random);
        if (!picked) return undefined;
        return { state: stateAt(unpack(layers[picked.depth]![picked.index]!, codes), random), depth: picked.depth };
      }
      for (let tried = 0; tried < tries; tried++) {
        const cross = randomBelow(CROSSES, random);
        drawCodes(cross, codes, random);
        const depth = depthOf(cross, codes, hi);
        if (depth >= lo) return { state: stateAt(cross, random), depth };
      }
      return undefined;
    },
  };
}

/** The xcross, or the cross with a pair made ready. */
export const onePairGoal = lazyEach((aim: PairAim, pseudo: boolean) => slotGoal([pairTables(0, aim, pseudo)], 3));

/** The xcross, and another slot solved or its pair made ready. */
export const twoPairGoal = lazyEach((slot: number, aim: PairAim) => {
  if (slot === 0) throw new Error(`${aim === 'solved' ? 'XXCross' : 'XCross-pair'} needs two distinct slots`);
  return slotGoal([pairTables(0, 'solved', false), pairTables(slot, aim, false)], aim === 'solved' ? 5 : 4);
});
