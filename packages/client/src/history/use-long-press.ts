import { type TouchEvent, useEffect, useRef } from 'react';

const LONG_PRESS_MS = 450;
const LONG_PRESS_SLOP_PX = 10;

export interface PagePoint {
  readonly x: number;
  readonly y: number;
}

/** A finger that rests on an element. Without a listener, touches are left alone. */
export function useLongPress(onLongPress: ((at: PagePoint) => void) | undefined) {
  const waiting = useRef<{ start: PagePoint; timer: ReturnType<typeof setTimeout> }>(undefined);
  const fired = useRef(false);
  const cancel = () => {
    clearTimeout(waiting.current?.timer);
    waiting.current = undefined;
  };
  const isOn = onLongPress !== undefined;
  useEffect(() => (isOn ? () => clearTimeout(waiting.current?.timer) : undefined), [isOn]);

  /** Whether the touch that ends now was a long press; true once. */
  const takeFired = (): boolean => {
    const was = fired.current;
    fired.current = false;
    return was;
  };

  const handlers = {
    onTouchStart: ({ touches: { 0: touch } }: TouchEvent) => {
      cancel();
      fired.current = false;
      if (!touch || !onLongPress) return;
      const start = { x: touch.clientX, y: touch.clientY };
      const fire = () => {
        fired.current = true;
        onLongPress(start);
      };
      waiting.current = { start, timer: setTimeout(fire, LONG_PRESS_MS) };
    },
    onTouchMove: ({ touches: { 0: touch } }: TouchEvent) => {
      const start = waiting.current?.start;
      if (touch && start && Math.hypot(touch.clientX - start.x, touch.clientY - start.y) > LONG_PRESS_SLOP_PX) cancel();
    },
    onTouchEnd: (event: TouchEvent) => {
      cancel();
      // The click that follows would go to whatever has opened under the finger.
      if (event.cancelable && takeFired()) event.preventDefault();
    },
    onTouchCancel: () => {
      cancel();
      fired.current = false;
    },
  };
  return { handlers, takeFired };
}
