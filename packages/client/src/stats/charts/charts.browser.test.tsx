/*
 * Draws the charts into a real page and reads positions, labels and path data back from the SVG.
 * Most expected numbers follow from a plot 100 pixels high, with 28 pixels above it and 22 below.
 * With labels of five characters the left edge is at 8 + 6.6 × 5 = 41, and the right edge at 300 -
 * 4 = 296.
 */
import type { ReactNode } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test } from 'vitest';
import { type Result, solvesOf } from '../../records/solve-fixtures.ts';
import { SolveHistogram } from './solve-histogram.tsx';
import { SolveScatterChart } from './solve-scatter-chart.tsx';
import { TimeOfDayChart } from './time-of-day-chart.tsx';
import { TrendChart } from './trend-chart.tsx';

/** At 300 by 150 the plot reaches from 28 down to 128. */
const size = { width: 300, height: 150 };

/**
 * The element must be in the document for its layout to be measurable, and flushSync has the chart
 * in place before the first query. The returned readers query anew on every call, so they also see
 * what a later event changed. The path reader takes the first match, which in a trend is a curve
 * and not its legend sample.
 */
function draw(chart: ReactNode) {
  const room = document.body.appendChild(document.createElement('div'));
  room.style.width = '300px';
  const root = createRoot(room);
  flushSync(() => root.render(chart));
  onTestFinished(() => {
    root.unmount();
    room.remove();
  });
  const all = (selector: string) => [...room.querySelectorAll(selector)];
  return {
    room,
    texts: (selector: string) => all(selector).map(({ textContent }) => textContent),
    numbers: (selector: string, name: string) =>
      all(selector).map((mark) => Math.round(Number(mark.getAttribute(name)))),
    path: (selector: string) => room.querySelector(selector)?.getAttribute('d') ?? '',
  };
}

const many = (count: number, result: Result): Result[] => Array(count).fill(result);

// Five DNFs are enough solves for the trend but leave no range to draw, and two unfinished solves
// do the same to the scatter. For the histogram and the time of day, unfinished solves do not
// count towards the minimum.
test.each([
  [SolveScatterChart, [10], 'Need 2+ solves'],
  [SolveScatterChart, ['DNF', 'DNS'], 'Need 2+ solves'],
  [SolveHistogram, [...many(4, 10), 'DNF'], 'Need 5+ solves to chart distribution'],
  [TrendChart, many(4, 10), 'Need 5+ solves to chart trend'],
  [TrendChart, many(5, 'DNF'), 'Need 5+ solves to chart trend'],
  [TimeOfDayChart, [...many(9, 10), 'DNS'], 'Need 10+ solves'],
])('too few results give a hint (%#)', (Chart, results, hint) =>
  expect(draw(<Chart solves={solvesOf(results)} />).room.textContent).toBe(hint),
);

// Range 10 to 20 s, widened by 8% of its span, gives 9.2 to 20.8 s. So 15 s lies halfway at 78,
// and 20 s at 128 - 10.8 / 11.6 × 100, about 35.
test('the scatter puts each solve in its place, above a best that is older than its window', () => {
  const solves = solvesOf([10, 20, 'DNS', '13+2']);
  const { room, texts, numbers } = draw(<SolveScatterChart {...size} solves={solves} windowSize={3} />);
  expect(texts('text')).toEqual(['20.80', '15.00', '9.20', '1', '2', '3', 'PB 10.00']);
  expect(texts('title')).toEqual(['#1 · 20.00', '#2 · DNF', '#3 · 15.00 (+2)']);
  expect([numbers('circle', 'cx'), numbers('circle', 'cy')]).toEqual([
    [41, 296],
    [35, 78],
  ]);

  const dot = room.querySelector('circle') as Element;
  const { x, y } = dot.getBoundingClientRect();
  // The tap lands beside the dot, yet the caption has to show that dot's title.
  const tap = { bubbles: true, pointerType: 'touch', clientX: x + 12, clientY: y + 12 };
  flushSync(() => dot.parentElement?.dispatchEvent(new PointerEvent('pointerup', tap)));
  expect(texts('figcaption')).toEqual(['#1 · 20.00']);
});

// The averages are 30 and 28 s while both dots are at 10 s. The range becomes 8.4 to 31.6 s, which
// puts the line at 34.9 and 43.5.
test('an ao12 that reaches back to slower solves stays within the plot', () => {
  const { path } = draw(<SolveScatterChart {...size} solves={solvesOf([...many(11, 30), 10, 10])} windowSize={2} />);
  expect(path('.chart-line--ao12')).toBe('M41.0 34.9 L296.0 43.5');
});

// Four bins from 19 to 21 moves are half a move wide; 20 is the lower bound of the third, which
// takes all five solves.
test('equal results have room around them, and moves are written as moves', () => {
  const { texts, numbers } = draw(<SolveHistogram {...size} solves={solvesOf(many(5, 20), '333fm')} bucketCount={4} />);
  expect(texts('text')).toEqual(['19', '20', '21', 'max 5']);
  expect(numbers('rect', 'height')).toEqual([1, 1, 100, 1]);
});

test('the trend breaks at a DNF, and keeps the peaks of a series far longer than it is wide', () => {
  const short = draw(<TrendChart {...size} solves={solvesOf([10, 20, 'DNF', 15, 10])} />);
  expect(short.path('.chart-line--single')).toBe('M41.0 122.6 L104.8 33.4 M232.3 78.0 L296.0 122.6');

  // The plot's 255 columns hold two points each, 510 in all: one M and 509 L. The lone DNF opens
  // no gap, because its column has other values. The 20 and the 10 fall in the same column and
  // must keep their order.
  const results = many(150_000, 15).with(70_001, 20).with(70_002, 10).with(9, 'DNF');
  const line = draw(<TrendChart {...size} solves={solvesOf(results)} curves={['single']} />).path('.chart-line');
  expect(line.match(/[ML]/g)?.join('')).toBe(`M${'L'.repeat(509)}`);
  expect(line).toMatch(/ 33\.4 L1[56]\d\.\d 122\.6/);
});

test('half past midnight on a Sunday is hour 0 of the last weekday', () => {
  // Months count from zero, so 2 is March. Ten equal medians of 10 s get a range of 9 to 11 s,
  // hence a dot halfway up at 78.
  const solves = solvesOf(many(10, 10)).map((solve) => ({ ...solve, ts: new Date(2026, 2, 15, 0, 30).getTime() }));
  const { texts, numbers } = draw(<TimeOfDayChart {...size} solves={solves} />);
  expect(texts('circle title')).toEqual(['0 · median 10.00 · n=10', 'Sun · median 10.00 · n=10']);
  expect(numbers('circle', 'cy')).toEqual([78, 78]);
});
