/** The slowest whole solve of each method, the building of its tables included: no single step takes longer. */
import { MOVE_CODES_ALL } from '@tavrinel/client/puzzles/steps/facelet-moves.ts';
import { solveStepTable } from '@tavrinel/client/puzzles/steps/solve-steps.ts';
import { STEP_METHODS } from '@tavrinel/client/puzzles/steps/step-methods.ts';
import { type Figure, median, timed } from './bench.ts';

/**
 * The solver is given the keys of `MOVE_CODES_ALL`, not its values.
 */
const turns = [...MOVE_CODES_ALL.keys()];
const scramble = () => Array.from({ length: 60 }, () => turns[Math.floor(Math.random() * turns.length)]!);

export async function methodStepsBench(): Promise<Figure[]> {
  const figures: Figure[] = [];
  for (const { nameEn, def } of STEP_METHODS) {
    const times: number[] = [];
    // Each run draws a new random scramble of 60 turns, so the figures vary between runs of the
    // bench. Drawing it falls inside the timed call.
    for (let run = 0; run < 20; run++) times.push(await timed(() => solveStepTable(scramble(), def)));
    // The slowest run is what is held to the limit; the median beside it shows whether that run
    // was an exception.
    const yardstick = `median ${median(times).toFixed(0)} ms`;
    figures.push({
      what: `all steps of ${nameEn}, slowest of 20`,
      measured: Math.max(...times),
      atMost: 1000,
      yardstick,
    });
  }
  return figures;
}
