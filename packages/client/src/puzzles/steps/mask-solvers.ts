/**
 * A solver for each mask of the method tables.
 *
 * Crosses, pairs and blocks follow their pieces two by two, and every two such groups bound the search; masks with
 * groups in common share those tables. Domino reduction and the finish are the two phases of the general solver, and
 * use its tables.
 */
import {
  CORNER_FACELETS,
  type CubieState,
  EDGE_FACELETS,
  SOLVED_FACELETS,
} from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { lazy, lazyEach } from '@tavrinel/puzzle-math/lazy.ts';
import { getNPerm } from '@tavrinel/puzzle-math/permutations.ts';
import { getPruning } from '@tavrinel/puzzle-math/pruning-search.ts';
import { faceletsToCubie } from '../cube/facelet-cubies.ts';
import { CUBIE_MOVE_NAMES, G1_MOVE_INDICES, solvedCubieState } from '../cubie/cubie-state.ts';
import {
  cornersOf,
  ensureTwoPhaseTables,
  flipOf,
  middleEdgesOf,
  outerEdgesOf,
  sliceOf,
  type TwoPhasePruneTables,
  twistOf,
} from '../cubie/two-phase-tables.ts';
import { type Coordinate, coordinateSolver, distancesOfPair, type PairBound } from './coordinate-search.ts';
import { applyStepMove, type FaceletToken, type MoveCodeMap } from './facelet-moves.ts';
import { DR_MASK } from './step-methods.ts';
import type { StepSolver } from './step-search.ts';

type Places = readonly (readonly number[])[];

/** Edges, then corners, of the first two layers: DR and DL, DF and DB, and the four slots. */
// biome-ignore format: one list
const PIECE_GROUPS: readonly (readonly [edges: number[], corners: number[]])[] = [
  [[4, 6], []], [[5, 7], []], [[8], [4]], [[9], [5]], [[10], [6]], [[11], [7]],
];

/** The places and ways in which one piece can sit. */
const SEATS = 24;
const distinctStickers = String.fromCharCode(...Array.from({ length: 54 }, (_, place) => 48 + place));

const lettersAt = (facelets: string, place: readonly number[]): string => place.map((at) => facelets[at]).join('');

/** The same piece from each of its stickers on. */
const seatsOf = (places: Places): Places =>
  places.flatMap((place) => place.map((_, first) => [...place.slice(first), ...place.slice(0, first)]));

function pieceCoordinate(places: Places, piece: number, tokens: readonly FaceletToken[]): Coordinate {
  const seats = seatsOf(places);
  const colors = lettersAt(SOLVED_FACELETS, places[piece]!);
  const turned = tokens.map((token) => applyStepMove(distinctStickers, token));
  const seatShowing = (facelets: string, letters: string) =>
    seats.findIndex((seat) => lettersAt(facelets, seat) === letters);
  const moved = seats.flatMap((seat) => turned.map((cube) => seatShowing(cube, lettersAt(distinctStickers, seat))));
  return { moved: Uint16Array.from(moved), read: (facelets) => seatShowing(facelets, colors) };
}

function joined(group: Coordinate, piece: Coordinate, moveCount: number): Coordinate {
  const moved = new Uint16Array(group.moved.length * SEATS).map((_, cell) => {
    const [value, move] = [Math.floor(cell / moveCount), cell % moveCount];
    const ofGroup = group.moved[Math.floor(value / SEATS) * moveCount + move]!;
    return ofGroup * SEATS + piece.moved[(value % SEATS) * moveCount + move]!;
  });
  return { moved, read: (facelets) => group.read(facelets) * SEATS + piece.read(facelets) };
}

const constantCoordinate = (moveCount: number): Coordinate => ({ moved: new Uint16Array(moveCount), read: () => 0 });

const allMoves = [...CUBIE_MOVE_NAMES.keys()];

/** A move table of the general solver, whose columns are `tableMoves`, with the columns of `tokens`. */
function withColumns(table: Int32Array, tableMoves: readonly number[], tokens: readonly FaceletToken[]): Uint16Array {
  const columns = tokens.map((token) => tableMoves.indexOf(CUBIE_MOVE_NAMES.indexOf(token.trim())));
  const moved = new Uint16Array((table.length / tableMoves.length) * columns.length);
  for (let row = 0, cell = 0; row < table.length; row += tableMoves.length)
    for (const column of columns) moved[cell++] = table[row + column]!;
  return moved;
}

/** An edge is good when it shows its letters in the order in which the mask has them. */
function flipCoordinate(mask: string, tokens: readonly FaceletToken[]): Coordinate {
  const goodEdges = new Set(EDGE_FACELETS.map((place) => lettersAt(mask, place)));
  return {
    moved: withColumns(ensureTwoPhaseTables()[0].flip, allMoves, tokens),
    read: (facelets) =>
      flipOf({ ...solvedCubieState(), eo: EDGE_FACELETS.map((place) => +!goodEdges.has(lettersAt(facelets, place))) }),
  };
}

const pairTables = new Map<string, Uint8Array>();

function blockSolver(mask: string, moveCodes: MoveCodeMap): StepSolver {
  const tokens = [...moveCodes.keys()];
  const nothing = constantCoordinate(tokens.length);
  const named = (places: Places, pieces: number[]) =>
    pieces.filter((piece) => lettersAt(mask, places[piece]!) === lettersAt(SOLVED_FACELETS, places[piece]!));
  const groups = PIECE_GROUPS.flatMap((group) => {
    const [edges, corners] = [named(EDGE_FACELETS, group[0]), named(CORNER_FACELETS, group[1])];
    const pieces = [
      ...edges.map((edge) => pieceCoordinate(EDGE_FACELETS, edge, tokens)),
      ...corners.map((corner) => pieceCoordinate(CORNER_FACELETS, corner, tokens)),
    ];
    if (pieces.length === 0) return [];
    return { name: `${edges}/${corners}`, ...pieces.reduce((both, piece) => joined(both, piece, tokens.length)) };
  });
  if (mask.includes('H')) groups.push({ name: 'flip', ...flipCoordinate(mask, tokens) });
  if (groups.length === 1) groups.push({ name: 'nothing', ...nothing });

  const bounds = groups.flatMap((later, second) =>
    groups.slice(0, second).map((earlier, first): PairBound => {
      const key = `${tokens} ${earlier.name} ${later.name}`;
      if (!pairTables.has(key)) pairTables.set(key, distancesOfPair(earlier, later, tokens.length, mask));
      return { first, second, distances: pairTables.get(key)! };
    }),
  );
  return coordinateSolver(moveCodes, groups, bounds);
}

/** A byte a distance, where the general solver packs eight to a word. */
const unpacked = lazyEach((name: keyof TwoPhasePruneTables) => {
  const table = ensureTwoPhaseTables()[1][name];
  const distances = new Uint8Array(table.length * 8);
  for (let cell = 0; cell < distances.length; cell++) distances[cell] = getPruning(table, cell);
  return distances;
});

function dominoSolver(moveCodes: MoveCodeMap): StepSolver {
  const tokens = [...moveCodes.keys()];
  const [{ twist, sliceRaw }] = ensureTwoPhaseTables();
  const piecesOf = (facelets: string): CubieState => ({
    ...solvedCubieState(),
    co: CORNER_FACELETS.map((place) => lettersAt(facelets, place).indexOf('U')),
    ep: EDGE_FACELETS.map((place) => (lettersAt(facelets, place).includes('U') ? 0 : 8)),
  });
  const coordinates: Coordinate[] = [
    { moved: withColumns(twist, allMoves, tokens), read: (facelets) => twistOf(piecesOf(facelets)) },
    flipCoordinate(DR_MASK, tokens),
    { moved: withColumns(sliceRaw, allMoves, tokens), read: (facelets) => sliceOf(piecesOf(facelets)) },
  ];
  return coordinateSolver(moveCodes, coordinates, [
    { first: 0, second: 2, distances: unpacked('twistSlice') },
    { first: 1, second: 2, distances: unpacked('flipSlice') },
  ]);
}

/** Only for a cube that is reduced already, and for moves that keep it so. */
function finishSolver(moveCodes: MoveCodeMap): StepSolver {
  const [{ cperm, eperm, sperm }] = ensureTwoPhaseTables();
  const orderOf = (table: Int32Array, piecesOf: (state: CubieState) => number[]): Coordinate => ({
    moved: withColumns(table, G1_MOVE_INDICES, [...moveCodes.keys()]),
    read: (facelets) => getNPerm(piecesOf(faceletsToCubie(facelets))),
  });
  const coordinates = [orderOf(cperm, cornersOf), orderOf(eperm, outerEdgesOf), orderOf(sperm, middleEdgesOf)];
  return coordinateSolver(moveCodes, coordinates, [
    { first: 0, second: 2, distances: unpacked('cpermSperm') },
    { first: 1, second: 2, distances: unpacked('epermSperm') },
  ]);
}

/** Builds its tables at its first search. Centres are not followed: no method moves one that its masks name. */
export function maskSolver(mask: string, moveCodes: MoveCodeMap): StepSolver {
  const solver = lazy(() => {
    if (mask === SOLVED_FACELETS) return finishSolver(moveCodes);
    return mask === DR_MASK ? dominoSolver(moveCodes) : blockSolver(mask, moveCodes);
  });
  return { search: (...request) => solver().search(...request) };
}
