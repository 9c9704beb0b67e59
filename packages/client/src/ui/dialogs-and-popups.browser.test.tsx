/*
 * Drives a dialog with a select inside through real key presses in a browser, and follows where
 * the focus goes at each step. Every test gets a fresh React root, and every render or press runs
 * inside `act`, so that effects have run before anything is checked.
 */
import { act, useState } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { CompactSelect } from './compact-select.tsx';
import { TimerRoomDialog } from './timer-room-dialog.tsx';
import './tokens.css';
import './page.css';

let root: Root;
beforeEach(() => {
  // React reads this global to know that updates are meant to be wrapped in `act`; without it, it
  // warns.
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  root = createRoot(document.body.appendChild(document.createElement('main')));
});
afterEach(() => {
  // Unmounting comes before the body is emptied, so that effects clean up while their elements
  // still exist.
  act(() => root.unmount());
  document.body.replaceChildren();
});

const show = (screen: React.ReactNode) => act(() => root.render(screen));
const press = (keys: string) => act(() => userEvent.keyboard(keys));
const click = (name: string | RegExp) => act(() => page.getByRole('button', { name }).click());
/**
 * The label wins over the text, so the select reads as "Colour" whatever it shows; its text has to
 * be checked apart.
 */
const focused = () => document.activeElement?.getAttribute('aria-label') ?? document.activeElement?.textContent;

const colors = ['White', 'Yellow', 'Green'].map((label) => ({ value: label, label }));

/**
 * Counts the keys that get out of the dialog: React passes events up through its own tree, even
 * from content drawn elsewhere in the page.
 */
function Screen({ onKey }: { onKey: () => void }) {
  const [isOpen, setOpen] = useState(false);
  const [color, setColor] = useState('Yellow');
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: stands for the screen whose keys drive the timer.
    <div onKeyDown={onKey}>
      <button type="button" onClick={() => setOpen(true)}>
        Open
      </button>
      {isOpen && (
        <TimerRoomDialog title="Bottom colour" language="en" onClose={() => setOpen(false)}>
          <CompactSelect ariaLabel="Colour" label={color} items={colors} value={color} onChange={setColor} />
          <button type="button">Apply</button>
        </TimerRoomDialog>
      )}
    </div>
  );
}

test('a dialog keeps the focus, each Escape closes one layer, and the focus goes back', async () => {
  const onKey = vi.fn();
  await show(<Screen onKey={onKey} />);
  await click('Open');
  expect(focused()).toBe('Close');
  expect(document.body.style.overflow).toBe('hidden');
  // Close is the first stop and Apply the last, so going back from one must wrap to the other.
  await press('{Shift>}{Tab}{/Shift}');
  expect(focused()).toBe('Apply');
  await press('{Tab}');
  expect(focused()).toBe('Close');
  // Even focus set by code on a button behind the dialog must come back inside.
  act(() => page.getByRole('button', { name: 'Open' }).element().focus());
  expect(focused()).toBe('Close');

  // Tab goes from Close to the select and Enter opens its list, on the chosen item and not the
  // first.
  await press('{Tab}{Enter}');
  expect(focused()).toBe('Yellow');
  await press('{ArrowDown}{Enter}');
  expect(focused()).toBe('Colour');
  expect(document.activeElement?.textContent).toBe('Green');

  // The first Escape may close only the list; the dialog has to wait for the second.
  await press('{Enter}{Escape}');
  expect(page.getByRole('listbox').query()).toBeNull();
  expect(page.getByRole('dialog').query()).not.toBeNull();
  expect(focused()).toBe('Colour');
  await press('{Escape}');
  expect(page.getByRole('dialog').query()).toBeNull();
  expect(focused()).toBe('Open');
  expect(document.body.style.overflow).toBe('');
  expect(onKey).not.toHaveBeenCalled();
});
