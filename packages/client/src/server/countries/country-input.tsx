/*
 * Renders a search field that chooses countries and reports each choice to its parent, which owns
 * the value. Only the typed text and whether the list is open are kept here; both feed the search,
 * whose results are listed with the pinned ones first. A single choice ends in settle, which
 * forgets the text and closes the list, whereas a field for several reports a new list at each
 * press and leaves the rows open. Leaving a single field tries to turn the typed text into a
 * choice.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { localizer } from '../../base/localized-text.ts';
import { ClearButton } from '../../ui/controls/clear-button.tsx';
import { Suggestion, Suggestions, useSuggestions } from '../../ui/popups/suggestions.tsx';
import { isContinentCode } from './continents.ts';
import { countryMeantBy, splitPinned, toggleCountry } from './country-choice.ts';
import { CountryFlag } from './country-flag.tsx';
import { ChosenChips, ContinentRows, type CountryInputHost, CountryRows, entryName } from './country-options.tsx';
import { searchCountries } from './country-search.ts';
import '../../ui/controls/field.css';
import './country-input.css';

const texts = {
  search: { en: 'Search country', zh: '搜国家名' },
  clear: { en: 'Clear', zh: '清除' },
  several: (count: number) => ({ en: `${count} selected`, zh: `已选 ${count} 项` }),
};

/**
 * Pins are sorted out of what the search returns, so a low limit could drop a pinned country
 * before it is moved to the front.
 */
const MOST_OPTIONS = 250;

/** Countries are codes in lower case, continents codes in capitals. */
export type CountryInputProps = {
  host: CountryInputHost;
  id?: string;
  ariaLabel?: string;
  placeholder?: string;
  /** Names a row that chooses no country. */
  allLabel?: string;
  restrictTo?: readonly string[];
  counts?: ReadonlyMap<string, number>;
  className?: string;
} & (
  | { multi?: false; value: string; onChange: (iso2: string) => void }
  | { multi: true; value: readonly string[]; onChange: (entries: string[]) => void }
);

/** Picks a country, or several and whole continents. */
export function CountryInput(props: CountryInputProps) {
  const { host, allLabel, restrictTo, counts, className = '' } = props;
  const { language, pins = [] } = host;
  const localize = localizer(language);
  const single = props.multi ? '' : props.value.toLowerCase();
  const chosen = props.multi
    ? props.value.map((entry) => (isContinentCode(entry) ? entry : entry.toLowerCase()))
    : [single].filter(Boolean);
  const [open, setOpen] = useState(false);
  // Kept apart from the choice, or "ch" on the way to "chile" would turn into the name of a chosen Switzerland.
  const [typed, setTyped] = useState<string>();
  const text = typed ?? single;

  // A typed text is searched even while the list is closed, because leaving the field still has to
  // judge what it found.
  const found = open || typed ? searchCountries(text, { restrictTo, limit: MOST_OPTIONS }).map(({ iso2 }) => iso2) : [];
  const { pinned, others } = splitPinned(found, pins, (iso2) => iso2);
  const isShown = open && (found.length > 0 || allLabel !== undefined);
  const suggestions = useSuggestions(isShown, setOpen);

  function settle(iso2: string | undefined): void {
    setTyped(undefined);
    setOpen(false);
    // Undefined keeps the value and "" empties it; a field for several only loses its typed text
    // here.
    if (!props.multi && iso2 !== undefined && iso2 !== single) props.onChange(iso2);
  }

  const leave = () => settle(typed === undefined ? undefined : countryMeantBy(typed, found));
  // A field that goes away with its dialog is never told that it lost the focus.
  const leaveAtLast = useEffectEvent(leave);
  // With no dependencies the cleanup waits for the unmount, and the effect event lets it see the
  // latest text and results.
  useEffect(() => () => leaveAtLast(), []);

  function type(now: string): void {
    // An emptied field for several goes back to its summary, while a single one keeps "" and so
    // stays empty under the cursor.
    setTyped(props.multi ? now || undefined : now);
    setOpen(true);
    if (!now && !props.multi && single) props.onChange('');
  }

  function clear(): void {
    settle('');
    // For several, settle reports nothing, so the empty list is reported here.
    if (props.multi) props.onChange([]);
  }

  const only = typed === undefined && chosen.length === 1 ? chosen[0] : undefined;
  const summary = chosen.length > 1 ? localize(texts.several(chosen.length)) : '';
  const label = props.ariaLabel ?? localize(texts.search);
  return (
    <div ref={suggestions.area} className={`field country-input ${className}`}>
      {only && !isContinentCode(only) && <CountryFlag iso2={only} />}
      <input
        {...suggestions.fieldAttributes}
        id={props.id}
        aria-label={label}
        placeholder={props.placeholder ?? allLabel ?? localize(texts.search)}
        value={typed ?? (only ? entryName(only, language) : summary)}
        onChange={({ target }) => type(target.value)}
        onFocus={({ target }) => {
          // With the shown name selected, the first key replaces it instead of adding to it.
          target.select();
          setOpen(true);
        }}
        onBlur={({ relatedTarget }) => {
          // Focus that moves into the panel is no leaving, or pressing a row could close the list
          // before the row is picked.
          if (!suggestions.panel.current?.contains(relatedTarget)) leave();
        }}
      />
      {(chosen.length > 0 || typed) && <ClearButton ariaLabel={localize(texts.clear)} preserveFocus onClick={clear} />}
      {isShown && (
        <Suggestions of={suggestions} label={label}>
          {props.multi && chosen.length > 0 && <ChosenChips {...{ language, chosen }} onChange={props.onChange} />}
          {props.multi && restrictTo && !text.trim() && (
            <ContinentRows {...{ language, chosen }} offered={restrictTo} onChange={props.onChange} />
          )}
          {!props.multi && allLabel !== undefined && (
            <Suggestion selected={!single} onPick={clear}>
              {allLabel}
            </Suggestion>
          )}
          <CountryRows
            {...{ host, chosen, counts }}
            codes={[...pinned, ...others]}
            hasMarks={props.multi === true}
            onPick={(iso2) => (props.multi ? props.onChange(toggleCountry(chosen, iso2)) : settle(iso2))}
          />
        </Suggestions>
      )}
    </div>
  );
}
