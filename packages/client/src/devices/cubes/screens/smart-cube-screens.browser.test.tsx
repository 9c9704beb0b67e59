/*
 * Renders the two smart-cube screens in a real browser and checks what a person would see or
 * press. The dialog tests drive it by button names and keys, with mock callbacks standing in for
 * the owner of the connection. The last test draws each flat view in two orientations and compares
 * the markup.
 */
import { SOLVED_FACELETS } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { screenForTests } from '../../../ui/screen-for-tests.ts';
import { LiveCubeView } from './live-cube-view.tsx';
import { SmartCubeDeviceDialog } from './smart-cube-device-dialog.tsx';

const { show, press } = screenForTests();

const click = (name: string) => act(() => page.getByRole('button', { name }).click());
/**
 * The least the dialog needs; each test puts its own props after these to override them.
 */
const shared = { language: 'en', snapshot: { phase: 'idle' }, onClose() {}, onConnect() {} } as const;

test('nothing closes the dialog while a reset waits, and one that fails says so', async () => {
  const onClose = vi.fn();
  // Replaced by the promise's reject when the click calls onResetState, so the test decides when
  // the reset fails.
  let fail = () => {};
  const onResetState = () => new Promise((_, reject) => (fail = reject));
  await show(<SmartCubeDeviceDialog {...shared} snapshot={{ phase: 'connected' }} {...{ onClose, onResetState }} />);
  await click('Reset state');
  await press('{Escape}');
  expect(onClose).not.toHaveBeenCalled();
  // Inside an async act, so that the rejection has passed through the dialog's state before the
  // text is looked for.
  await act(async () => fail());
  await expect.element(page.getByText(/writing to the device failed/)).toBeVisible();
  await press('{Escape}');
  expect(onClose).toHaveBeenCalledOnce();
});

test('a scanned cube is chosen by its id, and an address of zeros is refused', async () => {
  const [onConnect, onSubmit] = [vi.fn(), vi.fn()];
  const availableDevices = [{ id: 'a', name: 'GAN12', rssi: -76 }];
  await show(<SmartCubeDeviceDialog {...shared} {...{ availableDevices, onConnect }} onScan={() => {}} />);
  await expect.element(page.getByText('Weak signal')).toBeVisible();
  await click('Connect GAN12');
  expect(onConnect).toHaveBeenCalledWith('a');

  await show(<SmartCubeDeviceDialog {...shared} macPrompt={{ deviceName: 'GAN12', onSubmit, onCancel() {} }} />);
  await press('00:00:00:00:00:00{Enter}');
  await expect.element(page.getByRole('alert')).toBeVisible();
  // Backspace takes the last zero and "a" fills its place, giving 00:00:00:00:00:0a; the callback
  // gets it in capitals. The single call also proves that the zeros were not submitted.
  await press('{Backspace}a{Enter}');
  expect(onSubmit.mock.calls).toEqual([['00:00:00:00:00:0A']]);
});

test.each(['net', 'q2look', '2d'] as const)('the flat view %s shows the cube as it is held', async (mode) => {
  const drawn = async (displayOrientation: string) => {
    const sensor = { useGyro: false, quatRef: { current: undefined }, sensorBasis: 'identity' } as const;
    const rest = { calibrateToken: 0, calibrationReference: undefined, moves: [], algAnchored: false };
    await show(
      <LiveCubeView language="en" facelets={SOLVED_FACELETS} {...{ mode, displayOrientation, ...sensor, ...rest }} />,
    );
    return page.getByRole('img', { name: 'Current smart-cube state' }).element().innerHTML;
  };
  // A half turn about z swaps top and bottom, so even a solved cube must look different. The first
  // markup is read before the second drawing starts.
  expect(await drawn('')).not.toBe(await drawn('z2'));
});
