/*
 * Draws one list of solves with its search, filters, mode controls and the dialog that compares
 * two picked solves. The filter is state of the panel; a deferred copy of it goes with the solves
 * through filterHistory, and the result feeds the match count, the empty message and the list.
 * useHistoryModes holds the mode, the picks and the progress of a deletion, and the mode decides
 * whether a click on a row opens the solve or picks it. Changes to solves leave through callbacks,
 * so the list changes only when the owner passes new solves.
 */
import { ChevronDown } from 'lucide-react';
import {
  type Ref,
  useDeferredValue,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useState,
} from 'react';
import { DEFAULT_ROLLING_COLUMNS } from '../records/settings/rolling-column-keys.ts';
import type { Penalty, SolveRecord } from '../records/timer-records.ts';
import { solveBadges } from '../stats/solve-badges.ts';
import type { RollingPickerLabels } from '../stats/stats-words.ts';
import type { DateRangeLabels } from '../ui/dates/date-input-labels.ts';
import type { ControllableOpen } from '../ui/popups/use-controllable-open.ts';
import { useMedia } from '../ui/use-media.ts';
import { CompareSolvesDialog } from './detail/compare-solves-dialog.tsx';
import { compareLabels } from './detail/compare-words.ts';
import { solveScrambleText } from './history-actions.ts';
import { filterHistory, type HistoryFilter, PENALTIES } from './history-filter.ts';
import { HistoryFilters, HistorySearch } from './history-filters.tsx';
import {
  CompareActionBar,
  CompareSelectionStatus,
  ModeSwitches,
  SelectionActionBar,
  SelectionStatus,
} from './history-mode-controls.tsx';
import { HistorySolves, type QuickMenuConfiguration } from './history-solves.tsx';
import { historyWords } from './history-words.ts';
import { useHistoryModes } from './use-history-modes.ts';
import './history-panel.css';

export interface HistoryPanelHandle {
  clearFilters(): void;
  /** Closes the innermost thing that is open; false when there is none. */
  dismiss(): boolean;
}

/**
 * A listener that is left out takes its feature with it: without onBulkDelete there is no select
 * mode, and without the three quick listeners there is no quick menu.
 */
export interface HistoryPanelProps {
  ref?: Ref<HistoryPanelHandle>;
  /** Of one session and event, oldest first. */
  solves: readonly SolveRecord[];
  /** Another key means another list: picking ends, the filters stay. */
  historyContextKey: string;
  isZh: boolean;
  hidden?: boolean;
  /**
   * Left out, it gives way to DEFAULT_ROLLING_COLUMNS. An empty array is kept as it is and means
   * no columns.
   */
  rollingStatColumns?: readonly string[];
  onRollingColumnsChange: (columns: string[]) => void;
  dateRangeLabels: DateRangeLabels;
  rollingPickerLabels: RollingPickerLabels;
  viewportBottomInset?: number;
  quickMenuOpen?: boolean;
  onQuickMenuOpenChange?: ControllableOpen['onOpenChange'];
  /**
   * Called only while no mode is on; otherwise the click picks the solve.
   */
  onRowClick: (solve: SolveRecord, index: number) => void;
  onQuickPenalty?: (id: string, penalty: Penalty) => void;
  onQuickDelete?: (id: string) => void;
  onQuickComment?: (solve: SolveRecord, index: number) => void;
  onCopyText?: (text: string) => Promise<unknown>;
  /** Answers whether the solves are gone. */
  onBulkDelete?: (ids: string[]) => Promise<boolean>;
  /** Told whether the comparison covers the screen. */
  onBlockingChange?: (blocking: boolean) => void;
}

const narrowScreenQuery = '(max-width: 480px)';

/**
 * Both the first filter and the one that clearing returns to. Its sets are shared by every reset,
 * so a change has to bring new sets instead of altering these.
 */
const noFilter: HistoryFilter = {
  ...{ query: '', dateFrom: '', dateTo: '', timeMin: '', timeMax: '', ollCase: '', pllCase: '' },
  penalties: new Set(PENALTIES),
  tags: new Set(),
};

/**
 * Turns the owner's listeners, which mostly take ids, into those of the menu, which take solves. A
 * missing listener stays undefined, and by that the menu knows to leave its item out.
 */
function quickMenuOf(props: HistoryPanelProps, narrow: boolean): QuickMenuConfiguration | undefined {
  const { onQuickPenalty, onQuickDelete, onQuickComment } = props;
  // Copying alone is no reason for a menu, although it could always be offered.
  if (!onQuickPenalty && !onQuickDelete && !onQuickComment) return undefined;
  // The async wrapper matters where navigator.clipboard does not exist, as on a page without a
  // secure context: the error becomes a rejected promise, which the catch below logs, instead of
  // being thrown out of the click.
  const copy = props.onCopyText ?? (async (text) => navigator.clipboard.writeText(text));
  return {
    open: props.quickMenuOpen,
    onOpenChange: props.onQuickMenuOpenChange,
    variant: narrow ? 'sheet' : 'popup',
    onChangePenalty: onQuickPenalty && (({ id }, penalty) => onQuickPenalty(id, penalty)),
    onComment: onQuickComment,
    onDelete: onQuickDelete && (({ id }) => onQuickDelete(id)),
    onCopyScramble: (solve) =>
      void copy(solveScrambleText(solve)).catch((error) => console.warn('[history] scramble not copied:', error)),
  };
}

/** The past solves with search, filters and picking. It keeps only how they are looked at; its owner changes them. */
export function HistoryPanel(props: HistoryPanelProps) {
  const { solves, historyContextKey, onBulkDelete } = props;
  const language = props.isZh ? 'zh' : 'en';
  const words = historyWords[language];
  const labels = compareLabels[language];
  const narrow = useMedia(narrowScreenQuery);
  // The hook gets all solves and not the found ones, so what it knows does not hang on the filter.
  const modes = useHistoryModes(solves, historyContextKey);
  const { mode, pair, compareDialogOpen } = modes;

  const [filter, setFilter] = useState(noFilter);
  // Kept apart from the filter: folding the fields away leaves their values in force.
  const [filtersOpen, setFiltersOpen] = useState(false);
  // A changed filter shows at once; the list follows when there is time.
  const applied = useDeferredValue(filter);
  // Badges need the whole list read, so they are worked out only for a filter by tags. The memo
  // below depends on this boolean and not on the tags: going from one tag to two keeps it true,
  // and the same badges serve again.
  const needsBadges = applied.tags.size > 0;
  const badges = useMemo(() => (needsBadges ? solveBadges(solves) : undefined), [needsBadges, solves]);
  const found = useMemo(() => filterHistory(solves, applied, badges), [solves, applied, badges]);
  // The list compares its subject by identity and goes back to its top for another one. This array
  // is new only when the context or the applied filter changes, so a solve added under the same
  // filter leaves the scroll position alone.
  const subject = useMemo(() => [historyContextKey, applied], [historyContextKey, applied]);
  const clearFilters = () => setFilter(noFilter);
  // Merges into the latest filter and not into the one last drawn, so two changes made before the
  // next drawing, such as dateFrom and then dateTo, both survive.
  const onChange = (changes: Partial<HistoryFilter>) => setFilter((now) => ({ ...now, ...changes }));

  // Without a dependency list the handle is renewed at each render, so dismiss is the one that
  // belongs to the current modes.
  useImperativeHandle(props.ref, () => ({ clearFilters, dismiss: modes.dismiss }));
  // An effect event calls the latest onBlockingChange without being a dependency. Otherwise an
  // owner passing a new function at each render would be told false and true again each time.
  const reportBlocking = useEffectEvent((blocking: boolean) => props.onBlockingChange?.(blocking));
  useLayoutEffect(() => {
    if (!compareDialogOpen) return;
    reportBlocking(true);
    // The cleanup runs when the dialog closes and also when the panel is unmounted with it open,
    // so each true is followed by a false.
    return () => reportBlocking(false);
  }, [compareDialogOpen]);

  return (
    <div className="history-panel" data-no-timer="" hidden={props.hidden}>
      <div className="history-controls">
        {modes.deleteError && (
          <p className="history-status history-alert" role="alert">
            {words.deleteFailed}
          </p>
        )}
        <h2 className="visually-hidden">{words.title}</h2>
        <div className="history-bar">
          <HistorySearch filter={filter} onChange={onChange} language={language} narrow={narrow} />
          <button
            type="button"
            className="history-filter-toggle"
            aria-expanded={filtersOpen}
            onClick={() => setFiltersOpen(!filtersOpen)}
          >
            {words.filters}
            <ChevronDown className="icon chevron" aria-hidden="true" />
          </button>
          <ModeSwitches modes={modes} words={words} canSelect={Boolean(onBulkDelete)} narrow={narrow} />
        </div>
        {found.hasAnyFilter && (
          <div className="history-status">
            {found.activeStructuredFilterCount > 0 && (
              <span>{words.filtersActive(found.activeStructuredFilterCount)}</span>
            )}
            <span role="status">{words.matches(found.solves.length)}</span>
            <button type="button" className="history-link" title={words.clearFiltersTitle} onClick={clearFilters}>
              {words.clearFilters}
            </button>
          </div>
        )}
        {filtersOpen && (
          <HistoryFilters
            filter={filter}
            onChange={onChange}
            language={language}
            dateRangeLabels={props.dateRangeLabels}
          />
        )}
      </div>
      <div className="history-results">
        {mode === 'compare' && <CompareSelectionStatus count={modes.picked.size} labels={labels} />}
        {mode === 'select' && <SelectionStatus modes={modes} words={words} shown={found.solves} />}
        {found.solves.length === 0 && (
          <div className="history-empty">
            <p>{solves.length === 0 ? words.noSolves : words.noMatches}</p>
            {solves.length > 0 && (
              <button type="button" className="history-link" onClick={clearFilters}>
                {words.clearFiltersLink}
              </button>
            )}
          </div>
        )}
        <HistorySolves
          solves={solves}
          shown={found.solves}
          subject={subject}
          language={language}
          mode={mode}
          picked={modes.picked}
          onActivate={mode === 'none' ? props.onRowClick : ({ id }) => modes.pick(id)}
          quickMenu={quickMenuOf(props, narrow)}
          rollingColumns={props.rollingStatColumns ?? DEFAULT_ROLLING_COLUMNS}
          onRollingColumnsChange={props.onRollingColumnsChange}
          rollingPickerLabels={props.rollingPickerLabels}
          viewportBottomInset={props.viewportBottomInset ?? 0}
        />
        {mode === 'compare' && (
          <CompareActionBar
            canCompare={Boolean(pair)}
            labels={labels}
            onCancel={modes.leave}
            onCompare={() => modes.showCompareDialog(true)}
          />
        )}
        {mode === 'select' && onBulkDelete && (
          <SelectionActionBar
            modes={modes}
            words={words}
            onDelete={() => modes.deletePicked((count) => window.confirm(words.deleteQuestion(count)), onBulkDelete)}
          />
        )}
      </div>
      {compareDialogOpen && pair && (
        <CompareSolvesDialog
          labels={labels}
          solveA={pair[0]}
          solveB={pair[1]}
          onClose={() => modes.showCompareDialog(false)}
        />
      )}
    </div>
  );
}
