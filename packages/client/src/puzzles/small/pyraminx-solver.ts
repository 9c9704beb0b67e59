/**
 * The pyraminx: 11,520 colourings of its edges by 81 of its centres, each pair's distance kept in a table a metric.
 *
 * Stickers stand face by face (F, R, L, D), six a face. The tips are not among them and never count as steps.
 * Solutions are the first of the shortest in the order of the moves: a seed must give the same scramble everywhere.
 */
import { lazy } from '@tavrinel/puzzle-math/lazy.ts';
import {
  CORNER_MOVES,
  type CornerTurn,
  cornerMoveOf,
  keepStickers,
  listColorings,
  sourcesOfMoves,
  undoingMoves,
} from './corner-turners.ts';
import { drawShare, stateInBand } from './distance-bands.ts';
import { descend, distancesInGrid, type StateGrid, stateAfterMoves } from './state-grid.ts';

const CORNERS = 'RULB';
const SOLVED = 'FFFFFFRRRRRRLLLLLLDDDDDD';
/** Three centres and two edges of the D face. */
const PYRA_V_GOAL = '????FF??RRR??L?L?L?DDDDD';

/** For R, U, L and B: the cycle of the centre, then those of the edges. */
// biome-ignore format: one row a corner
const turns: readonly CornerTurn[] = [
  [[5, 9, 22], [0, 7, 20], [1, 8, 18]],
  [[3, 16, 11], [1, 14, 6], [2, 12, 7]],
  [[4, 23, 15], [2, 18, 13], [0, 19, 14]],
  [[10, 17, 21], [8, 12, 19], [6, 13, 20]],
];

/** The three ways to hold each face down: which corners then play R, U, L and B. */
const grips = [
  { face: 'D', labels: ['RULB', 'LUBR', 'BURL'] },
  { face: 'L', labels: ['URBL', 'LRUB', 'BRLU'] },
  { face: 'R', labels: ['RLBU', 'ULRB', 'BLUR'] },
  { face: 'F', labels: ['RBUL', 'UBLR', 'LBRU'] },
] as const;

const moveSources = sourcesOfMoves(turns, SOLVED.length);
const isCenter = (place: number): boolean => turns.some(([center]) => center!.includes(place));

function gridOf(stickers: string): StateGrid {
  const movesOf = (isKept: (place: number) => boolean) =>
    listColorings(keepStickers(stickers, isKept), moveSources).moved;
  return { moveCount: CORNER_MOVES.length, rows: movesOf((place) => !isCenter(place)), columns: movesOf(isCenter) };
}

const wholeGrid = lazy(() => gridOf(SOLVED));
const vGrid = lazy(() => gridOf(PYRA_V_GOAL));
const oneVTable = lazy(() => distancesInGrid(vGrid()));

const relabel = (move: number, from: string, to: string): number => 2 * to.indexOf(from[move >> 1]!) + (move & 1);

/** The values of a coordinate that leave the V of a grip in place: both coordinates are walked side by side. */
function keepingV(whole: Uint16Array, v: Uint16Array, labels: string): number[] {
  const moves = CORNER_MOVES.map((_, move) => relabel(move, CORNERS, labels));
  const inV = new Int16Array(whole.length / moves.length);
  for (let cell = 0; cell < whole.length; cell++) inV[whole[cell]!] = v[inV[cell >> 3]! * 8 + moves[cell & 7]!]!;
  return [...inV.keys()].filter((value) => inV[value] === 0);
}

function statesWithV(labels: string): number[] {
  const { rows, columns, moveCount } = wholeGrid();
  const centers = keepingV(columns, vGrid().columns, labels);
  return keepingV(rows, vGrid().rows, labels).flatMap((row) =>
    centers.map((column) => (row * columns.length) / moveCount + column),
  );
}

export const pyraminxTables = Object.freeze({
  cube: lazy(() => distancesInGrid(wholeGrid())),
  v: lazy(() => distancesInGrid(wholeGrid(), grips.flatMap(({ labels }) => labels).flatMap(statesWithV))),
});

const maxSteps = { v: 7, cube: 11 };

function checkMetric(metric: string): asserts metric is keyof typeof maxSteps {
  if (!Object.hasOwn(maxSteps, metric)) throw new Error(`pyra-solver: unknown metric ${metric}`);
}

/** Small letters turn tips. */
export function parsePyraminx(text: string): { body: number[]; tips: number[] } {
  const body: number[] = [];
  const tips = [0, 0, 0, 0];
  for (const [word] of text.matchAll(/\S+/g)) {
    const move = cornerMoveOf(word);
    if (/[A-Z]/.test(word)) body.push(move);
    else tips[move >> 1] = (tips[move >> 1]! + 1 + (move & 1)) % 3;
  }
  return { body, tips };
}

/** Moves of solutions are two characters wide. */
const paddedName = (move: number): string => CORNER_MOVES[move]!.padEnd(2);
const solveState = (state: number): number[] => descend(wholeGrid(), pyraminxTables.cube(), state);
const solveBody = (body: readonly number[]): number[] => solveState(stateAfterMoves(wholeGrid(), body));

export function solvePyraminx(text: string): { moves: string[]; length: number } {
  const { body, tips } = parsePyraminx(text);
  const tipMoves = tips.flatMap((turned, tip) =>
    turned === 0 ? [] : paddedName(2 * tip + (turned & 1)).toLowerCase(),
  );
  const moves = [...solveBody(body).map(paddedName), ...tipMoves];
  return { moves, length: moves.length };
}

export function pyraminxVSolutions(text: string): { face: string; moves: string[] }[] {
  const { body } = parsePyraminx(text);
  const solveHeld = (labels: string): string[] => {
    const held = body.map((move) => relabel(move, CORNERS, labels));
    const solution = descend(vGrid(), oneVTable(), stateAfterMoves(vGrid(), held));
    return solution.map((move) => paddedName(relabel(move, labels, CORNERS)));
  };
  return grips.map(({ face, labels }) => ({
    face,
    moves: labels.map(solveHeld).reduce((best, moves) => (moves.length < best.length ? moves : best)),
  }));
}

export function pyraminxMetric(text: string, metric: string): number {
  checkMetric(metric);
  return metric === 'cube'
    ? solveBody(parsePyraminx(text).body).length
    : Math.min(...pyraminxVSolutions(text).map(({ moves }) => moves.length));
}

const draw = (rng: () => number): number => drawShare(rng, 'pyra-solver: rng must return a number in [0,1)');

const randomTips = (rng: () => number): string[] =>
  [...'ulrb'].flatMap((tip) => [[], tip, `${tip}'`][Math.floor(draw(rng) * 3)]!);

/** The shortest way to where thirty random moves lead. */
export function randomPyraminxScramble(rng: () => number): string {
  let previous = -1;
  const walk = Array.from({ length: 30 }, () => {
    let corner = previous;
    for (let draws = 0; corner === previous && draws < 31; draws++) corner = Math.floor(draw(rng) * 4);
    previous = corner;
    return 2 * corner + Math.floor(draw(rng) * 2);
  });
  return [...undoingMoves(solveBody(walk)), ...randomTips(rng)].join(' ') || "R R'";
}

/** The shortest scramble of any state that measures from `lo` to `hi`, with any tips. */
export function generatePyraminxBySteps(metric: string, lo: number, hi: number, rng: () => number): string {
  checkMetric(metric);
  if (!Number.isInteger(lo) || !Number.isInteger(hi) || lo < 0 || lo > hi || hi > maxSteps[metric])
    throw new Error(`pyra-solver: difficulty range must be integers within 0..${maxSteps[metric]}`);
  const state = stateInBand(pyraminxTables[metric](), lo, hi, draw(rng));
  return [undoingMoves(solveState(state)).join(' ') || "R R'", ...randomTips(rng)].join(' ');
}
