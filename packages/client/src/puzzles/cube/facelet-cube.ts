/**
 * A cube of any order as the letters of its stickers, for replaying scrambles and move logs of any origin.
 *
 * Its reader skips what it doesn't understand, and has its own idea of big cubes: a layer count always means a block
 * ("2R" is "Rw"), and M, E and S turn the second layer alone.
 */

import type { CubeFace } from '../../base/cube-colors.ts';

/**
 * Each face row by row, seen from outside; a letter names the face whose colour the sticker shows.
 * Row 0 lies along B on U, along F on D, and along U on the sides.
 */
export type FaceletCube = Record<CubeFace, CubeFace[]>;

/** The faces' letters in the order U, R, F, D, L, B: 54 of them for a 3x3x3. */
export type FaceletString = string;

export interface FaceletMove {
  face: CubeFace;
  /** Quarter turns, clockwise seen from the face. */
  amount: 1 | -1 | 2 | -2;
  /** How many layers, counted from the face, turn together. */
  layers: number;
  isRotation: boolean;
}

const FACE_ORDER = ['U', 'R', 'F', 'D', 'L', 'B'] as const;
const OPPOSITE_FACE = { U: 'D', D: 'U', F: 'B', B: 'F', L: 'R', R: 'L' } as const;
const ROTATION_FACE: Readonly<Record<string, CubeFace>> = { x: 'R', y: 'U', z: 'F' };
const SLICE_FACE: Readonly<Record<string, CubeFace>> = { M: 'L', E: 'D', S: 'F' };

const MAIN_FORM = /^(\d+)?([UDFBLRMESxyz])(w)?(\d+)?(')?$/;
const LOWER_CASE_FORM = /^([udfblr])(\d+)?(')?$/;

/** Null for a multiple of four quarter turns. */
export function parseTurnAmount(digits: string | undefined, prime: string | undefined): FaceletMove['amount'] | null {
  const count = digits ? Number(digits) : 1;
  if (count === 2) return prime ? -2 : 2;
  const quarters = (((prime ? -count : count) % 4) + 4) % 4;
  return ([null, 1, 2, -1] as const)[quarters] ?? null;
}

/** No move for what can't be read; two for a slice, which is a wide turn with its face turned back. */
export function parseMoveToken(token: string): FaceletMove[] {
  const asWideTurn = token
    .trim()
    .replace(LOWER_CASE_FORM, (text, letter: string) => `${letter.toUpperCase()}w${text.slice(1)}`);
  const match = MAIN_FORM.exec(asWideTurn);
  if (!match) return [];
  const [, layerCount, letter = '', wide, digits, prime] = match;
  const amount = parseTurnAmount(digits, prime);
  if (amount === null) return [];

  const rotationFace = ROTATION_FACE[letter];
  if (rotationFace) return [{ face: rotationFace, amount, layers: 0, isRotation: true }];
  const sliceFace = SLICE_FACE[letter];
  if (sliceFace) {
    const back = amount === 1 ? -1 : amount === -1 ? 1 : amount;
    return [
      { face: sliceFace, amount, layers: 2, isRotation: false },
      { face: sliceFace, amount: back, layers: 1, isRotation: false },
    ];
  }
  const layers = layerCount ? Number(layerCount) : wide ? 2 : 1;
  return [{ face: letter as CubeFace, amount, layers, isRotation: false }];
}

export function parseMoveTokens(text: string | null | undefined): FaceletMove[] {
  return text ? text.split(/[\s,]+/).flatMap(parseMoveToken) : [];
}

function cubeOf(stickersOf: (face: CubeFace) => CubeFace[]): FaceletCube {
  return {
    U: stickersOf('U'),
    D: stickersOf('D'),
    F: stickersOf('F'),
    B: stickersOf('B'),
    L: stickersOf('L'),
    R: stickersOf('R'),
  };
}

export function solvedFaceletCube(n: number): FaceletCube {
  return cubeOf((face) => new Array<CubeFace>(n * n).fill(face));
}

/** A neighbour's row or column, named by the border it lies along when the outermost layer turns. */
type Strip = readonly [face: CubeFace, border: 'top' | 'bottom' | 'left' | 'right', order?: 'reversed'];

/** The four strips around each face, in the order in which a clockwise turn passes their letters on. */
// biome-ignore format: one face a row
const STRIPS: Readonly<Record<CubeFace, readonly Strip[]>> = {
  U: [['F', 'top'], ['L', 'top'], ['B', 'top'], ['R', 'top']],
  D: [['F', 'bottom'], ['R', 'bottom'], ['B', 'bottom'], ['L', 'bottom']],
  R: [['F', 'right'], ['U', 'right'], ['B', 'left', 'reversed'], ['D', 'right']],
  L: [['F', 'left'], ['D', 'left'], ['B', 'right', 'reversed'], ['U', 'left']],
  F: [['U', 'bottom'], ['R', 'left'], ['D', 'top', 'reversed'], ['L', 'right', 'reversed']],
  B: [['U', 'top'], ['L', 'left', 'reversed'], ['D', 'bottom', 'reversed'], ['R', 'right']],
};

function cellOf([, border, order]: Strip, n: number, layer: number, position: number): number {
  const along = order ? n - 1 - position : position;
  const line = border === 'top' || border === 'left' ? layer : n - 1 - layer;
  return border === 'top' || border === 'bottom' ? line * n + along : along * n + line;
}

function cycleStrips(cube: FaceletCube, n: number, face: CubeFace, layer: number, direction: 1 | -1): void {
  const strips = STRIPS[face];
  for (let position = 0; position < n; position++) {
    const letters = strips.map((strip) => cube[strip[0]][cellOf(strip, n, layer, position)]);
    strips.forEach((strip, index) => {
      cube[strip[0]][cellOf(strip, n, layer, position)] = letters[(index - direction + 4) % 4] as CubeFace;
    });
  }
}

function turnGrid(grid: CubeFace[], n: number, clockwise: boolean): void {
  grid.slice().forEach((letter, cell) => {
    const row = Math.floor(cell / n);
    const column = cell % n;
    grid[clockwise ? column * n + n - 1 - row : (n - 1 - column) * n + row] = letter;
  });
}

/** Turns the given cube itself. A move of more layers than the cube has is no move of this cube, and is skipped. */
export function applyFaceletCubeMove(cube: FaceletCube, n: number, move: FaceletMove): void {
  const layers = move.isRotation ? n : move.layers;
  if (layers < 1 || layers > n) return;
  const direction = move.amount === -1 ? -1 : 1;
  for (let quarters = Math.abs(move.amount); quarters > 0; quarters--) {
    turnGrid(cube[move.face], n, direction === 1);
    if (layers === n) turnGrid(cube[OPPOSITE_FACE[move.face]], n, direction === -1);
    for (let layer = 0; layer < layers; layer++) cycleStrips(cube, n, move.face, layer, direction);
  }
}

export function applyMoves(cube: FaceletCube, n: number, moves: readonly FaceletMove[]): FaceletCube {
  const turned = cubeOf((face) => cube[face].slice());
  for (const move of moves) applyFaceletCubeMove(turned, n, move);
  return turned;
}

export function faceletCubeFromScramble(n: number, text: string | null | undefined): FaceletCube {
  return applyMoves(solvedFaceletCube(n), n, parseMoveTokens(text));
}

export function toFaceletString(cube: FaceletCube): FaceletString {
  return FACE_ORDER.map((face) => cube[face].join('')).join('');
}

/** The 3x3x3 of a text with nine stickers of each colour; whether turns can reach it is not asked. */
export function parseFaceletString(text: string): FaceletCube | null {
  if (text.length !== 54) return null;
  const letters = [...text] as CubeFace[];
  if (!FACE_ORDER.every((face) => letters.filter((letter) => letter === face).length === 9)) return null;
  return cubeOf((face) => {
    const start = FACE_ORDER.indexOf(face) * 9;
    return letters.slice(start, start + 9);
  });
}
