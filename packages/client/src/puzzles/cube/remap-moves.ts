/** Says moves again for a cube that was turned in the hands, so that they turn the same pieces. */
import type { CubeFace } from '../../base/cube-colors.ts';
import { faceletCubeFromScramble } from './facelet-cube.ts';

/** For each face, the position to which it has moved. */
export type FaceDestinations = Readonly<Record<CubeFace, CubeFace>>;

export function faceMapForRotation(rotations: string): FaceDestinations {
  const faces = Object.entries(faceletCubeFromScramble(3, rotations));
  return Object.fromEntries(faces.map(([position, stickers]) => [stickers[4], position]));
}

/** The slices, then the rotations: their letters, the faces that they follow, and the faces opposite. */
const FOLLOWERS = [
  { letters: 'MES', follows: 'LDF', opposes: 'RUB' },
  { letters: 'xyz', follows: 'RUF', opposes: 'LDB' },
];

/** Nothing for a move that can't be said that way. */
export function remapMove(token: string, faces: FaceDestinations): string | undefined {
  const [, letter, wide, double, prime] = /^([UDFBLRMESxyz])(w?)(2?)('?)$/.exec(token.trim()) ?? [];
  if (!letter) return undefined;
  const family = FOLLOWERS.find(({ letters }) => letters.includes(letter));
  if (!family) return `${faces[letter as CubeFace]}${wide}${double}${prime}`;
  if (wide) return undefined;
  const { letters, follows, opposes } = family;
  const face = faces[follows[letters.indexOf(letter)] as CubeFace];
  const isInverted = opposes.includes(face);
  return `${letters[(isInverted ? opposes : follows).indexOf(face)]}${double}${isInverted === !prime ? "'" : ''}`;
}

export function remapAlg(text: string, faces: FaceDestinations): string | undefined {
  const moves = (text.match(/\S+/g) ?? []).map((token) => remapMove(token, faces));
  return moves.includes(undefined) ? undefined : moves.join(' ');
}

/** A half turn keeps its direction: "R2" is taken back by "R2'". */
export const invertTurnToken = (token: string): string => (token.endsWith("'") ? token.slice(0, -1) : `${token}'`);
