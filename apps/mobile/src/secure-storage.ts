/** The phone's keychain. What it holds is readable only while the phone is unlocked, and never leaves it. */
import { SecureStorage as Keychain, KeychainAccess } from '@aparajita/capacitor-secure-storage';
import { late } from '@tavrinel/client/base/late.ts';
import type { SecureStorage } from '@tavrinel/client/base/secure-storage.ts';

const access = KeychainAccess.whenUnlockedThisDeviceOnly;

// One after another: first calls made together would each set up a plugin object of their own.
const configured = late(async () => {
  await Keychain.setKeyPrefix('tavrinel_mobile_');
  await Keychain.setSynchronize(false);
  await Keychain.setDefaultKeychainAccess(access);
});

export const secureStorageAdapter: SecureStorage = {
  async getItem(key) {
    await configured();
    const value = (await Keychain.get(key, false, false)) ?? null;
    if (value !== null && typeof value !== 'string') throw new Error('Invalid mobile secure-storage value');
    return value;
  },
  async setItem(key, text) {
    await configured();
    await Keychain.set(key, text, false, false, access);
  },
  async removeItem(key) {
    await configured();
    await Keychain.removeItem(key);
  },
};
