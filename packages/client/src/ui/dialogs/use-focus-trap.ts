import { type KeyboardEvent, type RefObject, useLayoutEffect, useState } from 'react';

const focusable =
  'a[href], button:not([disabled]), input:not([disabled]), textarea:not([disabled]), select:not([disabled]), [tabindex]:not([tabindex="-1"])';

/** What the focus can go to inside an element, in the order of the page. */
export const listFocusable = (root: Element): HTMLElement[] =>
  [...root.querySelectorAll<HTMLElement>(focusable)].filter(
    (element) => element.getClientRects().length > 0 && !element.closest('[aria-hidden="true"]'),
  );

const focusFirst = (box: HTMLElement): void => (listFocusable(box)[0] ?? box).focus({ preventScroll: true });

function refuseHeldEnter(event: globalThis.KeyboardEvent): void {
  if (event.key === 'Enter' && event.repeat) event.preventDefault();
}

/** Enter that closes a dialog must not go on to press the button that opened it, at once or while it is held. */
export function giveFocusBack(to: HTMLElement | null): void {
  if (window.event?.type === 'keydown') window.event.preventDefault();
  if (to instanceof HTMLButtonElement) to.addEventListener('keydown', refuseHeldEnter);
  to?.focus({ preventScroll: true });
}

/** Tab after the last control goes to the first, Shift+Tab before the first to the last. */
export function cycleTab(event: KeyboardEvent, box: HTMLElement): void {
  if (event.key !== 'Tab' || event.defaultPrevented) return;
  const controls = listFocusable(box).filter((element) => element.tabIndex >= 0);
  const [first, last] = [controls[0] ?? box, controls.at(-1) ?? box];
  const leaves = event.shiftKey
    ? document.activeElement === first || document.activeElement === box
    : document.activeElement === last;
  if (!leaves) return;
  event.preventDefault();
  (event.shiftKey ? last : first).focus();
}

/**
 * Takes the focus into a dialog, keeps it there and gives it back when the dialog goes.
 *
 * The focus may move on into another modal dialog, which then keeps it in turn.
 */
export function useFocusTrap(dialog: RefObject<HTMLElement | null>): void {
  // A field that focuses itself has the focus before any effect runs: then the one to go back to was seen while drawing.
  const [seen] = useState(() => document.activeElement);
  useLayoutEffect(() => {
    const box = dialog.current;
    if (!box) return;
    const hasFocus = box.contains(document.activeElement);
    const before = hasFocus ? seen : document.activeElement;
    if (!hasFocus) focusFirst(box);
    const keepInside = ({ target }: FocusEvent) => {
      if (target instanceof Element && !box.contains(target) && !target.closest('[aria-modal="true"]')) focusFirst(box);
    };
    document.addEventListener('focusin', keepInside);
    return () => {
      document.removeEventListener('focusin', keepInside);
      if (before instanceof HTMLElement && before.isConnected) giveFocusBack(before);
    };
  }, [dialog, seen]);
}
