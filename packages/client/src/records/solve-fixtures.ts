/** Solves for tests: written as results, "+2" and DNFs included. */
import type { SolveRecord } from './timer-records.ts';

/** Seconds, "DNF", "DNS", or a time with its penalty such as "9.5+2". */
export type Result = number | string;

export function solvesOf(results: readonly Result[], event: SolveRecord['event'] = '333'): SolveRecord[] {
  return results.map((result, index) => {
    const [seconds = '', plusTwo] = String(result).split('+');
    const missing = seconds === 'DNF' || seconds === 'DNS' ? seconds : undefined;
    return {
      id: `solve-${index + 1}`,
      timeMs: missing ? 9999 : Math.round(Number(seconds) * 1e6) / 1000,
      penalty: missing ?? (plusTwo ? '+2' : 'ok'),
      scramble: "R U R'",
      event,
      ts: Date.UTC(2026, 0, 1) + index * 60_000,
    };
  });
}

export const mbldSolve = (solved: number, attempted: number, seconds: number, penalty: SolveRecord['penalty'] = 'ok') =>
  ({
    ...solvesOf([seconds], '333mbld')[0],
    id: `${solved}/${attempted} ${seconds}`,
    mbld: { solved, attempted },
    penalty,
  }) as SolveRecord;

/** Numbers from 0 to 1 that are the same in each run. */
export function seededRandom(seed: number): () => number {
  let state = seed;
  return () => {
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0;
    return state / 2 ** 32;
  };
}
