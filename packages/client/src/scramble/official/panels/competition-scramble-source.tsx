/** Which competitions the official scrambles come from: one, with a round and a group, or all between two dates. */
import { type ReactNode, useCallback, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import type { Language } from '../../../base/localized-text.ts';
import type { WcaSourceSettings } from '../../../records/settings/official-scramble-settings.ts';
import { localizeCompetitionName } from '../../../server/competitions/competition-index.ts';
import type { CompetitionRow } from '../../../server/competitions/competition-row.ts';
import type { CompetitionScrambleRow } from '../../../server/competitions/scramble-rows.ts';
import { CountryFlag } from '../../../server/countries/country-flag.tsx';
import { CompetitionClearButton } from '../../../ui/controls/clear-button.tsx';
import { dateInputLabels } from '../../../ui/dates/date-input-labels.ts';
import { DateRangeInput } from '../../../ui/dates/date-range-input.tsx';
import { CompactSelect } from '../../../ui/popups/compact-select.tsx';
import { screenCopy } from '../../../ui/screen-words.ts';
import { listCompetitionRoundsAndGroups, roundLabel } from '../competition-slots.ts';
import { CompetitionSearchBox } from './competition-search-box.tsx';
import { useLoaded } from './use-loaded.ts';
import './competition-scramble-source.css';

export interface CompetitionAdapter {
  /**
   * Passed on below as a bare function, so it must not rely on `this`.
   */
  loadCompetitions(): Promise<readonly CompetitionRow[]>;
  loadCompetitionScrambles(id: string, signal: AbortSignal): Promise<CompetitionScrambleRow[] | undefined>;
}

export interface CompetitionScrambleSourceProps {
  adapter: CompetitionAdapter;
  language: Language;
  settings: WcaSourceSettings;
  /**
   * Receives just the changed fields; the owner has to keep the others.
   */
  onChange: (patch: Partial<WcaSourceSettings>) => void;
  wcaEventId: string;
  minDate: string;
  maxDate: string;
  /** Whether the search shows its results. */
  open: boolean;
  onOpenChange: (open: boolean) => void;
  disabled: boolean;
  /** At the end of the top row. */
  children?: ReactNode;
}

/**
 * An empty round or group stands for all of them.
 */
const wholeCompetition = { wcaRound: '', wcaGroup: '' };
/**
 * Stays in competition mode with nothing picked, which is the state that shows the search box.
 * Spread first when choosing, it also wipes what belonged to the competition before.
 */
const noCompetition = {
  wcaScrambleMode: 'comp',
  wcaComp: '',
  wcaCompName: '',
  wcaCompCountry: '',
  ...wholeCompetition,
} as const;

/**
 * Holds no settings itself: each change goes out through `onChange` and comes back as props. These
 * decide between three views: the date range, the search box while no competition is picked, and
 * the picked competition with its round and group.
 */
export function CompetitionScrambleSource(props: CompetitionScrambleSourceProps) {
  const { adapter, language, settings, onChange, maxDate, onOpenChange, disabled } = props;
  const { wcaScrambleMode: mode, wcaCompName, wcaRound, wcaGroup } = settings;
  const copy = screenCopy[language];
  const modeNames = { comp: copy.competition, date: copy.date };
  const picked = mode === 'comp' ? settings.wcaComp : '';
  const isSearching = mode === 'comp' && !picked;
  const input = useRef<HTMLInputElement>(null);
  const clearButton = useRef<HTMLButtonElement>(null);

  // Delays loading the competition list until the search box has first asked to open or close, or
  // a competition is already picked.
  const [hasSearched, setHasSearched] = useState(false);
  const list = useLoaded(mode === 'comp' && (hasSearched || picked) ? adapter.loadCompetitions : undefined);
  // Keeps competitions that start after `maxDate` out of the search; the dates are compared as
  // text. The name of a picked competition is looked up in the full list instead.
  const begun = useMemo(() => list.value?.filter(({ startDate }) => startDate <= maxDate), [list.value, maxDate]);
  // Memoized so that the loader's identity changes with the adapter or the competition and not on
  // each render.
  const loadRows = useCallback(
    (signal: AbortSignal) => adapter.loadCompetitionScrambles(picked, signal),
    [adapter, picked],
  );
  const rows = useLoaded(picked ? loadRows : undefined);
  const { rounds, groups, hasEvent } = listCompetitionRoundsAndGroups(rows.value, props.wcaEventId, wcaRound);

  // An empty list is no proof that a stored choice is gone, since the rows may still be loading or
  // have failed; without the length check, opening the page could erase a valid round. With rounds
  // 1 and h loaded, a stored f counts as gone.
  const isRoundGone = wcaRound !== '' && rounds.length > 0 && !rounds.includes(wcaRound);
  const isGroupGone = wcaGroup !== '' && groups.length > 0 && !groups.includes(wcaGroup);
  const correct = useEffectEvent(onChange);
  // A vanished round takes its group with it, as the group was chosen within that round; a
  // vanished group leaves the round alone. The effect event calls the latest `onChange` without
  // making it a dependency, so a new callback doesn't rerun the correction.
  useEffect(() => {
    if (!disabled && (isRoundGone || isGroupGone)) correct(isRoundGone ? wholeCompetition : { wcaGroup: '' });
  }, [isRoundGone, isGroupGone, disabled]);

  // The search box unmounts once a competition is picked or the mode turns to dates, and then
  // can't report its own closing. The owner's `open` flag would stay set, and the results would be
  // open again on the next search.
  const mustClose = props.open && (disabled || !isSearching);
  const close = useEffectEvent(() => onOpenChange(false));
  useEffect(() => {
    if (mustClose) close();
  }, [mustClose]);

  // Choosing replaces the search box by the picked competition. The focused element disappears
  // with it, so focus moves to the clear button, a frame later because that button exists only
  // after the new settings have rendered.
  function choose({ id, name, country }: CompetitionRow): void {
    onChange({ ...noCompetition, wcaComp: id, wcaCompName: name, wcaCompCountry: country });
    requestAnimationFrame(() => clearButton.current?.focus());
  }

  // The way back: the search field must be mounted again before it can take the focus.
  function clear(): void {
    onChange(noCompetition);
    requestAnimationFrame(() => input.current?.focus());
  }

  // Builds the round and the group menu alike. On "all" the label also names the menu, since "all"
  // alone would not tell which one it is. In the patch the field follows the cleared group and so
  // wins over it: round f gives `{ wcaGroup: '', wcaRound: 'f' }`, group B gives `{ wcaGroup: 'B'
  // }`. Choosing the current value again sends nothing, which keeps the group when the same round
  // is picked.
  function select(name: string, field: 'wcaRound' | 'wcaGroup', ids: string[], labelOf: (id: string) => string) {
    const value = settings[field];
    const label = value ? labelOf(value) : `${name} · ${copy.all}`;
    return (
      <CompactSelect
        ariaLabel={value ? name : label}
        label={label}
        items={[{ value: '', label: copy.all }, ...ids.map((id) => ({ value: id, label: labelOf(id) }))]}
        value={value}
        onChange={(id) => id !== value && onChange({ wcaGroup: '', [field]: id })}
        disabled={disabled || ids.length === 0}
        dataNoTimer
      />
    );
  }

  // Only failures come with a retry, so its presence also selects the `alert` role; progress is
  // announced as `status`.
  const hint = (text: string, retry?: () => void) => (
    <p className="competition-hint" role={retry ? 'alert' : 'status'}>
      {text}
      {retry && (
        <button type="button" onClick={retry} disabled={disabled}>
          {copy.retry}
        </button>
      )}
    </p>
  );

  return (
    <div className="competition-source" data-no-timer="">
      <CompactSelect
        ariaLabel={copy.realScrambleRange}
        label={modeNames[mode]}
        items={(['comp', 'date'] as const).map((value) => ({ value, label: modeNames[value] }))}
        value={mode}
        onChange={(wcaScrambleMode) => onChange({ wcaScrambleMode })}
        disabled={disabled}
        dataNoTimer
      />
      {mode === 'date' && (
        <DateRangeInput
          labels={dateInputLabels(language)}
          ariaLabel={copy.dateRange}
          size="compact"
          from={settings.wcaDateFrom}
          to={settings.wcaDateTo}
          min={props.minDate}
          max={maxDate}
          onChange={(wcaDateFrom, wcaDateTo) => onChange({ wcaDateFrom, wcaDateTo })}
          disabled={disabled}
        />
      )}
      {isSearching && (
        <CompetitionSearchBox
          {...{ language, input, disabled }}
          text={wcaCompName}
          competitions={begun}
          isLoading={list.isLoading}
          open={props.open}
          onOpenChange={(open) => {
            // Never set back, so the loaded list stays in use after the results close.
            setHasSearched(true);
            onOpenChange(open);
          }}
          onType={(text) => onChange(text ? { wcaCompName: text } : noCompetition)}
          onChoose={choose}
        />
      )}
      {picked && (
        <div className="competition-picked">
          <CountryFlag iso2={settings.wcaCompCountry} />
          <span className="competition-name">
            {list.value?.find(({ id }) => id === picked)?.selectedDisplayName ??
              localizeCompetitionName(picked, wcaCompName || picked, language)}
          </span>
          <CompetitionClearButton ref={clearButton} label={copy.clearCompetition} onClick={clear} disabled={disabled} />
        </div>
      )}
      {hasEvent && select(copy.round, 'wcaRound', rounds, roundLabel)}
      {hasEvent && select(copy.group, 'wcaGroup', groups, copy.groupOption)}
      {props.children}
      {list.isLoading && hint(copy.competitionListLoading)}
      {list.hasFailed && hint(copy.competitionListFailed, list.retry)}
      {rows.isLoading && hint(copy.competitionScramblesLoading)}
      {rows.hasFailed && hint(copy.competitionScramblesFailed, rows.retry)}
      {hasEvent === false && hint(copy.noEventScrambles)}
    </div>
  );
}
