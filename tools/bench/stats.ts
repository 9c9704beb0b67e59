/** What the statistics cost when 100,000 solves of one event are stored. */

import { validateSolveList, withSolve } from '@tavrinel/client/records/solve-lists.ts';
import type { SolveList, SolveRecord } from '@tavrinel/client/records/timer-records.ts';
import { rollingColumnSeries } from '@tavrinel/client/stats/rolling-columns.ts';
import { SessionSummarizer, summarizeSession } from '@tavrinel/client/stats/session-summary.ts';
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
  // Lists as the store hands them out: checked, and grown by its own function.
  const stored = Array.from({ length: 100_000 }, (_, index) => newSolve(index));
  let solves = validateSolveList(stored, '333') as SolveList;
  const summarizer = new SessionSummarizer();
  const summarizeOneMore = () => {
    solves = withSolve(solves, newSolve(solves.length));
    return timed(() => summarizer.summarize(solves, '333'));
  };
  // Columns are measured on copies, since their values are remembered by list.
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
      measured: await medianOf(7, () => timed(() => rollingColumnSeries([...solves], ['ao5', 'ao12']))),
      atMost: 100,
    },
    {
      what: 'the widest custom columns, ao50000 and ao100000',
      measured: await medianOf(7, () => timed(() => rollingColumnSeries([...solves], ['ao50000', 'ao100000']))),
      atMost: 300,
    },
  ];
}
