/**
 * Faces, turns, frames and pieces. A turn is face × 3 + amount (quarter, half, quarter back), which is also its bit
 * in a mask. A piece's code is its place × 2 (edges) or × 3 (corners) plus the side on which its first sticker lies.
 */

export const FACES = 'UDLRFB';
export const AMOUNTS = ['', '2', "'"];
export const range = (length: number): number[] => Array.from({ length }, (_, index) => index);
export const ALL_TURNS = range(18);

/** A way to hold the cube: where each of the faces U D L R F B then is. */
export type Frame = string;

const QUARTERS: Record<string, Frame> = { x: 'BFLRUD', y: 'UDBFLR', z: 'RLUDFB' };

export const faceIn = (frame: Frame, face: string): string => frame[FACES.indexOf(face)]!;
export const facesIn = (frame: Frame, faces: string): string => [...faces].map((face) => faceIn(frame, face)).join('');
export const followedBy = (first: Frame, second: Frame): Frame => facesIn(second, first);
export const inverseOf = (frame: Frame): Frame => [...FACES].map((face) => FACES[frame.indexOf(face)]).join('');
export const turnIn = (frame: Frame, turn: number): number =>
  FACES.indexOf(frame[Math.floor(turn / 3)]!) * 3 + (turn % 3);

export const tokensOf = (text: string) => text.split(/\s+/).filter(Boolean);

/** The frame after rotations such as "x' y". */
export function frameOf(rotations: string): Frame {
  let frame = FACES;
  for (const token of tokensOf(rotations)) {
    for (let quarter = AMOUNTS.indexOf(token.slice(1)); quarter >= 0; quarter--) {
      frame = followedBy(frame, QUARTERS[token[0]!]!);
    }
  }
  return frame;
}

/** What brings D, U, L, R, F and B to the bottom. */
export const VIEW_ROTATIONS = ['', 'z2', "z'", 'z', "x'", 'x'];
export const Y_FRAMES = ['', 'y', 'y2', "y'"].map(frameOf);

export function readTurns(text: string): number[] {
  return tokensOf(text).map((token) => {
    const [, face, amount] = /^([UDLRFB])(2'?|'|)$/.exec(token) ?? [];
    if (!face) throw new Error(`invalid move: ${token}`);
    return FACES.indexOf(face) * 3 + AMOUNTS.indexOf(amount!.slice(0, 1));
  });
}

export const turnName = (turn: number): string => FACES[Math.floor(turn / 3)]! + AMOUNTS[turn % 3];

export interface PieceKind {
  places: readonly string[];
  sides: number;
  /** By turn × 24 + code. */
  turns: Uint8Array;
}

const CLOCKWISE = ['y', "y'", "x'", 'x', 'z', "z'"].map(frameOf);

/** The code of a piece that a rotation carries along. */
export function codeIn(frame: Frame, places: readonly string[], code: number): number {
  const sides = places[0]!.length;
  const moved = facesIn(frame, places[Math.floor(code / sides)]!);
  const target = places.findIndex((other) => [...moved].every((side) => other.includes(side)));
  return target * sides + places[target]!.indexOf(moved[code % sides]!);
}

function pieceKind(names: string): PieceKind {
  const places = names.split(' ');
  const sides = places[0]!.length;
  const quarter = (code: number, face: number): number =>
    places[Math.floor(code / sides)]!.includes(FACES[face]!) ? codeIn(CLOCKWISE[face]!, places, code) : code;
  const turns = new Uint8Array(18 * 24);
  for (let at = 0; at < turns.length; at++) {
    const turn = Math.floor(at / 24);
    turns[at] = quarter(turn % 3 === 0 ? at % 24 : turns[at - 24]!, Math.floor(turn / 3));
  }
  return { places, sides, turns };
}

export const EDGES = pieceKind('UR UF UL UB DR DF DL DB FR FL BL BR');
export const CORNERS = pieceKind('URF UFL ULB UBR DFR DLF DBL DRB');
