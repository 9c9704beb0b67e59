/*
 * Runs the picker in a real browser and follows it by what a user would notice: which entries are
 * open, where the focus is, and which changes the owner is told of. `Picker` plays the owner and
 * stores the choice, while `changes` records every opening and closing with its reason. Menu code
 * arrives late, so some tests wait for it before they look.
 */
import { act, useState } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import '../../ui/tokens.css';
import '../../ui/page.css';
import { compactSelectPopup } from '../../ui/popups/compact-select.tsx';
import { screenForTests } from '../../ui/screen-for-tests.ts';
import { EventIcon } from '../icons/event-icon.tsx';
import { eventMenu, TimerPuzzlePicker, type TimerPuzzlePickerProps } from './event-picker.tsx';
import { pickerGroupsIn } from './event-picker-choices.ts';

const { show, press } = screenForTests();

const changes = vi.fn();
// The mock is shared by all the tests, and each counts its calls from zero.
beforeEach(() => changes.mockClear());

/**
 * `first` is just the starting choice. The other props are spread last, so a test can replace the
 * groups or take over `open`.
 */
function Picker({ first, ...props }: Partial<TimerPuzzlePickerProps> & { first: string }) {
  const [event, setEvent] = useState(first);
  return (
    <TimerPuzzlePicker
      groups={pickerGroupsIn('en')}
      selectedEvent={event}
      onSelect={setEvent}
      puzzleLabel="Puzzle"
      onOpenChange={(open, { id, reason }) => changes(open, id, reason)}
      {...props}
    />
  );
}

const click = (name: string) => act(() => page.getByRole('button', { name, exact: true }).click());
const entries = () => [...document.querySelectorAll('[role="menuitem"]')].map((entry) => entry.textContent);
/**
 * The trigger may show a picture alone, so its `aria-label` is read first; the entries have none
 * and are known by their text.
 */
const focused = () => document.activeElement?.getAttribute('aria-label') ?? document.activeElement?.textContent;
const id = 'timer.puzzle-picker';

test('an event is chosen by touch or by keys, and the focus comes back', async () => {
  await show(<Picker first="333" />);
  await click('3×3');
  await act(eventMenu); // a press that is quicker than the code opens the menu as it arrives
  expect(entries()).toHaveLength(75);
  expect(focused()).toBe('3×3');
  await act(() => page.getByRole('menuitem', { name: 'Skewb', exact: true }).click());
  expect(focused()).toBe('Skewb');
  expect(entries()).toEqual([]);

  // Enter opens the menu at Skewb, Home goes to 3×3 and ArrowRight to 2×2. Down and up again
  // cancel out, so Enter chooses 2×2.
  await press('{Enter}{Home}{ArrowRight}{ArrowDown}{ArrowUp}{Enter}');
  expect(focused()).toBe('2×2');
  await press('{Enter}{Escape}');
  expect(focused()).toBe('2×2');
  await click('2×2');
  await act(async () => document.body.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true })));
  expect(entries()).toEqual([]);
  // Four rounds of opening and closing. In each the trigger opens, and the second reason tells
  // what closed it.
  const reasons = ['trigger', 'select', 'trigger', 'select', 'trigger', 'escape', 'trigger', 'outside'];
  expect(changes.mock.calls).toEqual(reasons.map((reason) => [reason === 'trigger', id, reason]));
});

test('the training types of the 3x3x3 have a list of their own', async () => {
  await show(<Picker first="oll" scrambleTypeLabel="Scramble type" />);
  expect(entries()).not.toContain('PLL');
  const types = page.getByRole('button', { name: 'Scramble type' });
  expect(types.element().textContent).toBe('OLL');
  await click('3×3');
  await act(() => types.click());
  await act(compactSelectPopup);
  // The two lists share one open state, so opening this one has closed the menu.
  expect(entries()).toEqual([]);
  await act(() => page.getByRole('option', { name: 'WCA' }).click());
  expect(types.element().textContent).toBe('WCA');
  // Going from the menu to the list is no change of that state, and so it is not reported.
  expect(changes.mock.calls.map(([, , reason]) => reason)).toEqual(['trigger', 'select']);
});

test('the owner keeps it closed, and disabling closes it', async () => {
  // With `open` given, a press is reported as a wish but opens nothing until the owner agrees.
  await show(<Picker first="333" open={false} />);
  await click('3×3');
  expect(entries()).toEqual([]);
  // Disabling hides the menu even though the owner still says `open`.
  await show(<Picker first="333" open disabled />);
  expect(entries()).toEqual([]);
  expect(changes.mock.calls).toEqual([
    [true, id, 'trigger'],
    [false, id, 'disabled'],
  ]);
});

test('events with variants open a second column', async () => {
  const children = [
    { id: 'a1', label: 'One' },
    { id: 'a2', label: 'Two' },
  ];
  const items = [
    { id: 'b', label: 'Plain' },
    { id: 'a', label: 'With variants', children },
  ];
  await show(<Picker first="a2" groups={[{ id: 'all', items }]} />);
  // The trigger is named after the chosen variant, while the menu focuses the entry that holds it.
  await click('Two');
  expect(focused()).toBe('With variants');
  await press('{ArrowRight}');
  expect(focused()).toBe('One');
  await press('{ArrowLeft}');
  expect(focused()).toBe('With variants');
  // Escape closes the second column and leaves the first.
  await press('{Enter}{Escape}');
  expect(entries()).toEqual(['Plain', 'With variants']);
  expect(focused()).toBe('With variants');
  // The first Enter opens the variants and the second chooses the one in focus.
  await press('{Enter}{Enter}');
  expect(focused()).toBe('One');
  expect(entries()).toEqual([]);
});

test('a key without a picture still names it by its classes', async () => {
  // `constructor` is a name that plain objects inherit, so a careless lookup would find something
  // under it.
  await show(<EventIcon icon="constructor" className="big" />);
  const icon = page.getByRole('img', { name: 'constructor' }).element();
  expect(icon.className).toBe('vortal-icon constructor big');
  expect(icon.childNodes).toHaveLength(0);
});
