/** The speed that people feel, measured: `npm run bench [names]`. */
import { execFileSync } from 'node:child_process';
import { analysisBench } from './analysis.ts';
import { appBench } from './app.ts';
import { type Bench, machineSpeed } from './bench.ts';
import { byStepsBench } from './by-steps.ts';
import { chartsBench } from './charts.ts';
import { crossEngineBench } from './cross-engine.ts';
import { cubeTrainersBench } from './cube-trainers.ts';
import { difficultyBench } from './difficulty.ts';
import { drillPickerBench } from './drill-picker.ts';
import { historyBench } from './history.ts';
import { libraryPuzzlesBench } from './library-puzzles.ts';
import { localBattleBench } from './local-battle.ts';
import { longDayBench } from './long-day.ts';
import { methodStepsBench } from './method-steps.ts';
import { notationBench } from './notation.ts';
import { officialBench } from './official.ts';
import { personsBench } from './persons.ts';
import { picturesBench } from './pictures.ts';
import { previewBench } from './preview.ts';
import { puzzlePicturesBench } from './puzzle-pictures.ts';
import { realTimersBench } from './real-timers.ts';
import { recordingBench } from './recording.ts';
import { reportBench } from './report.ts';
import { roomsBench } from './rooms.ts';
import { searchBench } from './search.ts';
import { seedsBench } from './seeds.ts';
import { sideEventsBench } from './side-events.ts';
import { simBench } from './sim.ts';
import { smartCubesBench } from './smart-cubes.ts';
import { statsBench } from './stats.ts';
import { storeBench } from './store.ts';
import { trainingBench } from './training.ts';
import { transferBench } from './transfer.ts';

/**
 * The keys are the names given on the command line, and their order is the order of a full run. A
 * key need not match its file: `geometry` runs pictures.ts, while `pictures` runs
 * puzzle-pictures.ts.
 */
const benches: Record<string, Bench> = {
  analysis: analysisBench,
  app: appBench,
  cross: crossEngineBench,
  'by-steps': byStepsBench,
  drill: drillPickerBench,
  charts: chartsBench,
  difficulty: difficultyBench,
  geometry: picturesBench,
  history: historyBench,
  library: libraryPuzzlesBench,
  'local-battle': localBattleBench,
  'long-day': longDayBench,
  'method-steps': methodStepsBench,
  notation: notationBench,
  official: officialBench,
  persons: personsBench,
  preview: previewBench,
  pictures: puzzlePicturesBench,
  recording: recordingBench,
  'real-timers': realTimersBench,
  'smart-cubes': smartCubesBench,
  report: reportBench,
  rooms: roomsBench,
  search: searchBench,
  seeds: seedsBench,
  'side-events': sideEventsBench,
  sim: simBench,
  stats: statsBench,
  store: storeBench,
  transfer: transferBench,
  training: trainingBench,
  trainers: cubeTrainersBench,
};

async function report(name: string): Promise<void> {
  const bench = benches[name];
  if (!bench) throw new Error(`No bench is called "${name}"; there are ${Object.keys(benches).join(', ')}`);
  console.log(`${name}; yardstick: 4 million square roots in ${(await machineSpeed()).toFixed(1)} ms`);
  // A figure without a unit is in milliseconds. The bench finishes completely before its first
  // line is printed.
  for (const { what, measured, atMost, unit = 'ms', yardstick } of await bench()) {
    // A figure equal to its limit passes, which limits of 0 depend on, as for late frames or
    // renders. The verdict is only printed: OVER doesn't throw and so doesn't stop the benches
    // that follow.
    const verdict = measured <= atMost ? 'ok  ' : 'OVER';
    // Two decimals, padded to nine characters, keep the numbers aligned: 3.14159 is printed as
    // 3.14 after five spaces.
    const figures = `${measured.toFixed(2).padStart(9)} ${unit}, at most ${atMost.toFixed(1)}`;
    console.log(`${verdict} ${what.padEnd(60)} ${figures}${yardstick ? `  (${yardstick})` : ''}`);
  }
}

/**
 * Names start at index 3, behind the program, the bundle and one argument that is passed on to the
 * children. Without names every bench is wanted.
 */
const wanted = process.argv.length > 3 ? process.argv.slice(3) : Object.keys(benches);
// A single name runs in this very process. This is also the branch that each child takes, so
// children start no children of their own.
if (wanted.length === 1) await report(wanted[0]!);
else {
  // A process each, or one bench would find the tables that another has built and call them quick.
  // It runs this very bundle: to make it again would take longer than many a bench.
  const bundle = [import.meta.filename, process.argv[2]!];
  // The child gets the bundle, the same argument at index 2 and one name at index 3. The call
  // blocks until it has ended, so benches don't compete for the processor, and a child that exits
  // with an error throws here and ends the whole run.
  for (const name of wanted) execFileSync(process.execPath, [...bundle, name], { stdio: 'inherit' });
}
