import { wordsOf } from '../toolbox/move-words.ts';

/** The corners that the letters R, L, D and B turn. */
export const IVY_CORNERS: readonly string[] = ['UBR', 'UFL', 'DFR', 'DBL'];

export interface IvyMove {
  readonly axis: number;
  /** In clockwise thirds. */
  readonly times: 1 | 2;
  readonly name: string;
}

export const parseIvyMoves = (text: string): IvyMove[] =>
  wordsOf(text).map((word) => {
    if (!/^[RLDB]'?$/i.test(word)) throw new Error(`bad: ${word}`);
    const name = word.toUpperCase();
    return { axis: 'RLDB'.indexOf(name.charAt(0)), times: name.endsWith("'") ? 2 : 1, name };
  });
