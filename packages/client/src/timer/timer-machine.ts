/**
 * One attempt at the timer: what every press, release, cube turn and device message does.
 *
 * A pure function without a clock. Each event carries the moment it happened, so a busy screen can't
 * lengthen or shorten a solve, and fractions of a millisecond survive until a time is shown.
 */
import { clampElapsedMs, finiteOrZero } from '../base/elapsed-time.ts';
import { isAttemptInactive, type TimerPhase } from '../base/timer-phase.ts';
import { type InspectionPenalty, inspectionPenaltyFor } from '../records/settings/inspection-rules.ts';

/** Clock readings are ms of the page's monotonic clock, on which 0 is a moment like any other. */
export interface TimerState {
  readonly phase: TimerPhase;
  /** Duration of the last finished run. */
  readonly lastMs: number | null;
  readonly startedAtMs: number | null;
  readonly inspectionStartedAtMs: number | null;
  /** The limit in force when inspection started. */
  readonly inspectionSec: number | null;
  /** Earned by inspection, fixed when the run starts. */
  readonly autoPenalty: InspectionPenalty | null;
}

export type TimerMachineEvent =
  | { type: 'press-down' | 'press-up' | 'abort-run' | 'arm-from-cube'; nowMs: number }
  | { type: 'hold-ready' | 'cancel-press' | 'cancel-arm' | 'reset' }
  /** `atMs`: when the turn was made; it may reach us late. */
  | { type: 'start-from-cube' | 'stop-from-cube'; nowMs: number; atMs?: number | undefined }
  /** `elapsedMs`: how long the run has been going on the device. */
  | { type: 'start-now'; nowMs: number; elapsedMs?: number | undefined }
  | { type: 'stop-external'; timeMs: number; inspectionMs?: number | undefined };

export interface TimerMachineConfig {
  /** 0: no inspection. */
  inspectionSec: number;
  /** How far back a late first turn may move the start. */
  maxCubeBackdateMs?: number;
}

export type TimerEffect =
  'inspection-started' | 'hold-started' | 'hold-cancelled' | 'run-started' | 'run-stopped' | 'arm-cancelled' | 'reset';

/** A finished run. */
export interface TimerResult {
  timeMs: number;
  /** 0 without inspection. */
  inspectionMs: number;
  autoPenalty: InspectionPenalty;
}

export interface TimerTransition {
  /** The very state that was given when the event changed nothing. */
  state: TimerState;
  effects: readonly TimerEffect[];
  solve?: TimerResult;
  /** Absent on presses, `reset` and `start-now`. */
  accepted?: boolean;
}

export const DEFAULT_MAX_CUBE_BACKDATE_MS = 2000;

const momentOfTurn = (nowMs: number, atMs: number | undefined): number =>
  atMs !== undefined && Number.isFinite(atMs) ? atMs : nowMs;

export const createIdleTimerState = (): TimerState => ({
  phase: 'idle',
  lastMs: null,
  startedAtMs: null,
  inspectionStartedAtMs: null,
  inspectionSec: null,
  autoPenalty: null,
});

const withoutInspection = { inspectionStartedAtMs: null, inspectionSec: null, autoPenalty: null } as const;

const unchanged = (state: TimerState): TimerTransition => ({ state, effects: [] });
const refused = (state: TimerState): TimerTransition => ({ state, effects: [], accepted: false });
const accepted = (transition: TimerTransition): TimerTransition => ({ ...transition, accepted: true });

const isPressed = ({ phase }: TimerState): boolean => phase === 'holding' || phase === 'ready';

const restingPhase = (state: TimerState): TimerPhase => (state.lastMs === null ? 'idle' : 'stopped');

const inspectionTime = (state: TimerState, startMs: number): number =>
  state.inspectionStartedAtMs === null ? 0 : clampElapsedMs(startMs - state.inspectionStartedAtMs);

export function startInspectionState(state: TimerState, atMs: number, config: TimerMachineConfig): TimerTransition {
  return {
    state: {
      ...state,
      phase: 'inspecting',
      inspectionStartedAtMs: finiteOrZero(atMs),
      inspectionSec: clampElapsedMs(config.inspectionSec),
      autoPenalty: null,
    },
    effects: ['inspection-started'],
  };
}

/** The inspection fields stay: the result tells how long it took. */
export function startRunState(state: TimerState, atMs: number, config: TimerMachineConfig): TimerTransition {
  const startedAtMs = finiteOrZero(atMs);
  const limitSec = state.inspectionSec ?? config.inspectionSec;
  return {
    state: {
      ...state,
      phase: 'running',
      lastMs: null,
      startedAtMs,
      autoPenalty: inspectionPenaltyFor(inspectionTime(state, startedAtMs), limitSec),
    },
    effects: ['run-started'],
  };
}

function finish(solve: TimerResult): TimerTransition {
  return {
    state: { ...createIdleTimerState(), phase: 'stopped', lastMs: solve.timeMs },
    effects: ['run-stopped'],
    solve,
  };
}

function stopRun(state: TimerState, atMs: number, penalty = state.autoPenalty): TimerTransition {
  const startMs = state.startedAtMs ?? atMs;
  return finish({
    timeMs: clampElapsedMs(atMs - startMs),
    inspectionMs: inspectionTime(state, startMs),
    autoPenalty: penalty ?? 'ok',
  });
}

function endHold(state: TimerState): TimerTransition {
  const phase = state.inspectionStartedAtMs === null ? restingPhase(state) : 'inspecting';
  return { state: { ...state, phase, autoPenalty: null }, effects: ['hold-cancelled'] };
}

function pressDown(state: TimerState, atMs: number, config: TimerMachineConfig): TimerTransition {
  if (state.phase === 'running') return stopRun(state, atMs);
  if (isPressed(state)) return unchanged(state);
  if (isAttemptInactive(state.phase) && config.inspectionSec > 0) return startInspectionState(state, atMs, config);
  return { state: { ...state, phase: 'holding' }, effects: ['hold-started'] };
}

function pressUp(state: TimerState, atMs: number, config: TimerMachineConfig): TimerTransition {
  if (state.phase === 'ready') return startRunState(state, atMs, config);
  return state.phase === 'holding' ? endHold(state) : unchanged(state);
}

function armFromCube(state: TimerState, atMs: number, config: TimerMachineConfig): TimerTransition {
  if (!isAttemptInactive(state.phase)) return refused(state);
  if (config.inspectionSec > 0) return accepted(startInspectionState(state, atMs, config));
  return { state: { ...state, phase: 'ready', ...withoutInspection }, effects: [], accepted: true };
}

/** A turn can't lie in the future, nor further back than a late message explains. */
function startFromCube(state: TimerState, nowMs: number, atMs: number, config: TimerMachineConfig): TimerTransition {
  if (state.phase !== 'inspecting' && !isPressed(state)) return refused(state);
  const earliest = nowMs - clampElapsedMs(config.maxCubeBackdateMs ?? DEFAULT_MAX_CUBE_BACKDATE_MS);
  return accepted(startRunState(state, Math.min(nowMs, Math.max(earliest, atMs)), config));
}

function stopFromCube(state: TimerState, nowMs: number, atMs: number): TimerTransition {
  const stopMs = Math.min(nowMs, atMs);
  if (state.phase !== 'running' || (state.startedAtMs !== null && stopMs < state.startedAtMs)) return refused(state);
  return accepted(stopRun(state, stopMs));
}

export function timerReducer(state: TimerState, event: TimerMachineEvent, config: TimerMachineConfig): TimerTransition {
  const nowMs = 'nowMs' in event ? finiteOrZero(event.nowMs) : 0;
  switch (event.type) {
    case 'press-down':
      return pressDown(state, nowMs, config);
    case 'press-up':
      return pressUp(state, nowMs, config);
    case 'hold-ready':
      if (state.phase !== 'holding') return refused(state);
      return { state: { ...state, phase: 'ready' }, effects: [], accepted: true };
    case 'cancel-press':
      return isPressed(state) ? accepted(endHold(state)) : refused(state);
    case 'cancel-arm':
      if (state.phase === 'running') return refused(state);
      return {
        state: { ...state, phase: restingPhase(state), ...withoutInspection },
        effects: ['arm-cancelled'],
        accepted: true,
      };
    case 'reset':
      return { state: createIdleTimerState(), effects: ['reset'] };
    case 'abort-run':
      return state.phase === 'running' ? accepted(stopRun(state, nowMs, 'DNF')) : refused(state);
    case 'arm-from-cube':
      return armFromCube(state, nowMs, config);
    case 'start-from-cube':
      return startFromCube(state, nowMs, momentOfTurn(nowMs, event.atMs), config);
    case 'stop-from-cube':
      return stopFromCube(state, nowMs, momentOfTurn(nowMs, event.atMs));
    case 'start-now':
      return startRunState({ ...state, ...withoutInspection }, nowMs - clampElapsedMs(event.elapsedMs ?? 0), config);
    case 'stop-external': {
      const [timeMs, inspectionMs] = [clampElapsedMs(event.timeMs), clampElapsedMs(event.inspectionMs ?? 0)];
      return accepted(finish({ timeMs, inspectionMs, autoPenalty: 'ok' }));
    }
  }
}
