/** What a smart cube's moves cost the UI thread: each while the timer runs, and all of them at the stop. */
import { sampleScramble, sampleSolve } from '@tavrinel/client/recon/recon-fixtures.ts';
import { SolveRecorder } from '@tavrinel/client/recon/recording/solve-recorder.ts';
import { type Figure, medianOf, timed } from './bench.ts';

/**
 * Replays one sample solve through a single recorder and times the moves and the stop separately.
 * The first pass and the first stop are taken before anything is repeated, because they can't be
 * had again later. Afterwards the recorder is filled with a very long run to see whether a move
 * grows dearer with the number before it.
 */
export async function recordingBench(): Promise<Figure[]> {
  const { solve } = sampleSolve(sampleScramble(1));
  const recorder = new SolveRecorder();
  function turnThroughSolve(): void {
    for (const { m, ts } of solve.moves) {
      recorder.recordMove(m, ts);
      recorder.stageEnds(solve);
    }
  }
  // The average over one pass through the solve: 10 ms for 50 moves gives 0.2 ms.
  const aMove = async () => (await timed(turnThroughSolve)) / solve.moves.length;

  recorder.begin(0);
  const first = await aMove();
  const firstStop = await timed(() => recorder.finishSolveFields(solve));
  const stop = await medianOf(21, () => {
    // Starting over and replaying stay outside the clock, so each run times just the finishing of
    // one solve's moves.
    recorder.begin(0);
    turnThroughSolve();
    return timed(() => recorder.finishSolveFields(solve));
  });
  recorder.begin(0);
  // Without a new `begin` between passes the moves pile up in one recording. Whole passes are
  // added, so the count may end slightly above 100,000.
  for (let made = 0; made < 100_000; made += solve.moves.length) turnThroughSolve();
  return [
    { what: 'following a move of the first solve', measured: first, atMost: 0.2 },
    { what: 'following a move after 100,000 others', measured: await medianOf(21, aMove), atMost: 0.2 },
    {
      what: 'stages and cases at the stop',
      measured: stop,
      atMost: 2,
      yardstick: `the first: ${firstStop.toFixed(1)} ms`,
    },
  ];
}
