import { type Direction, wordsOf } from '../toolbox/move-words.ts';

/** The top, the ring under it from the front leftwards, the lower ring likewise, the bottom. */
export const MEGAMINX_FACES: readonly string[] = 'U F L BL BR R C A I BF E D'.split(' ');

export interface MegaminxMove {
  readonly face: number;
  /** 1 is clockwise, seen from outside the face. */
  readonly dir: Direction;
  /** Two fifths of everything but the face. */
  readonly deep?: boolean;
}

export function formatMegaminxMove({ face, dir, deep }: MegaminxMove): string {
  if (deep) return (face === 0 ? 'D' : 'R') + (dir === -1 ? '++' : '--');
  return `${MEGAMINX_FACES[face]}${dir === -1 ? "'" : ''}`;
}

const everyMove = ([1, -1] as const).flatMap((dir): MegaminxMove[] => [
  ...MEGAMINX_FACES.map((_, face) => ({ face, dir })),
  ...['U', 'L'].map((name) => ({ face: MEGAMINX_FACES.indexOf(name), dir, deep: true })),
]);
const movesByWord = new Map(everyMove.map((move) => [formatMegaminxMove(move), move]));

export const parseMegaminxMoves = (text: string): MegaminxMove[] =>
  wordsOf(text).flatMap((word) => movesByWord.get(word) ?? []);
