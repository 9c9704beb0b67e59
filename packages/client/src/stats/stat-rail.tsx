/*
 * Draws one button with the solved and total counts of a session and its main figures, or a single
 * word while the session is empty. The figures come ready made in `summary` and are shown as they
 * are; nothing is computed or kept here. What a press opens is up to the owner, through `onClick`
 * and `ariaExpanded`.
 */
import type { Ref } from 'react';
import type { Language } from '../base/localized-text.ts';
import type { SessionSummary } from './session-summary.ts';
import './stat-rail.css';

export const STAT_RAIL_TEXTS = {
  en: { empty: 'Times', title: 'Open times and statistics' },
  zh: { empty: '成绩', title: '打开成绩与统计' },
} as const;

export interface StatRailProps {
  ref?: Ref<HTMLButtonElement>;
  summary: Pick<SessionSummary, 'count' | 'solved' | 'mean' | 'best' | 'mo3' | 'ao5' | 'ao12'>;
  language: Language;
  onClick: () => void;
  /**
   * Left out, the attribute is not rendered at all, which differs from `false`.
   */
  ariaExpanded?: boolean;
  className?: string;
  disabled?: boolean;
}

/** The numbers of the session at a glance; pressed, it opens them all. */
export function StatRail({ ref, summary, language, onClick, ariaExpanded, className = '', disabled }: StatRailProps) {
  const texts = STAT_RAIL_TEXTS[language];
  // These are keys of `summary` and at the same time the visible captions, in this order and the
  // same in both languages.
  const figures = ['mean', 'best', 'mo3', 'ao5', 'ao12'] as const;
  return (
    <button
      ref={ref}
      type="button"
      className={`shell-stat-rail ${className}`}
      title={texts.title}
      aria-expanded={ariaExpanded}
      disabled={disabled}
      onClick={onClick}
      data-no-timer=""
    >
      {summary.count === 0 ? (
        <span className="stat">
          <b>{texts.empty}</b>
        </span>
      ) : (
        <>
          <span className="stat">
            <b>
              {summary.solved}/<wbr />
              {summary.count}
            </b>
          </span>
          {figures.map((figure) => (
            <span className="stat" key={figure}>
              <small>{figure}</small>
              <b>{summary[figure]}</b>
            </span>
          ))}
        </>
      )}
    </button>
  );
}
