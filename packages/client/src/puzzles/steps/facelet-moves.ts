/**
 * A 3x3x3 as 54 letters that face turns shuffle. The letters are never read, so a text may as well be a mask,
 * with "-" for the stickers that don't count.
 */
import { type FaceletMove, type FaceletString, parseMoveTokens } from '../cube/facelet-cube.ts';

/** Two characters: a face, and a blank, "2" or "'". */
export type FaceletToken = string;

/** The moves of a search in the order it tries them. A code holds the face above its low four bits, the axis in them. */
export type MoveCodeMap = ReadonlyMap<FaceletToken, number>;

/** A clockwise quarter turn carries the sticker at each place of a cycle to the next. */
type Cycles = readonly (readonly number[])[];
type CyclesByLetter = Readonly<Record<string, Cycles>>;

// biome-ignore format: one face a row
const FACELET_CYCLES = Object.freeze({
  U: [[0, 2, 8, 6], [1, 5, 7, 3], [18, 36, 45, 9], [19, 37, 46, 10], [20, 38, 47, 11]],
  R: [[9, 11, 17, 15], [10, 14, 16, 12], [2, 51, 29, 20], [5, 48, 32, 23], [8, 45, 35, 26]],
  F: [[18, 20, 26, 24], [19, 23, 25, 21], [6, 9, 29, 44], [7, 12, 28, 41], [8, 15, 27, 38]],
  D: [[27, 29, 35, 33], [28, 32, 34, 30], [24, 15, 51, 42], [25, 16, 52, 43], [26, 17, 53, 44]],
  L: [[36, 38, 44, 42], [37, 41, 43, 39], [0, 18, 27, 53], [3, 21, 30, 50], [6, 24, 33, 47]],
  B: [[45, 47, 53, 51], [46, 50, 52, 48], [2, 36, 33, 17], [1, 39, 34, 14], [0, 42, 35, 11]],
});

// biome-ignore format: like a face
const middleCycles: Cycles = [[1, 19, 28, 52], [4, 22, 31, 49], [7, 25, 34, 46]];
const backwards = (cycles: Cycles): Cycles => cycles.map((cycle) => cycle.toReversed());
const wideCycles = [...FACELET_CYCLES.R, ...backwards(middleCycles)];
const stepCycles: CyclesByLetter = Object.freeze({
  ...FACELET_CYCLES,
  M: middleCycles,
  r: wideCycles,
  x: [...wideCycles, ...backwards(FACELET_CYCLES.L)],
});

const turnerOf =
  (cyclesByLetter: CyclesByLetter) =>
  (state: FaceletString, token: FaceletToken): FaceletString => {
    const cycles = cyclesByLetter[token.charAt(0)];
    const quarters = "? 2'".indexOf(token[1] ?? ' ');
    if (!cycles || quarters < 1) return state;
    const turned = [...state];
    for (const cycle of cycles) for (let k = 0; k < 4; k++) turned[cycle[(k + quarters) & 3]!] = state[cycle[k]!]!;
    return turned.join('');
  };

/** Turns one of the six faces; any other token changes nothing. */
export const applyFaceletMove = turnerOf(FACELET_CYCLES);

/** Knows M, r and x besides, which Roux needs. */
export const applyStepMove = turnerOf(stepCycles);

/** Nothing for what is not a turn of one outer layer. */
export function faceletTokenOfMove({ face, amount, layers, isRotation }: FaceletMove): FaceletToken | undefined {
  if (isRotation || layers !== 1) return undefined;
  return face + (amount === 1 ? ' ' : amount === -1 ? "'" : '2');
}

export function faceletTokenForMove(text: string): FaceletToken | undefined {
  const moves = parseMoveTokens(text.trim());
  return moves.length === 1 ? faceletTokenOfMove(moves[0]!) : undefined;
}

const faceCodes = Object.freeze({ U: 0, R: 17, F: 34, D: 48, L: 65, B: 82, M: 97, r: 113 });
type TurnLetter = keyof typeof faceCodes;

/** All three turns of each of `faces`, then the half turns of `halved`. */
function expandMoveCodes(faces: readonly TurnLetter[], halved: readonly TurnLetter[] = []): MoveCodeMap {
  return new Map([
    ...faces.flatMap((face) => [..." 2'"].map((suffix) => [face + suffix, faceCodes[face]] as const)),
    ...halved.map((face) => [`${face}2`, faceCodes[face]] as const),
  ]);
}

export const MOVE_CODES_ALL = expandMoveCodes(['U', 'R', 'F', 'D', 'L', 'B']);
export const MOVE_CODES_NO_D = expandMoveCodes(['U', 'R', 'F', 'L', 'B']);
export const MOVE_CODES_ROUX_SB = expandMoveCodes(['U', 'R', 'M', 'r']);
export const MOVE_CODES_RUL = expandMoveCodes(['U', 'R', 'L']);
export const MOVE_CODES_EO_KEEP = expandMoveCodes(['U', 'R', 'D', 'L'], ['F', 'B']);
export const MOVE_CODES_DR_KEEP = expandMoveCodes(['U', 'D'], ['R', 'L', 'F', 'B']);
