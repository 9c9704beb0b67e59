/** Reads the moves of a cube of any size, for those that turn layers by number. */

import { isCurTrainScramble } from './pictures/scramble-types.ts';
import type { LibraryProperties } from './properties.ts';

/**
 * So many outer layers of a face turn by so many quarters. `inner` is the second number of a range such as 2-3Rw, −1
 * without one. A rotation has −1 layers and a negative power; a slice is two entries that cancel in the outer layer.
 */
export type MoveEntry = readonly [face: number, layers: number, power: number, inner?: number];

const moveText = /^(?:(\d+)(?:-(\d+))?)?([FRUBLDfrubldzxySME])(?:(w)|&sup(\d);)?([2']?)$/;

/** The face that each slice and rotation turns with. */
const leadingFaces: Readonly<Record<string, string>> = { S: 'F', M: 'L', E: 'D', x: 'R', y: 'U', z: 'F' };

/** The moves that a caller has set to go before every scramble. */
export const getPreScramble = (properties: LibraryProperties): string =>
  properties.getProp(isCurTrainScramble() ? 'preScrT' : 'preScr', '');

/** Faces are numbered as in `faceOrder`; whatever is no move is passed over. `withPre` puts its own moves first. */
export function parseScramble(text: string, faceOrder: string, withPre?: LibraryProperties): MoveEntry[] {
  return `${withPre ? getPreScramble(withPre) : ''} ${text}`.split(' ').flatMap((token): MoveEntry[] => {
    const [, first, second, letter, wide, raised, suffix] = moveText.exec(token) ?? [];
    if (!letter) return [];
    const face = faceOrder.indexOf(leadingFaces[letter] ?? letter.toUpperCase());
    const power = ['', '2', "'"].indexOf(suffix!) + 1;
    if ('xyz'.includes(letter)) return [[face, -1, -power, -1]];
    if ('SME'.includes(letter)) {
      return [
        [face, 2, power],
        [face, 1, 4 - power],
      ];
    }
    const unnumbered = wide || letter !== letter.toUpperCase() ? 2 : 1;
    return [[face, Number(first ?? raised ?? unnumbered), power, Number(second ?? -1)]];
  });
}
