import { type DBSchema, type IDBPDatabase, type IDBPObjectStore, openDB, type StoreNames } from 'idb';

/**
 * One connection to a database with one store, opened when first asked for and again when it was lost.
 * It yields to a tab that deletes or upgrades the database.
 */
export function lastingDatabase<Schema extends DBSchema>(
  name: string,
  storeName: string,
): () => Promise<IDBPDatabase<Schema>> {
  let connection: Promise<IDBPDatabase<Schema>> | undefined;
  const forget = () => {
    connection = undefined;
  };
  const open = () =>
    openDB<Schema>(name, 1, {
      upgrade: (database) => {
        (database as unknown as IDBPDatabase).createObjectStore(storeName);
      },
      blocking: (_current, _wanted, event) => {
        forget();
        (event.target as IDBDatabase).close();
      },
      terminated: forget,
    }).catch((error) => {
      forget();
      throw error;
    });
  return () => {
    connection ??= open();
    return connection;
  };
}

/**
 * Resolves when a single write is safe on the disk. It is committed at once: by itself it would wait for the answer, and
 * be dropped if the page closes before.
 */
export async function writeSafely<Schema extends DBSchema, Name extends StoreNames<Schema>>(
  database: IDBPDatabase<Schema>,
  name: Name,
  write: (store: IDBPObjectStore<Schema, [Name], Name, 'readwrite'>) => Promise<unknown>,
): Promise<void> {
  const transaction = database.transaction(name, 'readwrite', { durability: 'strict' });
  const written = write(transaction.store);
  transaction.commit();
  await Promise.all([written, transaction.done]);
}
