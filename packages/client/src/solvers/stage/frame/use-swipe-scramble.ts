import { type MouseEvent, type PointerEvent, useRef } from 'react';

const LEAST_TRAVEL_PX = 60;
const LEAST_SIDEWAYS_RATIO = 1.6;
/** These have their own use for a drag. */
const NO_SWIPE = 'canvas, input, textarea, .compact-select-trigger, [role="listbox"], [data-no-swipe]';

/** A swipe to the right goes to the next scramble, one to the left back. It rests unless it has both. */
export function useSwipeScramble(previous: (() => void) | undefined, next: (() => void) | undefined) {
  const swipe = useRef<{ x: number; y: number; byMouse: boolean } | 'done'>(undefined);
  const release = () => {
    if (swipe.current !== 'done') swipe.current = undefined;
  };
  return {
    onPointerDown({ isPrimary, pointerType, button, target, clientX: x, clientY: y }: PointerEvent) {
      const byMouse = pointerType === 'mouse';
      // A second finger calls the swipe off: the way from one finger to another would count as travel.
      const isOtherPress = !isPrimary || (byMouse && button !== 0);
      const isIgnored = !previous || !next || isOtherPress || (target as Element).closest(NO_SWIPE);
      swipe.current = isIgnored ? undefined : { x, y, byMouse };
    },
    onPointerMove({ clientX, clientY }: PointerEvent) {
      if (!previous || !next) return release();
      const start = swipe.current;
      if (typeof start !== 'object') return;
      const dx = clientX - start.x;
      if (Math.abs(dx) < Math.max(LEAST_TRAVEL_PX, LEAST_SIDEWAYS_RATIO * Math.abs(clientY - start.y))) return;
      if (start.byMouse && getSelection()?.toString()) return release();
      swipe.current = 'done';
      (dx > 0 ? next : previous)();
    },
    onPointerUp: release,
    onPointerCancel: release,
    onClickCapture(event: MouseEvent) {
      // A finger's swipe ends without a click: the next one may be a key's, which has no count.
      const endsSwipe = swipe.current === 'done' && event.detail > 0;
      swipe.current = undefined;
      if (!endsSwipe) return;
      event.preventDefault();
      event.stopPropagation();
    },
  };
}
