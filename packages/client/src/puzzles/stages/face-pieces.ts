/** Which pieces belong to a face, and the four F2L slots round its cross. Faces are U, R, F, D, L, B as 0 to 5. */
import { CORNER_FACELETS, EDGE_FACELETS } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';

export const FACE_LETTERS = 'URFDLB';
export const FACES: readonly number[] = [0, 1, 2, 3, 4, 5];
export const DOWN = 3;

type Lists = readonly (readonly number[])[];

const facesOf = (facelets: readonly number[]) => facelets.map((facelet) => Math.floor(facelet / 9));

/** The faces of each place, in the order of its facelets. */
export const EDGE_FACES: Lists = EDGE_FACELETS.map(facesOf);
export const CORNER_FACES: Lists = CORNER_FACELETS.map(facesOf);

const byFace = (places: Lists): Lists =>
  FACES.map((face) => places.flatMap((faces, place) => (faces.includes(face) ? [place] : [])));

export const FACE_EDGES = byFace(EDGE_FACES);
export const FACE_CORNERS = byFace(CORNER_FACES);

export const placeBetween = (places: Lists, faces: readonly number[]): number =>
  places.findIndex((own) => faces.every((face) => own.includes(face)));

export interface SlotInfo {
  readonly corner: number;
  readonly edge: number;
  readonly name: string;
}

export const faceSlots = (face: number): SlotInfo[] =>
  FACE_CORNERS[face]!.map((corner) => {
    const sides = CORNER_FACES[corner]!.filter((side) => side !== face);
    const name = [...'FBUDRL'].filter((letter) => sides.includes(FACE_LETTERS.indexOf(letter))).join('');
    return { corner, edge: placeBetween(EDGE_FACES, sides), name };
  });
