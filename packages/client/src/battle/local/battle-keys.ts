/** A key for each player, named by what it types. */
import { isText } from '../../base/value-checks.ts';
import { MAX_PLAYERS } from './battle-state.ts';
import { type BattleStorage, parseStored } from './battle-storage.ts';

const KEYS_KEY = 'tavrinel_local_battle_keys_v1';

export const DEFAULT_LOCAL_BATTLE_KEYS: readonly string[] = Object.freeze([' ', 'Enter', 'q', 'p']);

const modifiers = ['Shift', 'Control', 'Alt', 'Meta'];

export const isValidBattleKey = (key: unknown): key is string =>
  isText(key) && key.length >= 1 && key.length <= 32 && !modifiers.includes(key);

/**
 * Single characters compare without case, so "Q" typed with Shift held is still the key "q".
 * Longer names such as "Enter" must match exactly.
 */
const normalizeBattleKey = (key: string): string => (key.length === 1 ? key.toLowerCase() : key);

function validateBattleKeys(value: unknown): string[] | undefined {
  if (!Array.isArray(value) || value.length !== MAX_PLAYERS || !value.every(isValidBattleKey)) return undefined;
  // Two keys that normalize alike shrink the set: "q" and "Q" among four leave three, and the
  // whole list is refused.
  return new Set(value.map(normalizeBattleKey)).size === MAX_PLAYERS ? [...value] : undefined;
}

export function battleKeyIndex(keys: readonly string[], key: string): number | undefined {
  const index = keys.map(normalizeBattleKey).indexOf(normalizeBattleKey(key));
  return index < 0 ? undefined : index;
}

/** Whoever had the key gets this player's old one. */
export function assignBattleKey(keys: readonly string[], index: number, key: string): string[] {
  const old = keys[index];
  if (old === undefined || !isValidBattleKey(key)) return [...keys];
  // With the default keys, giving "q" to index 0 finds owner 2 and yields "q", "Enter", " ", "p".
  // If the player already has the key, owner equals index and the first branch below wins, so
  // nothing is lost.
  const owner = battleKeyIndex(keys, key);
  return keys.map((other, at) => (at === index ? key : at === owner ? old : other));
}

export const createLocalBattleKeyStore = (storage: BattleStorage) => ({
  load: async () => validateBattleKeys(parseStored(storage.getItem(KEYS_KEY))) ?? [...DEFAULT_LOCAL_BATTLE_KEYS],
  async save(keys: readonly string[]): Promise<void> {
    // Checked before the write, so a refused list leaves the stored one as it was.
    if (!validateBattleKeys(keys)) throw new Error('invalid local battle keys');
    storage.setItem(KEYS_KEY, JSON.stringify(keys));
  },
});
