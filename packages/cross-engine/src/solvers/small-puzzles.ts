/** The 2x2x2, the pyraminx and the skewb: each has a table of all its states, and a solution is a walk down it. */
import { codes, pieceSet, placesOf } from '../core/coordinates.ts';
import {
  AMOUNTS,
  CORNERS,
  codeIn,
  FACES,
  type Frame,
  faceIn,
  followedBy,
  frameOf,
  inverseOf,
  range,
  readTurns,
  tokensOf,
  turnIn,
  turnName,
  VIEW_ROTATIONS,
} from '../core/cube.ts';
import { DepthTable, stepsOf } from '../core/depth-table.ts';
import type { Solutions } from '../core/search.ts';

interface SmallPuzzle {
  table: DepthTable;
  turns: readonly number[];
  nameOf(turn: number): string;
  /** The scramble in the table's turns, and what the solution has before and after those. */
  read(scramble: string): { turns: number[]; rotations?: string[]; tips?: string[] };
}

const CUBE_TURNS = readTurns("U U2 U' R R2 R' F F2 F'");
/** Without centres, turning D, L or B is turning the opposite face and then the whole cube. */
const FAR_FACES: Record<string, string> = { D: "y' ", L: "x' ", B: "z' " };
const ROTATIONS = VIEW_ROTATIONS.flatMap((view) => ['', 'y', 'y2', "y'"].map((turn) => `${view} ${turn}`));

export const CUBE_222: SmallPuzzle = {
  table: new DepthTable(
    placesOf(CORNERS.places.join(' '), CUBE_TURNS),
    pieceSet(CORNERS.places.join(' '), { turns: CUBE_TURNS }),
    { steps: stepsOf(CUBE_TURNS) },
  ),
  turns: CUBE_TURNS,
  nameOf: turnName,
  read(scramble) {
    // From the hands' frame to the one in which the DBL corner never moves.
    let frame = FACES;
    const turns = readTurns(scramble).map((written) => {
      const turn = turnIn(frame, written);
      const rotation = FAR_FACES[FACES[Math.floor(turn / 3)]!];
      if (!rotation) return turn;
      frame = followedBy(frame, inverseOf(frameOf(rotation.repeat((turn % 3) + 1))));
      return (Math.floor(turn / 3) ^ 1) * 3 + (turn % 3);
    });
    return { turns, rotations: tokensOf(ROTATIONS.find((rotation) => frameOf(rotation) === frame)!) };
  },
};

/** Both puzzles turn about four corners in thirds: a turn is axis × 2, plus one for the way back. */
const AXES = 'ULRB';
const THIRDS = range(8);
const thirdName = (turn: number) => AXES[turn >> 1]! + AMOUNTS[(turn & 1) * 2];

function readThird(token: string): number {
  const turn = THIRDS.find((third) => thirdName(third) === token);
  if (turn === undefined) throw new Error(`invalid move: ${token}`);
  return turn;
}

function inThirds(solved: readonly number[], base: number, clockwise: (code: number, axis: number) => number) {
  const turned = THIRDS.map((turn) =>
    range(base).map((code) => clockwise(turn & 1 ? clockwise(code, turn >> 1) : code, turn >> 1)),
  );
  return codes(solved, base, (code, turn) => turned[turn]![code]!, THIRDS);
}

const nextIn = (cycle: string, letter: string) =>
  cycle.includes(letter) ? cycle[(cycle.indexOf(letter) + 1) % 3]! : letter;

/** The other three vertices, clockwise as seen from each. An edge is the two vertices that it runs from and to. */
const VERTEX_CYCLES = ['BRL', 'RBU', 'LUB', 'ULR'];
const ARROWS = 'UL UR UB LR LB RB LU RU BU RL BL BR'.split(' ');

export const PYRAMINX: SmallPuzzle = {
  table: new DepthTable(
    inThirds(range(6), ARROWS.length, (code, axis) => {
      const arrow = ARROWS[code]!;
      if (!arrow.includes(AXES[axis]!)) return code;
      return ARROWS.indexOf([...arrow].map((vertex) => nextIn(VERTEX_CYCLES[axis]!, vertex)).join(''));
    }),
    // A centre's code is its twist × 4 + its axis.
    inThirds(range(4), 12, (code, axis) => (code % 4 === axis ? (code + 4) % 12 : code)),
    { steps: stepsOf(THIRDS) },
  ),
  turns: THIRDS,
  nameOf: thirdName,
  read(scramble) {
    const turns: number[] = [];
    const tipTwists = [0, 0, 0, 0];
    for (const token of tokensOf(scramble)) {
      if (/^[ulrb]'?$/.test(token)) tipTwists[AXES.indexOf(token[0]!.toUpperCase())]! += token.length;
      else turns.push(readThird(token));
    }
    const tips = tipTwists.flatMap((twist, axis) =>
      twist % 3 ? thirdName(axis * 2 + (twist % 3 === 1 ? 1 : 0)).toLowerCase() : [],
    );
    return { turns, tips };
  },
};

/** The corner that each letter turns about, its faces clockwise. URF stays where it is. */
const SKEWB_CORNERS = ['ULB', 'DLF', 'DRB', 'DBL'];
const opposite = (face: string) => FACES[FACES.indexOf(face) ^ 1]!;
const SKEWB_FRAMES: Frame[] = SKEWB_CORNERS.map((corner) =>
  [...FACES]
    .map((face) => (corner.includes(face) ? nextIn(corner, face) : opposite(nextIn(corner, opposite(face)))))
    .join(''),
);

export const SKEWB: SmallPuzzle = {
  table: new DepthTable(
    inThirds(
      range(8).map((place) => place * 3),
      24,
      (code, axis) => {
        const sharedFaces = [...CORNERS.places[Math.floor(code / 3)]!].filter((face) =>
          SKEWB_CORNERS[axis]!.includes(face),
        );
        return sharedFaces.length < 2 ? code : codeIn(SKEWB_FRAMES[axis]!, CORNERS.places, code);
      },
    ),
    inThirds(range(6), 6, (face, axis) =>
      SKEWB_CORNERS[axis]!.includes(FACES[face]!) ? FACES.indexOf(faceIn(SKEWB_FRAMES[axis]!, FACES[face]!)) : face,
    ),
    { steps: stepsOf(THIRDS) },
  ),
  turns: THIRDS,
  nameOf: thirdName,
  read: (scramble) => ({ turns: tokensOf(scramble).map(readThird) }),
};

function solveSmall({ table, turns: choices, nameOf, read }: SmallPuzzle, scramble: string): Solutions {
  const { turns, rotations = [], tips = [] } = read(scramble);
  const depthAfter = (more: readonly number[]) => table.depthAt(table.cellAfter([...turns, ...more]));
  const path: number[] = [];
  for (let depth = depthAfter([]); depth > 0; depth--) {
    path.push(choices.find((turn) => depthAfter([...path, turn]) < depth)!);
  }
  const moves = [...path.map(nameOf), ...tips];
  return { len: moves.length, sols: [{ m: (moves.length ? [...rotations, ...moves] : []).join(' '), c: '' }] };
}

/** Made without a table, a solver fills its own at the first question. */
function solverOf(puzzle: SmallPuzzle) {
  return class SmallPuzzleSolver {
    static from_dist(distances: Uint8Array): SmallPuzzleSolver {
      puzzle.table.load(distances);
      return new SmallPuzzleSolver();
    }

    solve(scramble: string): number {
      return solveSmall(puzzle, scramble).len;
    }

    solve_moves(scramble: string): string {
      return JSON.stringify(solveSmall(puzzle, scramble));
    }
  };
}

export const Cube222Solver = solverOf(CUBE_222);
export const PyraminxSolver = solverOf(PYRAMINX);
export const SkewbSolver = solverOf(SKEWB);
