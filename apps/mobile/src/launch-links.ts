/** The part of signing in that every start needs: the links that reach the app, and a look into the keychain. */
import { App } from '@capacitor/app';
import { Capacitor } from '@capacitor/core';
import type { InstalledAuthBinding } from '@tavrinel/client/account/sign-in/installed-auth.ts';
import { lateAuthClient } from '@tavrinel/client/account/sign-in/late-auth-client.ts';
import { secureStorageAdapter } from './secure-storage.ts';

const signIn = () => import('./sign-in.ts');

export const launchLinkSource = async (): Promise<InstalledAuthBinding> => ({
  client: lateAuthClient(secureStorageAdapter, async () => (await signIn()).authClient),
  async getLaunchUrls() {
    const launch = await App.getLaunchUrl();
    return launch?.url ? [launch.url] : [];
  },
  listen: (onAddress) => App.addListener('appUrlOpen', ({ url }) => onAddress(url)),
  // Also with nobody signed in: a registration may still wait to be withdrawn.
  push: Capacitor.isNativePlatform() ? (await signIn()).pushBinding() : undefined,
});
