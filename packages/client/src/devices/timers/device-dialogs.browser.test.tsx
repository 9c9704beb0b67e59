/*
 * Renders the device dialogs in a real browser and works them by role, label and keyboard, as a
 * person would. Each test shows a component with spies for its callbacks, acts on it, and often
 * shows it again with other props to stand for a change in the owner's state. Steps within a test
 * build on one another: focus, alerts and the spies' call lists carry over from one to the next.
 */
import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { localizer } from '../../base/localized-text.ts';
import { screenForTests } from '../../ui/screen-for-tests.ts';
import { DeviceCenter } from '../center/device-center.tsx';
import { StackmatDialog } from '../stackmat/stackmat-dialog.tsx';
import { emptyStackmatSnapshot } from '../stackmat/stackmat-snapshot.ts';
import { BluetoothTimerDialog } from './bluetooth-timer-dialog.tsx';
import { noTimerStatus } from './timer-source.ts';

const { show, press } = screenForTests();

/**
 * act lets React finish the updates a click causes, so the next line already sees the new screen.
 */
const click = (name: string) => act(() => page.getByRole('button', { name }).click());
/**
 * Gives undefined when there is no alert, so a test can also check that an error has gone.
 */
const alert = () => page.getByRole('alert').query()?.textContent;
const shared = { localize: localizer('en'), onClose() {} };

test('the question for an address takes only an address, and the focus stays in the dialog after it', async () => {
  const onSubmitMac = vi.fn();
  // The attempt never settles, which keeps the dialog busy for the whole test.
  const props = {
    ...shared,
    timer: { status: noTimerStatus, connect: vi.fn(), disconnect() {} },
    devices: [],
    connectAttempt: new Promise(() => {}),
    onSelectDevice() {},
    onCancelMac() {},
    onSubmitMac,
  };
  await show(<BluetoothTimerDialog {...props} macPrompt={{ deviceName: '', suggestedMac: 'CC:A1:00:00:AB:12' }} />);
  await expect.element(page.getByLabelText('Timer MAC address')).toHaveValue('CC:A1:00:00:AB:12');
  await click('Clear address');
  // Enter on the cleared field must show the error and submit nothing; the single call checked
  // below proves the second part.
  await press('{Enter}');
  expect(alert()).toMatch(/^Enter six hexadecimal pairs/);
  await press('aa-bb-cc-dd-ee-ff{Enter}');
  expect([alert(), onSubmitMac.mock.calls]).toEqual([undefined, [['AA:BB:CC:DD:EE:FF']]]);

  // The question goes away while the attempt still runs. The field that had the focus is gone with
  // it, and the focus must not fall out of the dialog to the page.
  await show(<BluetoothTimerDialog {...props} macPrompt={undefined} />);
  await expect.element(page.getByRole('button', { name: 'Connecting…' })).toBeDisabled();
  expect(document.activeElement?.closest('[role="dialog"]')).not.toBeNull();
});

test('a refused microphone is explained; a wrong one can be changed', async () => {
  const inputs = ['default', 'usb'].map((deviceId) => ({ deviceId, label: deviceId }));
  const stackmat = { start: vi.fn(async () => {}), stop: vi.fn(), listInputDevices: async () => inputs };
  const refused = Promise.reject(new DOMException('no', 'NotAllowedError'));
  const status = emptyStackmatSnapshot();
  await show(<StackmatDialog {...shared} connectAttempt={refused} stackmat={{ ...stackmat, status }} />);
  expect(alert()).toMatch(/^Microphone access was denied/);
  // A new attempt takes the place of the refused one, and its alert must go at once.
  await click('Start listening');
  expect(alert()).toBeUndefined();

  // Listening at a level of 0.02 with no packet decoded is enough to count as sound from something
  // other than the timer.
  const loud = { ...status, listening: true, signalLevel: 0.02 };
  await show(<StackmatDialog {...shared} connectAttempt={refused} stackmat={{ ...stackmat, status: loud }} />);
  await expect.element(page.getByRole('status')).toHaveTextContent('Audio present, but not Stackmat data');
  // The browser's own 'default' entry is left out, as "System default" already stands for it.
  expect(
    page
      .getByRole('option')
      .elements()
      .map((option) => option.textContent),
  ).toEqual(['System default', 'usb']);
  await act(() => page.getByLabelText('Input device').selectOptions('usb'));
  // Start was called twice: without a device by the earlier click, then with 'usb' after a single
  // stop.
  expect([stackmat.stop.mock.calls, stackmat.start.mock.calls]).toEqual([[[]], [[], ['usb']]]);
});

test('the device center opens its menu, or goes straight to a connected cube', async () => {
  const cube = { id: 'cube', kind: 'smart-cube', label: 'Smart cube', onSelect: vi.fn() } as const;
  const center = (active: boolean) => (
    <DeviceCenter items={[{ ...cube, active }]} ariaLabel="Devices" menuLabel="All" />
  );
  await show(center(false));
  await click('Devices');
  await press('{Enter}');
  await show(center(true));
  await click('Smart cube');
  // The first selection came from Enter in the menu, the second from the button itself, which
  // opened no menu.
  expect([cube.onSelect.mock.calls.length, page.getByRole('menu').query()]).toEqual([2, null]);
});
