/** Random-state scrambles of the face-turning octahedron. */
import { randomFtoCubie } from '@tavrinel/puzzle-math/fto/fto-cubie.ts';
import { solveFacelet } from '@tavrinel/puzzle-math/fto/solver.ts';
import { Alg } from '../../notation/alg.ts';
import { randomBelow } from '../random-below.ts';
import { randomEvenPermutation } from '../random-permutation.ts';

export function getRandomFTOScramble(): Alg {
  // Both sources of chance are handed in, so the state is drawn with this package's own random
  // functions.
  const cubie = randomFtoCubie({ below: randomBelow, evenPermutation: randomEvenPermutation });
  // The solver takes stickers, not pieces, and its answer is text.
  return Alg.fromString(solveFacelet(cubie.toFaceCube(), true));
}
