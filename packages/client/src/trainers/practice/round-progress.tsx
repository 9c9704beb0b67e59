/** The simulated round under the timer: how it stands, its attempts, and what it still takes. */
import { RotateCcw } from 'lucide-react';
import type { Localize } from '../../base/localized-text.ts';
import { formatEventResult, type TimePrecision } from '../../records/results/solve-results.ts';
import type { RoundSettings } from '../../records/settings/timer-settings.ts';
import { effectiveTimeMs, type SolveRecord } from '../../records/timer-records.ts';
import { type ChipTone, PracticeChip } from './practice-chip.tsx';
import {
  isAveraged,
  projectRound,
  type RoundAttempt,
  type RoundSimulation,
  simulateRound,
} from './round-simulation.ts';
import { roundStatusTexts, roundTexts, targetCheckText } from './round-texts.ts';

export interface RoundProgressProps {
  localize: Localize;
  /**
   * Attempts in playing order, the first at index 0; entries past the format's attempt count are
   * not read.
   */
  solves: readonly SolveRecord[];
  config: RoundSettings;
  targetMs: number | undefined;
  event: string;
  precision: TimePrecision;
  onReset: () => void;
}

/**
 * The order of the checks matters: a cut best-of round can still have an official result, as when
 * 30 and 31 seconds miss a 30-second cutoff, and it must warn all the same. A finished round warns
 * on a DNF or a missing result, and shows success only when a target is set and met, equality
 * included.
 */
function roundTone({ status, official }: RoundSimulation, targetMs: number | undefined): ChipTone {
  if (status === 'cut') return 'warn';
  if (status !== 'done') return 'info';
  if (official === undefined || !Number.isFinite(official)) return 'warn';
  return targetMs !== undefined && official <= targetMs ? 'success' : 'info';
}

/**
 * Simulates the round and projects its end from the same solves and settings, so the chips agree
 * on what is done and what remains.
 */
export function RoundProgress({ localize, solves, config, targetMs, event, precision, onReset }: RoundProgressProps) {
  if (!config.on) return null;
  const round = simulateRound(solves, config);
  const { done, attempts, complete, official, budgetMs } = round;
  const { bpa, wpa, remaining, target } = projectRound(solves, config, targetMs);
  const fmt = (ms: number | null | undefined) => formatEventResult(event, ms, precision);
  // A mean or average that was cut short still has a value over its finished attempts; the dash
  // keeps that from passing for a result.
  const result = complete && official === undefined ? '—' : fmt(round.value);

  // The title counts the attempt to come and is capped, so a finished round of five says 5 of 5
  // and not 6.
  return (
    <div className="round-progress">
      <PracticeChip
        tone={roundTone(round, targetMs)}
        title={localize(roundTexts.attempt(Math.min(done + 1, attempts), attempts))}
      >
        {`${done}/${attempts} ${round.format} ${localize(roundStatusTexts[round.status])} `}
        <b>{result}</b>
      </PracticeChip>
      <ol className="round-attempts" title={localize(roundTexts.attempts)}>
        {round.list.map((attempt) => (
          <RoundAttemptCell key={attempt.index} localize={localize} attempt={attempt} fmt={fmt} />
        ))}
      </ol>
      <div className="round-notes">
        {isAveraged(round.format) && done > 0 && !complete && (
          <PracticeChip tone="muted">{`BPA ${fmt(bpa)} / WPA ${fmt(wpa)}`}</PracticeChip>
        )}
        {round.cutoffActive && !round.cutoffMade && round.status !== 'cut' && (
          <PracticeChip tone="muted" title={localize(roundTexts.cutoffRule)}>
            {localize(roundTexts.cutoff(fmt(config.cutoffMs), round.cutoffPhase))}
          </PracticeChip>
        )}
        {budgetMs !== undefined && !complete && (
          <PracticeChip tone="muted" title={localize(roundTexts.budgetRule)}>
            {localize(roundTexts.budget(fmt(budgetMs)))}
          </PracticeChip>
        )}
        {target && (
          <PracticeChip tone={target.achieved ? 'success' : target.impossible ? 'muted' : 'info'}>
            {localize(targetCheckText(target, remaining, fmt))}
          </PracticeChip>
        )}
        {complete && (
          <button type="button" className="round-restart" data-no-timer="" onClick={onReset}>
            <PracticeChip tone="muted">
              <RotateCcw aria-hidden="true" />
              {localize(roundTexts.newRound)}
            </PracticeChip>
          </button>
        )}
      </div>
    </div>
  );
}

interface RoundAttemptCellProps {
  localize: Localize;
  attempt: RoundAttempt;
  fmt: (ms: number | undefined) => string;
}

function RoundAttemptCell({ localize, attempt: { state, solve, ms, overLimit }, fmt }: RoundAttemptCellProps) {
  // An attempt over the limit has the state "done", so the flag must win here, or the cell would
  // lose its mark and its title.
  const kind = overLimit ? 'overLimit' : state;
  const title = kind === 'pending' || kind === 'done' ? undefined : localize(roundTexts[kind]);
  // An ineligible attempt keeps its solve but has no judged time, so the solve's own time is
  // shown. An infinite time is not nullish and reaches the formatter as it is, which keeps an
  // attempt over the limit from showing its raw time.
  const text = state === 'dns' ? 'DNS' : solve ? fmt(ms ?? effectiveTimeMs(solve)) : '–';
  return (
    <li data-attempt={kind} title={title}>
      {text}
    </li>
  );
}
