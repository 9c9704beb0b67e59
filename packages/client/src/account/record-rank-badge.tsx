import { recordBadgeLabel } from '../records/results/record-badges.ts';
import './record-rank-badge.css';

export interface RecordRankBadgeProps {
  record: string;
  /** "inline" follows a result in its line. */
  variant?: 'standalone' | 'inline';
}

/** A record such as "WR" or "PR" as a badge; "PR3", the third best of a person, is a quieter chip. */
export function RecordRankBadge({ record, variant = 'standalone' }: RecordRankBadgeProps) {
  const isRank = Number(/^P[RB](\d+)$/.exec(record)?.[1]) >= 2;
  const label = isRank ? { text: record, className: 'record-badge record-pr-rank' } : recordBadgeLabel(record);
  return (
    label && (
      <span className={`${label.className} ${variant === 'inline' ? 'record-badge--inline' : ''}`}>{label.text}</span>
    )
  );
}
