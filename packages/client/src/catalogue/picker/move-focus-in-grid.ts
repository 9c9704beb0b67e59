/*
 * Moves focus through a grid of entries with the arrow keys, working from where the boxes lie on
 * screen, and leaves other keys to `moveFocusByKey`.
 */
import type { KeyboardEvent } from 'react';
import { moveFocusByKey } from '../../ui/popups/menu-keys.ts';

/** Left and Right walk along the entries, Up and Down go to the nearest one of the next row. */
export function moveFocusInGrid(event: KeyboardEvent, entries: readonly HTMLElement[]): void {
  const { key } = event;
  const at = entries.indexOf(document.activeElement as HTMLElement);
  const here = entries[at]?.getBoundingClientRect();
  let next: HTMLElement | undefined;
  if (key === 'ArrowLeft') next = entries[at - 1];
  else if (key === 'ArrowRight') next = entries[at + 1];
  else if (here && (key === 'ArrowDown' || key === 'ArrowUp')) {
    // Reversed for Up, so that the row just above is met first, not the topmost one.
    const ahead = key === 'ArrowDown' ? entries.slice(at + 1) : entries.slice(0, at).reverse();
    const boxes = ahead.map((entry) => ({ entry, box: entry.getBoundingClientRect() }));
    // Without another row this is undefined, the filter below matches no box, and focus stays
    // where it is.
    const row = boxes.find(({ box }) => box.top !== here.top)?.box.top;
    const distance = ({ box }: (typeof boxes)[number]) => Math.abs(box.left - here.left);
    next = boxes.filter(({ box }) => box.top === row).sort((a, b) => distance(a) - distance(b))[0]?.entry;
  } else {
    moveFocusByKey(event, entries);
    return;
  }
  event.preventDefault();
  event.stopPropagation();
  next?.focus();
}
