/** Whether a 2x2x2 is solved. It has no centres, so that its DLB corner tells how the whole cube is turned. */
import type { KPattern, KPuzzle, KTransformation } from '../model/kpuzzle.ts';
import type { SolvedOptions } from '../model/puzzle-definition.ts';
import { wholeCubeRotations } from './cube-rotations.ts';

const cornerDLB = 6;

/** Where the DLB corner is and how it is twisted there, as one number below 24. */
export function puzzleOrientation2x2x2Idx(pattern: KPattern): number {
  const { permutation, orientationDelta } = pattern.experimentalToTransformation()!.invert().transformationData
    .CORNERS!;
  return 3 * permutation[cornerDLB]! + orientationDelta[cornerDLB]!;
}

const orientationCaches = new WeakMap<KPuzzle, KTransformation[]>();

/** By the index of an orientation, the rotation that brings the cube home from it. */
export function puzzleOrientation2x2x2Cache(puzzle: KPuzzle): KTransformation[] {
  let cache = orientationCaches.get(puzzle);
  if (!cache) {
    cache = new Array<KTransformation>(24);
    for (const rotation of wholeCubeRotations(puzzle)) {
      cache[puzzleOrientation2x2x2Idx(rotation.toKPattern())] = rotation.invert();
    }
    orientationCaches.set(puzzle, cache);
  }
  return cache;
}

export function normalize2x2x2Orientation(pattern: KPattern): { normalizedPattern: KPattern } {
  const home = puzzleOrientation2x2x2Cache(pattern.kpuzzle)[puzzleOrientation2x2x2Idx(pattern)]!;
  return { normalizedPattern: pattern.applyTransformation(home) };
}

export function experimentalIs2x2x2Solved(pattern: KPattern, options: SolvedOptions = {}): boolean {
  const tested = options.ignorePuzzleOrientation ? normalize2x2x2Orientation(pattern).normalizedPattern : pattern;
  return !!tested.experimentalToTransformation()?.isIdentityTransformation();
}
