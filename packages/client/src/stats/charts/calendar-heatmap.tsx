/*
 * Draws one year of solves as a grid of day squares under a headline with the year's total and the
 * current streak. The outer component holds the chosen year and the folded state and derives the
 * years, the streak and the calendar from the solves; the inner one only lays out the finished
 * calendar and scrolls it. Squares take their fill from the day's count, and their titles double
 * as hover tips and as what a tap writes under the chart. A year without solves shows a hint in
 * place of the grid.
 */
import { Flame } from 'lucide-react';
import { useLayoutEffect, useMemo, useRef, useState } from 'react';
import type { SolveList } from '../../records/timer-records.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import { heatLevel, heatmapColor } from '../chart-data.ts';
import { streakDays } from '../local-calendar.ts';
import { useChartLocalize } from '../use-chart-localize.ts';
import { calendarWords } from './calendar-words.ts';
import { type CalendarYear, calendarTips, calendarYear, solveYears } from './calendar-year.ts';
import { TouchTips } from './chart-frame.tsx';
import { type ValueText, valueTextOf } from './plot.ts';
import './calendar-heatmap.css';

export interface CalendarHeatmapProps {
  solves: SolveList;
  /**
   * The year to start from, the current one if left out. A new value replaces whatever year was
   * picked with the arrows.
   */
  year?: number;
  cellSize?: number;
  className?: string;
}

/**
 * Measured against the whole list, not the shown year: 6 solves hide the calendar behind a button,
 * 7 show it outright.
 */
const FEWEST_UNFOLDED = 7;

/** A year of practice, a square a day, with the current streak. */
export function CalendarHeatmap({ solves, year: givenYear, cellSize = 11, className = '' }: CalendarHeatmapProps) {
  const words = useChartLocalize()(calendarWords);
  const [currentYear] = useState(() => new Date().getFullYear());
  // The prop is stored beside the year picked under it, so that a change of the prop can be told
  // from a rerender.
  const [choice, setChoice] = useState({ givenYear, year: givenYear ?? currentYear });
  // Setting state while rendering makes React start this component over before its children are
  // drawn, so the old year does not flash up. The condition must stay: without it the rendering
  // would loop.
  if (choice.givenYear !== givenYear) setChoice({ givenYear, year: givenYear ?? currentYear });
  const { year } = choice;
  const [expanded, setExpanded] = useState(false);
  const years = useMemo(() => solveYears(solves, currentYear), [solves, currentYear]);
  const streak = useMemo(() => streakDays(solves), [solves]);
  // Regroups the solves by day, so it is kept until the list or the year changes; folding does not
  // repeat it.
  const calendar = useMemo(() => calendarYear(solves, year), [solves, year]);

  const total = words.total(calendar.total, year);
  const isFoldable = solves.length < FEWEST_UNFOLDED;
  const yearButton = (label: string, arrow: string, step: number) => {
    // The years run newest first, so step 1 goes back in time: with 2028, 2026 and 2025, it leads
    // from 2026 to 2025, skipping years without solves. Past either end the entry is undefined,
    // which disables the button.
    const next = years[Math.max(0, years.indexOf(year)) + step];
    // Keeps the stored prop as it is; otherwise the check above would undo the choice at the next
    // render.
    const choose = () => setChoice({ givenYear, year: next ?? year });
    return (
      <button type="button" className="icon-button" aria-label={label} disabled={next === undefined} onClick={choose}>
        {arrow}
      </button>
    );
  };
  return (
    <div className={`heatmap ${className}`}>
      <div className="heatmap-head">
        <strong>{total}</strong>
        <span className={streak > 0 ? 'heatmap-streak' : 'heatmap-streak muted'} title={words.streakMeaning}>
          <Flame className="icon" aria-hidden="true" />
          {streak > 0 ? words.streak(streak) : words.noStreak}
        </span>
      </div>
      {isFoldable && (
        <Button aria-expanded={expanded} onClick={() => setExpanded(!expanded)}>
          {expanded ? words.hide : words.show}
        </Button>
      )}
      {(expanded || !isFoldable) && (
        <>
          <div className="heatmap-years">
            {yearButton(words.previousYear, '◀', 1)}
            <span aria-live="polite">{year}</span>
            {yearButton(words.nextYear, '▶', -1)}
          </div>
          {calendar.total === 0 ? (
            <p className="chart-hint">{words.emptyYear}</p>
          ) : (
            <YearGrid
              {...{ calendar, cellSize }}
              name={total}
              text={solves[0]?.event === '333mbld' ? undefined : valueTextOf(solves)}
            />
          )}
        </>
      )}
    </div>
  );
}

interface YearGridProps {
  calendar: CalendarYear;
  cellSize: number;
  name: string;
  /**
   * Undefined when the first solve is multi-blind: the tips then give counts without times.
   */
  text: ValueText | undefined;
}

/**
 * Pixels above the squares for the month names; the tips of the weeks hang on clear rectangles in
 * the same band.
 */
const MONTH_BAND = 20;
/**
 * Pixels for the weekday names, which have their own drawing outside the scrolling pane and so
 * stay in view.
 */
const WEEKDAY_BAND = 32;

/** Wider than a phone: it pans beside the weekdays, and starts at the latest week with solves. */
function YearGrid({ calendar, cellSize, name, text }: YearGridProps) {
  const words = useChartLocalize()(calendarWords);
  const tips = calendarTips(words, text);
  // A square and its gap of 2: 13 at the default size, which makes the drawing 20 + 7 × 13 = 111
  // high.
  const pitch = cellSize + 2;
  const height = MONTH_BAND + 7 * pitch;
  const pane = useRef<HTMLDivElement>(null);
  // The index plus one would be the right edge of the last week with solves; two more columns
  // leave some room after it. Week 10 at a pitch of 13 gives 169.
  const latestEnd = (calendar.weeks.findLastIndex(({ sums }) => sums.count > 0) + 3) * pitch;
  // Runs before the browser paints, so the pane does not visibly jump. It depends on that edge
  // alone, so other redraws leave the reader's own scrolling be. If the edge fits in the pane, the
  // difference is negative and the browser stops at 0.
  useLayoutEffect(() => {
    if (pane.current) pane.current.scrollLeft = latestEnd - pane.current.clientWidth;
  }, [latestEnd]);

  return (
    <TouchTips className="heatmap-grid">
      <svg aria-hidden="true" width={WEEKDAY_BAND} height={height}>
        {[0, 2, 4].map((row) => (
          <text key={row} y={MONTH_BAND + row * pitch + cellSize / 2 + 4}>
            {words.weekdays[row]}
          </text>
        ))}
      </svg>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the keys scroll it. */}
      <div ref={pane} className="heatmap-pane" tabIndex={0}>
        <svg role="img" aria-label={name} width={calendar.weeks.length * pitch} height={height}>
          {calendar.weeks.map((week) => (
            <rect key={week.label} x={week.column * pitch} width={pitch} height={MONTH_BAND} fill="transparent">
              <title>{tips.span(week)}</title>
            </rect>
          ))}
          {calendar.months.map((month, index) => (
            <text key={month.label} x={month.column * pitch} y={12}>
              <title>{tips.span(month)}</title>
              {words.months[index]}
            </text>
          ))}
          {calendar.cells.map((cell, index) => (
            <rect
              key={cell.key}
              className="heatmap-day"
              data-heat={cell.inYear ? heatLevel(cell.sums.count) : undefined}
              fill={cell.inYear ? heatmapColor(cell.sums.count) : 'none'}
              x={Math.floor(index / 7) * pitch + 0.5}
              y={MONTH_BAND + (index % 7) * pitch + 0.5}
              width={cellSize}
              height={cellSize}
              rx={2}
            >
              {cell.inYear && <title>{tips.day(cell)}</title>}
            </rect>
          ))}
        </svg>
      </div>
    </TouchTips>
  );
}
