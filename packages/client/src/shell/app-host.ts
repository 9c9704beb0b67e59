/**
 * What the app core may ask of the phone. The entry module builds one such object and hands it to
 * the core, which thus runs wherever these members do: on a phone, in a browser, in a test.
 *
 * A member that the first screen does not need answers by a promise, so that the host can fetch its code late.
 */

import type { InstalledAuthBinding } from '../account/sign-in/installed-auth.ts';
import type { BleTransport } from '../base/ble-transport.ts';
import type { SecureStorage } from '../base/secure-storage.ts';
import type { TimerPhase } from '../base/timer-phase.ts';
import type { NetBattle } from '../battle/online/room/session-store.ts';
import type { StackmatSource } from '../devices/stackmat/stackmat-source.ts';

export interface AppHost {
  readonly version: string;
  /** True in the app from a store, false in a browser. */
  isInstalled(): boolean;
  addBackButtonListener(listener: () => void): unknown;
  addNetworkListener(listener: (connected: boolean) => void): unknown;
  getNetworkStatus(): Promise<boolean>;
  exitApp(): unknown;
  openExternal(url: string): Promise<unknown>;
  /** Fails with an `AbortError` when the person closes the share sheet. */
  exportFile(data: string | Blob, filename: string, mime: string): Promise<unknown>;
  /** Prints the page, and ends when that is over. */
  print(title: string): Promise<unknown>;
  /** Shared by all who keep a secret; each has keys of its own. */
  secureStorage(): Promise<SecureStorage>;
  authBinding(): Promise<InstalledAuthBinding>;
  writeClipboardText(text: string): Promise<unknown>;
  /** A new Bluetooth LE central; absent in a browser without Web Bluetooth. */
  createBleTransport?: (() => Promise<BleTransport>) | undefined;
  /** A listener to a Stackmat timer at the microphone input. */
  createStackmatSource?: (() => Promise<StackmatSource>) | undefined;
  /** The way to online rooms; absent where no server would answer. */
  netBattle?: (() => Promise<NetBattle>) | undefined;
  /** Haptic cues and the lit screen that go with a timer phase. */
  useTimerEffects(phase: TimerPhase): void;
}
