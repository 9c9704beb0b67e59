/*
 * Plays short lists of solves through the round simulation, its projection and the choice of the
 * solves that belong to a round. Solves are written as words of seconds and turned into records,
 * and settings are laid over the defaults, so that a table row names only what it is about.
 * Expected attempts are written as one word each, in order.
 */
import { expect, test } from 'vitest';
import { roundDefaults } from '../../records/results/round-format.ts';
import type { RoundSettings } from '../../records/settings/timer-settings.ts';
import type { Penalty, SolveRecord } from '../../records/timer-records.ts';
import { projectRound, roundWindow, simulateRound } from './round-simulation.ts';

const DNF = Number.POSITIVE_INFINITY;

/** Seconds, a penalty after a colon. */
const solvesOf = (text: string): SolveRecord[] =>
  (text.match(/\S+/g) ?? []).map((word, ts) => {
    // "29.99:+2" gives 29.99 seconds with the penalty "+2", and a bare "12" gets "ok". The
    // position serves as both date and id, so the first solve has the id "0".
    const [seconds, penalty = 'ok'] = word.split(':');
    return {
      id: `${ts}`,
      ts,
      event: '333',
      scramble: '',
      timeMs: Math.round(Number(seconds) * 1000),
      penalty: penalty as Penalty,
    };
  });
const round = (change: Partial<RoundSettings>): RoundSettings => ({ ...roundDefaults, on: true, ...change });
const minute = { limitMs: 60_000, cumulative: true };

// Each row holds the solves, the changed settings, the state of every attempt and some facts of
// the outcome. In "20 20 19 5 1" under a cumulative minute, 59 seconds are used after three, so
// the 5 exceeds the one second left. It still adds its time, making 64, and the last attempt
// becomes a DNS.
test.each<[string, Partial<RoundSettings>, string, object]>([
  ['', {}, 'pending pending pending pending pending', { status: 'idle', value: undefined }],
  ['10 12 9:DNF 11 13 1', {}, 'done done done done done', { official: 12_000, best: 10_000, endedBy: 'format' }],
  ['10 9:DNF', {}, 'done done pending pending pending', { status: 'running', value: 10_000, official: undefined }],
  [
    '31 29.99:+2 5',
    { format: 'mo3', cutoffMs: 30_000 },
    'done done ineligible',
    { status: 'cut', cutIndex: 2, official: undefined },
  ],
  ['30 31', { format: 'bo3', cutoffMs: 30_000 }, 'done done ineligible', { status: 'cut', official: 30_000 }],
  ['29.999 31', { format: 'mo3', cutoffMs: 30_000 }, 'done done pending', { cutoffMade: true, cutIndex: -1 }],
  ['40', { format: 'bo1', cutoffMs: 30_000 }, 'done', { status: 'done', cutoffActive: false }],
  [
    '20 19.999',
    { format: 'bo2', limitMs: 20_000 },
    'over done',
    { official: 19_999, budgetMs: undefined, nextLimitMs: 20_000 },
  ],
  ['20 20 19 5 1', minute, 'done done done over dns', { endedBy: 'limit', official: DNF, usedMs: 64_000, budgetMs: 0 }],
  ['20 20 19', { ...minute, format: 'mo3' }, 'done done done', { official: 19_670, budgetMs: 1000, endedBy: 'format' }],
  ['20:DNS 15:DNF', { ...minute, format: 'bo3' }, 'over over pending', { nextLimitMs: 45_000, best: DNF }],
])('the round of "%s" under %o', (solves, change, states, facts) => {
  const simulation = simulateRound(solvesOf(solves), round(change));
  expect(simulation.list.map(({ state, overLimit }) => (overLimit ? 'over' : state)).join(' ')).toBe(states);
  expect(simulation).toMatchObject(facts);
});

// A number in the last column is the slowest time allowed for each remaining attempt. Means round
// to the hundredth: after 9 seconds, two of 10.507 average 10.00467 and still count as 10.00,
// while 10.508 would give 10.01.
test.each<[string, Partial<RoundSettings>, number, number | 'achieved' | 'impossible']>([
  ['12', { format: 'bo3' }, 10_000, 10_000],
  ['9', { format: 'mo3' }, 10_000, 10_507],
  ['9 10 11 12', {}, 11_000, 'achieved'],
  ['9 10 11 12', {}, 9000, 'impossible'],
  ['9 10 11 12', {}, 10_000, 9014],
  ['9 10 11', { format: 'mo3' }, 10_000, 'achieved'],
  ['9 10 11', { format: 'mo3' }, 9990, 'impossible'],
  ['9 10.5', { format: 'mo3', cutoffMs: 9000 }, 10_000, 'impossible'],
  ['9 10.5', { format: 'bo3', cutoffMs: 9000 }, 10_000, 'achieved'],
])('after "%s" under %o a target of %d: %s', (solves, change, ms, outcome) => {
  expect(projectRound(solvesOf(solves), round(change), ms).target).toEqual({
    ms,
    achieved: outcome === 'achieved',
    impossible: outcome === 'impossible',
    needMs: typeof outcome === 'number' ? outcome : undefined,
  });
});

test('a round is the latest solves, until one is begun by hand: that stays on its first', () => {
  const solves = solvesOf('1 2 3 4 5 6 7');
  // Each character of the string becomes the id of one earlier solve; the rest of that record is
  // irrelevant to the window.
  const ids = (earlier?: string) =>
    roundWindow(
      solves,
      round({ format: 'mo3' }),
      earlier ? [...earlier].map((id) => ({ ...solves[0]!, id })) : undefined,
    )
      .map(({ id }) => id)
      .join('');
  // Without earlier solves the last three are taken. With all seven known nothing is left, and
  // with "01" known the round holds the next three, although newer solves exist.
  expect([ids(), ids('0123456'), ids('01')]).toEqual(['456', '', '234']);
  // An earlier solve was deleted; a new one is dated before an earlier one.
  expect([ids('0912'), ids('013')]).toEqual(['345', '245']);
});
