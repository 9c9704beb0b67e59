/** The database in which results wait. Every instance of the app on the device shares it. */
import { asRecord } from '../../../base/value-checks.ts';
import { type BattleJournalEntry, parseJournalEntry, withPenaltyOf } from './journal-entry.ts';
import { OUTBOX_NAME, outboxDatabase } from './outbox-database.ts';

export function createOutboxStorage(name = OUTBOX_NAME) {
  const database = outboxDatabase(name);

  /** Reads and writes in one transaction. `null` deletes, and nothing leaves the stored value alone. */
  async function change<Next extends BattleJournalEntry | null | undefined>(
    id: string,
    decide: (stored: unknown) => Next,
  ): Promise<Next> {
    const { store, done } = (await database()).transaction('attempts', 'readwrite', { durability: 'strict' });
    async function write(): Promise<Next> {
      const next = decide(await store.get(id));
      if (next !== undefined) await (next ? store.put(next, id) : store.delete(id));
      return next;
    }
    return (await Promise.all([write(), done]))[0];
  }

  const replace = async (id: string, revision: string, next: BattleJournalEntry | null): Promise<void> =>
    void (await change(id, (stored) => (asRecord(stored).revision === revision ? next : undefined)));

  return {
    load: async (): Promise<unknown[]> => (await database()).getAll('attempts'),
    /** Answers with what was stored, which keeps the record that was there first. */
    put: (entry: BattleJournalEntry): Promise<BattleJournalEntry> =>
      change(entry.record.context.id, (stored) => {
        const first = parseJournalEntry(stored);
        if (stored !== undefined && !first) throw new Error('Invalid pending online results');
        return { ...entry, record: withPenaltyOf(entry.record, first?.record) };
      }),
    update: (entry: BattleJournalEntry) => replace(entry.record.context.id, entry.revision, entry),
    remove: (id: string, revision: string) => replace(id, revision, null),
    /**
     * A page served without encryption has no locks. It works without one rather than never saving a result: saving and
     * uploading twice do no harm, and the revisions guard the outbox.
     */
    exclusive: async <Outcome>(task: () => Promise<Outcome>): Promise<Outcome> =>
      globalThis.navigator?.locks ? navigator.locks.request(name, task) : task(),
  };
}

export type OutboxStorage = ReturnType<typeof createOutboxStorage>;
