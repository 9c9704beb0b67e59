/** What the faces of a 2x2x2 show. */
import type { Cube222State } from './cube222-model.ts';

const [U, D, F, B, R, L] = [0, 1, 2, 3, 4, 5] as const;

/** The three colours of each piece, which are also the three faces of its home position. */
const cornerColors: readonly (readonly number[])[] = [
  [U, R, F],
  [U, F, L],
  [U, L, B],
  [U, B, R],
  [D, F, R],
  [D, L, F],
  [D, B, L],
  [D, R, B],
];

/** For each face its four pairs of neighbouring positions, with the side face that the two share. */
// biome-ignore format: one row a face
const neighbours: readonly (readonly (readonly [number, number, side: number])[])[] = [
  [[0, 1, F], [1, 2, L], [2, 3, B], [3, 0, R]],
  [[4, 5, F], [5, 6, L], [6, 7, B], [7, 4, R]],
  [[0, 1, U], [1, 5, L], [5, 4, D], [4, 0, R]],
  [[2, 3, U], [3, 7, R], [7, 6, D], [6, 2, L]],
  [[0, 3, U], [3, 7, B], [7, 4, D], [4, 0, F]],
  [[1, 2, U], [2, 6, B], [6, 5, D], [5, 1, F]],
];

function colorAt({ cp, co }: Cube222State, position: number, face: number): number {
  const place = cornerColors[position]!.indexOf(face);
  return cornerColors[cp[position]!]![(place + 3 - co[position]!) % 3]!;
}

const isBar = (state: Cube222State, a: number, b: number, face: number): boolean =>
  colorAt(state, a, face) === colorAt(state, b, face);

const isSolid = (state: Cube222State, face: number): boolean =>
  neighbours[face]!.every((pair) => isBar(state, pair[0], pair[1], face));

export const hasSolvedFace = (state: Cube222State): boolean => neighbours.some((_, face) => isSolid(state, face));

/** Whether some face is all of one colour, given as the face where that colour is at home: U, D, F, B, R, L. */
export const hasFaceOfColor = (state: Cube222State, color: number): boolean =>
  neighbours.some((pairs, face) => pairs.every((pair) => colorAt(state, pair[0], face) === color));

export const hasSolvedLayer = (state: Cube222State): boolean =>
  neighbours.some((pairs, face) => isSolid(state, face) && pairs.every((pair) => isBar(state, ...pair)));

/** Whether two stickers side by side show the same colour anywhere. */
export const hasBar = (state: Cube222State): boolean =>
  neighbours.some((pairs, face) => pairs.some(([a, b]) => isBar(state, a, b, face)));

/** Two bits a position. */
export const packTwists = ({ co }: Cube222State): number =>
  co.reduce((packed, twist, position) => packed | (twist << (2 * position)), 0);

/** For each face that this order of the corners can make solid, the packed twists that its four positions need. */
export function solidFaceTwists({ cp }: Cube222State): { mask: number; twists: number }[] {
  const ways = [];
  for (const [face, pairs] of neighbours.entries()) {
    for (const color of cornerColors[cp[pairs[0]![0]]!]!) {
      if (!pairs.every((pair) => cornerColors[cp[pair[0]]!]!.includes(color))) continue;
      const way = { mask: 0, twists: 0 };
      for (const [position] of pairs) {
        const twist = (3 + cornerColors[position]!.indexOf(face) - cornerColors[cp[position]!]!.indexOf(color)) % 3;
        way.mask |= 3 << (2 * position);
        way.twists |= twist << (2 * position);
      }
      ways.push(way);
    }
  }
  return ways;
}
