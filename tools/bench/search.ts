/**
 * What a scramble costs where it is made, without the way from the worker to the screen (`app.ts` measures that).
 *
 * Tables are built once in a process, so their figures and those of first scrambles are single measurements.
 */
import { initialize, randomReductionScramble } from '@tavrinel/puzzle-math/cube4x4x4/solver.ts';
import { createScrambleLibrary } from '@tavrinel/scramble-library/library.ts';
import { shapeTables } from '@tavrinel/scramble-library/square1/model.ts';
import { squareTables } from '@tavrinel/scramble-library/square1/square.ts';
import { enterWorker } from '@tavrinel/vortal/search/inside-worker.ts';
import { randomBelow } from '@tavrinel/vortal/search/random-below.ts';
import { initialize333, random333Scramble } from '@tavrinel/vortal/search/random-state-3x3x3.ts';
import { type Figure, medianOf, timed } from './bench.ts';

/**
 * Times table building and scramble making directly in this process, without a page. The entries
 * of the returned array are awaited one after another, and that order carries meaning: the tables
 * of the 3x3x3, 4x4x4 and Square-1 are timed before their scrambles, so the medians do not include
 * building them. The 2x2x2, Pyraminx and Skewb get no such step, so their single first scramble
 * pays for both. Moving an entry can shift a cost from one figure to another.
 */
export async function searchBench(): Promise<Figure[]> {
  enterWorker();
  const { getScramble } = createScrambleLibrary();
  const scramble = (type: string) => timed(() => getScramble(type));
  // A 4x4x4 figure covers two searches, a 3x3x3 scramble and then the reduction scramble. It
  // therefore relies on the 3x3x3 tables having been built by the entries above it.
  const scramble444 = async () => {
    await random333Scramble();
    randomReductionScramble(randomBelow);
  };
  return [
    { what: '3x3x3 tables', measured: await timed(initialize333), atMost: 80 },
    { what: '3x3x3 scramble', measured: await medianOf(501, () => timed(random333Scramble)), atMost: 1.5 },
    { what: '4x4x4 tables', measured: await timed(initialize), atMost: 900 },
    { what: '4x4x4 scramble', measured: await medianOf(51, () => timed(scramble444)), atMost: 120 },
    { what: 'first 2x2x2 scramble, tables included', measured: await scramble('222so'), atMost: 50 },
    { what: 'first Pyraminx scramble, tables included', measured: await scramble('pyrso'), atMost: 50 },
    { what: 'first Skewb scramble, tables included', measured: await scramble('skbso'), atMost: 50 },
    { what: 'first Clock scramble', measured: await scramble('clkwca'), atMost: 50 },
    { what: 'first Clock scramble of fewest turns', measured: await scramble('clko'), atMost: 50 },
    { what: 'Square-1 tables', measured: await timed(() => [shapeTables(), squareTables()]), atMost: 32.5 },
    { what: 'Square-1 scramble', measured: await medianOf(301, () => scramble('sqrs')), atMost: 2.5 },
  ];
}
