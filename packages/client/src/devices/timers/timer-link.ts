import type { BleStop } from '../../base/ble-transport.ts';

/** What a timer's protocol is given of the connection. Each notification is one packet. */
export interface TimerLink {
  subscribe(listener: (packet: Uint8Array) => void): Promise<BleStop>;
  write(packet: Uint8Array): Promise<void>;
}

export interface TimerSession {
  /** Never fails. */
  cleanup(): Promise<void>;
}

/** Notifications of a device that is gone cannot be stopped, and need not be. */
export const stopQuietly = (stop: BleStop): Promise<void> => stop().catch(() => {});
