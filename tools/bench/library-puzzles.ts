/** The scramble library's unofficial puzzles. Tables are built once in a process: their figures are single measurements. */
import { createScrambleLibrary } from '@tavrinel/scramble-library/library.ts';
import { masterPyraminxPhases } from '@tavrinel/scramble-library/master-pyraminx/solver.ts';
import { kilominxPhases } from '@tavrinel/scramble-library/megaminx/kilominx-solver.ts';
import { initRedi } from '@tavrinel/scramble-library/small-puzzles/redi.ts';
import { type Figure, medianOf, timed } from './bench.ts';

/**
 * The two numbers are limits in milliseconds, first for building the tables and then for one
 * scramble: 200 and 10 for the Kilominx.
 */
const puzzles = [
  ['Kilominx', 'klmso', kilominxPhases, 200, 10],
  ['Master Pyraminx', 'mpyrso', masterPyraminxPhases, 150, 2],
  ['Redi Cube', 'rediso', initRedi, 60, 1],
] as const;

export async function libraryPuzzlesBench(): Promise<Figure[]> {
  // The seed is set before any scramble is drawn from this library.
  const { getScramble, setSeed } = createScrambleLibrary();
  setSeed('bench');
  const figures: Figure[] = [];
  for (const [name, type, buildTables, forTables, forScramble] of puzzles) {
    // The tables are built by a direct call before the first scramble is asked for, so that their
    // cost gets a figure of its own and stays out of the median below.
    figures.push({ what: `library: ${name} tables`, measured: await timed(buildTables), atMost: forTables });
    const measured = await medianOf(201, () => timed(() => getScramble(type)));
    figures.push({ what: `library: ${name} scramble`, measured, atMost: forScramble });
  }
  return figures;
}
