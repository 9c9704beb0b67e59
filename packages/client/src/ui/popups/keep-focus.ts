import type { RefObject } from 'react';

/** A control that rests while its choice is stored loses the focus. It has it again then, unless something else does. */
export async function keepFocus(control: RefObject<HTMLElement | null>, stored: void | Promise<void>): Promise<void> {
  await stored;
  requestAnimationFrame(() => {
    if (document.activeElement === document.body) control.current?.focus({ preventScroll: true });
  });
}
