/** What the root state means to a connected cube. */
import { is3x3NonFmcEvent } from '../../catalogue/timer-events.ts';
import { trainingPreRotation } from '../../catalogue/training-rotations.ts';
import type { CubeAutoReadyMode } from '../../devices/cubes/smart-cube-auto-ready.ts';
import type { CubeTimerContext } from '../../devices/cubes/smart-cube-timer-controller.ts';
import { rewriteRotationFree } from '../../puzzles/notation/rotation-free.ts';
import { scrambleToFacelets } from '../../puzzles/training/packed-cubie.ts';
import { currentScrambleSlot } from '../../scramble/scramble-slots.ts';
import type { AppServices } from '../app-services.ts';
import { isTimerCovered } from '../core/layers.ts';
import { activeEvent, isSolo, settingsOf } from '../core/root-selectors.ts';
import type { RootState } from '../core/root-store.ts';

export const cubePreRotation = (state: RootState): string =>
  trainingPreRotation(activeEvent(state), settingsOf(state).preScrT);

export interface CubeContext extends CubeTimerContext {
  /** Without rotations, which a cube does not report. */
  shownScramble: string;
}

/** The one `before` itself while nothing has changed. */
export function cubeContextOf(state: RootState, before: CubeContext | undefined): CubeContext | undefined {
  const slot = currentScrambleSlot(state.scrambleHistory);
  if (!slot || !isSolo(state)) return undefined;
  const { id, scramble } = slot;
  const { event, cnMode } = settingsOf(state);
  const given = { id, scramble, event, cnMode, orientation: cubePreRotation(state) };
  if (Object.entries(given).every(([field, value]) => before?.[field as keyof typeof given] === value)) return before;
  const isFollowed = scramble !== '' && is3x3NonFmcEvent(event);
  return {
    ...given,
    targetFacelets: isFollowed ? scrambleToFacelets(scramble, given.orientation) : undefined,
    shownScramble: (isFollowed && rewriteRotationFree(scramble)) || scramble,
  };
}

/** Whether nothing but the timer's own phase keeps the cube from arming it. */
export function mayCubeArm({ root, queue }: AppServices): boolean {
  const state = root.getState();
  return settingsOf(state).timingEnabled && queue.canStartTimer && !state.mutationBusy && !isTimerCovered(state);
}

/** Nothing while resting or flicking the cube must not arm the timer. */
export function autoReadyModeOf(services: AppServices): CubeAutoReadyMode | undefined {
  const { bluetoothAutoReady: mode } = settingsOf(services.root.getState());
  const isWaiting = ['idle', 'inspecting', 'stopped'].includes(services.timerDriver.machine.phase);
  return (mode === 'still' || mode === 'double-flick') && isWaiting && mayCubeArm(services) ? mode : undefined;
}
