/** Every move of the pyraminx is a third of a turn about one of the vertices U, L, R and B; -1 is clockwise from there. */
import { type Direction, wordsOf } from '../toolbox/move-words.ts';

export interface PyraminxMove {
  readonly vertex: number;
  /** The tip, the two layers at the vertex, the layer opposite it, or the whole puzzle. */
  readonly part: 'tip' | 'corner' | 'face' | 'rot';
  readonly dir: Direction;
}

const NAMES = {
  tip: ['u', 'l', 'r', 'b'],
  corner: ['U', 'L', 'R', 'B'],
  face: ['Dw', 'Rw', 'Lw', 'Fw'],
  rot: ['y', 'Lv', 'Rv', 'Bv'],
};

const ALIASES = new Map(Object.entries({ D: 'Dw', "D'": "Dw'", Uv: 'y', "Uv'": "y'", z: "Bv'", "z'": 'Bv' }));

export const formatPyraminxMove = ({ vertex, part, dir }: PyraminxMove): string =>
  `${NAMES[part][vertex]}${dir === (part === 'face' ? 1 : -1) ? '' : "'"}`;

const everyMove = (['tip', 'corner', 'face', 'rot'] as const).flatMap((part) =>
  [0, 1, 2, 3].flatMap((vertex) => ([1, -1] as const).map((dir): PyraminxMove => ({ vertex, part, dir }))),
);
const movesByWord = new Map(everyMove.map((move) => [formatPyraminxMove(move), move]));

export const parsePyraminxMoves = (text: string): PyraminxMove[] =>
  wordsOf(text).flatMap((word) => movesByWord.get(ALIASES.get(word) ?? word) ?? []);
