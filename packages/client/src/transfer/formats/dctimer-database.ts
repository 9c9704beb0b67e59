/**
 * Reads the SQLite database of dcTimer, in either of its layouts: a table of results for each group, or one for all.
 *
 * The file decides nothing about a statement: tables are asked for by our own names, quoted, and values are bound.
 */
import initSqlJs, { type Database } from 'sql.js';
import engine from 'sql.js/dist/sql-wasm-browser.wasm?url&inline';
import { late } from '../../base/late.ts';
import type { ImportedSession } from '../../records/imported-sessions.ts';
import { eventOfCode, inIdOrder, type Row, solvesOfRows, trimmed, wholeNumberIn } from './dctimer-rows.ts';
import { hasSqliteHeader } from './sqlite-header.ts';

const loadEngine = late(async () => initSqlJs({ wasmBinary: await (await fetch(engine)).arrayBuffer() }));

/**
 * Only these names are put into a statement. They are in lower case because `namesFrom` lowers
 * what the file calls its tables; SQLite itself ignores the case of a table's name.
 */
type TableName = 'sessiontb' | 'resulttb' | 'resultstb' | 'scrtypetb' | `result${number}`;

/** A table that is not there has no columns and no rows. */
class Tables {
  private readonly names: ReadonlySet<string>;

  constructor(private readonly database: Database) {
    this.names = this.namesFrom("SELECT name FROM sqlite_master WHERE type='table'");
  }

  /**
   * Without `columns` this asks only whether the table exists, since `every` holds for an empty
   * list.
   */
  has(table: TableName, ...columns: string[]): boolean {
    if (!this.names.has(table)) return false;
    const present = this.namesFrom(`PRAGMA table_info("${table}")`);
    return columns.every((column) => present.has(column));
  }

  rows(table: TableName): Row[] {
    return this.has(table) ? this.query(`SELECT * FROM "${table}"`) : [];
  }

  /**
   * Throws if the table or its `sid` column is missing, and then the whole import comes back
   * empty, so call `has(table, 'sid')` first.
   */
  rowsOfGroup(table: TableName, group: number): Row[] {
    return this.query(`SELECT * FROM "${table}" WHERE sid = ?`, [group]);
  }

  /**
   * Works for any statement whose result has a `name` column, as both the list of tables and
   * `table_info` do.
   */
  private namesFrom(statement: string): Set<string> {
    return new Set(this.query(statement).map(({ name }) => String(name).toLowerCase()));
  }

  private query(statement: string, values: number[] = []): Row[] {
    // sql.js gives no result at all, not an empty one, when a statement yields no rows; hence the
    // fallbacks below.
    const [result] = this.database.exec(statement, values);
    const columns = result?.columns.map((column) => column.toLowerCase()) ?? [];
    return result?.values.map((cells) => Object.fromEntries(columns.map((name, place) => [name, cells[place]]))) ?? [];
  }
}

/** Solves without a date are placed shortly before now, group after group, so that they keep their order. */
const fallbackTime = (place: number, groupCount: number, nowMs: number) => nowMs - (groupCount - place) * 1_000_000;

const FIRST_SHARED_GROUP = 15;

/**
 * Group 0 is in `resulttb`, group 1 in `result2`, group 14 in `result15`, and group 15 onwards
 * share `resultstb`.
 */
const resultTableOf = (group: number): TableName =>
  group === 0 ? 'resulttb' : group < FIRST_SHARED_GROUP ? `result${group + 1}` : 'resultstb';

function readNumberedTables(tables: Tables, nowMs: number): ImportedSession[] {
  // A positive `sorting` is the rank; zero, a negative or a missing one gives way to the row's
  // place, counted from 1. Equal ranks keep the table's order, as the sort is stable.
  const groups = tables
    .rows('sessiontb')
    .map((row, place) => ({ row, rank: Math.max(0, wholeNumberIn(row.sorting) ?? 0) || place + 1 }))
    .sort((a, b) => a.rank - b.rank);
  return groups.flatMap(({ row }, place) => {
    const group = wholeNumberIn(row.id);
    // A row dropped here still counts in `place` and `groups.length`, so it leaves a gap in the
    // fallback times and moves no other group.
    if (group === undefined || group < 0) return [];
    const match = eventOfCode(row.type);
    const table = resultTableOf(group);
    const isShared = table === 'resultstb' && tables.has(table, 'sid');
    // Rows must be in id order first: an undated solve gets the group's fallback time plus its
    // place in this list. Groups lie 1,000,000 ms apart, so up to a million such solves stay
    // before the next group's.
    const solves = solvesOfRows(inIdOrder(isShared ? tables.rowsOfGroup(table, group) : tables.rows(table)), {
      event: match.event,
      fallbackTs: fallbackTime(place, groups.length, nowMs),
      hasDnfFlag: tables.has(table, 'resd'),
      hasStages: match.event === '333' && wholeNumberIn(row.mulp) === 3,
    });
    return { sessionId: `${group}`, name: trimmed(row.name) || `Session ${group + 1}`, ...match, solves };
  });
}

/**
 * Keeps the order of the rows within each group. Rows without a readable `sesid` are left out.
 */
function rowsByGroup(rows: readonly Row[]): Map<number, Row[]> {
  const byGroup = new Map<number, Row[]>();
  for (const row of rows) {
    const group = wholeNumberIn(row.sesid);
    if (group === undefined) continue;
    if (!byGroup.has(group)) byGroup.set(group, []);
    byGroup.get(group)?.push(row);
  }
  return byGroup;
}

/**
 * Group numbers come from three tables, since a group may have results or a type without being
 * named.
 */
function readSingleTable(tables: Tables, nowMs: number): ImportedSession[] {
  // Sorted before the split, so each group's rows are in id order already.
  const results = rowsByGroup(inIdOrder(tables.rows('resulttb')));
  const types = rowsByGroup(tables.rows('scrtypetb'));
  const named = tables
    .rows('sessiontb')
    .map((row) => [wholeNumberIn(row.rowid) ?? 0, trimmed(row.name)] as const)
    .sort(([a], [b]) => a - b);
  const mentioned = [...results.keys(), ...types.keys()].sort((a, b) => a - b).map((group) => [group, ''] as const);
  // A number counts once: named twice, its solves would arrive twice.
  const names = new Map([[0, 'Default']]);
  // The first entry for a number wins, and the named come first, so the empty names in `mentioned`
  // only fill gaps. Names for 2, 2 and 5 with mentions of 2, 3 and 4 give the order 0, 2, 5, 3, 4.
  // A missing `rowid` was read as 0 and is dropped here.
  for (const [group, name] of [...named, ...mentioned]) if (group > 0 && !names.has(group)) names.set(group, name);
  return [...names].map(([group, name], place) => {
    // The last type row of a group counts. A group with none stays unmatched.
    const match = eventOfCode(types.get(group)?.at(-1)?.type);
    const fallbackTs = fallbackTime(place, names.size, nowMs);
    // No `hasDnfFlag` is passed, so a DNF is known by penalty code 2 here.
    const solves = solvesOfRows(results.get(group) ?? [], { event: match.event, fallbackTs });
    return { sessionId: `${group}`, name: name || `Session ${group}`, ...match, solves };
  });
}

/** The groups in their order; none when the file is no such database or can't be read. */
export async function parseDctimerExport(bytes: Uint8Array): Promise<ImportedSession[]> {
  if (!hasSqliteHeader(bytes)) return [];
  let database: Database | undefined;
  try {
    database = new (await loadEngine()).Database(bytes);
    const tables = new Tables(database);
    // Asked first, so a file with the columns of both layouts is read as numbered tables.
    if (tables.has('sessiontb', 'id', 'type')) return readNumberedTables(tables, Date.now());
    // `table_info` lists declared columns only, so `rowid` has to be a column of its own; SQLite's
    // implicit one doesn't count.
    const isSingleTable = tables.has('sessiontb', 'rowid') && tables.has('resulttb', 'sesid', 'rest');
    return isSingleTable ? readSingleTable(tables, Date.now()) : [];
  } catch (error) {
    console.warn('[dctimer-import] database not read:', error);
    return [];
  } finally {
    // The engine keeps the database in its own memory, which garbage collection doesn't free. Both
    // readers are synchronous, so their work is over by now. `database` is undefined if loading or
    // opening failed.
    database?.close();
  }
}
