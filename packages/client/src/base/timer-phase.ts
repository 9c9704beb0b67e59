/** `holding`: pressed, but not yet long enough; `ready`: letting go starts the run. */
export type TimerPhase = 'idle' | 'inspecting' | 'holding' | 'ready' | 'running' | 'stopped';

export const isAttemptInactive = (phase: TimerPhase): boolean => phase === 'idle' || phase === 'stopped';
export const canUseGesturePad = isAttemptInactive;

export const stopsOnOutsidePress = (phase: TimerPhase, pressInsideSurface: boolean): boolean =>
  phase === 'running' && !pressInsideSurface;

/** A run can always be stopped; a new attempt needs a start to be allowed. */
export const canPressTimer = (phase: TimerPhase, startAllowed: boolean, blocked = false): boolean =>
  !blocked && (phase === 'running' || startAllowed);
