import { useVirtualizer } from '@tanstack/react-virtual';
import { type CSSProperties, type KeyboardEvent, type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import type { Language } from '../base/localized-text.ts';
import { useMedia } from '../ui/use-media.ts';
import type { ColumnWidths } from './column-widths.ts';
import type { HistoryLine, HistoryLines } from './history-lines.ts';
import type { HistorySelectionMode } from './history-row.tsx';
import { historyWords } from './history-words.ts';
import './history-list.css';

export type SolveLine = Extract<HistoryLine, { kind: 'solve' }>;

export interface HistoryListProps {
  lines: HistoryLines;
  /** The highest number that a row can have. */
  solveCount: number;
  columnCount: number;
  widths: ColumnWidths;
  mode: HistorySelectionMode;
  language: Language;
  /** Stays above the rows while they scroll. */
  head: ReactNode;
  /** When it is another, the list starts at its top again. */
  subject: unknown;
  renderRow: (line: SolveLine, isTabStop: boolean) => ReactNode;
}

const arrowSteps: Readonly<Record<string, number>> = { ArrowDown: 1, ArrowUp: -1 };

function moveBetweenRows(event: KeyboardEvent<HTMLElement>): void {
  const step = arrowSteps[event.key];
  if (!step) return;
  event.preventDefault();
  const rows = [...event.currentTarget.querySelectorAll<HTMLElement>('.history-row')];
  const next = rows[rows.indexOf(event.target as HTMLElement) + step];
  next?.focus({ preventScroll: true });
  next?.scrollIntoView({ block: 'nearest' });
}

/** The lines that are in sight, and a few around them. Days and solves are equally high, so nothing is measured. */
export function HistoryList(props: HistoryListProps) {
  const lineHeight = useMedia('(min-width: 1024px) and (not (pointer: coarse))') ? 32 : 44;
  return <Lines key={lineHeight} lineHeight={lineHeight} {...props} />;
}

function Lines(props: HistoryListProps & { lineHeight: number }) {
  const { lines, lineHeight, subject } = props;
  const scroller = useRef<HTMLDivElement>(null);
  const [focusedId, setFocusedId] = useState<string>();
  const virtualizer = useVirtualizer({
    // Given another count, it would lay out every line anew: for each letter of a search.
    count: lines.fullCount,
    getScrollElement: () => scroller.current,
    estimateSize: () => lineHeight,
    overscan: 6,
  });
  const drawnSubject = useRef(subject);
  useLayoutEffect(() => {
    drawnSubject.current = subject;
    if (scroller.current) scroller.current.scrollTop = 0;
  }, [subject]);

  const items = virtualizer.getVirtualItems();
  // The virtualizer hears of the jump to the top later; the lines at its old place would be drawn for nothing.
  const first = drawnSubject.current === subject ? (items[0]?.index ?? 0) : 0;
  const length = Math.min(items.length, lines.count - first);
  const drawn = Array.from({ length }, (_, place) => lines.at(first + place));
  const firstInSight = (virtualizer.range?.startIndex ?? 0) - (items[0]?.index ?? 0);
  const tabStop =
    drawn.find(({ key }) => key === focusedId) ?? drawn.slice(firstInSight).find(({ kind }) => kind === 'solve');
  const sizes = {
    '--row': `${lineHeight}px`,
    '--number-digits': String(props.solveCount).length,
    '--result-characters': props.widths.result,
    '--rolling-characters': props.widths.rolling,
  } as CSSProperties;

  return (
    <div ref={scroller} className="history-list" data-mode={props.mode} data-columns={props.columnCount} style={sizes}>
      {props.head}
      {/* biome-ignore lint/a11y/noStaticElementInteractions: keys and focus belong to the rows inside. */}
      <div
        className="history-lines"
        style={{ height: lines.count * lineHeight, paddingTop: Math.min(first, lines.count) * lineHeight }}
        onKeyDown={moveBetweenRows}
        onFocus={({ target }) => setFocusedId(target.dataset.solveId)}
      >
        {drawn.map((line) =>
          line.kind === 'solve' ? (
            props.renderRow(line, line === tabStop)
          ) : (
            <HistoryDayDivider
              key={line.key}
              day={line.day}
              count={historyWords[props.language].dayCount(line.count)}
            />
          ),
        )}
      </div>
    </div>
  );
}

const HistoryDayDivider = ({ day, count }: { day: string; count: string }) => (
  <h3 className="history-day" aria-label={`${day}, ${count}`}>
    <span>{day}</span>
    <span>{count}</span>
  </h3>
);
