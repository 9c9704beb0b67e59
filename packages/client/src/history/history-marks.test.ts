/*
 * Checks historyMarks over one list of sixty solves: its badges must equal those that solveBadges
 * finds for the whole list, and its values those of marksWithoutRecords.
 */
import { expect, test } from 'vitest';
import { seededRandom, solvesOf } from '../records/solve-fixtures.ts';
import { RollingSeriesKeeper } from '../stats/rolling-series.ts';
import { solveBadges } from '../stats/solve-badges.ts';
import { historyMarks, marksWithoutRecords } from './history-marks.ts';

/**
 * A draw below 0.1 becomes a DNF, another takes a second draw: 0.5 there gives 11.5.
 */
const random = seededRandom(3);
const solves = solvesOf(Array.from({ length: 60 }, () => (random() < 0.1 ? 'DNF' : 9 + random() * 5)));
const marks = historyMarks(new RollingSeriesKeeper(), solves, ['mo3', 'ao25']);

test('rows carry the badges by which they are filtered, whatever the columns', () => {
  expect(solves.map((_, index) => marks.badgesAt(index))).toEqual([...solveBadges(solves).values()]);
});

// Only value is compared, since marksWithoutRecords answers isPb with false throughout.
test.each(['mo3', 'ao25'])('no value of %s changes when the records arrive', (key) => {
  const values = ({ rollingAt }: typeof marks) => solves.map((_, index) => rollingAt(key, index).value);
  expect(values(marksWithoutRecords(solves))).toEqual(values(marks));
});
