/*
 * Builds small SQLite files from statements and checks what `parseDctimerExport` makes of them, in
 * both layouts and for files that hold nothing readable. The clock is fixed, so the times given to
 * undated solves can be written out as numbers.
 */
import { expect, it, vi } from 'vitest';
import { parseDctimerExport } from './dctimer-database.ts';
import { eventOfCode } from './dctimer-rows.ts';
import { sqliteFile } from './file-fixtures.ts';

vi.spyOn(console, 'warn').mockImplementation(() => {});
vi.spyOn(Date, 'now').mockReturnValue(9_000_000);

const read = async (statements: string) => parseDctimerExport(await sqliteFile(statements));

it('reads groups from their numbered tables', async () => {
  // Sorting 9, 0, 1, 0, 10 gives the ranks 9, 2, 1, 4, 10, as 0 falls back to the row's place.
  // Group -1 is dropped but keeps its place among five, so group 0 is at place 3 and its undated
  // solves start at 9,000,000 - 2 × 1,000,000. The last table's name holds a quote and a
  // statement, which must stay a mere name.
  const groups = await read(`
    CREATE TABLE SessionTB (ID, type, name, sorting, mulp);
    INSERT INTO sessiontb VALUES (0, 33, ' ', 9, 3), (14, -29, ' Two ', 0, 3), (15, 352, 'Odd', 1, 0), (-1, 33, '', 0, 0), (3, 33, 'None', 10, 0);
    CREATE TABLE resulttb (id, rest, resp, resd, scr, time, note, moves, p1, p2, p3, p4);
    INSERT INTO resulttb VALUES
      (2, 5000, 2, 1, 4, '2023-02-30 10:00:00', '', '', 1000, 3000, 2000, 1500),
      (1, 7000, 1, 0, 'R', ' 2023-03-01T08:15:00 ', ' hm ', ' R U ', 1000, 3000, 2000, 1500),
      (3, '812.5', 1, NULL, '', '1960-01-01 00:00:00', '', '', NULL, 0, 0, 0),
      (4, -1, 0, 1, '', '', '', '', 0, 0, 0, 0), (5, x'31', 0, 1, '', '', '', '', 0, 0, 0, 0);
    CREATE TABLE result15 (result, penalty, scramble); INSERT INTO result15 VALUES (3000, 2, 'U');
    CREATE TABLE resultstb (sid, rest); INSERT INTO resultstb VALUES (15, 15), (16, 16);
    CREATE TABLE "x""; DROP TABLE sessiontb; --" (a);`);
  expect(groups.map(({ name, event, matched }) => [name, event, matched])).toEqual([
    ['Odd', '333', false],
    ['Two', '222', true],
    ['Session 1', '333', true],
    ['None', '333', true],
  ]);
  // In group 0, `resd` decides on DNF, so `resp` 2 with `resd` 1 is a plain solve. The solve of
  // 5000 has no stages because its first three phases add up to 6000. 30 February and 1960 both
  // fall back to the group's time plus the row's place.
  expect(groups.map(({ solves }) => solves.map(({ id: _, event: __, ...solve }) => solve))).toEqual([
    [{ timeMs: 15, penalty: 'ok', scramble: '', ts: 4_000_000 }],
    [{ timeMs: 3000, penalty: 'DNF', scramble: 'U', ts: 5_000_000 }],
    [
      { timeMs: 5000, penalty: 'ok', scramble: '', ts: 7_000_001 },
      { timeMs: 813, penalty: '+2', scramble: '', ts: 7_000_002 },
      {
        timeMs: 7000,
        penalty: 'DNF',
        scramble: 'R',
        ts: new Date(2023, 2, 1, 8, 15).getTime(),
        comment: 'hm',
        reconstruction: ['R U'],
        stages: { cross: 1000, f2l: 4000, oll: 6000, pll: 7000 },
      },
    ],
    [],
  ]);
});

it('reads groups from a single table, each once', async () => {
  // Group 2 is named twice and the first name stays; of its two types the last counts, and 64 >> 5
  // is 2, the family of 444. Groups 3 and 4 are known only from the other tables, so they follow
  // the named ones.
  const groups = await read(`
    CREATE TABLE sessiontb (rowid, name); INSERT INTO sessiontb VALUES (5, ''), (2, 'Big'), (2, 'Again');
    CREATE TABLE scrtypetb (sesid, type); INSERT INTO scrtypetb VALUES (2, 0), (2, 64), (4, 517);
    CREATE TABLE resulttb (id, sesid, rest); INSERT INTO resulttb VALUES (3, 2, 30), (2, 3, 20), (1, 2, 10);`);
  expect(
    groups.map(({ name, event, matched, solves }) => [name, matched && event, solves.map(({ timeMs }) => timeMs)]),
  ).toEqual([
    ['Default', false, []],
    ['Big', '444', [10, 30]],
    ['Session 5', false, []],
    ['Session 3', false, [20]],
    ['Session 4', 'fto', []],
  ]);
});

it('knows the event codes', () => {
  // The shift keeps the sign: -16 >> 5 is -1 and -16 & 31 is 16, the last entry of that family.
  // 543 has a known family, 16, but no event at 31.
  const events = [-32, -16, -1, 421, 543, 641, '33.9', null]
    .map(eventOfCode)
    .map(({ matched, event }) => matched && event);
  expect(events).toEqual(['333', '333mbld', false, 'gear', false, 'r3', '333', false]);
});

it('finds nothing in other, empty or broken databases', async () => {
  // It has the columns of both layouts but no rows.
  const empty = await sqliteFile('CREATE TABLE sessiontb (id, type, rowid); CREATE TABLE resulttb (sesid, rest)');
  // `slice` copies before `fill`, which writes in place and would otherwise spoil `empty` itself.
  // The first sixteen bytes are kept, so the header still passes and the failure comes from the
  // engine.
  const files = [
    new Uint8Array(3),
    empty,
    empty.slice(0, 5000),
    empty.slice().fill(255, 16),
    await sqliteFile('CREATE TABLE a (b)'),
  ];
  for (const file of files) expect(await parseDctimerExport(file)).toEqual([]);
});
