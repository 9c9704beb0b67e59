/** What the statistics cost when 100,000 solves of one event are stored. */
import { rollingColumnSeries } from '@tavrinel/client/stats/rolling-columns.ts';
import { SessionSummarizer, summarizeSession } from '@tavrinel/client/stats/session-summary.ts';
import type { SolveRecord } from '@tavrinel/client/timer/timer-records.ts';
import { type Figure, medianOf, timed } from './bench.ts';

const newSolve = (index: number): SolveRecord => ({
  id: `solve-${index}`,
  timeMs: Math.round(80_000 + Math.random() * 60_000) / 10,
  penalty: Math.random() < 0.02 ? 'DNF' : 'ok',
  scramble: "R U R' U'",
  event: '333',
  ts: index * 60_000,
});

export async function statsBench(): Promise<Figure[]> {
  let solves = Array.from({ length: 100_000 }, (_, index) => newSolve(index));
  const summarizer = new SessionSummarizer();
  const summarizeOneMore = () => {
    solves = [...solves, newSolve(solves.length)];
    return timed(() => summarizer.summarize(solves, '333'));
  };
  return [
    {
      what: 'session summary of 100,000 solves, from nothing',
      measured: await medianOf(7, () => timed(() => summarizeSession(solves, '333'))),
      atMost: 300,
    },
    {
      what: 'session summary after one more solve',
      measured: await medianOf(101, summarizeOneMore),
      atMost: 1,
    },
    {
      what: 'rolling columns beside 100,000 solves',
      measured: await medianOf(7, () => timed(() => rollingColumnSeries(solves, ['ao5', 'ao12']))),
      atMost: 100,
    },
  ];
}
