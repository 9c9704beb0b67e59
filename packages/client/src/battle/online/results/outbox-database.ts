/** Where results wait, and how to tell whether any do without the code that deals with them. */
import type { DBSchema } from 'idb';
import { lastingDatabase } from '../../../store/lasting-database.ts';

export const OUTBOX_NAME = 'tavrinel-net-outbox-v1';
export const OUTBOX_RETRY_MS = 10_000;

interface Outbox extends DBSchema {
  attempts: { key: string; value: unknown };
}

export const outboxDatabase = (name: string) => lastingDatabase<Outbox>(name, 'attempts');

const database = outboxDatabase(OUTBOX_NAME);

/** Opening would make the database, for which somebody who has never been in a room has no use. */
export async function isOutboxEmpty(): Promise<boolean> {
  const exists = (await indexedDB.databases()).some(({ name }) => name === OUTBOX_NAME);
  return !exists || (await (await database()).count('attempts')) === 0;
}
