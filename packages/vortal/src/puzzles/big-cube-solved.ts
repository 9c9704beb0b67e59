/** Whether a 4x4x4 or a 5x5x5 is solved, whose centres of one face are interchangeable. */
import type { KPattern, KPuzzle } from '../model/kpuzzle.ts';
import type { SolvedOptions } from '../model/puzzle-definition.ts';
import { Alg, Grouping } from '../notation/alg.ts';

/** These bring each of the eight corners to the first corner position. */
const cornersFirst = ['', 'y', 'y2', "y'", 'x2', 'x2 y', 'x2 y2', "x2 y'"];
/** Turns the whole cube about the axis through the first corner position. */
const cornerTurn = new Alg('Rv Uv');

/** The piece in the first corner position and its twist: together they tell how the whole cube is turned. */
export function puzzleOrientationBigCubeIdx(pattern: KPattern): [corner: number, twist: number] {
  const { pieces, orientation } = pattern.patternData.CORNERS!;
  return [pieces[0]!, orientation[0]!];
}

/** Kept for each puzzle: the 4x4x4 and the 5x5x5 may number their corners differently. */
const orientationCaches = new WeakMap<KPuzzle, Alg[][]>();

/** By the index of an orientation, the rotations that bring the cube home from it. */
export function puzzleOrientationBigCubeCache(puzzle: KPuzzle): Alg[][] {
  let cache = orientationCaches.get(puzzle);
  if (!cache) {
    cache = Array.from({ length: 8 }, () => []);
    for (const cornerFirst of cornersFirst) {
      for (let amount = 0; amount < 3; amount++) {
        const rotation = new Alg(cornerFirst).concat([new Grouping(cornerTurn, amount)]);
        const [corner, twist] = puzzleOrientationBigCubeIdx(puzzle.algToTransformation(rotation).toKPattern());
        cache[corner]![twist] = rotation.invert();
      }
    }
    orientationCaches.set(puzzle, cache);
  }
  return cache;
}

export function normalizeBigCubeOrientation(pattern: KPattern): KPattern {
  const [corner, twist] = puzzleOrientationBigCubeIdx(pattern);
  return pattern.applyAlg(puzzleOrientationBigCubeCache(pattern.kpuzzle)[corner]![twist]!);
}

export function experimentalIsBigCubeSolved(pattern: KPattern, options: SolvedOptions = {}): boolean {
  const tested = options.ignorePuzzleOrientation ? normalizeBigCubeOrientation(pattern) : pattern;
  return tested.isIdentical(pattern.kpuzzle.defaultPattern());
}
