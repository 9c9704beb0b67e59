import { useEffect, useMemo, useState } from 'react';
import type { SolveRecord } from '../../records/timer-records.ts';
import { type AnalysisSnapshot, sharedAnalysisClient } from '../analysis/analysis-client.ts';
import type { AnalysisInput } from '../analysis/analysis-protocol.ts';
import { reportFactsOf } from './report-facts.ts';

/** What is known of a solve at once, and what the worker has found of it so far. */
export function useSolveAnalysis(solve: SolveRecord) {
  // Any change of the store may hand out a new record. Only another content starts the analysis or the replay anew.
  const { id, ts, event, scramble, timeMs, penalty, moves, gyro, device, bld } = solve;
  const recorded = JSON.stringify({ id, ts, event, scramble, timeMs, penalty, moves, gyro, device, bld });
  const facts = useMemo(() => reportFactsOf(JSON.parse(recorded)), [recorded]);

  const { request } = facts;
  const [heard, setHeard] = useState<{ request: AnalysisInput; snapshot: AnalysisSnapshot }>();
  useEffect(
    () => request && sharedAnalysisClient.subscribe(request, (snapshot) => setHeard({ request, snapshot })),
    [request],
  );
  return { facts, snapshot: heard?.request === request ? heard?.snapshot : undefined };
}
