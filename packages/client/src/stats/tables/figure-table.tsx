/*
 * Gives the statistics tables a common shape: `FigureTable` holds heads, body and foot, and
 * `FigureTableRow` fills one row of it. Callers pass the rows as children and a further row as
 * `foot`. The heads and the cells are not checked against each other, so the caller must keep
 * their number and order equal.
 */
import type { ReactNode } from 'react';
import { isDashText } from '../case-tables.ts';
import './figure-table.css';

export interface FigureTableProps {
  /**
   * Includes the head over the names. Each text is also a key, so no two may be the same.
   */
  heads: readonly string[];
  className?: string;
  foot?: ReactNode;
  children: ReactNode;
}

/** Names at the left, figures ending at one edge. Where it is too wide for its room it pans. */
export const FigureTable = ({ heads, className = '', foot, children }: FigureTableProps) => (
  <div className={`figure-table ${className}`}>
    <table>
      <thead>
        <tr>
          {heads.map((head) => (
            <th key={head} scope="col">
              {head}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>{children}</tbody>
      {foot && <tfoot>{foot}</tfoot>}
    </table>
  </div>
);

export interface FigureTableRowProps {
  name: ReactNode;
  tip?: string;
  /**
   * Counts may stay numbers; they are made into text only for the test for a dash.
   */
  figures: readonly (string | number)[];
  isCurrent?: boolean;
  /** Cells after the figures. */
  children?: ReactNode;
}

/**
 * `aria-current` is dropped altogether for other rows, so styles can go by the presence of the
 * attribute.
 */
export const FigureTableRow = ({ name, tip, figures, isCurrent, children }: FigureTableRowProps) => (
  <tr aria-current={isCurrent || undefined}>
    <th scope="row" title={tip}>
      <span className="figure-table-name">{name}</span>
    </th>
    {figures.map((figure, column) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: columns never move.
      <td key={column} className={isDashText(String(figure)) ? 'muted' : undefined}>
        {figure}
      </td>
    ))}
    {children}
  </tr>
);

/**
 * A heading with anything below it, for parts that need not be tables.
 */
export const StatsSection = ({ title, children }: { title: ReactNode; children: ReactNode }) => (
  <section className="stats-section">
    <h3>{title}</h3>
    {children}
  </section>
);
