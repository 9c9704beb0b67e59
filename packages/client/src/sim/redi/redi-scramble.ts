/** The event's scrambles name the corners otherwise than the model does, and some turn the whole puzzle between moves. */
import { Quaternion, Vector3 } from 'three';
import { remapRlxScramble } from '../../puzzles/notation/viewer-notation.ts';
import { positionOf } from '../toolbox/cube-places.ts';
import { type CornerMove, wordsOf } from '../toolbox/move-words.ts';
import { nearestDirection, rotationAbout } from '../toolbox/pivot-anims.ts';
import { REDI_CORNERS } from './redi-state.ts';

/** For each of `REDI_CORNERS`. */
const SCRAMBLE_NAMES = 'F UL U UR D L B R'.split(' ');
const corners = REDI_CORNERS.map(positionOf);

/** The moves of a puzzle that stays still, and how it is held in the end. */
export function readRediScramble(text: string): { moves: CornerMove[]; held: Quaternion } {
  const moves: CornerMove[] = [];
  const held = new Quaternion();
  for (const word of wordsOf(remapRlxScramble(text))) {
    const [, name = '', twice, prime] = /^([A-Z]+|[xyz])(2?)('?)$/.exec(word) ?? [];
    const [dir, times] = [prime ? 1 : -1, twice ? 2 : 1] as const;
    if (SCRAMBLE_NAMES.includes(name)) {
      const towards = corners[SCRAMBLE_NAMES.indexOf(name)]!.clone().applyQuaternion(held.clone().invert());
      moves.push(...Array.from({ length: times }, () => ({ corner: nearestDirection(corners, towards), dir })));
    } else if (/^[xyz]$/.test(name)) {
      held.premultiply(rotationAbout(new Vector3().setComponent('xyz'.indexOf(name), 1), (dir * times * Math.PI) / 2));
    } else throw new Error(`not a move of the Redi Cube: ${word}`);
  }
  return { moves, held };
}
