/**
 * The octahedron's second phase, where nearly all of the time goes: it leaves a puzzle that D, B, R and L can solve.
 *
 * Edges come into their faces in the right order, the centres of D, B, L and R onto theirs, and every other centre
 * beside a corner sticker of its colour. Those centres and stickers have no coordinate: each set is a word of 24 bits,
 * turned by three look-ups in tables small enough for the processor's nearest cache, and compared by one XOR.
 */
import { bitCount } from '../permutations.ts';
import { type Coordinate, colourPattern, coordinate, cornerStickers, type Pieces } from './coordinates.ts';
import type { FtoCubie } from './fto-cubie.ts';
import { moveCube, skipMasksOf } from './moves.ts';
import type { Opening } from './outer-phases.ts';

/** U, R, L, D, B. */
const axes = [0, 12, 14, 8, 10];
const moves = axes.flatMap((move) => [move, move + 1]);

const MOVES = 10;
const MAX_LENGTH = 25;
const EDGE_STATES = 6720;
/** What the distance table says of everything beyond its last layer. */
const FAR = 11;

/** The edges of R, L, B and D, in their order round the face. */
const faceEdges = [0, 6, 11, 1, 7, 8, 2, 9, 10, 3, 4, 5];
const slotOfEdge = faceEdges.map((_, edge) => faceEdges.indexOf(edge));

/** Which face each edge belongs to, and how far round it from the first edge of that face that is met. */
function edgeOrderKey(edges: readonly number[]): number {
  const firstMet = [-1, -1, -1, -1];
  let key = 0;
  for (const edge of edges) {
    const slot = slotOfEdge[edge]!;
    const face = Math.floor(slot / 3);
    if (firstMet[face]! < 0) firstMet[face] = slot;
    key = key * 12 + face * 3 + ((slot - firstMet[face]! + 3) % 3);
  }
  return key;
}

/**
 * The fewest moves that match centres with corners, by the number of unmatched ones: a row for each count on U (0 to
 * 3) and beside U's corners (0 to 3), a column for each count among the other six. 99 cannot occur.
 */
const matchingBounds = [
  [0, 99, 3, 4, 5, 6, 8],
  [99, 2, 3, 4, 5, 6, 8],
  [1, 3, 4, 5, 6, 7, 8],
  [1, 3, 4, 5, 6, 7, 9],
  [99, 2, 3, 4, 5, 6, 8],
  [2, 2, 4, 4, 5, 6, 8],
  [3, 3, 4, 5, 6, 7, 8],
  [3, 3, 4, 5, 6, 7, 9],
  [3, 3, 4, 5, 6, 7, 8],
  [4, 4, 4, 5, 6, 7, 8],
  [4, 4, 5, 6, 7, 8, 9],
  [4, 4, 5, 6, 7, 8, 9],
  [4, 4, 5, 6, 7, 8, 9],
  [4, 4, 5, 6, 7, 8, 9],
  [5, 5, 6, 7, 8, 9, 10],
  [5, 5, 6, 7, 8, 9, 10],
];

/** Twelve bits, one for each place where two colour patterns differ. */
function unmatched(difference: number): number {
  const bits = (difference | (difference >> 1)) & 0x555555;
  return (bits | (bits >> 11)) & 0xfff;
}

function boundsByUnmatched(): Uint8Array {
  const maskOf = (places: number[]) => unmatched(places.reduce((bits, place) => bits | (1 << (2 * place)), 0));
  const [onTop, besideTop, below] = [maskOf([0, 1, 2]), maskOf([3, 7, 11]), maskOf([4, 5, 6, 8, 9, 10])];
  return Uint8Array.from(
    { length: 4096 },
    (_, bits) => matchingBounds[4 * bitCount(bits & onTop) + bitCount(bits & besideTop)]![bitCount(bits & below)]!,
  );
}

/** For each move and each byte of a colour pattern, where the move takes those four colours. */
function patternTurns(piecesOf: Pieces): Int32Array {
  const table = new Int32Array(MOVES * 768);
  moves.forEach((move, index) => {
    piecesOf(moveCube[move]!).forEach((source, place) => {
      const row = index * 768 + (source >> 2) * 256;
      for (let byte = 0; byte < 256; byte++) table[row + byte]! |= ((byte >> (2 * (source & 3))) & 3) << (2 * place);
    });
  });
  return table;
}

const turnPattern = (table: Int32Array, row: number, pattern: number) =>
  table[row + (pattern & 255)]! | table[row + 256 + ((pattern >> 8) & 255)]! | table[row + 512 + (pattern >> 16)]!;

/** All ten moves of a value side by side. */
function movesByValue({ size, moves: rows }: Coordinate): Uint16Array {
  const table = new Uint16Array(size * MOVES);
  rows.forEach((row, axis) => {
    for (let value = 0; value < size; value++) {
      table[value * MOVES + 2 * axis] = row[value]!;
      table[value * MOVES + 2 * axis + 1] = row[row[value]!]!;
    }
  });
  return table;
}

/**
 * Four bits for each pair of side centres and edges. A layer is kept as a set of bits and walked one arrangement of
 * the centres at a time, so that each move writes into a single short row.
 */
function pairDistances(sideTurns: Uint16Array, edgeTurns: Uint16Array): Uint8Array {
  const sides = sideTurns.length / MOVES;
  const wordsARow = EDGE_STATES / 32;
  const table = new Uint8Array((sides * EDGE_STATES) / 2).fill(FAR * 17);
  const row = new Int32Array(EDGE_STATES);
  let layer = new Int32Array(sides * wordsARow);
  let nextLayer = new Int32Array(layer.length);
  table[0] = FAR << 4;
  layer[0] = 1;
  for (let depth = 1; depth < FAR; depth++) {
    for (let side = 0; side < sides; side++) {
      let count = 0;
      for (let word = 0; word < wordsARow; word++) {
        for (let bits = layer[side * wordsARow + word]!; bits !== 0; bits &= bits - 1) {
          row[count++] = (word * 32 + 31 - Math.clz32(bits & -bits)) * MOVES;
        }
      }
      for (let move = 0; move < MOVES; move++) {
        const start = sideTurns[side * MOVES + move]! * EDGE_STATES;
        for (let i = 0; i < count; i++) {
          const pair = start + edgeTurns[row[i]! + move]!;
          const shift = (pair & 1) << 2;
          if (((table[pair >> 1]! >> shift) & 15) !== FAR) continue;
          table[pair >> 1]! ^= (FAR ^ depth) << shift;
          nextLayer[pair >> 5]! |= 1 << (pair & 31);
        }
      }
    }
    [layer, nextLayer] = [nextLayer, layer.fill(0)];
  }
  return table;
}

/** Builds the tables of a search that finds the first of the given puzzles with the shortest solution. */
export function createPhase2(): (starts: readonly FtoCubie[]) => Opening | undefined {
  const turns = axes.map((move) => moveCube[move]!);
  const edgeOrder = coordinate(turns, ({ ep }) => ep, edgeOrderKey);
  const sideCentres = coordinate(turns, ({ rl }) => rl, colourPattern);
  const edgeTurns = movesByValue(edgeOrder);
  const sideTurns = movesByValue(sideCentres);
  const centreTurns = patternTurns(({ uf }) => uf);
  const cornerTurns = patternTurns(cornerStickers);
  const distances = pairDistances(sideTurns, edgeTurns);
  const bounds = boundsByUnmatched();
  const skipAfter = Int32Array.from(skipMasksOf(turns));
  /** The moves of the solution, last one first. */
  const path = new Uint8Array(MAX_LENGTH);

  const distanceOf = (pair: number) => (distances[pair >> 1]! >> ((pair & 1) << 2)) & 15;

  function search(edges: number, sides: number, centres: number, corners: number, length: number, skip: number) {
    if (length === 0) return true;
    const left = length - 1;
    for (let move = 0; move < MOVES; move++) {
      if ((skip >> (move >> 1)) & 1) continue;
      const nextCentres = turnPattern(centreTurns, move * 768, centres);
      const nextCorners = turnPattern(cornerTurns, move * 768, corners);
      const bound = bounds[unmatched(nextCentres ^ nextCorners)]!;
      if (bound > left) {
        // The face's other turn is one move from here, and so cannot be near enough either.
        if (bound > length) move |= 1;
        continue;
      }
      const nextEdges = edgeTurns[edges * MOVES + move]!;
      const nextSides = sideTurns[sides * MOVES + move]!;
      const distance = distanceOf(nextSides * EDGE_STATES + nextEdges);
      if (distance > left) {
        if (distance > length) move |= 1;
        continue;
      }
      path[left] = move;
      if (search(nextEdges, nextSides, nextCentres, nextCorners, left, skipAfter[move >> 1]!)) return true;
    }
    return false;
  }

  return (starts) => {
    const states = starts.map((cubie) => {
      const [edges, sides] = [edgeOrder.of(cubie), sideCentres.of(cubie)];
      const [centres, corners] = [colourPattern(cubie.uf), colourPattern(cornerStickers(cubie))];
      const bound = Math.max(distanceOf(sides * EDGE_STATES + edges), bounds[unmatched(centres ^ corners)]!);
      return { edges, sides, centres, corners, bound };
    });
    for (let length = 0; length <= MAX_LENGTH; length++) {
      const start = states.findIndex(
        ({ edges, sides, centres, corners, bound }) =>
          bound <= length && search(edges, sides, centres, corners, length, 0),
      );
      if (start >= 0) return { start, moves: Array.from(path.subarray(0, length), (move) => moves[move]!).reverse() };
    }
    return undefined;
  };
}
