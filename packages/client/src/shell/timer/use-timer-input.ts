import type { RefObject } from 'react';
import { canUseGesturePad } from '../../base/timer-phase.ts';
import { gestureActionAt, gesturePadStates } from '../../records/settings/gesture-pad.ts';
import { isNoTimerTarget } from '../../timer/surface/no-timer-target.ts';
import type { GestureWheelHandle } from '../../timer/surface/timer-gestures.ts';
import { useTimerGestures } from '../../timer/surface/use-timer-gestures.ts';
import { useApp, useRoot } from '../core/app-context.ts';
import { isTimerCovered } from '../core/layers.ts';
import { activeSolves, settingsOf } from '../core/root-selectors.ts';

/** Fingers and mouse on the timing surface: presses that start a run, and gestures. */
export function useTimerInput(surfaceRef: RefObject<HTMLElement | null>): RefObject<GestureWheelHandle | null> {
  const { timerDriver, commands, root, stopGuard } = useApp();
  const timing = useRoot((state) => settingsOf(state).timingEnabled);
  const active = useRoot((state) => !isTimerCovered(state));

  const { wheelRef } = useTimerGestures({
    surfaceRef,
    active,
    canGesture: () => canUseGesturePad(timerDriver.machine.phase) && !stopGuard.isResting,
    // A finger may lie here while a key or a cube starts the run: what it does from then on chooses nothing.
    slideOnlyCancels: () => ['ready', 'running'].includes(timerDriver.machine.phase) || stopGuard.isResting,
    enabledFor: () => {
      const state = root.getState();
      return gesturePadStates({
        // A solve just stopped counts before the list shows it: the commands wait for it.
        hasLastSolve: state.lastResult !== undefined || activeSolves(state).length > 0,
        hasPreviousScramble: state.scrambleHistory.idx > 0,
      }).map((action) => action.enabled && commands.has(action.id));
    },
    fireAction: (direction) => {
      const action = gestureActionAt(direction);
      if (action) commands.run(action.id);
    },
    onPressDown: (atMs) => timing && timerDriver.pressDown(atMs),
    onPressUp: (atMs) => (timing ? timerDriver.pressUp(atMs) : commands.nextScramble()),
    onPressCancel: timerDriver.cancelPress,
    onArmCancel: timerDriver.cancelArm,
    ignoreTarget: isNoTimerTarget,
  });

  return wheelRef;
}
