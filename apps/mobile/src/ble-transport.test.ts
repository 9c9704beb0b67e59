/*
 * Runs a scan against a fake client: the test keeps the listener that the transport hands over and
 * plays advertisements into it. It also checks that stopping twice ends the scan once, and that
 * iOS offers no scan.
 */
import type { BleClientInterface, ScanResult } from '@capacitor-community/bluetooth-le';
import { smartCubePickerOptions } from '@tavrinel/client/devices/cubes/cube-models.ts';
import { expect, test, vi } from 'vitest';
import { PhoneBleTransport } from './ble-transport.ts';

test('on Android only devices with a known name are offered, each once, also when the name comes late', async () => {
  let hear = (_: ScanResult) => {};
  const stopLEScan = vi.fn(async () => {});
  const requestLEScan = async (_: unknown, listener: typeof hear) => {
    hear = listener;
  };
  const client = { requestLEScan, stopLEScan } as unknown as BleClientInterface;
  const onDevices = vi.fn();
  const stop = await new PhoneBleTransport(client, undefined, 'android').scanDevices!(
    smartCubePickerOptions('en', true),
    onDevices,
  );
  // The TV's name fits no prefix and the nameless B is passed over. B's name and then C bring a
  // call each, and the repeated B adds none: two calls in all.
  for (const [deviceId, name] of [['A', 'Kitchen TV'], ['B'], ['B', 'GoCube_1'], ['C', 'MY-2'], ['B', 'GoCube_1']]) {
    hear({ device: { deviceId: deviceId!, ...(name && { name }) }, rssi: -50 });
  }
  const [first, second] = [
    { id: 'B', name: 'GoCube_1', rssi: -50 },
    { id: 'C', name: 'MY-2', rssi: -50 },
  ];
  expect(onDevices.mock.calls).toEqual([[[first]], [[first, second]]]);
  await stop();
  await stop();
  expect(stopLEScan).toHaveBeenCalledOnce();
  expect(new PhoneBleTransport(client, undefined, 'ios').scanDevices).toBeUndefined();
});
