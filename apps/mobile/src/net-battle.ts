/** The way to online rooms. The player's membership is kept in the keychain. */
import { createBattleApiClient } from '@tavrinel/client/battle/online/room/battle-api.ts';
import { createBattleSessionStore, type NetBattle } from '@tavrinel/client/battle/online/room/session-store.ts';
import { mobileApiUrl } from '@tavrinel/client/server/addresses.ts';
import { secureStorageAdapter } from './secure-storage.ts';

export const netBattle: NetBattle = {
  client: createBattleApiClient({ apiUrl: mobileApiUrl }),
  sessions: createBattleSessionStore(secureStorageAdapter),
};
