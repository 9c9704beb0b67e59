/*
 * Checks which room responses the parser accepts, and what the rules work out from a parsed room:
 * who is pending, who won, and a player's results and statistics. Each test changes a few fields
 * of one valid room, so a failure points to those fields. The values sit right at the limits, one
 * step to either side.
 */
import { expect, test } from 'vitest';
import {
  pendingRoundCount,
  playerRoomStats,
  playerRoundResults,
  roomRoundHistory,
  syncStartGate,
} from './room-rules.ts';
import { parseBattleRoom } from './room-state.ts';

/**
 * Last seen at 20000, the same moment as the room's `now`, so this player counts as present unless
 * a test sets `seen` back.
 */
const player = { name: 'A', joined: 1, seen: 20_000, ph: 'idle', at: 1 };
/**
 * `fields` is spread last and replaces whole fields, not parts of them. The id "constructor" is
 * there because plain objects inherit that name: a lookup that doesn't check for own keys finds a
 * function instead of nothing.
 */
const roomWith = (fields: object) =>
  parseBattleRoom({
    ...{ code: '0123', revision: 1, videoGeneration: 'a'.repeat(36), roundRoster: [], event: '333', round: 1 },
    ...{ scrambles: {}, results: {}, history: [], scores: {}, admin: '', syncStart: true, startAt: null, now: 20_000 },
    players: { aaaaaa: player, constructor: player },
    ...fields,
  });

// Each row spoils one thing in a room that is otherwise valid. A `startAt` of null passes, while
// undefined is refused.
test.each([
  { revision: 0 },
  { videoGeneration: 'a'.repeat(35) },
  { roundRoster: ['bbbbbb'] },
  { roundRoster: ['aaaaaa', 'aaaaaa'] },
  { roundRoster: ['constructor'], players: {} },
  { results: { '01': {} } },
  { results: { 1: { aaaaaa: { t: -1, p: 'ok' } } } },
  { results: { 1: { aaaaaa: { t: 1, p: 'DNF' } } } },
  { scores: { aaaaaa: 1.5 } },
  { players: { aaaaaa: { ...player, event: '' } } },
  { history: [null] },
  { scrambles: { 333: 'R'.repeat(20_001) } },
  { startAt: undefined },
])('a room with %j is refused', (fields) => {
  expect(() => roomWith(fields)).toThrow('invalid battle room response');
});

test('what a player leaves out may be null, and a name without an end is cut', () => {
  const guest = { ...player, name: 'A'.repeat(1e6), event: null, wcaId: null, iso2: null };
  const { players } = roomWith({ players: { bbbbbb: guest } });
  expect(players.bbbbbb).toEqual({ ...player, name: 'A'.repeat(500) });
});

// The room's `now` is 20000, so 5000 is 15 seconds ago and still counts as present; 4999 is a
// millisecond longer and does not.
test.each([
  [5000, 2, true],
  [4999, 1, false],
])('with a rival last seen at %i, %i are pending; "constructor" has no result of its own', (seen, pending, gated) => {
  const room = roomWith({ players: { aaaaaa: { ...player, seen }, constructor: player }, results: { 1: {} } });
  expect([pendingRoundCount(room), syncStartGate(room, 'constructor').gated]).toEqual([pending, gated]);
  expect(playerRoundResults(room, 'constructor')).toEqual([]);
});

// In 333, 7500 with "+2" makes 9500 and ties with the plain 9500, while 9501 misses by a
// millisecond. The only 222 result is a DNF, so that event has no winner.
test('each event has its winners, ties and all, and none where nobody finished', () => {
  const entries = [
    ['aaaaaa', 'pyra', 3000, 'ok'],
    ['bbbbbb', '333', 9500, 'ok'],
    ['cccccc', '333', 7500, '+2'],
    ['dddddd', '333', 9501, 'ok'],
    ['eeeeee', '222', 1000, 'dnf'],
  ] as const;
  const room = roomWith({
    players: Object.fromEntries(entries.map(([id, event]) => [id, { ...player, event }])),
    results: { 1: Object.fromEntries(entries.map(([id, , t, p]) => [id, { t, p }])) },
  });
  expect(roomRoundHistory(room)[0]?.winners).toEqual(['bbbbbb', 'cccccc', 'aaaaaa']);
});

// Round 1 stands both in `results` and in `history` here, and adding the two up would give 2.
test('a round that is still shown after the room has moved on counts once', () => {
  const results = { aaaaaa: { t: 5000, p: 'ok' } };
  const history = [{ round: 1, scrambles: {}, playerEvents: {}, results, winners: [] }];
  expect(playerRoundResults(roomWith({ results: { 1: results }, history }), 'aaaaaa')).toHaveLength(1);
});

// The DNF has a time of 1, which would be the best single if its penalty were overlooked. The
// average drops 1000 and the DNF, and 2000, 3000 and 4001 make 9001, a third of which comes to
// 3000 without the fraction.
test('one DNF spoils the mean, and not the average of five', () => {
  const results = [1000, 2000, 3000, 4001].map((t) => ({ t, p: 'ok' as const }));
  expect(playerRoomStats([...results, { t: 1, p: 'dnf' }])).toEqual({
    count: 5,
    single: 1000,
    ao5: 3000,
    mean: Infinity,
  });
});
