/** The small key-value store in which a local battle keeps its rounds, keys and settings. Any call may throw. */
export type BattleStorage = Pick<Storage, 'getItem' | 'setItem' | 'removeItem'>;

/** What a stored text holds; nothing where it is missing or no JSON. */
export function parseStored(text: string | null): unknown {
  try {
    return text === null ? undefined : JSON.parse(text);
  } catch {
    return undefined;
  }
}
