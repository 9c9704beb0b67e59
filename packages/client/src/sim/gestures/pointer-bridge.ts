/*
 * Passes the one followed pointer on as mouse-style touches, so mouse, finger and pen share one
 * path into the controller, and a cancelled pointer ends as a `mouseup` too.
 */
import { followPointer } from './follow-pointer.ts';
import type { SimController } from './sim-controller.ts';

/** Feeds a controller with the pointer on an element. Gives the function that stops. */
export function bridgePointerToController(element: HTMLElement, controller: Pick<SimController, 'touch'>): () => void {
  const { touchAction } = element.style;
  // Otherwise the browser may take a finger's drag for scrolling and cancel the pointer.
  element.style.touchAction = 'none';
  const send = (type: string) => (event: PointerEvent, x: number, y: number) => {
    event.preventDefault();
    controller.touch({ type, x, y, shift: event.shiftKey, button: event.button, alt: event.altKey });
  };
  const unfollow = followPointer(element, {
    down(event, x, y) {
      if (event.pointerType === 'mouse' && event.button !== 0) return false;
      send('mousedown')(event, x, y);
      return true;
    },
    move: send('mousemove'),
    up: send('mouseup'),
  });
  return () => {
    unfollow();
    element.style.touchAction = touchAction;
  };
}
