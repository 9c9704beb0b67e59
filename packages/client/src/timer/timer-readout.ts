/** The text of the big timer. */

import type { TimerPhase } from '../base/timer-phase.ts';
import { formatSolveResult, formatSolveTime, type TimePrecision } from '../records/results/solve-results.ts';
import { inspectionDisplayText } from '../records/settings/inspection-rules.ts';
import type { TimingSettings } from '../records/settings/timer-settings.ts';
import { effectiveTimeMs, type Penalty, type SolveRecord } from '../records/timer-records.ts';
import type { TimerResult, TimerState } from './timer-machine.ts';

export interface TimerDisplay {
  timingEnabled: boolean;
  phase: TimerPhase;
  /** The running time, else the last one. */
  displayMs: number;
  inspectionDisplayMs: number;
  inspectionLimitSec: number;
  /** Of the last solve. */
  lastPenalty: Penalty | null;
  hideTime: boolean;
  /** Decimals of a finished time. */
  precision?: TimePrecision;
  runningPrecision?: TimingSettings['runningPrecision'];
}

export function timerDisplayText(display: TimerDisplay): string {
  const { phase, displayMs, lastPenalty, precision = 3, runningPrecision = 3 } = display;
  if (!display.timingEnabled) return '';
  if (phase === 'inspecting') return inspectionDisplayText(display.inspectionDisplayMs, display.inspectionLimitSec);
  if (phase === 'ready') return formatSolveTime(0, precision);
  if (phase === 'running') return display.hideTime ? '' : formatSolveTime(displayMs, runningPrecision);
  if (phase === 'stopped') {
    if (lastPenalty === 'DNF' || lastPenalty === 'DNS') return lastPenalty;
    if (lastPenalty === '+2') {
      return `${formatSolveTime(effectiveTimeMs({ timeMs: displayMs, penalty: lastPenalty }), precision)}+`;
    }
  }
  return formatSolveTime(displayMs, precision);
}

/**
 * The same with the result that a screen holds in place of the machine's last time. That may have been typed or brought
 * back, with the machine still idle, and may be a number of moves or of cubes.
 */
export function resultDisplayText(
  display: Omit<TimerDisplay, 'lastPenalty'>,
  result: SolveRecord | Pick<SolveRecord, 'timeMs' | 'penalty'> | undefined,
): string {
  const { phase, timingEnabled } = display;
  const showsResult = phase === 'idle' || phase === 'stopped' || phase === 'holding';
  if (!showsResult) return timerDisplayText({ ...display, lastPenalty: null });
  const isCount = result && 'event' in result && (result.event === '333fm' || result.mbld);
  if (timingEnabled && isCount && result.penalty !== 'DNF') return formatSolveResult(result);
  return timerDisplayText({
    ...display,
    phase: phase === 'idle' ? 'stopped' : phase,
    displayMs: result?.timeMs ?? 0,
    lastPenalty: result?.penalty ?? null,
  });
}

/** What a machine's state shows at a clock reading. */
export function displayedTimes(
  { phase, lastMs, startedAtMs, inspectionStartedAtMs, inspectionSec }: TimerState,
  nowMs: number,
  settingSec: number,
): Pick<TimerDisplay, 'phase' | 'displayMs' | 'inspectionDisplayMs' | 'inspectionLimitSec'> {
  const since = (ms: number | null) => (ms === null ? 0 : Math.max(0, nowMs - ms));
  return {
    phase,
    displayMs: phase === 'running' ? since(startedAtMs) : (lastMs ?? 0),
    inspectionDisplayMs: phase === 'inspecting' ? since(inspectionStartedAtMs) : 0,
    inspectionLimitSec: inspectionSec ?? settingSec,
  };
}

/** One player of a battle on this device. */
export interface TimedPlayer {
  timer: TimerState;
  result: TimerResult | null;
  penalty: 'ok' | '+2' | 'dnf';
}

export interface PlayerDisplaySettings extends Pick<TimerDisplay, 'hideTime' | 'precision' | 'runningPrecision'> {
  inspectionSec: number;
}

export function playerTimerText(player: TimedPlayer, nowMs: number, settings: PlayerDisplaySettings): string {
  const penalty = player.penalty === 'dnf' ? 'DNF' : player.penalty;
  return timerDisplayText({
    ...settings,
    ...displayedTimes(player.timer, nowMs, settings.inspectionSec),
    timingEnabled: true,
    lastPenalty: player.result && penalty,
  });
}
