/** What signing in needs of the phone: its browser, its keychain, and its push messages. */
import { App } from '@capacitor/app';
import { Browser } from '@capacitor/browser';
import { Capacitor } from '@capacitor/core';
import { PushRegistrar } from '@tavrinel/client/account/push/push-registrar.ts';
import { pushRequestBy } from '@tavrinel/client/account/push/push-request.ts';
import type { PushBinding } from '@tavrinel/client/account/push/push-sync.ts';
import { InstalledAuthClient } from '@tavrinel/client/account/sign-in/installed-auth-client.ts';
import { platformFetcher } from '@tavrinel/client/server/request.ts';
import { RecordPush } from './record-push.ts';
import { secureStorageAdapter } from './secure-storage.ts';

const randomBytes = (count: number) => crypto.getRandomValues(new Uint8Array(count));

/**
 * Rejects in a plain browser, so that whatever needs the app's id there stops instead of going on
 * without one.
 */
async function getAppId(): Promise<string> {
  if (!Capacitor.isNativePlatform()) throw new Error('native login unavailable');
  return (await App.getInfo()).id;
}

export const pushBinding = (): PushBinding => ({
  registrar: new PushRegistrar({
    ...RecordPush,
    storage: secureStorageAdapter,
    appId: getAppId,
    // Each call makes a new identity. The 32 random bytes become 64 hex digits: padding turns byte
    // 10 into `0a`, not `a`, which keeps the length fixed.
    identity: () => ({
      installationId: crypto.randomUUID(),
      secret: Array.from(randomBytes(32), (byte) => byte.toString(16).padStart(2, '0')).join(''),
    }),
    request: pushRequestBy(platformFetcher),
  }),
  // The event also comes when the app leaves the front. `isActive` is false then, and `onActive`
  // is not called.
  listenActive: (onActive) => App.addListener('appStateChange', ({ isActive }) => isActive && onActive()),
});

export const authClient = new InstalledAuthClient({
  storage: secureStorageAdapter,
  fetcher: platformFetcher,
  now: Date.now,
  randomBytes,
  // `digest` gives a bare ArrayBuffer, so its 32 bytes are wrapped for the client. `slice` hands
  // it a copy that has a buffer of its own.
  digestSha256: async (bytes) => new Uint8Array(await crypto.subtle.digest('SHA-256', bytes.slice())),
  getAppId,
  openBrowser: (url) => Browser.open({ url }),
  closeBrowser: () => Browser.close(),
});
