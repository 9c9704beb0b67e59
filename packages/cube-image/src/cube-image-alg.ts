/**
 * Reads move texts for pictures. Here "2R" is the second layer alone and M turns every inner layer.
 *
 * Inner layers are first rewritten as a block turned and a thinner block turned back, so that only blocks remain.
 */

import type { FaceLetter } from './cube-faces.ts';

export const TURN = Object.freeze({ clockwise: 0, counterClockwise: 1, half: 2, none: 3 } as const);
export type TurnType = (typeof TURN)[keyof typeof TURN];

export interface CubeImageMove {
  move: FaceLetter | 'M' | 'E' | 'S' | 'x' | 'y' | 'z';
  turnType: TurnType;
  /** How many outer layers a face move turns. */
  slices: number;
}

const GROUP = /\(([^()]*)\)([2-9])?/g;
const WIDE_RANGE = /(^|[\s()'"])(\d+)-(\d+)([UDLRFB])w([23]?'?)/g;
const SLICE_RANGE = /(^|[\s()'"])([2-9])-([2-9])([udlrfb])([23]?'?)/g;
const INNER_SLICE = /(^|[\s()'"])(\d+)([UDLRFB])(?!w)([23]?'?)/g;
const MOVE = /(\d+)?([UuFfRrDdLlBbMESxyz])(w)?(\d+'|'\d+|\d+|')?/g;

/** Layers `first` to `last`, counted from a face: the block down to `last`, then the block above `first` back. */
function innerLayers(first: number, last: number, letter: string, modifier: string): string {
  const wide = letter.toLowerCase();
  const above = first === 2 ? letter.toUpperCase() : `${first - 1}${wide}`;
  const back = modifier.endsWith("'") ? modifier.slice(0, -1) : `${modifier}'`;
  return `${last}${wide}${modifier} ${above}${back}`;
}

export function normalizeCubeImageAlg(text: string): string {
  return text
    .replaceAll('`', "'")
    .replace(/2'|'2/g, '2')
    .replace(GROUP, (_, moves: string, count = '1') => `${` ${moves}`.repeat(Number(count))} `)
    .replace(WIDE_RANGE, (_, before: string, first: string, last: string, letter: string, modifier: string) => {
      if (Number(first) > 1) return `${before} ${first}-${last}${letter.toLowerCase()}${modifier}`;
      return `${before} ${Number(last) === 2 ? '' : last}${letter}w${modifier}`;
    })
    .replace(
      SLICE_RANGE,
      (_, before: string, first: string, last: string, letter: string, modifier: string) =>
        `${before} ${innerLayers(Number(first), Number(last), letter, modifier)}`,
    )
    .replace(INNER_SLICE, (written, before: string, digits: string, letter: string, modifier: string) => {
      const layer = Number(digits);
      return layer < 2 ? written : `${before} ${innerLayers(layer, layer, letter, modifier)}`;
    });
}

function invertTurnType(turnType: TurnType): TurnType {
  if (turnType === TURN.clockwise) return TURN.counterClockwise;
  return turnType === TURN.counterClockwise ? TURN.clockwise : turnType;
}

function parseTurnType(modifier = ''): TurnType {
  const quarters = Number(modifier.replace("'", '') || 1) % 4;
  const turnType = [TURN.none, TURN.clockwise, TURN.half, TURN.counterClockwise][quarters] ?? TURN.none;
  return modifier.includes("'") ? invertTurnType(turnType) : turnType;
}

/** Whatever stands between the moves is skipped. */
export function parseCubeImageAlg(text: string, cubeSize: number): CubeImageMove[] {
  return Array.from(normalizeCubeImageAlg(text).matchAll(MOVE), ([, count, letter = '', w, modifier]) => {
    if (count && !w && 'UDLRFB'.includes(letter)) {
      throw new Error("Invalid move: Cannot specify num slices if outer block move indicator 'w' is not present");
    }
    const isLowerCaseFace = 'udlrfb'.includes(letter);
    return {
      move: (isLowerCaseFace ? letter.toUpperCase() : letter) as CubeImageMove['move'],
      turnType: parseTurnType(modifier),
      slices: Math.min(w || isLowerCaseFace ? Number(count ?? 2) : 1, cubeSize),
    };
  });
}

export function invertMoves(moves: readonly CubeImageMove[]): CubeImageMove[] {
  return moves.map((move) => ({ ...move, turnType: invertTurnType(move.turnType) })).reverse();
}
