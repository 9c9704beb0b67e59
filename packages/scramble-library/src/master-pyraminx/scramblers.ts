/** Master Pyraminx scrambles, made and solved. The body's moves are U and Uw; a small letter turns a tip. */

import type { LibraryContext } from '../context.ts';
import { applyMoves, MpyrCubie, move2str, prettyMoves, randomCube } from './cubie.ts';
import { solveMpyr } from './solver.ts';

const TIP_LETTERS = ['l', 'r', 'b', 'u'] as const;
type Tip = (typeof TIP_LETTERS)[number];

export function register({ random, scrMgr }: LibraryContext): void {
  // The solution of a random state is itself the scramble.
  scrMgr.reg('mpyrso', function getRandomScramble() {
    const body = prettyMoves(solveMpyr(randomCube(random)));
    return body + TIP_LETTERS.map((tip) => [` ${tip}`, ` ${tip}'`, ''][random.rn(3)]).join('');
  });
}

/** The body's moves, and how many thirds each tip is turned in all. */
function parseScramble(text: string): { moves: number[]; tips: Record<Tip, number> } {
  const moves: number[] = [];
  const tips = { l: 0, r: 0, b: 0, u: 0 };
  for (const token of text.match(/\S+/g) ?? []) {
    if (move2str.includes(token)) {
      moves.push(move2str.indexOf(token));
      continue;
    }
    const [, tip, twice, prime] = /^([lrbu])(2?)('?)$/.exec(token) ?? [];
    if (!tip) throw new Error(`unknown mpyr token: ${token}`);
    tips[tip as Tip] = (tips[tip as Tip] + (twice ? 2 : 1) * (prime ? 2 : 1)) % 3;
  }
  return { moves, tips };
}

export const cubeFromBodyMoves = (text: string): MpyrCubie => applyMoves(new MpyrCubie(), parseScramble(text).moves);

/** The colours of the body's 52 stickers, thirteen a face. */
export const faceletsOfScramble = (text: string): number[] => cubeFromBodyMoves(text).toFaceCube();

export function solveScramble(text: string): string {
  const { moves, tips } = parseScramble(text);
  const body = prettyMoves(solveMpyr(applyMoves(new MpyrCubie(), moves)));
  return (body + TIP_LETTERS.map((tip) => ['', ` ${tip}'`, ` ${tip}`][tips[tip]]).join('')).trim();
}

/** Whether the scramble followed by its solution leaves the body solved. */
export const roundTripCheck = (text: string): boolean =>
  faceletsOfScramble(`${text} ${solveScramble(text)}`).every((colour, i, all) => colour === all[i - (i % 13)]);
