/*
 * Offers persons for a typed text and, once one is picked, shows that person in place of the
 * field. The typed text and whether the list is open are kept here, while the picked person
 * belongs to the caller and comes back as `value`. The trimmed text goes to `useCuberResults`; its
 * persons are joined with matches from the caller's own list, and together they decide which rows
 * or notice appear. Picking and clearing both run through `pick`, which reports to the caller and
 * resets the field.
 */
import { type ReactNode, useState } from 'react';
import { localizer } from '../../base/localized-text.ts';
import { CountryFlag } from '../../server/countries/country-flag.tsx';
import { formatPersonName } from '../../server/person-names.ts';
import { ClearButton } from '../../ui/controls/clear-button.tsx';
import { SearchInput } from '../../ui/controls/search-input.tsx';
import { Suggestion, Suggestions, useSuggestions } from '../../ui/popups/suggestions.tsx';
import { featuredMatches } from './cuber-matches.ts';
import { type PersonSources, useCuberResults } from './use-cuber-results.ts';
import type { WcaPerson } from './wca-persons.ts';
import './cuber-search.css';

const texts = {
  clear: { en: 'Clear', zh: '清除' },
  featured: { en: 'Top cubers', zh: '顶尖选手' },
  searching: { en: 'Searching…', zh: '搜索中…' },
  freeText: { en: 'No WCA match; the typed name will be saved', zh: '未匹配 WCA 选手,将按输入姓名保存' },
  nobody: { en: 'No matches', zh: '未找到选手' },
  competitions: (count: number) => ({ en: `${count} ${count === 1 ? 'comp' : 'comps'}`, zh: `${count} 场` }),
};

export interface CuberSearchProps extends PersonSources {
  value: WcaPerson | undefined;
  /**
   * Gets `undefined` when the picked person is cleared.
   */
  onChange: (person: WcaPerson | undefined) => void;
  /**
   * Gets the text as typed, spaces included, and an empty text when a picked person is cleared.
   * Picking someone does not call it, though the field is emptied then too.
   */
  onQueryChange?: (text: string) => void;
  /**
   * Read at the first render only; a later change does not reach the field.
   */
  defaultQuery?: string;
  placeholder?: string;
  isZh: boolean;
  disabled?: boolean;
  /** A name that finds nobody is of use to the caller. */
  allowFreeText?: boolean;
  className?: string;
  showClearButton?: boolean;
  /** Offered before the others. */
  staticCubers?: readonly WcaPerson[];
  /**
   * Shown beside a picked person; 0 is shown too, and only `undefined` hides it.
   */
  matchCount?: number;
  /**
   * Applies to `staticCubers` and to the found persons alike, whatever the case of the letters.
   */
  excludeIds?: readonly string[];
  /**
   * Counts as a row: it can open the list with an empty field, and it keeps the notice that nobody
   * was found away.
   */
  additionalResults?: ReactNode;
  /**
   * Also puts the focus in the field. The list still stays hidden until it has something to show.
   */
  autoOpen?: boolean;
}

/** Finds a person by name or WCA id; the one who is picked takes the place of the field. */
export function CuberSearch(props: CuberSearchProps) {
  const { value, onChange, onQueryChange, isZh, disabled = false, additionalResults, autoOpen = false } = props;
  const { className = '', showClearButton = true, staticCubers = [], excludeIds = [], matchCount } = props;
  const localize = localizer(isZh ? 'zh' : 'en');
  const [text, setText] = useState(props.defaultQuery ?? '');
  const [open, setOpen] = useState(autoOpen);
  const query = text.trim();
  const { persons, isSearching, hasAnswer } = useCuberResults(query, props);

  const without = (list: readonly WcaPerson[], ids: readonly string[]) =>
    list.filter(({ id }) => !ids.some((other) => other.toUpperCase() === id.toUpperCase()));
  const featured = featuredMatches(without(staticCubers, excludeIds), query);
  // Whoever is already among the featured is taken out here, or the same person would be offered
  // twice.
  const found = without(persons, [...excludeIds, ...featured.map(({ id }) => id)]);
  const hasRows = featured.length + found.length > 0 || Boolean(additionalResults);
  // Searching comes first and may stand below rows that are already there. The other two notices
  // need a finished answer and no rows: for `nobody` typed with `allowFreeText`, the result is
  // `freeText`. In all other cases it is false, and no notice is drawn.
  const status = isSearching ? 'searching' : hasAnswer && !hasRows && (props.allowFreeText ? 'freeText' : 'nobody');
  // A notice alone opens the list only if there is a query, so an empty field or one with mere
  // spaces does not claim that nobody was found.
  const isShown = open && !disabled && !value && (hasRows || (query !== '' && status !== false));
  // The last argument is true while an open field has a query without an answer, even if `isShown`
  // is still false.
  const suggestions = useSuggestions(isShown, setOpen, open && query !== '' && !hasAnswer);
  const clearable = showClearButton && !disabled;

  function type(typed: string): void {
    setText(typed);
    // Emptying the field closes the list, even if `additionalResults` could still fill it.
    setOpen(typed !== '');
    onQueryChange?.(typed);
  }

  // Serves for picking and, with `undefined`, for clearing. The text is emptied in both cases, so
  // when the field returns after a clear it does not bring back the old search.
  function pick(person: WcaPerson | undefined): void {
    onChange(person);
    setText('');
    setOpen(false);
    if (!person) onQueryChange?.('');
  }

  // Must stay below the hooks: React needs them called in the same order whether or not someone is
  // picked.
  if (value) {
    return (
      <div className={`cuber-search field ${className}`}>
        <CuberLine cuber={value} isZh={isZh} />
        {matchCount !== undefined && <span className="cuber-detail">{localize(texts.competitions(matchCount))}</span>}
        {clearable && <ClearButton ariaLabel={localize(texts.clear)} onClick={() => pick(undefined)} />}
      </div>
    );
  }

  const item = (cuber: WcaPerson) => <CuberSearchItem key={cuber.id} cuber={cuber} isZh={isZh} onPick={pick} />;
  return (
    <div ref={suggestions.area} className={`cuber-search ${className}`}>
      <SearchInput
        {...suggestions.fieldAttributes}
        {...{ disabled, clearable }}
        value={text}
        onChange={type}
        onBlur={({ relatedTarget }) => relatedTarget && setOpen(false)}
        placeholder={props.placeholder}
        clearLabel={localize(texts.clear)}
        autoFocus={autoOpen}
      />
      {isShown && (
        <Suggestions of={suggestions} label={props.placeholder}>
          {additionalResults}
          {featured.length > 0 && <p>★ {localize(texts.featured)}</p>}
          {featured.map(item)}
          {found.map(item)}
          {status && <p role="status">{localize(texts[status])}</p>}
        </Suggestions>
      )}
    </div>
  );
}

interface CuberProps {
  cuber: WcaPerson;
  isZh: boolean;
}

/**
 * Shared by the picked person and the offered rows, so both look alike. It is a bare fragment, and
 * the element around it sets the layout.
 */
const CuberLine = ({ cuber, isZh }: CuberProps) => (
  <>
    <CountryFlag iso2={cuber.country_iso2} />
    <span className="cuber-name">{formatPersonName(cuber.name, isZh)}</span>
    <span className="cuber-detail">{cuber.id}</span>
  </>
);

export const CuberSearchItem = ({ cuber, isZh, onPick }: CuberProps & { onPick: (cuber: WcaPerson) => void }) => (
  <Suggestion onPick={() => onPick(cuber)}>
    <CuberLine cuber={cuber} isZh={isZh} />
  </Suggestion>
);
