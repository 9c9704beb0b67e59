/** Trainers of the last layer: one named case, seen from any side and left unaligned. */

import type { LibraryContext } from '../context.ts';
import type { ScramblerCallback } from '../registry.ts';
import { type CasePicture, caseAt, chooseCase, type TrainerCase, withReturns } from '../trainer-cases.ts';
import { coll_map, oll_map, pll_map } from './last-layer-cases.ts';
import { digitOf, ttll_map, zbllCases } from './last-layer-sets.ts';
import { aufsuff, getAnyScramble, type PartialState, rlappsuff, rlpresuff } from './partial-state.ts';
import { lastLayer, lastSixEdges } from './steps.ts';

/** The first two layers solved; a case's code fills the four lowest digits. */
const [lowerEdges, lowerCorners] = [0xba9876540000, 0x76540000];

/**
 * A `cp` of four digits falls on the zeros at places 0 to 3: 0x3210 gives 0x76543210, the solved
 * corners. Rows without `co` get 0, which leaves all eight corners untwisted.
 */
const corners = ({ cp, co = 0 }: { cp: number; co?: number }) => ({ cp: lowerCorners + cp, co });
/**
 * Added, not joined with `|`: the mask has 48 bits, and bitwise operators would cut it to 32.
 */
const edges = ({ ep }: { ep: number }) => ({ ep: lowerEdges + ep, eo: 0 });

export function lastLayerScramblers({ random, scrMgr }: LibraryContext) {
  // Takes the list as a function because the ZBLL cases are got by a call, made only when a
  // scramble is asked for.
  const trainer =
    <Case extends TrainerCase>(cases: () => readonly Case[], state: (row: Case) => PartialState): ScramblerCallback =>
    (_type, _length, chosen, neut) =>
      getAnyScramble(random, state(chooseCase(scrMgr, cases(), chosen)), { neut, rndpre: aufsuff, rndapp: aufsuff });

  const getCMLLScramble: ScramblerCallback = (_type, _length, chosen) => {
    const state = { ...lastSixEdges, ...corners(chooseCase(scrMgr, coll_map, chosen)) };
    // One draw picks both the turns of R and L and the rotation written after them, so the two
    // must share this index. It comes before the draws in `getAnyScramble`; moving it would change
    // what a seed gives.
    const quarters = random.rn(4);
    const rndapp = aufsuff.map((turn) => [...turn, ...rlpresuff[quarters]!]);
    return getAnyScramble(random, state, { rndpre: aufsuff, rndapp }) + rlappsuff[quarters];
  };

  // biome-ignore format: one trainer a line
  return {
    getZBLLScramble: trainer(zbllCases, (row) => ({ ...edges(row), ...corners(row) })),
    getTTLLScramble: trainer(() => ttll_map, (row) => ({ ...edges(row), cp: 0x76500000 + row.cp, co: 0 })),
    getCOLLScramble: trainer(() => coll_map, (row) => ({ ...lastLayer, eo: 0, ...corners(row) })),
    getCLLScramble: trainer(() => coll_map, (row) => ({ ...lastLayer, ...corners(row) })),
    getPLLScramble: trainer(() => pll_map, (row) => ({ ...edges(row), ...corners(row) })),
    getOLLScramble: trainer(() => oll_map, ({ eo, co }) => ({ ...lastLayer, eo, co })),
    getCMLLScramble,
  };
}

export function getPLLImage(index: number): CasePicture {
  const { name, sides, arrows } = caseAt(pll_map, index);
  return [`DDDDDDDDD${sides}`, withReturns(arrows), name];
}

export function getOLLImage(index: number): CasePicture {
  const { name, picture } = caseAt(oll_map, index);
  return [picture, undefined, name];
}

/**
 * `edgeLetter` replaces each small `e` of the template; an empty one falls back to `U`.
 */
export function getCOLLImage(edgeLetter: string, index: number): CasePicture {
  const { name, template } = caseAt(coll_map, index);
  return [template.replaceAll('e', edgeLetter || 'U'), undefined, name];
}

export function getZBLLImage(index: number): CasePicture {
  const { name, picture } = caseAt(zbllCases(), index);
  return [picture, undefined, name];
}

export function getTTLLImage(index: number): CasePicture {
  const { name, cp, ep } = caseAt(ttll_map, index);
  // Each place gives two letters for its corner and one for its edge. With `cp` 0x32410 and `ep`
  // 0x3210 this reads BLBGGLLFFFRR, where digit 4, the DFR corner, became GG.
  const round = [3, 2, 1, 0]
    .map((place) => `${['FR', 'LF', 'BL', 'RB', 'GG'][digitOf(cp, place)]}${'RFLB'[digitOf(ep, place)]}`)
    .join('');
  // The sides start at the front's left sticker, the eighth letter of `round`, so the example
  // turns into FFFRR and then BLBGGLL. The leading G on top can be fixed because every `cp` in
  // `ttll_map` has its 4 at place 2.
  return [`GDDDDDDDD${round.slice(7)}${round.slice(0, 7)}`, undefined, name];
}
