/** Fingers on the surface and keys on the page. Each press is timed by its event's own stamp. */
import { type RefObject, useEffect } from 'react';
import { isAttemptInactive } from '../../../base/timer-phase.ts';
import { StopGuard } from '../../../timer/stop-guard.ts';
import { isNoTimerTarget } from '../../../timer/surface/no-timer-target.ts';
import type { OnlineBattle } from '../online-battle.ts';

/**
 * Wires the surface's pointer events and the page's keys to a battle for as long as the effect
 * lives. Downs and ups reach the battle with their event's time stamp, while a lost pointer or a
 * blurred window cancels the press through the driver. One abort signal removes the listeners
 * together; the stop guard has its own closer.
 */
export function useRoomInput(battle: OnlineBattle, surfaceRef: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const { driver } = battle;
    const surface = surfaceRef.current!;
    const listening = new AbortController();
    const options = { signal: listening.signal };
    let finger: number | undefined;

    function pointerDown(event: PointerEvent): void {
      if (event.button !== 0 || isNoTimerTarget(event.target)) return;
      // While a finger is held, further touches are ignored. A primary pointer still takes over,
      // so a missed release cannot block the surface.
      if (finger !== undefined && !event.isPrimary) return;
      event.preventDefault();
      finger = event.pointerId;
      surface.setPointerCapture(finger);
      battle.pressDown(event.timeStamp);
    }
    function pointerUp(event: PointerEvent): void {
      if (event.pointerId !== finger) return;
      finger = undefined;
      if (event.type === 'pointerup') battle.pressUp(event.timeStamp);
      else driver.cancelPress();
    }
    function keyDown(event: KeyboardEvent): void {
      const { phase } = driver.machine;
      if (event.code === 'Escape' && phase !== 'running') driver.cancelArm();
      // Space on a control marked as no timer target keeps its usual effect while the attempt is
      // inactive; otherwise it is a press.
      const isPress = event.code === 'Space' && (!isAttemptInactive(phase) || !isNoTimerTarget(event.target));
      if (phase !== 'running' && !isPress) return;
      event.preventDefault();
      // A held key repeats; the repeats are swallowed here, not sent as new presses.
      if (!event.repeat) battle.pressDown(event.timeStamp);
    }

    surface.addEventListener('pointerdown', pointerDown, options);
    surface.addEventListener('pointerup', pointerUp, options);
    surface.addEventListener('pointercancel', pointerUp, options);
    window.addEventListener('keydown', keyDown, options);
    window.addEventListener('keyup', (event) => event.code === 'Space' && battle.pressUp(event.timeStamp), options);
    window.addEventListener('blur', driver.cancelPress, options);
    const endGuard = new StopGuard(driver).listen();
    return () => {
      listening.abort();
      endGuard();
    };
  }, [battle, surfaceRef]);
}
