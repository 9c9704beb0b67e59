/*
 * Turns a list of solves into a table of current and best figures, a foot with deviation and
 * count, a fold of extra figures, and bars for the share below round times. The columns are first
 * fitted to the event, and rows and extras are built from the result. All figures arrive as texts,
 * so the panel only looks at their length, their equality and whether they are dashes. The one
 * thing it keeps itself is whether the fold is open; a change of columns goes to the owner.
 */
import { type CSSProperties, type ReactNode, useMemo, useState } from 'react';
import { rollingColumnsForEvent } from '../records/settings/rolling-column-choices.ts';
import type { SolveRecord } from '../records/timer-records.ts';
import { type ReferenceMark, referenceMarks } from './reference-marks.ts';
import { RollingColumnPicker } from './rolling-column-picker.tsx';
import { extraFigures, type FigureRow, figureRows, isPlaceholder, sigmaFigure } from './stats-figures.ts';
import type { HistoryLabels } from './stats-words.ts';
import './stats-panel.css';

export interface StatsPanelProps {
  /** Of one event, oldest first. */
  solves: readonly SolveRecord[];
  /** Without one, results are plain times. */
  event?: string;
  /**
   * The choice as stored by the owner. The rows show what `rollingColumnsForEvent` makes of it,
   * while the picker gets this list itself.
   */
  rollingColumns: readonly string[];
  onRollingColumnsChange: (columns: string[]) => void;
  labels: HistoryLabels;
  /** The mark after a best value that is also the current one. */
  renderPrBadge?: (row: FigureRow) => ReactNode;
  /**
   * Read on the first render only; changing it later neither opens nor closes the fold.
   */
  defaultExpanded?: boolean;
  className?: string;
  viewportBottomInset?: number;
}

/**
 * Gives a class name, empty for real figures, so dashes alone are greyed.
 */
const mutedIfEmpty = (text: string): string => (isPlaceholder(text) ? 'muted' : '');

/** From ten minutes on, two figures of the usual size run into each other on a narrow phone. */
const hasLongFigure = ({ current, best }: FigureRow): boolean => Math.max(current.length, best.length) > 7;

/**
 * The share reaches the style sheet as the custom property `--pct`, which `CSSProperties` does not
 * know, hence the cast. The label is the key, so no two marks may share one.
 */
export const ReferenceMarkBars = ({ marks, decimals }: { marks: readonly ReferenceMark[]; decimals: number }) =>
  marks.map(({ label, pct }) => (
    <div key={label} className="subx-row">
      <span>{label}</span>
      <i style={{ '--pct': `${pct}%` } as CSSProperties} />
      <span>{pct.toFixed(decimals)}%</span>
    </div>
  ));

/** The current and the best of single and averages, further figures on demand, and the share below round times. */
export function StatsPanel(props: StatsPanelProps) {
  const { solves, event = '', rollingColumns, labels, className = '', viewportBottomInset = 0 } = props;
  const [expanded, setExpanded] = useState(props.defaultExpanded ?? false);
  // Rows and extras depend on this array. Without the memo a newly built array would make them
  // compute again on each render. The same holds for `rollingColumns` if the owner passes a new
  // list every time.
  const columns = useMemo(() => rollingColumnsForEvent(event, rollingColumns), [event, rollingColumns]);
  const rows = useMemo(() => figureRows(solves, event, columns), [solves, event, columns]);
  const sigma = useMemo(() => sigmaFigure(solves, event), [solves, event]);
  const marks = useMemo(() => referenceMarks(solves), [solves]);
  // Stays `false` while the fold is closed, so these figures cost nothing until someone asks for
  // them.
  const extras = useMemo(
    () => expanded && extraFigures(solves, event, columns, labels),
    [expanded, solves, event, columns, labels],
  );

  // `data-long` is set for the whole table as soon as one row needs it: `9:59.99` has 7 characters
  // and fits, `10:00.00` has 8. The badge follows a row when both texts are equal and are neither
  // a dash nor `DNF`; without those two conditions an empty list or a failed average would be
  // marked as a best. An equal repeat of the best is marked too, unlike in the history, where only
  // the first one counts.
  return (
    <div className={`stats-panel ${className}`}>
      <div className="stats-table" data-long={rows.some(hasLongFigure) || undefined}>
        <div className="stats-table-head">
          <span />
          <span>{labels.current}</span>
          <span>{labels.best}</span>
        </div>
        {rows.map((row) => (
          <div key={row.rowKey} className="stats-row" data-stat-row={row.rowKey}>
            <div className="st-label">
              {row.rowKey === 'single' ? (
                labels.single
              ) : (
                <RollingColumnPicker
                  variant="row"
                  columns={rollingColumns}
                  triggerColumns={[row.rowKey]}
                  labels={labels.rollingPicker}
                  onColumnsChange={props.onRollingColumnsChange}
                  viewportBottomInset={viewportBottomInset}
                />
              )}
            </div>
            <span className={`st-cur ${mutedIfEmpty(row.current)}`}>{row.current}</span>
            <span className={`st-best ${mutedIfEmpty(row.best)}`}>{row.best}</span>
            {row.best === row.current && !isPlaceholder(row.best) && row.best !== 'DNF' && props.renderPrBadge?.(row)}
          </div>
        ))}
      </div>
      <div className="stats-foot">
        <span>σ {sigma}</span>
        <span>
          {labels.count} {solves.length}
        </span>
        <button
          type="button"
          className="stats-expand-toggle"
          aria-expanded={expanded}
          onClick={() => setExpanded(!expanded)}
        >
          {expanded ? labels.hideExtras : labels.showAllStats}
        </button>
      </div>
      {extras && (
        <dl className="stats-grid">
          {extras.map(([label, value]) => (
            <div key={label}>
              <dt className="lbl">{label}</dt>
              <dd className={`val ${mutedIfEmpty(value)}`}>{value}</dd>
            </div>
          ))}
        </dl>
      )}
      {marks.length > 0 && (
        <section className="subx-section">
          <h3>{labels.subX}</h3>
          <ReferenceMarkBars marks={marks} decimals={0} />
        </section>
      )}
    </div>
  );
}
