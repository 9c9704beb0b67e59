/**
 * The megaminx as its competition scrambles turn it: the top face, and two blocks that are all but one face.
 *
 * Each face has eleven stickers: ten round its border, corners at the even places, and then the centre. A state holds
 * for every place the number that its sticker had when solved.
 */

// biome-ignore format: the upper half, then the lower
export const MEGAMINX_FACE_NAMES = Object.freeze([
  'U', 'BL', 'BR', 'R', 'F', 'L',
  'D', 'DR', 'DBR', 'B', 'DBL', 'DL',
] as const);

export type MegaminxFace = (typeof MEGAMINX_FACE_NAMES)[number];

/** Five faces in the order in which stickers pass over them, each with the place where its strip begins. */
type Ring = Partial<Record<MegaminxFace, number>>;

const placeOf = (face: string, sticker: number) => MEGAMINX_FACE_NAMES.indexOf(face as MegaminxFace) * 11 + sticker;

const stripCycles = (ring: Ring, length: number): number[][] =>
  Array.from({ length }, (_, k) => Object.entries(ring).map(([face, start]) => placeOf(face, (start + k) % 10)));

const blockCycles = (ring: Ring, length: number): number[][] => [
  ...stripCycles(ring, length),
  Object.keys(ring).map((face) => placeOf(face, 10)),
];

const faceCycles = (face: MegaminxFace): number[][] =>
  [0, 1].map((first) => [0, 2, 4, 6, 8].map((step) => placeOf(face, first + step)));

/** What a clockwise fifth of a turn carries round. */
const cyclesOfTurn: Readonly<Record<string, readonly number[][]>> = {
  U: [...faceCycles('U'), ...stripCycles({ BL: 6, BR: 8, R: 0, F: 2, L: 4 }, 3)],
  R: [
    ...blockCycles({ U: 1, BL: 1, DBL: 1, DL: 1, F: 3 }, 7),
    ...blockCycles({ BR: 0, B: 8, D: 8, DR: 0, R: 0 }, 10),
    ...faceCycles('DBR'),
  ],
  D: [
    ...blockCycles({ BL: 9, L: 7, F: 5, R: 3, BR: 1 }, 7),
    ...blockCycles({ DL: 0, DR: 2, DBR: 4, B: 6, DBL: 8 }, 10),
    ...faceCycles('D'),
  ],
};

// biome-ignore format: one turn a row
const fifthsOfMove: ReadonlyMap<string, number> = new Map([
  ['R+', 1], ['R++', 2], ['R--', 3], ['R-', 4],
  ['D+', 1], ['D++', 2], ['D--', 3], ['D-', 4],
  ['U', 1], ['U2', 2], ["U2'", 3], ["U'", 4],
]);

/** Words that are none of these moves are skipped. */
export function megaminxStateFromScramble(scramble: string): number[] {
  const state = Array.from({ length: 12 * 11 }, (_, place) => place);
  for (const move of scramble.split(/\s+/)) {
    const fifths = fifthsOfMove.get(move);
    if (!fifths) continue;
    for (const cycle of cyclesOfTurn[move.charAt(0)]!) {
      const stickers = cycle.map((place) => state[place]!);
      stickers.forEach((sticker, index) => {
        state[cycle[(index + fifths) % 5]!] = sticker;
      });
    }
  }
  return state;
}
