/** Random states and scrambles of the 3x3x3, and the way from a pattern to the two-phase solver and back. */
import { CubieCube, moveCube } from '@tavrinel/puzzle-math/cube3x3x3/cubie-cube.ts';
import { getNParity } from '@tavrinel/puzzle-math/permutations.ts';
import { KPattern } from '../model/kpuzzle.ts';
import { Alg, AlgBuilder, Move } from '../notation/alg.ts';
import { experimental3x3x3KPuzzle, untwistCenters } from '../puzzles/cube3x3x3.ts';
import { cubiePiecesFromPatternData, patternDataFromCubiePieces } from '../puzzles/cube3x3x3-piece-order.ts';
import { mustBeInsideWorker } from './inside-worker.ts';
import { randomBelow, randomChoice } from './random-below.ts';

const loadSolver = () => import('@tavrinel/puzzle-math/cube3x3x3/solve-pattern.ts');

/** Loads the solver and builds its tables. */
export async function initialize333(): Promise<void> {
  (await loadSolver()).initialize();
}

/** Whether the same pieces are in the same places the same way round, however the centres are twisted. */
export function equalIgnoringCenterOrientation(a: KPattern, b: KPattern): boolean {
  const [first, second] = [a, b].map((pattern) => untwistCenters(pattern).experimentalToTransformation()!);
  return first!.isIdentical(second!);
}

/** Scrambles that would lead to these states are too short to be one. */
const almostSolved = [new CubieCube(), ...moveCube];

/** Drawn uniformly from all states but the solved one and those one face turn away. */
export async function random333Pattern(): Promise<KPattern> {
  for (;;) {
    const corners = randomBelow(40320);
    const edges = randomBelow(479001600);
    if (getNParity(corners, 8) !== getNParity(edges, 12)) continue;
    const cube = new CubieCube().initCoord(corners, randomBelow(2187), edges, randomBelow(2048));
    if (almostSolved.some((state) => state.equals(cube))) continue;
    return new KPattern(experimental3x3x3KPuzzle, patternDataFromCubiePieces(cube.pieces()));
  }
}

/** 54 letters, faces in the order U R F D L B, each the face on which that sticker lies when solved. */
export function patternToFaceletString(pattern: KPattern): string {
  if (pattern.patternData.CENTERS!.pieces.some((piece, place) => piece !== place)) {
    throw new Error('non-oriented puzzles are not supported');
  }
  return CubieCube.fromPieces(cubiePiecesFromPatternData(pattern.patternData)).toFaceCube();
}

/** A solution of at most 21 face turns. */
export async function solve333(pattern: KPattern): Promise<Alg> {
  mustBeInsideWorker();
  const { solvePattern } = await loadSolver();
  return Alg.fromString(solvePattern(patternToFaceletString(pattern)));
}

/** The solution of a random state leads from solved to that state's inverse, which is as random. */
export async function random333Scramble(): Promise<Alg> {
  return solve333(await random333Pattern());
}

const wideTurns = [
  ['', 'Rw', 'Rw2', "Rw'", 'Fw', "Fw'"],
  ['', 'Dw', 'Dw2', "Dw'"],
];

/** For blindfolded solving: the cube is handed over turned at random. */
export async function random333OrientedScramble(): Promise<Alg> {
  return appendRandomSuffixes(await random333Scramble(), wideTurns);
}

/** Appends one random entry of each list; an empty one stands for no move. */
export function appendRandomSuffixes(alg: Alg, suffixes: readonly (readonly string[])[]): Alg {
  const builder = new AlgBuilder();
  builder.experimentalPushAlg(alg);
  for (const choices of suffixes) {
    const choice = randomChoice(choices);
    if (choice) builder.push(new Move(choice));
  }
  return builder.toAlg();
}
