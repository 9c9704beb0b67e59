/**
 * The skewb: 8,748 colourings of its corners by 360 of its centres, with the distance of every pair in one table.
 *
 * Stickers stand face by face (U, R, F, D, L, B), the centre and then the four corners.
 */
import { lazy } from '@tavrinel/puzzle-math/lazy.ts';
import {
  CORNER_MOVES,
  cornerMoveOf,
  keepStickers,
  listColorings,
  sourcesOfMoves,
  undoingMoves,
} from './corner-turners.ts';
import { drawShare, stateInBand } from './distance-bands.ts';
import { descend, distancesInGrid } from './state-grid.ts';

const FACES = 'URFDLB';
const SOLVED = FACES.replace(/./g, (face) => face.repeat(5));
/**
 * The range message in generateSkewbBySteps spells this bound out as 11, so the two must change
 * together.
 */
const MAX_DISTANCE = 11;

/** For R, U, L and B. In each three, a place gets its sticker from the next. */
const turns = [
  'F0 D0 R0, F4 D2 R3, F2 D1 R4, F3 D4 R1, L4 B3 U4',
  'U0 R0 B0, U2 R2 B1, U4 R4 B2, U1 R1 B3, L1 F2 D4',
  'L0 B0 D0, L3 B4 D3, L1 B3 D1, L4 B2 D4, F3 U1 R4',
  'R0 D0 B0, R4 D4 B3, R3 D3 B1, R2 D2 B4, U2 F4 L3',
];

/**
 * Reversing the three turns "gets its sticker from the next" into "goes to the next": F0 D0 R0 are
 * places 10, 15 and 5, and come back as 5, 15, 10.
 */
function cycleOf(text: string): [number, number, number] {
  const [a, b, c] = text.split(' ').map((place) => FACES.indexOf(place[0]!) * 5 + Number(place[1]));
  return [c!, b!, a!];
}

const moveSources = sourcesOfMoves(
  turns.map((turn) => turn.split(', ').map(cycleOf)),
  SOLVED.length,
);
/**
 * Each face takes five places beginning with its centre, so the centres are the multiples of 5.
 */
const cornersOf = (facelets: string) => keepStickers(facelets, (place) => place % 5 !== 0);
const centersOf = (facelets: string) => keepStickers(facelets, (place) => place % 5 === 0);

/**
 * Built on first use. Distances count from state 0, so both lists must start from the solved
 * colouring.
 */
export const skewbTables = lazy(() => {
  const corners = listColorings(cornersOf(SOLVED), moveSources);
  const centers = listColorings(centersOf(SOLVED), moveSources);
  const grid = { moveCount: CORNER_MOVES.length, rows: corners.moved, columns: centers.moved };
  return { corners: corners.numbers, centers: centers.numbers, grid, table: distancesInGrid(grid) };
});

export function skewbFacelets(algorithm: string): string {
  let facelets = [...SOLVED];
  for (const [word] of algorithm.matchAll(/\S+/g))
    facelets = moveSources[cornerMoveOf(word)]!.map((source) => facelets[source]!);
  return facelets.join('');
}

export function solveSkewbFacelets(facelets: string): { length: number; solution: string; moves: number[] } {
  if (!/^[URFDLB]{30}$/.test(facelets)) throw new Error('skewb-solver: facelet 串不合法');
  const { corners, centers, grid, table } = skewbTables();
  // The pattern above checks only letters and length. Corners and centres are looked up apart, and
  // a colouring that no moves produce has no number.
  const [row, column] = [corners.get(cornersOf(facelets)), centers.get(centersOf(facelets))];
  if (row === undefined || column === undefined) throw new Error('skewb-solver: 这个状态不可达');
  // Must match the grid's layout, with centres as columns: row 2, column 5 of 360 is state 725.
  const moves = descend(grid, table, row * centers.size + column);
  return { length: moves.length, solution: moves.map((move) => CORNER_MOVES[move]).join(' '), moves };
}

export const skewbDistance = (algorithm: string): number => solveSkewbFacelets(skewbFacelets(algorithm)).length;

export function generateSkewbBySteps(lo: number, hi: number, rng: () => number): string {
  // Comes first because NaN would pass every comparison in the range check.
  if (!Number.isInteger(lo) || !Number.isInteger(hi)) throw new Error('skewb-solver: 难度边界必须是整数');
  if (lo < 0 || lo > hi || hi > MAX_DISTANCE) throw new Error('skewb-solver: 难度范围必须在 0..11 内且下限不大于上限');
  // Drawn before the tables are requested, so a bad generator fails without building them.
  const share = drawShare(rng, 'skewb-solver: 随机数必须落在 [0,1)');
  const { grid, table } = skewbTables();
  // A solution played backwards leads from solved to the state. At distance 0 it is empty, and a
  // pair that cancels stands in.
  return undoingMoves(descend(grid, table, stateInBand(table, lo, hi, share))).join(' ') || "R R'";
}
