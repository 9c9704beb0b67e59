/*
 * Draws one solve of the history as a single button and builds the cells of rolling averages that
 * can stand at its end. Three gestures lead to the same request for the quick menu: each supplies
 * a point, and the row adds the solve's id and a ref to its own button. The row holds no drawn
 * state: selection, the open menu and the tab stop all come in as props, so the list above stays
 * the one place that decides them.
 */
import { type ReactNode, useRef } from 'react';
import { formatEventResult, formatSolveResult } from '../records/results/solve-results.ts';
import type { SolveRecord } from '../records/timer-records.ts';
import type { HistoryMarks } from './history-marks.ts';
import type { QuickMenuRequest } from './history-quick-menu.tsx';
import { type PagePoint, useLongPress } from './use-long-press.ts';
import './history-row.css';

export type HistorySelectionMode = 'none' | 'compare' | 'select';

export interface HistoryRowProps {
  solve: SolveRecord;
  /** Its place among all solves, oldest first. */
  index: number;
  onActivate: (solve: SolveRecord, index: number) => void;
  selectionMode: HistorySelectionMode;
  selected: boolean;
  /** Absent where the row has no quick menu. */
  onMenuRequest: ((request: QuickMenuRequest, reason: string) => void) | undefined;
  menuOpen: boolean;
  /** The list is one stop for Tab; arrow keys move within it. */
  isTabStop: boolean;
  resultExtras: ReactNode;
  trailing: ReactNode;
  accessibleTimestamp: string;
}

/** One solve of the list. A long press, a right click or the menu key asks for its quick menu. */
export function HistoryRow(props: HistoryRowProps) {
  const { solve, index, selectionMode, onMenuRequest } = props;
  const row = useRef<HTMLButtonElement>(null);
  // The row's ref travels with the point, so the receiver can reach the button as well as the
  // place. A caller that gives no reason gets 'trigger'.
  const openAt = (point: PagePoint, reason = 'trigger') =>
    onMenuRequest?.({ ...point, solveId: solve.id, row }, reason);
  // Without a quick menu the hook is still called, but with undefined, because React needs the
  // same hooks in each render.
  const longPress = useLongPress(onMenuRequest && openAt);
  const result = formatSolveResult(solve);
  const isPicking = selectionMode !== 'none';

  return (
    <button
      ref={row}
      type="button"
      className="history-row"
      data-solve-id={solve.id}
      tabIndex={props.isTabStop ? 0 : -1}
      aria-pressed={isPicking ? props.selected : undefined}
      aria-haspopup={onMenuRequest && 'menu'}
      aria-expanded={onMenuRequest && props.menuOpen}
      {...longPress.handlers}
      onClick={() => longPress.takeFired() || props.onActivate(solve, index)}
      onContextMenu={(event) => {
        // With no quick menu the event is left alone, and the browser shows its own context menu.
        if (!onMenuRequest) return;
        event.preventDefault();
        openAt({ x: event.clientX, y: event.clientY });
      }}
      onKeyDown={(event) => {
        // Shift+F10 is the usual substitute on keyboards that lack a menu key. Other keys fall
        // through, so Enter and Space still click the button.
        if (!onMenuRequest || !(event.key === 'ContextMenu' || (event.key === 'F10' && event.shiftKey))) return;
        event.preventDefault();
        // A key press has no pointer position, so the row's lower left corner serves instead, in
        // viewport coordinates like clientX and clientY above.
        const { left, bottom } = event.currentTarget.getBoundingClientRect();
        openAt({ x: left, y: bottom }, 'keyboard');
      }}
    >
      {isPicking && <span className="history-row-marker" />}
      <span className="history-row-number" role="img" aria-label={`# ${index + 1},`}>
        {index + 1}
      </span>
      <span className={`history-row-result ${result.startsWith('DN') ? 'dnf' : ''}`}>{result}</span>
      <span className="history-row-extras">
        {solve.penalty === '+2' && <span className="history-row-penalty">(+2)</span>}
        {solve.comment && (
          <span className="history-row-comment" title={solve.comment}>
            ·
          </span>
        )}
        {props.resultExtras}
      </span>
      {props.trailing}
      <span className="visually-hidden">, {props.accessibleTimestamp}</span>
    </button>
  );
}

export interface RollingCellsProps {
  columns: readonly string[];
  event: string;
  index: number;
  marks: HistoryMarks;
}

/** The averages that end with one solve. */
export const RollingCells = ({ columns, event, index, marks }: RollingCellsProps) =>
  columns.map((key) => {
    const entry = marks.rollingAt(key, index);
    const text = formatEventResult(event, entry.value);
    // The leading semicolon sets the cell apart from what is read before it: key "ao5" with text
    // "12.00" and a best gives "; ao5: 12.00, PB".
    const name = `; ${key}: ${text}${entry.isPb ? ', PB' : ''}`;
    return (
      <span key={key} className="rolling-cell" data-stat={key} role="img" aria-label={name}>
        {text}
        {entry.isPb && <span className="rolling-pb">PB</span>}
      </span>
    );
  });
