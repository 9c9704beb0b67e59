/**
 * What the timing devices of the root screen share, and all that their menu knows of them. The code of each kind
 * arrives when it is chosen, and outlives its dialog and the screens that show the button.
 */
import { createStore } from 'zustand/vanilla';
import type { OverlayId } from '../../catalogue/overlay-ids.ts';
import { DeviceSwitch } from '../../devices/center/device-switch.ts';
import type { SmartCubeState } from '../../devices/cubes/smart-cube-connection.ts';
import type { ExternalTimerKind } from '../../devices/timer-devices.ts';
import type { AppServices } from '../app-services.ts';

export const timerOverlays = {
  'smart-timer': 'timer.smart-timer-device',
  stackmat: 'timer.stackmat-device',
} as const satisfies Record<ExternalTimerKind, OverlayId>;

class RootDevices {
  /** A further kind of device joins this, and connects through it. */
  readonly switch = new DeviceSwitch();
  readonly cubeLink = createStore<Pick<SmartCubeState, 'phase' | 'deviceName'>>(() => ({
    phase: 'idle',
    deviceName: '',
  }));
  /** Whether each is connected, or listened to. */
  readonly timerLinks = createStore<Record<ExternalTimerKind, boolean>>(() => ({
    'smart-timer': false,
    stackmat: false,
  }));
}

const made = new WeakMap<AppServices, RootDevices>();

export function devicesOf(services: AppServices): RootDevices {
  const devices = made.get(services) ?? new RootDevices();
  made.set(services, devices);
  return devices;
}
