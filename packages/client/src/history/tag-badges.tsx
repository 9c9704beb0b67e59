/*
 * Shows the badges of a solve as chips and offers the same badges as filter buttons. Both walk
 * SOLVE_BADGE_ORDER and take their words from SOLVE_BADGES, so order and wording agree. Neither
 * keeps state: the caller passes in the tags or the selection, and hears of a press through
 * onToggle.
 */
import type { Language } from '../base/localized-text.ts';
import { SOLVE_BADGE_ORDER, SOLVE_BADGES, type SolveBadgeId } from '../stats/solve-badges.ts';
import '../ui/controls/buttons.css';
import './tag-badges.css';

/** A row shows its penalty itself. */
const HIDDEN_ROW_BADGES: readonly SolveBadgeId[] = ['dnf', 'dns', 'plus2'];
/** How many chips a narrow screen has room for; the style sheet hides the others. */
const NARROW_CHIPS = 2;

export interface TagBadgesProps {
  tagIds: readonly SolveBadgeId[];
  language: Language;
  /** A column marks its own records. */
  rollingColumns?: readonly string[];
  hiddenTagIds?: readonly SolveBadgeId[];
}

/** The chips after a result. */
export function TagBadges({ tagIds, language, rollingColumns = [], hiddenTagIds = [] }: TagBadgesProps) {
  // A rolling column with the key "ao5" hides the badge "pb-ao5".
  const hidden = [...hiddenTagIds, ...HIDDEN_ROW_BADGES, ...rollingColumns.map((key) => `pb-${key}`)];
  // Filtering the fixed order, not tagIds, sorts the chips and shows a repeated id once.
  const shown = SOLVE_BADGE_ORDER.filter((id) => tagIds.includes(id) && !hidden.includes(id));
  if (shown.length === 0) return null;
  // Names all the chips, including those a narrow screen hides. With five chips, the counter at
  // the end reads +3.
  const names = shown.map((id) => SOLVE_BADGES[id].label[language]).join(', ');
  return (
    <span className="tag-badges" role="img" aria-label={names} title={names}>
      {shown.map((id) => (
        <span key={id} className="tag-badge" data-tag-id={id} data-tone={SOLVE_BADGES[id].tone}>
          {SOLVE_BADGES[id].label[language]}
        </span>
      ))}
      {shown.length > NARROW_CHIPS && (
        <span className="tag-badge tag-badge--more" data-tone="muted">
          +{shown.length - NARROW_CHIPS}
        </span>
      )}
    </span>
  );
}

export interface TagFilterProps {
  language: Language;
  legend: string;
  selected: ReadonlySet<string>;
  onToggle: (id: SolveBadgeId) => void;
}

/**
 * The badges that rows leave out are not removed here, so they can still be filtered by.
 */
export const TagFilter = ({ language, legend, selected, onToggle }: TagFilterProps) => (
  <fieldset>
    <legend>{legend}</legend>
    <div className="toggle-set">
      {SOLVE_BADGE_ORDER.map((id) => (
        <button
          key={id}
          type="button"
          data-history-tag-id={id}
          aria-pressed={selected.has(id)}
          onClick={() => onToggle(id)}
        >
          {SOLVE_BADGES[id].label[language]}
        </button>
      ))}
    </div>
  </fieldset>
);
