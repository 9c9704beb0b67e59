/** The client as the app holds it. Its code arrives once there is a session, a link to look at, or a wish to sign in. */
import { late } from '../../base/late.ts';
import type { SecureStorage } from '../../base/secure-storage.ts';
import { SESSION_KEY } from './auth-records.ts';
import type { InstalledAuthClient } from './installed-auth-client.ts';

export type AuthClient = Pick<
  InstalledAuthClient,
  'restore' | 'readSession' | 'start' | 'finish' | 'issueWebSessionTicket' | 'logout'
>;

export function lateAuthClient(storage: SecureStorage, load: () => Promise<AuthClient>): AuthClient {
  const client = late(load);
  return {
    restore: async (meanwhile) =>
      (await storage.getItem(SESSION_KEY)) === null ? undefined : (await client()).restore(meanwhile),
    readSession: async () => (await client()).readSession(),
    start: async (language, provider) => (await client()).start(language, provider),
    finish: async (address) => (await client()).finish(address),
    issueWebSessionTicket: async () => (await client()).issueWebSessionTicket(),
    logout: async () => (await client()).logout(),
  };
}
