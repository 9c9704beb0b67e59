/**
 * The Square-1 as 24 wedges of 30 degrees, the top layer first. A corner is two wedges that nothing ties together:
 * whoever must refuse a slash through a corner checks for that itself.
 *
 * Orientations only number the fragments of a wedge, and the cells of each half of the equator, in the picture.
 */
import { definitionFromRows, permutationFromCycles, upTo } from './definition-rows.ts';

const wedges = (cycles: number[][]) => ({ permutation: permutationFromCycles(24, cycles) });
const layerTurn = (last: number) => ({ WEDGES: wedges([upTo(12).map((i) => last - i)]) });

export const sq1HyperOrbitJSON = definitionFromRows({
  name: 'Square-1',
  orbits: { WEDGES: [24, 9], EQUATOR: [2, 6] },
  moves: {
    U_SQ_: layerTurn(11),
    D_SQ_: layerTurn(23),
    _SLASH_: { WEDGES: wedges(upTo(6).map((i) => [6 + i, 12 + i])), EQUATOR: { orientationDelta: [0, 3] } },
  },
});
