/** The megaminx and the skewb with centres that have no twist, so that a chain need not untwist them. */
import { asyncGetKPuzzle } from '../../puzzles/geometry-loaders.ts';
import { getCached } from '../../puzzles/lazy-value.ts';

async function plainGeometry(name: string) {
  const { getPuzzleGeometryByName } = await import('../../geometry/puzzle-geometry.ts');
  return getPuzzleGeometryByName(name, { allMoves: true, addRotations: true });
}

export const cachedMegaminxKPuzzleWithoutMO = getCached(() => asyncGetKPuzzle(plainGeometry('megaminx'), 'megaminx'));

export const skewbKPuzzleWithoutMOCached = getCached(() => asyncGetKPuzzle(plainGeometry('skewb'), 'skewb'));
