/*
 * Checks the summary texts against figures worked out by hand, then the summarizer that is kept
 * from one list to the next. A kept summarizer reuses what it knows of the unchanged beginning, so
 * those tests feed it several lists in a row. The last one takes the summary of a fresh summarizer
 * as the measure.
 */
import { describe, expect, it } from 'vitest';
import { mbldSolve, type Result, seededRandom, solvesOf } from '../records/solve-fixtures.ts';
import { activeEventSolves, createDefaultTimerData, validateTimerData } from '../records/timer-document.ts';
import type { SolveRecord, TimerData } from '../records/timer-records.ts';
import { SessionSummarizer, summarizeSession } from './session-summary.ts';

describe('session summary', () => {
  it('gives the figures worked out by hand', () => {
    // The penalty makes the second solve 11 s. One DNF turns the mean into a DNF, but the
    // deviation leaves it out: the five others average 10.8 s, and sqrt(14.8 / 5) = 1.72. The last
    // five solves drop 8 and the DNF, so (11 + 12 + 13) / 3 = 12.
    expect(summarizeSession(solvesOf([10, '9+2', 'DNF', 12, 13, 8]), '333')).toMatchObject({
      ...{ count: 6, solved: 5, best: '8.00', worst: 'DNF', mean: 'DNF', sd: '1.72', cv: '15.9%' },
      ...{ ao5: '12.00', bestAo5: '12.00', ao12: '-', bestAo12: '-', bpa5: '-', wpa12: '-' },
      ...{ mo3: '11.00', bestMo3: '11.00', bo3: '8.00', bestBo3: '8.00' },
    });
    // Singles are whole move counts, averages have two decimals: the last five drop 25 and the
    // DNS, and (26 + 26 + 28) / 3 = 26.67.
    expect(summarizeSession(solvesOf([25, 26, 'DNS', 25, 26, 28], '333fm'), '333fm')).toMatchObject({
      ...{ solved: 5, best: '25', mo3: '26.33', bestMo3: '26.33', ao5: '26.67', mean: 'DNF', sd: '1.10' },
    });
    // The score decides, not the time: 5/6 beats the much faster 1/2.
    expect(summarizeSession([mbldSolve(1, 2, 60), mbldSolve(5, 6, 2712.34)], '333mbld')).toMatchObject({
      ...{ solved: 2, best: '5/6 45:12' },
    });
    // With four of five solves done, a fastest fifth would be dropped along with the DNF, leaving
    // (10 + 11 + 13) / 3 = 11.33. A second DNF would be one more than the trim allows.
    expect(summarizeSession(solvesOf([10, 11, 'DNF', 13]), null)).toMatchObject({ bpa5: '11.33', wpa5: 'DNF' });
    // Possible averages exist only when exactly one solve is missing, so eleven solves have them
    // for 12 but not for 5.
    expect(summarizeSession(solvesOf(Array(11).fill(9)))).toMatchObject({ bpa12: '9.00', wpa12: '9.00', bpa5: '-' });
  });

  it('keeps apart the events of one stored session', () => {
    const dataBySession = {
      home: {
        '333': solvesOf([10.01, '8.02+2', 'DNF', 10.05, 10.09, 9.999]),
        '777': solvesOf([601.2, '598.9+2', 603, 'DNS', 'DNF'], '777'),
        '333fm': solvesOf([25, 26, 28], '333fm'),
      },
    };
    const empty = createDefaultTimerData(1, 'home');
    const data = validateTimerData({ ...empty, database: { ...empty.database, dataBySession } }) as TimerData;
    // One summarizer takes all four events in turn, so nothing of an earlier list may show in a
    // later one.
    const summarizer = new SessionSummarizer();
    const events = ['333', '777', '333fm', '222'] as const;
    // The single 9.999 is cut to 9.99, while the average 10.0463 is rounded up to 10.05. No solves
    // are stored for 222, which gives the empty summary.
    expect(events.map((event) => summarizer.summarize(activeEventSolves(data, event), event))).toMatchObject([
      // (10.02 + 10.05 + 10.09) / 3 = 10.0533 in both windows; (10.05 + 10.09 + 9.999) / 3 = 10.0463
      { count: 6, solved: 5, best: '9.99', ao5: '10.05', bestAo5: '10.05', mo3: '10.05', mean: 'DNF' },
      // (601.2 + 600.9 + 603) / 3 = 601.7, in whole seconds from ten minutes on
      { count: 5, solved: 3, best: '10:00.90', ao5: 'DNF', bestMo3: '10:02.00', bo3: '10:03.00' },
      { count: 3, best: '25', worst: '28', mean: '26.33', ao5: '-' },
      { count: 0, best: '-', bestMo3: '-' },
    ]);
  });

  it('has nothing to say about an empty list', () => {
    const { count, solved, sd, cv, ...texts } = summarizeSession([], '333');
    // The set folds equal texts into one, so a single dash stands for all the other figures; any
    // different text would add an entry.
    expect([count, solved, sd, cv, ...new Set(Object.values(texts))]).toEqual([0, 0, '—', '—', '-']);
    // Multi-blind takes its best from the attempts themselves and falls back to DNF when there are
    // none.
    expect(summarizeSession([], '333mbld').best).toBe('DNF');
  });

  it('notices a multi-blind score that changed while its time did not', () => {
    const summarizer = new SessionSummarizer();
    // Both lists hold one attempt of 2700 s, so the times alone cannot tell them apart.
    const bestOf = (solved: number) => summarizer.summarize([mbldSolve(solved, 6, 2700)], '333mbld').best;
    expect([bestOf(5), bestOf(6)]).toEqual(['5/6 45:00', '6/6 45:00']);
  });

  it('stays right however the list changes', () => {
    const random = seededRandom(3);
    const result = (): Result => (random() < 0.03 ? 'DNF' : 5 + random() * 10);
    // Long enough for 31 windows of 1000. A cycle of the seven changes takes away 21 solves, so
    // after two cycles 988 are left and the longest average disappears.
    let solves = solvesOf(Array.from({ length: 1030 }, result));
    const summarizer = new SessionSummarizer();
    // The penalty is reset too, so a DNF at this place becomes a finished solve.
    const replaceAt = (index: number) =>
      solves.with(index, { ...(solves[index] as SolveRecord), timeMs: 4000 + 9000 * random(), penalty: 'ok' });
    // Covers changes at the end, in the middle and in length, and a list of new objects with equal
    // contents.
    const changes = [
      () => [...solves, ...solvesOf([result()])],
      () => replaceAt(solves.length - 1),
      () => replaceAt(Math.floor(random() * solves.length)),
      () => solves.slice(0, -1),
      () => solves.toSpliced(Math.floor(random() * solves.length), 1),
      () => solves.map((solve) => ({ ...solve })),
      () => solves.slice(0, -20),
    ];
    for (let round = 0; round < 60; round++) {
      expect(summarizer.summarize(solves, '333')).toEqual(summarizeSession(solves, '333'));
      solves = (changes[round % changes.length] as () => SolveRecord[])();
    }
  });
});
