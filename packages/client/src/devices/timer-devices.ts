/** What the root screen hears from timers that are not the screen: a Bluetooth timer or a Stackmat timer. */
import type { TimerDeviceKind } from './input-adapters.ts';

export type ExternalTimerKind = Exclude<TimerDeviceKind, 'smart-cube'>;

export interface TimerDeviceEvent {
  readonly state:
    | ('DISCONNECT' | 'IDLE' | 'GAN_RESET' | 'HANDS_ON' | 'HANDS_OFF' | 'GET_SET')
    | ('INSPECTION' | 'RUNNING' | 'STOPPED' | 'FINISHED');
  /** Milliseconds by the device's own clock. */
  readonly solveTime?: number;
  readonly inspectTime?: number;
}

/** All that the first screen knows of the devices; they answer for themselves once their code has arrived. */
export interface TimerDevices {
  /** While a device does, presses and keys don't. */
  drivesTimer: () => boolean;
}
