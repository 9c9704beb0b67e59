/**
 * Where finished rounds are kept.
 *
 * Every change starts from what is stored at that moment, so a second window loses nothing. A round that found no
 * room stays in the list and goes with the next write. A text that can't be read whole is copied aside before it is
 * replaced.
 */
import { createStore } from 'zustand/vanilla';
import { type LocalBattleRound, parseLocalBattleRounds, soundRounds, unsoundEntries } from './battle-rounds.ts';
import { type BattleStorage, parseStored } from './battle-storage.ts';

const ROUNDS_KEY = 'tavrinel_local_battle_rounds_v1';

type Rounds = readonly LocalBattleRound[];

export function createLocalBattleRoundStore(storage: BattleStorage) {
  /** The last text known to be sound, which needs no second look. */
  let known: { text: string | null; rounds: Rounds } = { text: null, rounds: [] };

  function putAside(text: string): void {
    for (let copy = 1; ; copy++) {
      const key = `${ROUNDS_KEY}_unreadable_${copy}`;
      if ((storage.getItem(key) ?? text) !== text) continue;
      storage.setItem(key, text);
      return;
    }
  }

  function keepUnreadableText(): void {
    const text = storage.getItem(ROUNDS_KEY);
    if (text === null || text === known.text) return;
    const stored = parseStored(text);
    if (parseLocalBattleRounds(stored)) return;
    try {
      putAside(text);
    } catch (error) {
      if (!Array.isArray(stored)) throw error;
      // A long history has no room for its double, and could never be written or cleared again.
      putAside(JSON.stringify(unsoundEntries(stored)));
    }
  }

  function read(): Rounds {
    const text = storage.getItem(ROUNDS_KEY);
    if (text === known.text) return known.rounds;
    const stored = parseStored(text);
    return Array.isArray(stored) ? soundRounds(stored) : [];
  }

  return {
    read,
    load: async () => read(),
    async save(list: Rounds): Promise<void> {
      const rounds = parseLocalBattleRounds(list);
      if (!rounds) throw new Error('invalid local battle rounds');
      keepUnreadableText();
      const text = JSON.stringify(rounds);
      storage.setItem(ROUNDS_KEY, text);
      known = { text, rounds };
    },
    async clear(): Promise<void> {
      keepUnreadableText();
      storage.removeItem(ROUNDS_KEY);
    },
  };
}

const withRound = (rounds: Rounds, round: LocalBattleRound): Rounds =>
  rounds.some(({ id }) => id === round.id)
    ? rounds.map((other) => (other.id === round.id ? round : other))
    : [...rounds, round];

export class RoundHistory {
  /** Oldest first. */
  readonly rounds = createStore<Rounds>(() => []);
  private readonly store: ReturnType<typeof createLocalBattleRoundStore>;
  private unsaved: Rounds = [];
  private lastTurn: Promise<unknown> = Promise.resolve();

  constructor(storage: BattleStorage) {
    this.store = createLocalBattleRoundStore(storage);
  }

  get hasUnsaved(): boolean {
    return this.unsaved.length > 0;
  }

  /** The stored rounds that began at this moment, whichever window finished them. */
  begunAt(ts: number): Rounds {
    return this.store.read().filter((round) => round.ts === ts);
  }

  /** Also stores what is not stored yet. */
  load(): Promise<void> {
    return this.inTurn(async (rounds) => {
      if (this.hasUnsaved) await this.store.save(rounds);
      return rounds;
    });
  }

  /** Takes the place of the round with its id, if there is one. */
  record(round: LocalBattleRound): Promise<void> {
    this.unsaved = withRound(this.unsaved, round);
    this.rounds.setState((rounds) => withRound(rounds, round), true);
    return this.load();
  }

  delete(id: string): Promise<void> {
    return this.inTurn(async (rounds) => {
      const kept = rounds.filter((round) => round.id !== id);
      await this.store.save(kept);
      return kept;
    });
  }

  clear(): Promise<void> {
    return this.inTurn(() => this.store.clear().then(() => []));
  }

  /** `write` is given every round, and answers those that are stored when it is done. */
  private inTurn(write: (rounds: Rounds) => Promise<Rounds>): Promise<void> {
    const take = async () => {
      const stored = await this.store.load();
      const included = this.unsaved;
      const written = await write(included.reduce(withRound, stored));
      this.unsaved = this.unsaved.filter((round) => !included.includes(round));
      this.rounds.setState(this.unsaved.reduce(withRound, written), true);
    };
    const turn = this.lastTurn.then(take, take);
    this.lastTurn = turn;
    return turn;
  }
}
