/*
 * Checks in a real browser how dialogs, popups, date inputs and switches share keys, presses and
 * focus. Most tests render one small screen, send it input inside `act`, and then look at the
 * focused element or at the calls a mock received. The recurring questions are which layer an
 * Escape or Enter belongs to, and whether one gesture is reported exactly once.
 */
import { act, useEffect, useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { ToggleSwitch } from '../controls/toggle-switch.tsx';
import { dateInputLabels } from '../dates/date-input-labels.ts';
import { DateRangeInput } from '../dates/date-range-input.tsx';
import { CompactSelect, compactSelectPopup } from '../popups/compact-select.tsx';
import { screenForTests } from '../screen-for-tests.ts';
import { TimerRoomDialog } from './timer-room-dialog.tsx';
import { ToolModalHost, type ToolProps } from './tool-modal-host.tsx';
import '../tokens.css';
import '../page.css';

const { show, press } = screenForTests();

const click = (name: string | RegExp) => act(() => page.getByRole('button', { name }).click());
/**
 * Prefers the label to the text, so a day button reads as its full date and a select as its name,
 * whatever it shows.
 */
const focused = () => document.activeElement?.getAttribute('aria-label') ?? document.activeElement?.textContent;

const colors = ['White', 'Yellow', 'Green'].map((label) => ({ value: label, label }));

/**
 * The outer handler should hear nothing: React hands events from a portal to the parents in its
 * tree, so a key would arrive here if the dialog did not stop it.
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
  await press('{Shift>}{Tab}{/Shift}');
  expect(focused()).toBe('Apply');
  await press('{Tab}');
  expect(focused()).toBe('Close');
  // Puts the focus behind the dialog on purpose; the trap has to bring it back.
  act(() => page.getByRole('button', { name: 'Open' }).element().focus());
  expect(focused()).toBe('Close');

  await press('{Tab}{Enter}');
  // Lets `compactSelectPopup` settle inside `act` before the focus is read.
  await act(compactSelectPopup);
  expect(focused()).toBe('Yellow');
  await press('{ArrowDown}{Enter}');
  expect(focused()).toBe('Colour');
  // The focus helper answers "Colour" for any choice, so the text is what proves that Green was
  // taken.
  expect(document.activeElement?.textContent).toBe('Green');

  await press('{Enter}{Escape}');
  expect(page.getByRole('listbox').query()).toBeNull();
  expect(page.getByRole('dialog').query()).not.toBeNull();
  expect(focused()).toBe('Colour');
  await press('{Escape}');
  expect(page.getByRole('dialog').query()).toBeNull();
  expect(focused()).toBe('Open');
  // The inline style returns to what it was before the dialog opened, here none.
  expect(document.body.style.overflow).toBe('');
  expect(onKey).not.toHaveBeenCalled();
});

// Closing on keydown puts the focus back on the Column button while Enter is still being handled,
// so the same stroke could press that button. The list must still be gone after the whole stroke.
test('Enter in a field can close what holds it, and does not open it again', async () => {
  const enter = (close: () => void) => (
    <input aria-label="Size" onKeyDown={(event) => event.key === 'Enter' && close()} />
  );
  await show(<CompactSelect ariaLabel="Column" label="ao5" items={colors} footer={enter} />);
  await click('Column');
  await act(() => page.getByLabelText('Size').click());
  await press('{Enter}');
  expect(page.getByRole('listbox').query()).toBeNull();
  expect(focused()).toBe('Column');
});

test('only a press that began on the backdrop closes a dialog', async () => {
  const onClose = vi.fn();
  await show(
    <TimerRoomDialog title="Rules" language="zh" onClose={onClose}>
      <p>Text</p>
    </TimerRoomDialog>,
  );
  const overlay = document.querySelector('.timer-room-overlay')!;
  // Sends the press to `from` but the click to the overlay, as a browser does when a drag starts
  // inside the dialog and ends on the backdrop.
  const click = (from: Element, button = 0) => {
    from.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, button }));
    overlay.dispatchEvent(new MouseEvent('click', { bubbles: true }));
  };
  act(() => click(page.getByText('Text').element()));
  // A press with another button than the main one does not count, even on the backdrop.
  act(() => click(overlay, 2));
  expect(onClose).not.toHaveBeenCalled();
  act(() => click(overlay));
  expect(onClose).toHaveBeenCalledOnce();
});

/**
 * Answers true once and false from then on, like a tool with one inner thing to close. It is
 * shared by the module, so a second test using it would meet only the false answers.
 */
const innerDismiss = vi.fn().mockReturnValueOnce(true).mockReturnValue(false);
function Tool({ onClose, onDismissChange }: ToolProps) {
  // With no dependency list, the function is handed over again after every render.
  useEffect(() => onDismissChange(innerDismiss));
  return <TimerRoomDialog title="Tool" language="en" onClose={onClose} />;
}

test('Escape asks an open tool first what it has to close', async () => {
  const onClose = vi.fn();
  await show(
    <ToolModalHost
      title={{ en: 'Tool', zh: '工具' }}
      Tool={Tool}
      language="en"
      onDismissChange={() => {}}
      transport={{ copy: async () => {}, download: async () => {} }}
      onClose={onClose}
    />,
  );
  // The first answer, true, uses up this Escape; the second, false, lets the next one close the
  // tool.
  await press('{Escape}');
  expect(onClose).not.toHaveBeenCalled();
  await press('{Escape}');
  expect(onClose).toHaveBeenCalledOnce();
});

test('a range of dates is chosen by keys, and its ends bound each other', async () => {
  const onChange = vi.fn();
  await show(
    <DateRangeInput labels={dateInputLabels('en')} from="" to="2024-03-01" max="2024-06-01" onChange={onChange} />,
  );
  // The focus is set by code, so it is Enter that opens the calendar and sends the focus to a day.
  act(() => (page.getByLabelText('Start date').element() as HTMLElement).focus());
  await press('{Enter}');
  // The start is empty, so the view begins at today pulled back to the end date, which replaces
  // the later max.
  expect(focused()).toBe('Mar 1, 2024');
  await press('{ArrowRight}');
  // March 2 lies past the end date, so the arrow leaves the focus in place.
  expect(focused()).toBe('Mar 1, 2024');
  // April begins after 2024-03-01, so no day of it could be chosen.
  await expect.element(page.getByRole('button', { name: 'Next month' })).toBeDisabled();
  // One day back crosses into February, which has 29 days in 2024. The month is redrawn before the
  // focus lands on that day and Enter picks it; the end date is reported unchanged.
  await press('{ArrowLeft}{Enter}');
  expect(onChange.mock.calls).toEqual([['2024-02-29', '2024-03-01']]);
  expect(focused()).toBe('Start date');
});

test('a switch turns once for a tap or a key, and follows a drag', async () => {
  const onChange = vi.fn();
  await show(<ToggleSwitch value={false} onChange={onChange} ariaLabel="Sound" />);
  const toggle = page.getByRole('switch');
  await act(() => toggle.click());
  await press('{Enter}');
  // The new value is never passed back, so the switch stays off and both turns report true.
  expect(onChange.mock.calls).toEqual([[true], [true]]);
  const { left, right } = toggle.element().getBoundingClientRect();
  const send = (type: string, clientX: number) =>
    act(() => toggle.element().dispatchEvent(new PointerEvent(type, { bubbles: true, clientX })));
  // Three pixels are too few to count as a drag, so nothing is reported yet.
  send('pointerdown', left + 5);
  send('pointermove', left + 8);
  expect(onChange).toHaveBeenCalledTimes(2);
  // Crossing to the far side and letting go there adds one call in all, not one for the move and
  // another for the release.
  send('pointermove', right - 5);
  send('pointerup', right - 5);
  expect(onChange).toHaveBeenCalledTimes(3);
});

test('a disabled switch stays as it is', async () => {
  const onChange = vi.fn();
  await show(<ToggleSwitch value={false} onChange={onChange} ariaLabel="Sound" disabled />);
  // Without `force` the click would wait for the switch to become enabled.
  await act(() => page.getByRole('switch').click({ force: true }));
  expect(onChange).not.toHaveBeenCalled();
});
