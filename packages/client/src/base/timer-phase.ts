/** `holding`: pressed, but not yet long enough; `ready`: letting go starts the run. */
export type TimerPhase = 'idle' | 'inspecting' | 'holding' | 'ready' | 'running' | 'stopped';

export const isAttemptInactive = (phase: TimerPhase): boolean => phase === 'idle' || phase === 'stopped';
export const canUseGesturePad = isAttemptInactive;

export const stopsOnOutsidePress = (phase: TimerPhase, pressInsideSurface: boolean): boolean =>
  phase === 'running' && !pressInsideSurface;

/** A run can always be stopped; a new attempt needs a start to be allowed. */
export const canPressTimer = (phase: TimerPhase, startAllowed: boolean, blocked = false): boolean =>
  !blocked && (phase === 'running' || startAllowed);

export const MIN_SOLVE_MS = 100;

/**
 * Whether a press this soon after the start is the hand that started, bouncing: nobody solves that fast.
 * In whole ms, since the stamps of events are exact only to a fraction of one.
 */
export const isBounceOfStart = (startedAtMs: number, atMs: number, minSolveMs = MIN_SOLVE_MS): boolean =>
  Math.round(atMs - startedAtMs) <= minSolveMs;
