/** A 3x3x3 in twenty small numbers, the form in which smart cubes report it, and its way to and from the stickers. */
import {
  CORNER_FACELETS,
  type CubieState,
  EDGE_FACELETS,
  SOLVED_FACELETS,
} from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import type { FaceletString } from '../cube/facelet-cube.ts';
import { cubieValidationMessage, faceletsToCubie, validateFacelets } from '../cube/facelet-cubies.ts';
import { CUBIE_MOVE_NAMES, CUBIE_MOVES, solvedCubieState } from '../cubie/cubie-state.ts';
import { rewriteRotationFree } from '../notation/rotation-free.ts';

export interface PackedCubieState {
  /** For each corner place: twist × 8 + piece. */
  readonly ca: readonly number[];
  /** For each edge place: piece × 2 + flip. */
  readonly ea: readonly number[];
}

/** The facelets of each place, for those who number pieces in their own way. */
export interface PieceFacelets {
  readonly corners: readonly (readonly number[])[];
  readonly edges: readonly (readonly number[])[];
}

export const packCubieState = ({ cp, co, ep, eo }: CubieState): PackedCubieState => ({
  ca: cp.map((corner, place) => co[place]! * 8 + corner),
  ea: ep.map((edge, place) => edge * 2 + eo[place]!),
});

export const unpackCubieState = ({ ca, ea }: PackedCubieState): CubieState => ({
  cp: ca.map((corner) => corner & 7),
  co: ca.map((corner) => corner >> 3),
  ep: ea.map((edge) => edge >> 1),
  eo: ea.map((edge) => edge & 1),
});

export const solvedPackedCubie: PackedCubieState = Object.freeze(packCubieState(solvedCubieState()));

const PACKED_FACE_MOVES: readonly PackedCubieState[] = CUBIE_MOVES.map(packCubieState);

/** `b` applied after `a`. */
export const multiplyPackedCubies = (a: PackedCubieState, b: PackedCubieState): PackedCubieState => ({
  ca: b.ca.map((corner) => (a.ca[corner & 7]! + (corner & ~7)) % 24),
  ea: b.ea.map((edge) => a.ea[edge >> 1]! ^ (edge & 1)),
});

export function packedCubieToFacelets(
  { ca, ea }: PackedCubieState,
  { corners, edges }: PieceFacelets = { corners: CORNER_FACELETS, edges: EDGE_FACELETS },
): FaceletString {
  const letters = [...SOLVED_FACELETS];
  const paint = (place: readonly number[], piece: readonly number[], turn: number) => {
    piece.forEach((home, sticker) => {
      letters[place[(sticker + turn) % place.length]!] = SOLVED_FACELETS[home]!;
    });
  };
  for (let place = 0; place < 8; place++) paint(corners[place]!, corners[ca[place]! & 7]!, ca[place]! >> 3);
  for (let place = 0; place < 12; place++) paint(edges[place]!, edges[ea[place]! >> 1]!, ea[place]! & 1);
  return letters.join('');
}

/** Nothing unless the text is a cube that turns can reach, with its centres at home. */
export function faceletsToPackedCubie(facelets: string): PackedCubieState | undefined {
  if (validateFacelets(facelets) !== undefined) return undefined;
  const state = packCubieState(faceletsToCubie(facelets));
  return packedCubieToFacelets(state) === facelets ? state : undefined;
}

const isPackedPiece = (value: number) => Number.isInteger(value) && value >= 0 && value < 24;

export const isValidPackedCubie = (state: PackedCubieState): boolean =>
  state.ca.length === 8 &&
  state.ea.length === 12 &&
  [...state.ca, ...state.ea].every(isPackedPiece) &&
  cubieValidationMessage(unpackCubieState(state)) === undefined;

/** Seven corners and eleven edges leave one choice for the last of each; nothing when they make no cube. */
export function completePackedCubieToFacelets(
  corners: readonly number[],
  edges: readonly number[],
): FaceletString | undefined {
  const [ca, ea] = [corners.slice(0, 7), edges.slice(0, 11)];
  // The numbers of all pieces cancel under exclusive or, and so do the flips.
  const cancelling = (values: number[]) => values.reduce((rest, value) => rest ^ value, 0);
  const twists = ca.reduce((sum, corner) => sum + (corner >> 3), 0);
  const state = { ca: [...ca, ((3 - (twists % 3)) % 3) * 8 + (cancelling(ca) & 7)], ea: [...ea, cancelling(ea)] };
  return isValidPackedCubie(state) ? packedCubieToFacelets(state) : undefined;
}

/** Takes the eighteen plain face turns only; any other text goes through `rewriteRotationFree` first. */
export function applyCubieAlg(state: PackedCubieState, text: string): PackedCubieState {
  let turned = state;
  for (const token of text.match(/\S+/g) ?? []) {
    const move = PACKED_FACE_MOVES[CUBIE_MOVE_NAMES.indexOf(token)];
    if (!move) throw new Error(`applyCubieAlg: unsupported move "${token}"`);
    turned = multiplyPackedCubies(turned, move);
  }
  return turned;
}

/** The cube after any 3x3x3 text, seen as it was held before the prefix; nothing when the text can't be read. */
export function scrambleToFacelets(scramble: string, prefix = ''): FaceletString | undefined {
  const faceTurns = rewriteRotationFree(`${prefix} ${scramble}`);
  return faceTurns === undefined ? undefined : packedCubieToFacelets(applyCubieAlg(solvedPackedCubie, faceTurns));
}
