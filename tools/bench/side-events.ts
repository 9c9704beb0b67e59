/** What the search worker's scrambles of the unofficial events cost. Tables are built once, so measured once. */
import { ftoPhases } from '@tavrinel/puzzle-math/fto/solver.ts';
import { getRandomFTOScramble } from '@tavrinel/vortal/search/fto/random-state.ts';
import {
  masterTetraminxSearch,
  randomMasterTetraminxScrambleString,
} from '@tavrinel/vortal/search/master-tetraminx/random-state.ts';
import { getRandomRediCubeScramble, rediSearch } from '@tavrinel/vortal/search/redi-cube/random-state.ts';
import { type Figure, medianOf, timed } from './bench.ts';

/**
 * Each row holds a name, the table builder with its limit in ms, and the scramble function with
 * its limit. The loop turns a row into two figures, one for the tables and one for a scramble.
 */
const events = [
  ['FTO', ftoPhases, 300, getRandomFTOScramble, 40],
  ['master tetraminx', masterTetraminxSearch, 100, randomMasterTetraminxScrambleString, 15],
  ['Redi Cube event', rediSearch, 60, getRandomRediCubeScramble, 1],
] as const;

export async function sideEventsBench(): Promise<Figure[]> {
  const figures: Figure[] = [];
  // Within a row the builder is awaited before the 51 scrambles, so the median is that of
  // scrambles with tables ready. Swapping the two would charge the building to the first scramble
  // and leave the tables' figure nearly empty.
  for (const [name, buildTables, tablesAtMost, scramble, atMost] of events) {
    figures.push(
      { what: `${name} tables`, measured: await timed(buildTables), atMost: tablesAtMost },
      { what: `${name} scramble`, measured: await medianOf(51, () => timed(scramble)), atMost },
    );
  }
  return figures;
}
