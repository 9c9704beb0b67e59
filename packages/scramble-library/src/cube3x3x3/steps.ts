/** Scrambles for one step of a method: what the steps before it have solved stands still, the rest is random. */

import type { RandomSource } from '@tavrinel/puzzle-math/library-random.ts';
import type { ScramblerCallback } from '../registry.ts';
import {
  anyCorners,
  aufsuff,
  getAnyScramble,
  type MoveLists,
  type PartialState,
  type PartialStateOptions,
  rlappsuff,
  rlpresuff,
  solvedCorners,
} from './partial-state.ts';

/** D turned; with the rotation of `daufrot` after the scramble, the two upper layers turned instead. */
const daufsuff: MoveLists = [[], [9], [10], [11]];
const daufrot = ['', 'y', 'y2', "y'"] as const;

export const lastLayer = { ep: 0xba987654ffff, eo: 0xffff, cp: 0x7654ffff, co: 0xffff };
/** All edges but those of the left and the right block. */
export const lastSixEdges = { ep: 0xba98f6f4ffff, eo: 0xf0f0ffff };

const cornersSolved = { cp: solvedCorners, co: 0 };
const cornersFree = { cp: anyCorners, co: anyCorners };
/** DLF and DBL are solved. */
const leftCorners = { cp: 0xf65fffff, co: 0xf00fffff };
/** All edges are oriented; those on top and DR are out of place. */
const lastFiveEdges = { ep: 0xba98765fffff, eo: 0 };

export function stepScramblers(random: RandomSource) {
  const { rn } = random;
  const neutral =
    (state: PartialState, options?: PartialStateOptions): ScramblerCallback =>
    (_type, _length, _state, neut) =>
      getAnyScramble(random, state, { ...options, neut });
  const upright = (state: PartialState) => () => getAnyScramble(random, state);

  /** The solved pieces stay where they are in space, while the centres are turned away from them. */
  const offset = (
    state: PartialState,
    turns: MoveLists,
    rotations: readonly string[],
    options?: PartialStateOptions,
  ) => {
    const quarters = rn(4);
    return getAnyScramble(random, state, { ...options, rndapp: [turns[quarters]!] }) + rotations[quarters];
  };

  return {
    getF2LScramble: neutral({ ep: 0xffff7654ffff, eo: 0xffff0000ffff, ...cornersFree }),
    getLLScramble: neutral(lastLayer),
    getELLScramble: neutral({ ...lastLayer, ...cornersSolved }),
    get2GLLScramble: neutral({ ...lastLayer, eo: 0, cp: solvedCorners }, { rndapp: aufsuff }),
    getZZLLScramble: neutral({ ...lastLayer, ep: 0xba9876543f1f, eo: 0 }, { rndapp: aufsuff }),
    getEOLineScramble: neutral({ ep: 0xffff7f5fffff, eo: 0, ...cornersFree }),
    getEOCrossScramble: neutral({ ep: 0xffff7654ffff, eo: 0, ...cornersFree }),

    getLSEScramble: () => offset({ ...lastSixEdges, ...cornersSolved }, rlpresuff, rlappsuff, { rndpre: aufsuff }),
    getSBRouxScramble: () => offset({ ep: 0xfa9ff6ffffff, eo: 0xf00ff0ffffff, ...leftCorners }, rlpresuff, rlappsuff),

    getMehta3QBScramble: () => offset({ ep: 0xffff765fffff, eo: 0xffff000fffff, ...leftCorners }, daufsuff, daufrot),
    getMehtaEOLEScramble() {
      const openSlot = 8 + rn(4);
      const digit = 16 ** openSlot;
      const edges = { ep: lastFiveEdges.ep + (15 - openSlot) * digit, eo: 0xfffff + 15 * digit };
      return offset({ ...edges, ...leftCorners }, daufsuff, daufrot);
    },
    getMehtaTDRScramble: upright({ ...lastFiveEdges, ...leftCorners }),
    getMehta6CPScramble: upright({ ...lastFiveEdges, ...leftCorners, co: 0 }),
    getMehtaL5EPScramble: upright({ ...lastFiveEdges, ...cornersSolved }),
    getMehtaCDRLLScramble: upright({ ...lastLayer, ...lastFiveEdges }),
  };
}
