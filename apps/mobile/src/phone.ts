/** The phone's services as the app core asks for them. A plain browser answers most of them in its own way. */
import { App } from '@capacitor/app';
import { Capacitor } from '@capacitor/core';
import { Haptics, ImpactStyle } from '@capacitor/haptics';
import { Network } from '@capacitor/network';
import { hasServer } from '@tavrinel/client/base/build-addresses.ts';
import type { AppHost } from '@tavrinel/client/shell/app-host.ts';
import type { WakeLockRequest } from '@tavrinel/client/shell/solving/screen-wake-lock.ts';
import {
  type HapticCue,
  useInstalledTimerEffects,
} from '@tavrinel/client/shell/solving/use-installed-timer-effects.ts';
import { copyText } from './copy-text.ts';
import { APP_VERSION } from './version.ts';

/**
 * Asked anew at each call. It decides here which wake lock is passed on and, as this module loads,
 * whether Bluetooth is offered without `navigator.bluetooth`.
 */
const isInstalled = () => Capacitor.isNativePlatform();
/**
 * The module loads at the first request for the lock. Later calls find it in the module cache and
 * so share one `nativeKeepAwakeRequest`.
 */
const keepAwake: WakeLockRequest = async () => (await import('./screen-awake.ts')).nativeKeepAwakeRequest();

function playHapticCue(cue: HapticCue): void {
  const style = cue === 'ready' ? ImpactStyle.Medium : ImpactStyle.Light;
  // Nothing waits for the impact, so a cue neither delays its caller nor fails it.
  Haptics.impact({ style }).catch(() => {}); // not every device can
}

/** The browser that opens over the app knows web pages only. A letter goes to the system, which has an app for it. */
async function openExternal(url: string): Promise<void> {
  // The match ignores case, as schemes do, so `MAILTO:` counts too.
  if (/^mailto:/i.test(url)) location.assign(url);
  else await (await import('@capacitor/browser')).Browser.open({ url });
}

/**
 * Most device code sits behind `import()` and loads when it is first asked for.
 * `createBleTransport` and `netBattle` may be undefined. That is settled once, as this module
 * loads, and it tells the core that the feature is absent.
 */
export const phone: AppHost = {
  version: APP_VERSION,
  isInstalled,
  addBackButtonListener: (listener) => App.addListener('backButton', listener),
  // The plugin's status object is cut down to its `connected` flag, here and in
  // `getNetworkStatus`, so both give the core a plain boolean.
  addNetworkListener: (listener) => Network.addListener('networkStatusChange', ({ connected }) => listener(connected)),
  getNetworkStatus: async () => (await Network.getStatus()).connected,
  exitApp: () => App.exitApp(),
  openExternal,
  exportFile: async (...file) => (await import('./export-file.ts')).exportFile(...file),
  print: async (title) => (await import('./print.ts')).print(title),
  secureStorage: async () => (await import('./secure-storage.ts')).secureStorageAdapter,
  authBinding: async () => (await import('./launch-links.ts')).launchLinkSource(),
  writeClipboardText: copyText,
  createBleTransport:
    isInstalled() || 'bluetooth' in navigator
      ? async () => new (await import('./ble-transport.ts')).PhoneBleTransport()
      : undefined,
  createStackmatSource: async () =>
    (await import('@tavrinel/client/devices/stackmat/stackmat-source.ts')).createStackmatSource(),
  netBattle: hasServer ? async () => (await import('./net-battle.ts')).netBattle : undefined,
  useTimerEffects: (phase) => useInstalledTimerEffects(phase, playHapticCue, isInstalled() ? keepAwake : undefined),
};
