/**
 * Random-state scrambles of the kilominx and the megaminx.
 *
 * The text is the solution of the drawn state: it leads to that state's inverse, which is just as random.
 */

import type { RandomSource } from '@tavrinel/puzzle-math/library-random.ts';
import type { LibraryContext } from '../context.ts';
import { MgmCubie } from './cubie.ts';
import { solveKlmCubie } from './kilominx-solver.ts';
import { solveMgmCubie } from './megaminx-solver.ts';

export function register({ random, scrMgr }: LibraryContext): void {
  scrMgr.reg('klmso', () => solveKlmCubie(randomKilominx(random), true));
  scrMgr.reg('mgmso', () => solveMgmCubie(randomMegaminx(random)));
}

export function randomKilominx(random: RandomSource): MgmCubie {
  const cubie = new MgmCubie();
  cubie.corn = random.rndPerm(20, true);
  cubie.twst = randomOrientations(random, 20, 3);
  return cubie;
}

export function randomMegaminx(random: RandomSource): MgmCubie {
  const cubie = new MgmCubie();
  cubie.corn = random.rndPerm(20, true);
  cubie.edge = random.rndPerm(30, true);
  cubie.twst = randomOrientations(random, 20, 3);
  cubie.flip = randomOrientations(random, 30, 2);
  return cubie;
}

/** The last one makes up the sum to whole turns. */
function randomOrientations({ rn }: RandomSource, count: number, base: number): number[] {
  const drawn = Array.from({ length: count - 1 }, () => rn(base));
  return [...drawn, drawn.reduce((rest, turn) => rest - turn, count * base) % base];
}
