/** What a scramble costs where it is made, without the way from the worker to the screen. */
import { initialize, randomReductionScramble } from '@tavrinel/puzzle-math/cube4x4x4/solver.ts';
import { enterWorker } from '@tavrinel/vortal/search/inside-worker.ts';
import { randomBelow } from '@tavrinel/vortal/search/random-below.ts';
import { initialize333, random333Scramble } from '@tavrinel/vortal/search/random-state-3x3x3.ts';
import { type Figure, medianOf, timed } from './bench.ts';

export async function searchBench(): Promise<Figure[]> {
  enterWorker();
  const scramble444 = async () => {
    await random333Scramble();
    await randomReductionScramble(randomBelow);
  };
  return [
    { what: '3x3x3 tables', measured: await timed(initialize333), atMost: 80 },
    { what: '3x3x3 scramble', measured: await medianOf(201, () => timed(random333Scramble)), atMost: 5 },
    { what: '4x4x4 tables', measured: await timed(initialize), atMost: 900 },
    { what: '4x4x4 scramble', measured: await medianOf(51, () => timed(scramble444)), atMost: 200 },
  ];
}
