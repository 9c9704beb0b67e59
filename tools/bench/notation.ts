/** What it costs to follow a scramble on the puzzle model, which solve checks and searches do over and over. */
import { Alg } from '@tavrinel/vortal/notation/alg.ts';
import { experimental3x3x3KPuzzle } from '@tavrinel/vortal/puzzles/cube3x3x3.ts';
import { type Figure, medianOf, timed } from './bench.ts';

const SCRAMBLE = "D2 F' L2 U B2 R' D F2 L U2 B' R2 D' L' F U' R B D2 L2 F' U R' B2 D";
/** One application is too short for the clock; the milliseconds of a thousand are the microseconds of one. */
const BATCH = 1000;

export async function notationBench(): Promise<Figure[]> {
  const scramble = new Alg(SCRAMBLE);
  let pattern = experimental3x3x3KPuzzle.defaultPattern().applyAlg(scramble);
  const measured = await medianOf(21, () =>
    timed(() => {
      for (let i = 0; i < BATCH; i++) pattern = pattern.applyAlg(scramble);
    }),
  );
  return [{ what: '25 parsed moves applied to a 3x3x3 pattern', measured, atMost: 50, unit: 'µs' }];
}
