/*
 * Checks the path from typed text to stored solve without rendering anything: first the time
 * parser, then the whole form through `build`, then the fewest-moves reader and its check against
 * a scramble. Most cases are table rows, and errors are compared by their English text, so a
 * change of wording in the labels shows up here too.
 */
import { expect, test } from 'vitest';
import { checkFmcSolution, parseFmcSolution } from './fmc-solution.ts';
import { buildManualEntry, emptyManualEntry, type ManualEntryForm } from './manual-entry.ts';
import { manualEntryErrorEn } from './manual-entry-words.ts';
import { parseManualTime } from './manual-time.ts';

// Milliseconds leave out the penalty, and a row without a third entry expects 'ok'. "12.34+2"
// keeps 12_340, while "+2 12.34" names the total and gives 10_340.
test.each<[string, number, string?]>([
  ['12.34', 12_340],
  [' 1:23.45 ', 83_450],
  ['1:02:03.5', 3_723_500],
  ['.5', 500],
  ['125.3', 125_300],
  ['1:2', 62_000],
  ['75:00', 4_500_000],
  ['12.34+2', 12_340, '+2'],
  ['+2 12.34', 10_340, '+2'],
  ['+2 2', 0, '+2'],
  ['dnf', 0, 'DNF'],
  ['DNS', 0, 'DNS'],
])('the time %s', (text, ms, penalty = 'ok') => {
  expect(parseManualTime(text)).toEqual({ ms, penalty });
});

// Minutes are limited to 59 only after an hour: "1:75:00" fails here, while "75:00" passes above.
// Twenty nines exceed the safe integer range.
test.each(['', '1:60', '1:00:60', '1:75:00', '0', '0.000', '.', '12.', '-5', '1e3', '1:2:3:4', '+2', '9'.repeat(20)])(
  'no time: "%s"',
  (text) => {
    expect(parseManualTime(text)).toBeNull();
  },
);

/**
 * Starts from an empty form whose current scramble is "R U", so a row lists only what was typed.
 */
function build(event: ManualEntryForm['event'], typed: Partial<ManualEntryForm>) {
  return buildManualEntry({ ...emptyManualEntry(event, 'R U'), ...typed });
}

test.each<[ManualEntryForm['event'], Partial<ManualEntryForm>, string]>([
  ['333', { time: '  ' }, 'Enter time'],
  ['333', { time: '1:60' }, 'Invalid time'],
  ['333', { time: '+2 1.5' }, '+2 time must be ≥ 2 seconds'],
  ['333fm', {}, 'Enter a solution or a move count'],
  ['333fm', { fmcMoveCount: '2.5' }, 'Move count must be a non-negative integer'],
  ['333fm', { fmcSolution: 'R ?' }, 'The solution contains invalid notation'],
  ['333mbld', { mbldSolved: '1', mbldAttempted: '1', time: '5:00' }, 'Attempted must be a whole number of at least 2'],
  ['333mbld', { mbldSolved: '-1', mbldAttempted: '2', time: '5:00' }, 'Solved must be a whole number of at least 0'],
  ['333mbld', { mbldSolved: '14', mbldAttempted: '13', time: '5:00' }, 'Solved cannot be greater than attempted'],
  ['333mbld', { mbldSolved: '2', mbldAttempted: '2', time: 'DNF' }, 'Enter a time greater than zero, e.g. 58:02'],
])('%s refuses %o: %s', (event, typed, message) => {
  const { error, value } = build(event, typed);
  // A refused form must also yield no solve.
  expect([error && manualEntryErrorEn(error), value]).toEqual([message, null]);
});

// A typed DNF beats the +2 button, and a blank comment leaves no comment. A typed count of 30
// beats the unreadable "??", which is still kept as the comment.
test.each<[ManualEntryForm['event'], Partial<ManualEntryForm>, object]>([
  ['333', { time: '12.34', penalty: '+2', comment: ' ' }, { timeMs: 12_340, penalty: '+2' }],
  ['333', { time: 'dnf', penalty: '+2', scramble: ' F ' }, { timeMs: 0, penalty: 'DNF', scramble: 'F' }],
  ['333fm', { fmcSolution: "R U R' U' ", comment: 'ok' }, { timeMs: 4000, penalty: 'ok', comment: "R U R' U'\nok" }],
  ['333fm', { fmcSolution: '??', fmcMoveCount: '30' }, { timeMs: 30_000, penalty: 'ok', comment: '??' }],
  [
    '333mbld',
    { mbldSolved: '1', mbldAttempted: '2', time: '5:00' },
    { timeMs: 300_000, penalty: 'DNF', mbld: { solved: 1, attempted: 2 } },
  ],
])('%s stores %o', (event, typed, value) => {
  // The row is spread last, so it can replace the default scramble.
  expect(build(event, typed).value).toEqual({ event, scramble: 'R U', ...value });
});

test('a multi-blind result is scored', () => {
  const { mbld } = build('333mbld', { mbldSolved: '11', mbldAttempted: '13', time: '58:02' });
  // 11 solved less 2 unsolved gives 9 points.
  expect(mbld).toMatchObject({ points: 9, dnf: false, result: '11/13 58:02' });
});

// The slice M counts as two moves and the rotation x as none, so "R U M F2" makes 1 + 1 + 2 + 1 =
// 5. Line comments are cut before the lines are joined.
test.each([
  ["R U R' U' // first", 4, "R U R' U'"],
  ['R,U,M # second\n\nF2', 5, 'R U M F2'],
  ['x R U', 2, 'x R U'],
])('the solution %j has %d moves', (text, count, normalized) => {
  expect(parseFmcSolution(text)).toEqual({ kind: 'parsed', count, normalized });
});

// Brackets aren't read in a solution, so the token keeps its bracket.
test('the first unreadable token is named', () => {
  expect(parseFmcSolution('F (R U)')).toEqual({ kind: 'invalid', token: '(R' });
});

// Scrambles, unlike solutions, may use groups: "((R U) F)2 R'2" runs R U F R U F R'2, which the
// listed moves undo in reverse. Rotations at the end leave a solved cube solved.
test.each([
  ["R U R' U'", "U R U' R'", 'solved'],
  ["R U R' U'", "U R U' R' x y2", 'solved'],
  ['', "R R'", 'solved'],
  ["((R U) F)2 R'2 // ((F))9", "R2 F' U' R' F' U' R'", 'solved'],
  ['R U', "R'", 'unsolved'],
  ['?', 'R', 'unchecked'],
  ['((R)99999)99999', 'R', 'unsolved'],
])('after %s, %s leaves the cube %s', async (scramble, normalized, status) => {
  expect(await checkFmcSolution(scramble, { normalized })).toBe(status);
});
