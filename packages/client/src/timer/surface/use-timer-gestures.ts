/*
 * Keeps gesture listening attached to the element behind `surfaceRef` while the hook is active.
 * The listeners fetch the newest options through a ref, so a render with fresh callbacks doesn't
 * detach and reattach them.
 */
import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { type GestureHandlers, type GestureWheelHandle, listenForGestures } from './timer-gestures.ts';

export interface TimerGestureOptions extends GestureHandlers {
  surfaceRef: RefObject<HTMLElement | null>;
  active?: boolean | undefined;
}

/** Gives the timing surface its presses and gestures; draw a `GestureWheel` with the `wheelRef` it returns. */
export function useTimerGestures(options: TimerGestureOptions): { wheelRef: RefObject<GestureWheelHandle | null> } {
  const { surfaceRef, active = true } = options;
  const latest = useRef(options);
  const wheelRef = useRef<GestureWheelHandle>(null);
  const [surface, setSurface] = useState<HTMLElement | null>(null);
  // Having no dependency list, this follows each render, so a replaced element reaches the state
  // and restarts the effect below.
  useLayoutEffect(() => {
    latest.current = options;
    setSurface(surfaceRef.current);
  });
  useEffect(() => {
    if (!active || !surface) return;
    return listenForGestures(
      surface,
      () => wheelRef.current,
      () => latest.current,
    );
  }, [active, surface]);
  return { wheelRef };
}
