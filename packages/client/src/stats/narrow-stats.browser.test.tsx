/*
 * Renders the stats panel and the cross-session table into a 320 px wide element of a real page
 * and measures the laid-out cells. It needs a browser, because the checks read widths and heights
 * that exist only after layout.
 */
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test } from 'vitest';
import { solvesOf } from '../records/solve-fixtures.ts';
import { StatsPanel } from './stats-panel.tsx';
import { historyLabels } from './stats-words.ts';
import { CrossSessionTable } from './tables/cross-session-table.tsx';
import '../ui/tokens.css';
import '../ui/page.css';

test('hour-long times and a long session name keep to their cells on a narrow phone', () => {
  const room = document.body.appendChild(document.createElement('div'));
  room.style.width = '320px';
  const root = createRoot(room);
  onTestFinished(() => {
    root.unmount();
    room.remove();
  });
  // In seconds: 4000 s is 1:06:40, so each of the times needs an hour digit.
  const solves = solvesOf([4000, 4010, 4020, 4030, 4040]);
  const session = { id: 'a', name: 'A very long session name for the weekend competition', createdTs: 0 };
  const labels = historyLabels('en');
  // React commits before flushSync returns; a plain render could leave the room empty when the
  // cells are measured.
  flushSync(() =>
    root.render(
      <>
        <StatsPanel solves={solves} rollingColumns={['ao5']} onRollingColumnsChange={() => {}} labels={labels} />
        <CrossSessionTable event="333" data={[{ session, byEvent: { 333: solves } }]} activeId="a" />
      </>,
    ),
  );
  // Content wider than its cell shows as a scrollWidth above the clientWidth.
  const overflowing = [...room.querySelectorAll('.st-cur, .st-best')].filter(
    (cell) => cell.scrollWidth > cell.clientWidth,
  );
  expect(overflowing).toEqual([]);
  expect(room.querySelector('tbody tr')?.clientHeight).toBeLessThan(80);
});
