/** The seeded skewb: the shortest way to where thirty random moves lead. */
import { undoingMoves } from '../../puzzles/small/corner-turners.ts';
import { skewbFacelets, solveSkewbFacelets } from '../../puzzles/small/skewb-solver.ts';
import { drawOther } from './seeded-moves.ts';
import { drawFrom, type Random } from './seeded-random.ts';

export function seededSkewbScramble(random: Random): string {
  let face = '';
  const walk = Array.from({ length: 30 }, () => {
    face = drawOther(face, 31, () => drawFrom('RULB', random));
    return face + drawFrom(['', "'"], random);
  });
  const { moves } = solveSkewbFacelets(skewbFacelets(walk.join(' ')));
  // A walk that ends at solved must not fail: the counter would never get past it.
  return undoingMoves(moves).join(' ') || seededSkewbScramble(random);
}
