import {
  type CSSProperties,
  type KeyboardEvent,
  type ReactNode,
  type RefObject,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { flushSync } from 'react-dom';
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

/** Lines are drawn a little before they come into sight. */
const AROUND = 6;

interface Sight {
  /** The line at the upper edge. */
  readonly first: number;
  /** How many the list's height holds. */
  readonly count: number;
}

/** Which lines are in sight, from the frame in which they are. */
function useSight(scroller: RefObject<HTMLElement | null>, lineHeight: number, subject: unknown): Sight {
  const [sight, setSight] = useState<Sight>({ first: 0, count: 0 });
  const [seenSubject, setSeenSubject] = useState(subject);
  if (seenSubject !== subject) {
    setSeenSubject(subject);
    setSight({ ...sight, first: 0 });
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: another subject starts at its top.
  useLayoutEffect(() => {
    if (scroller.current) scroller.current.scrollTop = 0;
  }, [subject]);
  useLayoutEffect(() => {
    const list = scroller.current;
    if (!list) return;
    const look = () => {
      const first = Math.max(0, Math.floor(list.scrollTop / lineHeight));
      const count = Math.ceil(list.clientHeight / lineHeight);
      setSight((before) => (before.first === first && before.count === count ? before : { first, count }));
    };
    // React would draw the lines a frame after the list has moved.
    const lookNow = () => flushSync(look);
    look();
    list.addEventListener('scroll', lookNow, { passive: true });
    const observer = new ResizeObserver(lookNow);
    observer.observe(list);
    return () => {
      list.removeEventListener('scroll', lookNow);
      observer.disconnect();
    };
  }, [scroller, lineHeight]);
  return sight;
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
  const focusedLine = useMemo(
    () => (focusedId === undefined ? undefined : lines.lineOf(focusedId)),
    [lines, focusedId],
  );
  const sight = useSight(scroller, lineHeight, subject);

  // A list that became shorter stands at its end, which it tells only a frame later.
  const firstInSight = Math.max(0, Math.min(sight.first, lines.count - sight.count));
  const first = Math.max(0, firstInSight - AROUND);
  // Nothing is drawn before the height is known.
  const end = sight.count && Math.min(firstInSight + sight.count + AROUND + 1, lines.count);
  const places = Array.from({ length: end - first }, (_, place) => first + place);
  const tabStop =
    places.find((place) => place === focusedLine) ??
    places.find((place) => place >= firstInSight && lines.at(place).kind === 'solve');
  // The row that has the focus, or had it last, stays drawn: without it the list would lose the keys that scroll it.
  if (end && focusedLine !== undefined) {
    if (focusedLine < first) places.unshift(focusedLine);
    if (focusedLine >= end) places.push(focusedLine);
  }
  const sizes = {
    '--row': `${lineHeight}px`,
    '--number-digits': String(props.solveCount).length,
    '--result-characters': props.widths.result,
    '--rolling-characters': props.columnCount && props.widths.rolling,
  } as CSSProperties;

  function moveBetweenRows(event: KeyboardEvent): void {
    const step = arrowSteps[event.key];
    if (!step || focusedLine === undefined) return;
    event.preventDefault();
    // A day may lie between two solves.
    const next = [focusedLine + step, focusedLine + 2 * step]
      .filter((place) => place >= 0 && place < lines.count)
      .map((place) => lines.at(place))
      .find(({ kind }) => kind === 'solve');
    if (!next) return;
    flushSync(() => setFocusedId(next.key));
    const row = scroller.current?.querySelector<HTMLElement>(`[data-solve-id="${CSS.escape(next.key)}"]`);
    row?.focus({ preventScroll: true });
    row?.scrollIntoView({ block: 'nearest' });
  }

  return (
    <div ref={scroller} className="history-list" data-mode={props.mode} data-columns={props.columnCount} style={sizes}>
      {props.head}
      {/* biome-ignore lint/a11y/noStaticElementInteractions: keys and focus belong to the rows inside. */}
      <div
        className="history-lines"
        style={{ height: lines.count * lineHeight, paddingTop: (places[0] ?? 0) * lineHeight }}
        onKeyDown={moveBetweenRows}
        onFocus={({ target }) => setFocusedId(target.dataset.solveId)}
      >
        {places.flatMap((place, index) => {
          const line = lines.at(place);
          const gap = index && place - places[index - 1]! - 1;
          return [
            gap > 0 && <div key="gap" style={{ height: gap * lineHeight }} />,
            line.kind === 'solve' ? (
              props.renderRow(line, place === tabStop)
            ) : (
              <HistoryDayDivider
                key={line.key}
                day={line.day}
                count={historyWords[props.language].dayCount(line.count)}
              />
            ),
          ];
        })}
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
