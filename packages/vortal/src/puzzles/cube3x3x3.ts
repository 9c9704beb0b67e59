/** The 3x3x3 that the whole app counts on: its definition, its orientations and the test whether it is solved. */
import { KPattern, KPuzzle, type KTransformation } from '../model/kpuzzle.ts';
import type { KPuzzleDefinition, KTransformationData, SolvedOptions } from '../model/puzzle-definition.ts';
import { wholeCubeRotations } from './cube-rotations.ts';
import { cube3x3x3DerivedMoves, cube3x3x3Moves } from './cube3x3x3-moves.ts';
import { orbitMove, solvedOrbit } from './definitions/definition-rows.ts';

function readMoves(): Record<string, KTransformationData> {
  const { EDGES, CORNERS, CENTERS } = cube3x3x3Moves;
  const names = Object.keys(EDGES) as (keyof typeof EDGES)[];
  return Object.fromEntries(
    names.map((name) => [
      name,
      { EDGES: orbitMove(EDGES[name]), CORNERS: orbitMove(CORNERS[name]), CENTERS: orbitMove(CENTERS[name]) },
    ]),
  );
}

export const cube3x3x3Definition: KPuzzleDefinition = {
  name: '3x3x3',
  orbits: [
    { orbitName: 'EDGES', numPieces: 12, numOrientations: 2 },
    { orbitName: 'CORNERS', numPieces: 8, numOrientations: 3 },
    { orbitName: 'CENTERS', numPieces: 6, numOrientations: 4 },
  ],
  defaultPattern: {
    EDGES: solvedOrbit(12),
    CORNERS: solvedOrbit(8),
    // Patterns ignore how centres are twisted; transformations don't.
    CENTERS: { ...solvedOrbit(6), orientationMod: [1, 1, 1, 1, 1, 1] },
  },
  moves: readMoves(),
  derivedMoves: cube3x3x3DerivedMoves,
  experimentalIsPatternSolved: experimentalIs3x3x3Solved,
};

export const experimental3x3x3KPuzzle = new KPuzzle(cube3x3x3Definition);

/** Which centre is up, and which of the four centres around it is on the left. */
export function puzzleOrientation3x3x3Idx(pattern: KPattern): [up: number, left: number] {
  const { pieces } = pattern.patternData.CENTERS!;
  const [up, left, down] = [pieces[0]!, pieces[1]!, pieces[5]!];
  return [up, left - Number(up < left) - Number(down < left)];
}

let orientationCache: KTransformation[][] | undefined;

/** By the index of an orientation, the rotation that brings the cube home from it. */
export function puzzleOrientation3x3x3Cache(): KTransformation[][] {
  if (!orientationCache) {
    orientationCache = Array.from({ length: 6 }, () => []);
    for (const rotation of wholeCubeRotations(experimental3x3x3KPuzzle)) {
      const [up, left] = puzzleOrientation3x3x3Idx(rotation.toKPattern());
      orientationCache[up]![left] = rotation.invert();
    }
  }
  return orientationCache;
}

export function normalize3x3x3Orientation(pattern: KPattern): KPattern {
  const [up, left] = puzzleOrientation3x3x3Idx(pattern);
  return pattern.applyTransformation(puzzleOrientation3x3x3Cache()[up]![left]!);
}

/** The same pattern with none of its centres twisted. */
export function untwistCenters({ kpuzzle, patternData }: KPattern): KPattern {
  const centers = { pieces: patternData.CENTERS!.pieces, orientation: [0, 0, 0, 0, 0, 0] };
  return new KPattern(kpuzzle, { ...patternData, CENTERS: centers });
}

export function experimentalIs3x3x3Solved(pattern: KPattern, options: SolvedOptions = {}): boolean {
  const upright = options.ignorePuzzleOrientation ? normalize3x3x3Orientation(pattern) : pattern;
  const tested = options.ignoreCenterOrientation ? untwistCenters(upright) : upright;
  return !!tested.experimentalToTransformation()?.isIdentityTransformation();
}
