/** Other timers' files for tests, made from their descriptions. */
import initSqlJs from 'sql.js';

/**
 * `entries` becomes JSON text under `session<number>`, and a group's other fields go into
 * `sessionData`, again as text. Integer keys are listed in ascending order however they were
 * written.
 */
export const quarnelFile = (groups: Record<number, { entries: unknown[]; [data: string]: unknown }>): string => {
  const numbered = Object.entries(groups);
  const sessionData = Object.fromEntries(numbered.map(([number, { entries: _, ...data }]) => [number, data]));
  return JSON.stringify({
    ...Object.fromEntries(numbered.map(([number, { entries }]) => [`session${number}`, JSON.stringify(entries)])),
    properties: { sessionData: JSON.stringify(sessionData) },
  });
};

export async function sqliteFile(statements: string): Promise<Uint8Array> {
  const database = new (await initSqlJs()).Database();
  // `run` returns the database, so the export can follow at once; it must come before `close`.
  const bytes = database.run(statements).export();
  database.close();
  return bytes;
}
