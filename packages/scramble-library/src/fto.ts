/** Random-state scrambles of the face-turning octahedron: the whole puzzle, one kind of piece, or the last steps. */

import { FtoCubie, type FtoPieceKind, randomFtoCubie } from '@tavrinel/puzzle-math/fto/fto-cubie.ts';
import { solveFacelet } from '@tavrinel/puzzle-math/fto/solver.ts';
import { setNOri } from '@tavrinel/puzzle-math/permutations.ts';
import type { LibraryContext } from './context.ts';

const colourOf = (centre: number) => Math.floor(centre / 3);

/** Solved but for the first corners, and the `uf` centres at these places, which stand in this order. */
function withTopPieces(cp: number[], co: number[], places: readonly number[], order: readonly number[]): FtoCubie {
  const cubie = new FtoCubie();
  Object.assign(cubie.cp, cp);
  Object.assign(cubie.co, co);
  for (const [i, place] of places.entries()) cubie.uf[place] = places[order[i]!]!;
  return cubie;
}

export function register({ random, scrMgr }: LibraryContext): void {
  const { rn, rndPerm } = random;
  const evenPermutation = (length: number) => rndPerm(length, true);
  const mixed = (kinds?: readonly FtoPieceKind[]) => randomFtoCubie({ below: rn, evenPermutation }, kinds);

  /** A triple is a corner with its two centres. */
  function lastTriples(places: readonly number[]): FtoCubie {
    const corners = places.length / 2;
    for (;;) {
      const cp = evenPermutation(corners);
      const co = setNOri([], rn(2 ** (corners - 1)), corners, -2);
      const cubie = withTopPieces(cp, co, places, evenPermutation(places.length));
      const isSolved =
        cp.every((corner, place) => corner === place && co[place] === 0) &&
        places.every((place) => colourOf(cubie.uf[place]!) === colourOf(place));
      if (!isSolved) return cubie;
    }
  }

  /** Two of the three centres on U come from the sides. */
  function topCornerCase(): FtoCubie {
    for (;;) {
      const cp = evenPermutation(3);
      const turned = rn(2);
      const cubie = withTopPieces(cp, [0, turned, turned], [1, 2, 3, 7, 11], evenPermutation(5));
      if (cubie.uf[1]! >= 3 && cubie.uf[2]! >= 3) return cubie;
    }
  }

  const draws: Readonly<Record<string, () => FtoCubie>> = {
    ftoso: () => mixed(),
    ftol3t: () => lastTriples([0, 1, 2, 3, 7, 11]),
    ftol4t: () => lastTriples([0, 1, 2, 3, 6, 7, 9, 11]),
    ftotcp: topCornerCase,
    ftoedge: () => mixed(['edges']),
    ftocent: () => mixed(['centres']),
    ftocorn: () => mixed(['corners']),
  };
  for (const [key, draw] of Object.entries(draws)) scrMgr.reg(key, () => solveFacelet(draw().toFaceCube(), true));
}
