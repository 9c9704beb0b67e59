/*
 * Draws the controls of the history filter: a search field, and a panel for dates, times,
 * penalties, cases and tags. The filter itself belongs to the parent. Controls show what it holds
 * and send back just the fields that change, for the parent to merge. The search alone keeps a
 * value of its own for a moment, so that typing doesn't wait for the list.
 */
import { Search } from 'lucide-react';
import { type ComponentProps, startTransition, useOptimistic } from 'react';
import type { Language } from '../base/localized-text.ts';
import { toggleSetMember } from '../stats/solve-badges.ts';
import { ClearButton } from '../ui/controls/clear-button.tsx';
import type { DateRangeLabels } from '../ui/dates/date-input-labels.ts';
import { DateRangeInput } from '../ui/dates/date-range-input.tsx';
import { type HistoryFilter, PENALTIES, togglePenaltyFilter } from './history-filter.ts';
import { historyWords, penaltyNames } from './history-words.ts';
import { TagFilter } from './tag-badges.tsx';
import '../ui/controls/field.css';
import './history-filters.css';

interface FilterProps {
  /**
   * Holds text as it was typed, even when it can't be read as a time; parsing is left to the
   * filtering.
   */
  filter: HistoryFilter;
  onChange: (changes: Partial<HistoryFilter>) => void;
  language: Language;
}

export function HistorySearch({ filter, onChange, language, narrow }: FilterProps & { narrow: boolean }) {
  const words = historyWords[language];
  // A letter redraws this field alone; the panel with its rows follows once, with the answer.
  const [query, showQuery] = useOptimistic(filter.query);
  // Typing and the clear button both come through here, so clearing is as immediate as a letter.
  const search = (text: string) =>
    startTransition(() => {
      // An optimistic value has to be set inside the transition. It is shown until the transition
      // is done, and then the field falls back to filter.query, so a parent that ignored the
      // change would bring the old text back.
      showQuery(text);
      onChange({ query: text });
    });
  return (
    <label className="field history-search">
      <Search className="icon" aria-hidden="true" />
      <input
        type="search"
        autoCapitalize="off"
        autoCorrect="off"
        spellCheck={false}
        placeholder={narrow ? words.searchShort : words.search}
        aria-label={words.searchName}
        value={query}
        onChange={(event) => search(event.target.value)}
      />
      {query && <ClearButton preserveFocus ariaLabel={words.clearSearch} onClick={() => search('')} />}
    </label>
  );
}

/** Everything that narrows the list except the search. */
export function HistoryFilters(props: FilterProps & { dateRangeLabels: DateRangeLabels }) {
  const { filter, onChange, language } = props;
  const words = historyWords[language];
  // The name serves as the key of the label, of the value and of the change, so it must exist both
  // in the words and in the filter. This is called as a function and not used as a component: a
  // component defined here would be a new type on every render, and its input would be remounted
  // and lose focus while typing. The value and handler come after the spread, so the passed props
  // can't replace them.
  const textField = (name: 'timeMin' | 'timeMax' | 'ollCase' | 'pllCase', input: ComponentProps<'input'>) => (
    <label>
      <span className="history-filter-name">{words[name]}</span>
      <span className="field">
        <input {...input} value={filter[name]} onChange={(event) => onChange({ [name]: event.target.value })} />
      </span>
    </label>
  );
  // Both dates travel in one change, so a range is never applied by halves. Penalties go through
  // togglePenaltyFilter, where switching off the last one switches all four back on.
  return (
    <div className="history-filters">
      <DateRangeInput
        size="compact"
        labels={props.dateRangeLabels}
        fromLabel={words.dateFrom}
        toLabel={words.dateTo}
        from={filter.dateFrom}
        to={filter.dateTo}
        onChange={(dateFrom, dateTo) => onChange({ dateFrom, dateTo })}
      />
      {textField('timeMin', { inputMode: 'decimal', placeholder: '5.0' })}
      {textField('timeMax', { inputMode: 'decimal', placeholder: '20.0' })}
      <fieldset>
        <legend>{words.penalty}</legend>
        <div className="toggle-set">
          {PENALTIES.map((penalty) => (
            <button
              key={penalty}
              type="button"
              aria-pressed={filter.penalties.has(penalty)}
              onClick={() => onChange({ penalties: togglePenaltyFilter(filter.penalties, penalty) })}
            >
              {penaltyNames[penalty]}
            </button>
          ))}
        </div>
      </fieldset>
      {textField('ollCase', { placeholder: words.ollExample })}
      {textField('pllCase', { placeholder: words.pllExample })}
      <TagFilter
        language={language}
        legend={words.tags}
        selected={filter.tags}
        onToggle={(id) => onChange({ tags: toggleSetMember(filter.tags, id) })}
      />
    </div>
  );
}
