/** Square-1 scrambles: a random state, one of a chosen shape, or a last-layer permutation. */

import type { LibraryContext } from '../context.ts';
import { drawableCase } from '../pictures/drawable-case.ts';
import { sqllImage } from '../pictures/square1-layers.ts';
import type { CaseState, ScramblerCallback } from '../registry.ts';
import { cspCases, pllCases } from './cases.ts';
import { FullCube_randomCube, SqCubie, shapeTables } from './model.ts';
import { Search_solution } from './search.ts';

export function register({ properties, random, scrMgr }: LibraryContext): void {
  const { rn, rndEl } = random;
  const { reg, fixCase } = scrMgr;

  const choose = <T>(cases: readonly T[], weights: readonly number[], chosen: CaseState | undefined): T => {
    const caseIndex = fixCase(chosen as number | undefined, weights);
    const found = cases[caseIndex];
    if (!found) throw new Error(`no such case: ${caseIndex}`);
    return found;
  };

  const cspprobs = cspCases.map(([, , weight]) => weight);
  const pllprobs = pllCases.map(([, , , weight]) => weight);

  const square1SolverGetRandomScramble = () => reach(FullCube_randomCube(random));

  // The draws keep their order, on which a seed's result depends: the case, one of its shapes,
  // then the cube.
  const getCSPScramble: ScramblerCallback = (_type, _length, chosen) =>
    reach(FullCube_randomCube(random, rndEl(choose(shapesOfCases(), cspprobs, chosen))));

  const getPLLScramble: ScramblerCallback = (_type, _length, chosen) => {
    const [, edges, corners] = choose(pllCases, pllprobs, chosen);
    const relabelling = rn(4);
    const state = lastLayer(edges, corners, relabelling, rn(4));
    // Together with the quarter turns this gives the eight positions of the top that leave no
    // corner across a cut: an edge begins the layer, or, one slot on, a corner.
    if (rn(2) !== 0) state.doMove(1);
    state.ml = rn(2);
    return reach(state);
  };

  reg('sqrs', square1SolverGetRandomScramble);
  reg('sqrcsp', getCSPScramble, [cspCases.map(([name]) => name), cspprobs]);
  const image = drawableCase(getPLLImage, ([state]) => sqllImage(state, false, properties));
  reg('sq1pll', getPLLScramble, [pllCases.map(([name]) => name), pllprobs, image]);
}

/** What a case's picture shows: its state, unturned. */
function getPLLImage(caseIndex: number): [state: SqCubie, firstHalves: false, arrows: ''] {
  const [, edges, corners] = pllCases[caseIndex]!;
  return [lastLayer(edges, corners, 0, 0), false, ''];
}

function reach(state: SqCubie): string {
  const text = Search_solution(state);
  if (text === undefined) throw new Error('sq1 scramble: no solution found');
  return text;
}

/** A solved puzzle but for the top layer: edges and corners by their four-digit patterns, turned by quarters. */
function lastLayer(edges: string, corners: string, relabelling: number, quarters: number): SqCubie {
  const state = new SqCubie();
  for (let i = 0; i < 4; i++) {
    const k = (i + 4 - quarters) % 4;
    // The digits 3210 in both patterns give the solved top. For i = 0, unturned and not
    // relabelled, corner (7 − 3) % 4 = 0 puts piece 1 in slots 1 and 2, and edge (4 − 3) % 4 = 1
    // puts piece 2 in slot 3. Relabelling shifts all pieces alike, which keeps the case.
    const corner = (relabelling + 7 - Number(corners[k])) % 4;
    const edge = (relabelling + 4 - Number(edges[k])) % 4;
    state.setPiece(3 * i + 1, 2 * corner + 1);
    state.setPiece(3 * i + 2, 2 * corner + 1);
    // The last edge wraps round to slot 0.
    state.setPiece((3 * i + 3) % 12, 2 * edge);
  }
  return state;
}

/** For each shape case the places of its shapes: all that turning the layers and turning the puzzle over gives. */
let cspcases: number[][] | undefined;
function shapesOfCases(): number[][] {
  if (cspcases) return cspcases;
  const { Shape_ShapeIdx, Shape_TopMove, Shape_BottomMove } = shapeTables();
  const placeOf = new Map(Array.from(Shape_ShapeIdx, (mask, place) => [mask, place]));
  cspcases = cspCases.map(([, seed]) => {
    const places = new Set([seed]);
    // A Set also visits what is added during the loop, so this goes on until neither turns nor
    // turning over give a new shape.
    for (const place of places) {
      for (const table of [Shape_TopMove, Shape_BottomMove]) {
        // The low five bits of an entry are the slots turned and one bit beside the place: (5 * 2)
        // << 4 | 3 = 163, and 163 >> 5 = 5. The walk ends when the turns come round to `place`.
        for (let next = table[place * 2]! >> 5; next !== place; next = table[next * 2]! >> 5) places.add(next);
      }
      const mask = Shape_ShapeIdx[place]!;
      // Swaps the 12 bits of the two layers: 0xabc123 becomes 0x123abc.
      places.add(placeOf.get(((mask & 0xfff) << 12) | (mask >> 12))!);
    }
    return [...places];
  });
  return cspcases;
}
