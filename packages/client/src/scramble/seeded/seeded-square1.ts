/** The seeded Square-1: the library's random state and search, fed with the seed's draws. */
import { toTxt } from '@tavrinel/scramble-library/registry.ts';
import { FullCube_randomCube } from '@tavrinel/scramble-library/square1/model.ts';
import { Search_solution } from '@tavrinel/scramble-library/square1/search.ts';
import { drawBelow, type Random } from './seeded-random.ts';

/** Empty when the search finds no way. */
export function seededScrambleSq1(random: Random): string {
  const state = FullCube_randomCube({ rn: (count) => drawBelow(count, random) });
  return toTxt(Search_solution(state) ?? '').trim();
}
