import type { KeyboardEvent } from 'react';

const steps: Readonly<Record<string, (at: number, count: number) => number>> = {
  ArrowDown: (at, count) => (at + 1) % count,
  ArrowUp: (at, count) => (Math.max(at, 0) - 1 + count) % count,
  Home: () => 0,
  End: (_, count) => count - 1,
};

/** The entries of a menu or list that the focus can go to. */
export const menuItemsOf = (panel: Element | null, role = 'menuitem'): HTMLElement[] =>
  [...(panel?.querySelectorAll<HTMLElement>(`[role="${role}"]`) ?? [])].filter(
    (item) => !item.matches(':disabled, [aria-disabled="true"]'),
  );

/** Arrow keys walk round the entries, Home and End go to their ends; other keys pass. */
export function moveFocusByKey(event: KeyboardEvent, items: readonly HTMLElement[]): void {
  const step = steps[event.key];
  if (!step || items.length === 0) return;
  event.preventDefault();
  event.stopPropagation();
  items[step(items.indexOf(document.activeElement as HTMLElement), items.length)]?.focus();
}
