/** The notations of the polyhedral puzzles, read into turns of twisties and written back. */

import { carrot2poch } from '../pictures/scramble-types.ts';
import type { PolyhedronPuzzle } from './polyhedron-puzzle.ts';

/** A twisty as `getTwistyIdx` reads it, layer 0 being the whole puzzle, and steps clockwise. */
export type TwistyMove = readonly [twisty: string, power: number];

export interface MoveParser {
  /** Whatever is no move is skipped. */
  parseScramble(text: string | undefined): TwistyMove[];
  move2str(move: TwistyMove): string;
}

type Turn = readonly [layer: number, axis: string, power: number];

/** The pattern must be global. Its groups go to `read`, those that took no part as empty texts. */
export function makeParser(
  token: RegExp,
  read: (...groups: string[]) => Turn | undefined,
  print: (...turn: Turn) => string,
  prepare = (text: string) => text,
): MoveParser {
  return {
    parseScramble: (text) =>
      [...prepare(text ?? '').matchAll(token)].flatMap(([, ...groups]): TwistyMove[] => {
        const turn = read(...groups.map((group) => group ?? ''));
        return turn ? [[`${turn[0]}${turn[1]}`, turn[2]]] : [];
      }),
    move2str([twisty, power]) {
      const [, layer, axis] = /^(\d+)([A-Za-z]+)$/.exec(twisty) ?? [];
      return axis ? print(Number(layer), axis, power) : '';
    },
  };
}

const powerOf = (mark: string, digits = '') => Number(digits || 1) * (mark ? -1 : 1);
const markOf = (power: number) => (power < 0 ? "'" : '');
const amountOf = (power: number) => `${Math.abs(power) === 1 ? '' : Math.abs(power)}${markOf(power)}`;
const isSmall = (letters: string) => letters === letters.toLowerCase();
const faceName = (letters: string) => letters[0]!.toUpperCase() + letters.slice(1).toLowerCase();
const bracketed = (layer: number, text: string) => (layer === 0 ? `[${text}]` : text);

const pyraminxLetters = 'urlb';
const pyraminxAxes = ['LRF', 'DRF', 'DLF', 'DLR'];

export const pyraminxParser = makeParser(
  /(?:([URLBurlb])(w?)|\[([urlb])(?='?\]))('?)/g,
  (letter, wide, rotation, mark) => [
    rotation ? 0 : wide ? 3 : isSmall(letter) ? 1 : 2,
    pyraminxAxes[pyraminxLetters.indexOf(rotation || letter.toLowerCase())]!,
    powerOf(mark),
  ],
  (layer, axis, power) => {
    const letter = pyraminxLetters.charAt(pyraminxAxes.indexOf(axis));
    return bracketed(layer, `${layer < 2 ? letter : letter.toUpperCase()}${layer === 3 ? 'w' : ''}${markOf(power)}`);
  },
);

export const octahedronParser = makeParser(
  /(B[RL]|[URFDLTB])(w?)('?)(\]?)/g,
  (face, wide, mark, bracket) => [
    bracket || face === 'T' ? 0 : wide ? 2 : 1,
    face === 'T' ? 'URLF' : faceName(face),
    powerOf(mark),
  ],
  (layer, axis, power) =>
    bracketed(layer, `${axis.length > 3 ? 'T' : axis.toUpperCase()}${layer === 2 ? 'w' : ''}${power > 0 ? '' : "'"}`),
);

/** A move with signs turns all but one face, and is named after the side on which that is done. */
const signedLetters = 'DLR';
const signedAxes = ['D', 'Dbl', 'Dbr'];
const carrotLines = /^\s*(?:(?:[+-]{2}\s+)+U'?\s*)+$/;

export const minxParser = makeParser(
  /([DLRdlr])(\+\+?|--?)|(?:(D?B?[RL]|d?b?[rl]|[UuFfyDdBb])|\[([ufrl])(?=\d?'?\]))(\d?)('?)/g,
  (side, signs, face, rotation, digit, mark) => {
    if (side) {
      const axis = signedAxes[signedLetters.indexOf(side.toUpperCase())]!;
      return [isSmall(side) ? 4 : 2, axis, signs.startsWith('+') ? signs.length : -signs.length];
    }
    if (rotation || face === 'y') return [0, faceName(rotation || 'U'), powerOf(mark, digit)];
    return [isSmall(face) ? 3 : 1, faceName(face), powerOf(mark, digit)];
  },
  (layer, axis, steps) => {
    const power = (((steps % 5) + 7) % 5) - 2;
    const inItsCase = (letters: string) => (layer === 1 || layer === 2 ? letters.toUpperCase() : letters.toLowerCase());
    if (layer !== 2 && layer !== 4) return bracketed(layer, inItsCase(axis) + amountOf(power));
    return (
      inItsCase(signedLetters.charAt(signedAxes.indexOf(axis))) +
      (power > 0 ? '+' : '-').repeat(Math.abs(power) === 2 ? 2 : 1)
    );
  },
  (text) => (carrotLines.test(text) ? carrot2poch(text) : text),
);

const rotationLetters = 'xyz';
const rotationAxes = 'RUF';

export const crazyParser = makeParser(
  /(?:([URFDLB])|([xyz]))(\d*)('?)/g,
  (face, rotation, digits, mark) => [
    face ? 1 : 0,
    face || rotationAxes[rotationLetters.indexOf(rotation)]!,
    powerOf(mark, digits),
  ],
  (layer, axis, power) => (layer === 0 ? rotationLetters.charAt(rotationAxes.indexOf(axis)) : axis) + amountOf(power),
);

const cornerAxes = ['URF', 'UFL', 'ULB', 'URB', 'RFD', 'FDL', 'DLB', 'RDB', ...rotationAxes];

function cornerTurningParser(corners: string, prepare?: (text: string) => string): MoveParser {
  const letters = corners + rotationLetters;
  return makeParser(
    new RegExp(`([${letters}])('?)`, 'g'),
    (letter, mark) => [corners.includes(letter) ? 1 : 0, cornerAxes[letters.indexOf(letter)]!, powerOf(mark)],
    (_, axis, power) => letters.charAt(cornerAxes.indexOf(axis)) + markOf(power),
    prepare,
  );
}

/** In the notation of R, L and x alone, L is the corner beside R. */
export const cornerParser = cornerTurningParser('FLBRflbr', (text) =>
  /^(?:(?:[RL]'? ){3,}x ){3}/.test(text) ? text.replaceAll('L', 'B') : text,
);

export const skewbParser = cornerTurningParser('FlUrDLBR');

/** For puzzles with no notation of their own: moves are named as their twisties are. */
export function makePuzzleParser(puzzle: PolyhedronPuzzle): MoveParser {
  return makeParser(
    /(?:\[([A-Za-z]+)(?=\d*'?\])|(\d*)([A-Z][A-Za-z]*))(\d*)('?)/g,
    (rotation, depth, faces, digits, mark) => {
      const turn = [rotation ? 0 : Number(depth || 1), rotation || faces, powerOf(mark, digits)] as const;
      return puzzle.getTwistyIdx(turn[0] + turn[1]) < 0 ? undefined : turn;
    },
    (layer, axis, power) => bracketed(layer, axis + amountOf(power)),
  );
}

/**
 * For each sticker the place from which these moves fetch what it shows, which is also where the same moves, made
 * counter-clockwise in the opposite order, would take it. Turns of twisties that the puzzle lacks do nothing.
 */
export function stickerSources(puzzle: PolyhedronPuzzle, moves: readonly TwistyMove[]): number[] {
  let sources = puzzle.facesPolys.flat().map((_, sticker) => sticker);
  for (const [name, power] of moves) {
    const twisty = puzzle.getTwistyIdx(name);
    if (twisty < 0) continue;
    const order = puzzle.twistyDetails[twisty]![1];
    for (let steps = ((power % order) + order) % order; steps > 0; steps--) {
      sources = puzzle.moveTable[twisty]!.map((from, sticker) => sources[from < 0 ? sticker : from]!);
    }
  }
  return sources;
}
