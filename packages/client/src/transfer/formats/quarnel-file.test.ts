/*
 * Checks Quarnel's format in both directions: solves written by `buildQuarnelExport` are read back
 * by `parseQuarnelExport`, and hand-made files from `quarnelFile` cover odd entries, broken texts
 * and group names. The last test follows the groups on through `mapImportSessions` and
 * `checkedSessions`. The clock stands at 5000, so that value in `ts` shows that an entry's own
 * date was refused.
 */
import { expect, it, vi } from 'vitest';
import { TIMER_EVENTS } from '../../catalogue/timer-events.ts';
import { solvesOf } from '../../records/solve-fixtures.ts';
import { quarnelFile } from './file-fixtures.ts';
import { matchEventByName } from './quarnel-events.ts';
import { buildQuarnelExport, parseQuarnelExport } from './quarnel-file.ts';
import { checkedSessions, mapImportSessions } from './staged-sessions.ts';

vi.spyOn(console, 'warn').mockImplementation(() => {});
vi.spyOn(Date, 'now').mockReturnValue(5000);

const solvesIn = (...entries: unknown[]) => parseQuarnelExport(quarnelFile({ 1: { entries } }))[0]?.solves;

it('brings every event and every penalty back from its own export; custom alone becomes 3x3x3', () => {
  const results = (event: (typeof TIMER_EVENTS)[number]['id']) => solvesOf([9.5, '8+2', 'DNF', 'DNS'], event);
  // The groups come back in the order of TIMER_EVENTS, which lets the two lists be compared place
  // by place.
  const { json, sessionCount } = buildQuarnelExport(
    Object.fromEntries(TIMER_EVENTS.map(({ id }) => [id, results(id)])),
  );
  const withAnyId = (solve: object) => ({ ...solve, id: expect.any(String) });
  expect(sessionCount).toBe(TIMER_EVENTS.length);
  // An unmatched group would put `false` in the list in place of its solves and so fail the
  // comparison.
  expect(parseQuarnelExport(json).map(({ matched, solves }) => matched && solves)).toEqual(
    TIMER_EVENTS.map(({ id }) => results(id === 'custom' ? '333' : id).map(withAnyId)),
  );
});

it('writes whole milliseconds, seconds and the DNS comment', () => {
  const solves = solvesOf(['0.9874+2', 'DNS'], 'sphere').map((solve) => ({ ...solve, comment: ' late ', ts: 1999 }));
  // The empty 333 list gets no group, so sphere is number 1. 987.4 ms is written as 987 and a `ts`
  // of 1999 as second 1. The comment loses its outer spaces only behind the DNS mark.
  expect(JSON.parse(buildQuarnelExport({ '333': [], sphere: solves }).json)).toEqual({
    session1: `[[[2000,987],"R U R'"," late ",1],[[-1,9999],"R U R'","DNS late",1]]`,
    properties: {
      sessionData: expect.stringMatching(
        /^{"1":{"name":".+","opt":{"scrType":"333"},"rank":1,"tavrinelEvent":"sphere"}}$/,
      ),
    },
  });
});

// The mark needs a space or the end after it, so "DNSx" stays a DNF with its comment whole. A null
// date counts as 0, while a negative, a far too large and an unreadable one give way to the clock.
// The splits in an entry run from the last to the first.
it.each([
  [[[-1, 6000], 'R', 'DNS  late ', 2], { penalty: 'DNS', comment: 'late ', ts: 2000 }],
  [[[-1, 6000], 'R', 'DNSx', '2'], { penalty: 'DNF', comment: 'DNSx', ts: 2000 }],
  [[['2000', -4], 7, 'DNS', null], { penalty: '+2', timeMs: 0, scramble: '', comment: 'DNS', ts: 0 }],
  [[[0, 7000, 5000, 3000, 1000], '', '', 1], { stages: { cross: 1000, f2l: 3000, oll: 5000, pll: 7000 } }],
  [[[0, 1], '', '', -1], { ts: 5000 }],
  [[[0, 1], '', '', 1e13], { ts: 5000 }],
  [[[0, 1], '', '', 'soon'], { ts: 5000 }],
])('reads the entry %j', (entry, solve) => expect(solvesIn(entry)).toMatchObject([solve]));

it('passes over what is no entry, and finds nothing in what is no export', () => {
  // In turn: no array, only three fields, no time, a time that is no number, and a time that is a
  // list.
  expect(solvesIn(3, [[0, 1], '', ''], [[0], '', '', 1], [[0, 'x'], '', '', 1], [[0, []], '', '', 1])).toEqual([]);
  // Valid JSON, 100,000 arrays deep. As a group's entries it is a list whose one item is too short
  // to be a solve; as a name it isn't text, so the group is called by its number.
  const nested = '['.repeat(100_000) + ']'.repeat(100_000);
  const texts = ['', '{"session1":', 'null', '{"properties":{}}', '{"session1":"{}"}', nested];
  expect(texts.flatMap(parseQuarnelExport)).toEqual([]);
  expect(
    parseQuarnelExport(`{"session1":${nested},"properties":{"sessionData":{"1":{"name":${nested}}}}}`),
  ).toMatchObject([{ name: 'Session 1', solves: [] }]);
});

// "constructor" is a property that plain objects inherit, and must not be found as an event.
it.each([
  ['Pyraminx Duo (2)', 'pyraminx_duo'],
  ['My 3x3 OH', '333'],
  ['old 5x5 FTO', 'fto5'],
  ['Session 7', '777'],
  ['my 4 × 4 octahedron', 'octahedron4'],
  ['3x3 + Skewb fun', 'cube3skewb'],
  ['我的三阶 ＋ 直升机', 'cube3heli'],
  ['constructor', undefined],
])('takes a group named %s for %s', (name, event) => {
  expect(matchEventByName(name)).toEqual({ event: event ?? '333', matched: event !== undefined });
});

it('orders groups by rank, and asks for the event of those alone that have solves', async () => {
  const entries = [[[0, 1], '', '', 1]];
  const staged = parseQuarnelExport(
    quarnelFile({
      1: { entries, name: 'Odd', rank: 3 },
      2: { entries: [], name: 'Empty', rank: 2 },
      3: { entries, scrType: '333', tavrinelEvent: 'pyraminx_duo', rank: 1 },
    }),
  );
  // Group 3 claims an event whose stored type differs from "333", so the type wins and nothing is
  // asked. Group 2 has no solves, so its unknown event isn't asked for either.
  expect(mapImportSessions(staged)).toMatchObject({ solveCount: 2, unresolvedSessionIds: ['1'] });
  // An empty answer reopens a group that had been matched.
  expect(mapImportSessions(staged, { 1: '222', 3: '' }).unresolvedSessionIds).toEqual(['3']);
  const sessions = await checkedSessions(mapImportSessions(staged, { 1: '222' }).sessions);
  expect(sessions.map(({ name, event, solves }) => [name, event, solves[0]?.event])).toEqual([
    ['Session 3', '333', '333'],
    ['Empty', undefined, undefined],
    ['Odd', '222', '222'],
  ]);
});
