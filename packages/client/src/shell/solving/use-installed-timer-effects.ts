import { useEffect, useRef } from 'react';
import type { TimerPhase } from '../../base/timer-phase.ts';
import { startTimerScreenWakeLock, type WakeLockRequest } from './screen-wake-lock.ts';

export type HapticCue = 'ready' | 'stopped';

export function timerHapticCue(before: TimerPhase, now: TimerPhase): HapticCue | undefined {
  if (before === 'holding' && now === 'ready') return 'ready';
  return before === 'running' && now === 'stopped' ? 'stopped' : undefined;
}

export const timerNeedsScreenAwake = (phase: TimerPhase): boolean => phase === 'inspecting' || phase === 'running';

/** What the phone does along with the timer: a tap at the finger when ready and at the stop, and a lit screen. */
export function useInstalledTimerEffects(
  phase: TimerPhase,
  playHapticCue: (cue: HapticCue) => void,
  requestWakeLock?: WakeLockRequest,
): void {
  const before = useRef(phase);
  useEffect(() => {
    const cue = timerHapticCue(before.current, phase);
    before.current = phase;
    if (cue) playHapticCue(cue);
  }, [phase, playHapticCue]);

  const awake = timerNeedsScreenAwake(phase);
  useEffect(() => (awake ? startTimerScreenWakeLock(requestWakeLock) : undefined), [awake, requestWakeLock]);
}
