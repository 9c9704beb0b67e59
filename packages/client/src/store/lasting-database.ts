import { type DBSchema, type IDBPDatabase, openDB } from 'idb';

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
