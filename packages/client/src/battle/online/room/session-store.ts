/** The room that the player is in, kept across restarts with the phone's other secrets. */
import type { SecureStorage } from '../../../base/secure-storage.ts';
import { asRecord, isText } from '../../../base/value-checks.ts';
import { type BattleApiClient, type BattleCredentials, isBattleCredentials } from './battle-api.ts';
import { isRoomCode } from './room-state.ts';

const KEY = 'net_battle_session';

export interface BattleSession extends BattleCredentials {
  readonly code: string;
  readonly name: string;
}

/** What a host offers for online battles. */
export interface NetBattle {
  readonly client: BattleApiClient;
  readonly sessions: ReturnType<typeof createBattleSessionStore>;
}

function parseBattleSession(value: unknown): BattleSession | undefined {
  const { code, name } = asRecord(value);
  if (!isBattleCredentials(value) || !isRoomCode(code) || !isText(name)) return undefined;
  return { code, name, playerId: value.playerId, playerToken: value.playerToken };
}

export function createBattleSessionStore(storage: SecureStorage) {
  let lastTurn: Promise<unknown> = Promise.resolve();
  function inTurn<Value>(work: () => Promise<Value>): Promise<Value> {
    const turn = lastTurn.then(work);
    lastTurn = turn.catch(() => {}); // its caller received it
    return turn;
  }
  const read = async () => parseBattleSession(JSON.parse((await storage.getItem(KEY)) ?? 'null'));
  return {
    /** What can't be read is no session, and stays where it is. */
    load: () => inTurn(read).catch(() => undefined),
    /** Nothing is stored, as after leaving. Fails where that can't be told. */
    isEmpty: () => inTurn(async () => (await storage.getItem(KEY)) === null),
    save: (session: BattleSession) =>
      inTurn(async () => {
        const checked = parseBattleSession(session);
        if (!checked) throw new Error('invalid battle session');
        await storage.setItem(KEY, JSON.stringify(checked));
      }),
    clear: () => inTurn(() => storage.removeItem(KEY)),
  };
}
