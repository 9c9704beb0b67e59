/*
 * A search field with a list of matching competitions, built as a combobox: focus stays in the
 * field while the arrow keys move a highlight through the list. Typing goes to a local draft and
 * to the owner, who stores it and also holds the `open` flag. The list is computed from the draft,
 * and choosing a row is reported through `onChoose`. Pressing the mouse in the list is kept from
 * taking the focus, as a blur would drop the draft.
 */
import { type KeyboardEvent, type RefObject, useEffect, useId, useMemo, useRef, useState } from 'react';
import type { Language } from '../../../base/localized-text.ts';
import type { CompetitionRow } from '../../../server/competitions/competition-row.ts';
import { CountryFlag } from '../../../server/countries/country-flag.tsx';
import { CompetitionClearButton } from '../../../ui/controls/clear-button.tsx';
import { PopupPanel } from '../../../ui/popups/popup-panel.tsx';
import { placeUnderField } from '../../../ui/popups/popup-placement.ts';
import { useDismissOnOutside } from '../../../ui/popups/use-dismiss-on-outside.ts';
import { screenCopy } from '../../../ui/screen-words.ts';
import { searchCompetitions } from '../competition-search.ts';
import { competitionDates } from './competition-dates.ts';
import '../../../ui/controls/field.css';
import '../../../ui/popups/menu.css';

interface CompetitionSearchBoxProps {
  language: Language;
  input: RefObject<HTMLInputElement | null>;
  /** As it is stored, and so without blanks at its ends. */
  text: string;
  /** Nothing until they are loaded. */
  competitions: readonly CompetitionRow[] | undefined;
  isLoading: boolean;
  open: boolean;
  onOpenChange: (open: boolean) => void;
  onType: (text: string) => void;
  onChoose: (competition: CompetitionRow) => void;
  disabled: boolean;
}

export function CompetitionSearchBox(props: CompetitionSearchBoxProps) {
  const { input, competitions, open, onOpenChange, onChoose, disabled } = props;
  const copy = screenCopy[props.language];
  const id = useId();
  const area = useRef<HTMLDivElement>(null);
  const list = useRef<HTMLDivElement>(null);
  // While it has the focus the field shows what was typed, blanks and all, whatever the store has answered so far.
  const [draft, setDraft] = useState<string>();
  // `??` and not `||`: an emptied draft has to show as empty, not bring the stored text back.
  const text = draft ?? props.text;
  const results = useMemo(() => searchCompetitions(text, competitions ?? []), [text, competitions]);
  const [highlight, setHighlight] = useState<CompetitionRow>();
  const isListed = open && results.length > 0;
  // The highlight is remembered as a row and looked up again, so it can't slip to another
  // competition when the results change. It is -1 when the row has dropped out or the list is
  // closed.
  const at = isListed && highlight ? results.indexOf(highlight) : -1;
  // Stays false until the competitions are loaded, so that loading is not reported as "no match".
  const hasNoMatch = open && text.trim() !== '' && competitions !== undefined && results.length === 0;

  useDismissOnOutside(open, () => onOpenChange(false), list, area);
  useEffect(() => {
    // Relies on the options being the panel's direct children in the order of `results`. At -1
    // there is no such child and nothing scrolls.
    list.current?.children[at]?.scrollIntoView({ block: 'nearest' });
  }, [at]);

  // New text starts a new search: the old highlight goes, so Enter can't choose a row picked for
  // the earlier text, and the list returns to its top.
  function type(typed: string): void {
    setDraft(typed);
    setHighlight(undefined);
    list.current?.scrollTo(0, 0);
    props.onType(typed);
    onOpenChange(true);
  }

  function press(event: KeyboardEvent): void {
    // With nothing highlighted `at` is -1: down gives 0, the first row, and up gives -1, which
    // `at()` reads as the last. Of five rows, down from 4 gives 5 % 5 = 0. With no results the
    // remainder is NaN and the highlight becomes undefined.
    const step = { ArrowDown: at + 1, ArrowUp: Math.max(at, 0) - 1 }[event.key];
    // While an input method is composing, arrows and Enter belong to its candidate list.
    if (event.nativeEvent.isComposing) return;
    if (step !== undefined) {
      onOpenChange(true);
      setHighlight(results.at(step % results.length));
    } else if (event.key === 'Enter' && results[at]) onChoose(results[at]);
    else return;
    // Reached for handled keys alone: the caret stays put on arrows and Enter submits no form,
    // while other keys keep their usual effect.
    event.preventDefault();
  }

  // Focusing the field and `type('')` both ask to open the list, so the request to close must come
  // last.
  function clear(): void {
    input.current?.focus();
    type('');
    onOpenChange(false);
  }

  return (
    <>
      <div ref={area} className="field competition-search">
        <input
          ref={input}
          role="combobox"
          aria-label={copy.searchCompetition}
          aria-autocomplete="list"
          aria-expanded={isListed}
          aria-controls={isListed ? id : undefined}
          aria-activedescendant={at < 0 ? undefined : `${id}-${at}`}
          aria-describedby={hasNoMatch ? `${id}-none` : undefined}
          aria-busy={props.isLoading}
          placeholder={copy.searchCompetition}
          autoComplete="off"
          spellCheck={false}
          value={text}
          disabled={disabled}
          onChange={(event) => type(event.target.value)}
          onKeyDown={press}
          onFocus={() => onOpenChange(true)}
          onBlur={({ relatedTarget }) => {
            // Without the draft the field shows the stored text again.
            setDraft(undefined);
            // No related target means that focus went to nothing focusable or left the window; the
            // list then stays open, and a click outside is left to the dismiss hook.
            if (relatedTarget) onOpenChange(false);
          }}
        />
        {text && <CompetitionClearButton label={copy.clearCompetition} onClick={clear} disabled={disabled} />}
      </div>
      {hasNoMatch && (
        <p id={`${id}-none`} className="competition-hint" role="status">
          {copy.noMatchingCompetitions}
        </p>
      )}
      {isListed && (
        <PopupPanel
          {...{ id, anchor: area, panel: list }}
          place={(panel) => placeUnderField(panel, area.current)}
          className="menu competition-results"
          role="listbox"
          aria-label={copy.searchCompetition}
          data-no-timer=""
          onMouseDown={(event) => event.preventDefault()}
        >
          {results.map((row, index) => (
            <button
              key={row.id}
              id={`${id}-${index}`}
              type="button"
              role="option"
              tabIndex={-1}
              aria-selected={index === at}
              aria-posinset={index + 1}
              aria-setsize={results.length}
              onPointerMove={() => setHighlight(row)}
              onClick={() => onChoose(row)}
            >
              <CountryFlag iso2={row.country} />
              <span>
                {row.displayName || row.name}
                <small>
                  {[row.id, row.displayCity || row.city, competitionDates(row.startDate, row.endDate)]
                    .filter(Boolean)
                    .join(' · ')}
                </small>
              </span>
            </button>
          ))}
        </PopupPanel>
      )}
    </>
  );
}
