/** The fewest face turns to the cross of each colour, from a table of all 190,080 ways its four edges can lie. */
import { moveCube } from '@tavrinel/puzzle-math/cube3x3x3/cubie-cube.ts';

const FACES = 'URFDLB';

/** A cube is scrambled with white on top and green in front. */
const crossEdges = {
  W: [0, 1, 2, 3],
  Y: [4, 5, 6, 7],
  G: [1, 5, 8, 9],
  B: [3, 7, 10, 11],
  R: [0, 4, 8, 11],
  O: [2, 6, 9, 10],
};

/** Where each move takes an edge, whose place is twice its slot plus its flip. */
const edgeMoves = moveCube.map(({ ea }) => {
  const places = new Uint8Array(32);
  ea.forEach((from, slot) => {
    places[from] = 2 * slot;
    places[from ^ 1] = 2 * slot + 1;
  });
  return places;
});

/** A cross is four places of five bits. */
function turn(cross: number, move: number): number {
  const to = edgeMoves[move]!;
  return to[cross & 31]! | (to[(cross >> 5) & 31]! << 5) | (to[(cross >> 10) & 31]! << 10) | (to[cross >> 15]! << 15);
}

const solvedCross = (edges: readonly number[]) => edges.reduce((cross, edge) => (cross << 5) | (2 * edge), 0);

const tables = new Map<number, Int8Array>();

function distancesFrom(solved: number): Int8Array {
  const known = tables.get(solved);
  if (known) return known;
  const distances = new Int8Array(1 << 20).fill(-1);
  distances[solved] = 0;
  const queue = [solved];
  for (const cross of queue) {
    for (let move = 0; move < edgeMoves.length; move++) {
      const next = turn(cross, move);
      if (distances[next]! >= 0) continue;
      distances[next] = distances[cross]! + 1;
      queue.push(next);
    }
  }
  tables.set(solved, distances);
  return distances;
}

/** A wide move turns the opposite face, and carries four centres along in this order. */
const wideMoves: Readonly<Record<string, readonly [opposite: string, ring: string]>> = {
  R: ['L', 'FUBD'],
  F: ['B', 'URDL'],
  D: ['U', 'FRBL'],
};

/** The moves as turns about the centres, wherever those have got to. */
function faceTurnsOf(scramble: string): number[] {
  const centreAt = new Map([...FACES].map((side, centre) => [side, centre]));
  return scramble.split(' ').map((token) => {
    const quarters = token.endsWith('2') ? 2 : token.endsWith("'") ? 3 : 1;
    const [side, ring] = token[1] === 'w' ? wideMoves[token[0]!]! : [token[0]!, ''];
    const carried = [...ring].map((from) => centreAt.get(from)!);
    for (const [i, centre] of carried.entries()) centreAt.set(ring[(i + quarters) % 4]!, centre);
    return centreAt.get(side)! * 3 + quarters - 1;
  });
}

export function crossLengths(scramble: string): Record<string, number> {
  const moves = faceTurnsOf(scramble);
  const lengthOf = (solved: number) => distancesFrom(solved)[moves.reduce(turn, solved)]!;
  return Object.fromEntries(
    Object.entries(crossEdges).map(([colour, edges]) => [colour, lengthOf(solvedCross(edges))]),
  );
}
