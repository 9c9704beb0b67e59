/**
 * The solver behind printed 3x3x3 scrambles: it improves its first solution until a number of tries is used up.
 *
 * The same cube and limits give the same text on every device, and seeded scrambles rely on that: it depends on the order
 * of the search, on what counts as a try, and on the distance tables being complete.
 */
import { getNParity } from '../permutations.ts';
import { CubieCube, moveCube, multiply, readFacelets } from './cubie-cube.ts';
import { urfMove } from './symmetry.ts';
import { completeTables } from './tables.ts';
import { invertMoves, movesToText, TwoPhaseSearch } from './two-phase-search.ts';

/** Asks for the moves that lead from solved to the cube. */
export const INVERSE_SOLUTION = 0x2;

/** The moves about an axis (0 U–D, 1 R–L, 2 F–B) as each of the first three versions of the cube names them, as bits. */
function axisMoves(axis: number | undefined): number[] {
  if (axis !== 0 && axis !== 1 && axis !== 2) return [0, 0, 0];
  return [0, 2, 1].map((row) => 0xe07 << urfMove[row]![axis * 3]!);
}

export class Search {
  /** The cube last read. */
  cc = new CubieCube();
  private readonly search = new TwoPhaseSearch({ skipSymmetricVersions: false, turnLastMove: false });

  /**
   * Solves 54 stickers in at most `maxDepth` moves. The solution's first move is not about `firstAxisFilter`, its last not
   * about `lastAxisFilter`; an inverse is printed from the solution, so there the two change places.
   *
   * Failures are answered as text: "Error 1" to "Error 6" for impossible stickers, 7 for no solution, 8 for too many tries.
   */
  solution(
    facelets: string,
    maxDepth = 21,
    probeMax = 1e9,
    probeMin = 0,
    verbose = 0,
    firstAxisFilter?: number,
    lastAxisFilter?: number,
  ): string {
    completeTables();
    const error = this.verify(facelets);
    if (error) {
      this.search.forget();
      return `Error ${-error}`;
    }
    const first = axisMoves(firstAxisFilter);
    const last = axisMoves(lastAxisFilter);
    const limits = { maxDepth, probeMax, probeMin };
    return this.print(this.search.begin(this.cc, limits, [...first, ...last], [...last, ...first]), verbose);
  }

  /** Goes on with the last search: answers a strictly shorter solution, or an error. */
  next(probeMax = 1e9, probeMin = 0, verbose = 0): string {
    return this.print(this.search.resume({ probeMax, probeMin }), verbose);
  }

  /** 0 for a possible cube, else −1 to −6. */
  verify(facelets: string): number {
    const cube = readFacelets(facelets);
    if (typeof cube === 'number') return -cube;
    this.cc = cube;
    return 0;
  }

  private print(finished: boolean, verbose: number): string {
    const { solution } = this.search;
    if (!solution) return finished ? 'Error 7' : 'Error 8';
    return movesToText(verbose & INVERSE_SOLUTION ? invertMoves(solution) : solution);
  }
}

/** Solves 54 stickers with the first solution of at most 21 moves. */
export const solve = (facelets: string) => new Search().solution(facelets);

/** The stickers of a cube drawn uniformly from all that can be solved. */
export function randomCube(): string {
  const below = (bound: number) => Math.floor(Math.random() * bound);
  const flip = below(2048);
  const twist = below(2187);
  let edges: number;
  let corners: number;
  do {
    edges = below(479001600);
    corners = below(40320);
  } while (getNParity(edges, 12) !== getNParity(corners, 8));
  return new CubieCube().initCoord(corners, twist, edges, flip).toFaceCube();
}

/** The stickers after face turns such as "R U2 F'"; whatever is no face turn is passed over. */
export function fromScramble(text: string): string {
  let cube = new CubieCube();
  for (const [, face, power] of text.matchAll(/([URFDLB])([2']?)/g)) {
    const after = new CubieCube();
    multiply(cube, moveCube['URFDLB'.indexOf(face!) * 3 + ['', '2', "'"].indexOf(power!)]!, after);
    cube = after;
  }
  return cube.toFaceCube();
}

/** Builds all tables now. */
export function initFull(): void {
  completeTables();
}

export const twophase = { Search, solve, randomCube, fromScramble, initFull, INVERSE_SOLUTION };
