import type { BleStop } from '../../base/ble-transport.ts';
import type { TimerDeviceEvent } from '../timer-devices.ts';

/** What a timer's protocol is given of the connection. Each notification is one packet. */
export interface TimerLink {
  subscribe(listener: (packet: Uint8Array) => void): Promise<BleStop>;
  write(packet: Uint8Array): Promise<void>;
}

export interface TimerLinkSession {
  /** Never fails. */
  cleanup(): Promise<void>;
}

/** Notifications of a device that is gone cannot be stopped, and need not be. */
export const stopQuietly = (stop: BleStop): Promise<void> => stop().catch(() => {});

/** A timer that only tells, in the clear, one frame a notification. */
export interface PlainTimer {
  readonly kind: string;
  readonly names: RegExp;
  /** The same for the system's picker, which minds the case. */
  readonly namePrefixes: readonly string[];
  readonly ids: { readonly service: string; readonly notify: string };
  readonly decode: (frame: Uint8Array) => TimerDeviceEvent | undefined;
}

export async function startPlainTimerSession(
  link: TimerLink,
  onEvent: (event: TimerDeviceEvent) => void,
  decode: PlainTimer['decode'],
): Promise<TimerLinkSession> {
  const stop = await link.subscribe((frame) => {
    const event = decode(frame);
    if (event) onEvent(event);
  });
  return { cleanup: () => stopQuietly(stop) };
}
