import { wordsOf } from '../toolbox/move-words.ts';

/** The corners that the letters R, L, D and B turn. */
export const IVY_CORNERS: readonly string[] = ['UBR', 'UFL', 'DFR', 'DBL'];

export interface IvyMove {
  readonly axis: number;
  /** In clockwise thirds. */
  readonly times: 1 | 2;
  readonly name: string;
}

export const ivyMove = (axis: number, times: 1 | 2): IvyMove => ({
  axis,
  times,
  name: 'RLDB'.charAt(axis) + (times === 2 ? "'" : ''),
});

export const parseIvyMoves = (text: string): IvyMove[] =>
  wordsOf(text).map((word) => {
    if (!/^[RLDB]'?$/i.test(word)) throw new Error(`bad: ${word}`);
    return ivyMove('RLDB'.indexOf(word.charAt(0).toUpperCase()), word.endsWith("'") ? 2 : 1);
  });
