import type { KPuzzle, KTransformation } from '../model/kpuzzle.ts';

/** These bring the U, L, F, R, B and D face up. */
const facesUp = ['', 'z', 'x', "z'", "x'", 'x2'];

/** The 24 ways to turn a whole cube. */
export function* wholeCubeRotations(puzzle: KPuzzle): Generator<KTransformation> {
  for (const faceUp of facesUp) {
    let rotation = puzzle.algToTransformation(faceUp);
    for (let i = 0; i < 4; i++) {
      rotation = rotation.applyMove('y');
      yield rotation;
    }
  }
}
