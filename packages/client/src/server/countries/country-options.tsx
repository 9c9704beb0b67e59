/** The rows that a country field offers. */
import type { ReactNode } from 'react';
import type { Language } from '../../base/localized-text.ts';
import { Suggestion } from '../../ui/popups/suggestions.tsx';
import { CONTINENT_NAMES, continentOfCountry, groupByContinent, isContinentCode } from './continents.ts';
import { toggleContinent } from './country-choice.ts';
import { CountryFlag } from './country-flag.tsx';
import { countryDisplayName } from './country-names.ts';

/**
 * What the surroundings of a field supply. Pins have to be in lower case, since splitPinned lowers
 * the codes it compares but not the pins.
 */
export interface CountryInputHost {
  language: Language;
  /** Offered first. */
  pins?: readonly string[];
  /**
   * Drawn beside the row's suggestion and not inside it, so pressing it does not also pick the
   * country.
   */
  renderPin?: (iso2: string, name: string, isPinned: boolean) => ReactNode;
}

/**
 * The case of the letters decides: "NA" is the continent and "na" is Namibia, so an entry must not
 * change its case before it gets here.
 */
export const entryName = (entry: string, language: Language): string =>
  isContinentCode(entry) ? CONTINENT_NAMES[entry][language] : countryDisplayName(entry, language === 'zh');

interface SeveralProps {
  language: Language;
  chosen: readonly string[];
  /**
   * Receives the whole new list, not just the entry that changed.
   */
  onChange: (chosen: string[]) => void;
}

/**
 * Removing a chip drops that entry alone; a removed continent is not broken up into its countries,
 * as toggleCountry does. Entries serve as keys and must not repeat.
 */
export const ChosenChips = ({ language, chosen, onChange }: SeveralProps) => (
  <div className="country-chips">
    {chosen.map((entry) => (
      <span key={entry}>
        {!isContinentCode(entry) && <CountryFlag iso2={entry} />}
        {entryName(entry, language)}
        <button
          type="button"
          aria-label={`${{ en: 'Remove', zh: '移除' }[language]} ${entryName(entry, language)}`}
          onClick={() => onChange(chosen.filter((other) => other !== entry))}
        >
          ×
        </button>
      </span>
    ))}
  </div>
);

/**
 * The number counts the offered countries only. For "fr", "cn", "xw" and "us" there are three rows
 * with 1 each, and "xw" belongs to none.
 */
export const ContinentRows = ({ language, chosen, onChange, offered }: SeveralProps & { offered: readonly string[] }) =>
  groupByContinent(offered).map(({ continent, iso2s }) => (
    <Suggestion
      key={continent}
      selected={chosen.includes(continent)}
      onPick={() => onChange(toggleContinent(chosen, continent))}
    >
      <span className="country-name">
        {entryName(continent, language)} <small>({iso2s.length})</small>
      </span>
      {chosen.includes(continent) && '✓'}
    </Suggestion>
  ));

interface CountryRowsProps {
  host: CountryInputHost;
  codes: readonly string[];
  chosen: readonly string[];
  /**
   * A country that is not in the map shows no number, but one with a count of 0 shows "(0)".
   */
  counts: ReadonlyMap<string, number> | undefined;
  hasMarks: boolean;
  onPick: (iso2: string) => void;
}

export const CountryRows = ({ host, codes, chosen, counts, hasMarks, onPick }: CountryRowsProps) =>
  codes.map((iso2) => {
    const name = entryName(iso2, host.language);
    const isChosen = chosen.includes(iso2);
    // With "EU" chosen, "fr" is included without being chosen itself, so its mark is "–" and not
    // "✓".
    const isIncluded = isChosen || chosen.some((entry) => entry === continentOfCountry(iso2));
    return (
      <div key={iso2} className="country-option">
        <Suggestion selected={isIncluded} onPick={() => onPick(iso2)}>
          <CountryFlag iso2={iso2} />
          <span className="country-name">
            {name} {counts?.has(iso2) && <small>({counts.get(iso2)})</small>}
          </span>
          {hasMarks && isIncluded && (isChosen ? '✓' : '–')}
        </Suggestion>
        {host.renderPin?.(iso2, name, host.pins?.includes(iso2) ?? false)}
      </div>
    );
  });
