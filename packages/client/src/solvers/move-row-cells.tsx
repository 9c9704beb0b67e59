import type { ReactNode } from 'react';
import './move-rows.css';

export interface MoveRowCellsProps {
  label: ReactNode;
  count: ReactNode;
  moves?: readonly string[];
  /** Stands where there are no moves. */
  note?: string;
}

/** The searches pad their moves to two characters. */
export const movesText = (moves: readonly string[]): string => moves.map((move) => move.trim()).join(' ');

/** What a "move-row" holds. */
export const MoveRowCells = ({ label, count, moves = [], note }: MoveRowCellsProps) => (
  <>
    <span className="move-row-label">{label}</span> <span className="move-row-count">{count}</span>{' '}
    {moves.length > 0 ? (
      <span className="move-row-moves">{movesText(moves)}</span>
    ) : (
      <span className="move-row-note">{note}</span>
    )}
  </>
);
