/*
 * Derives averages, day groups, column widths and lines from the solves, hands them to the list
 * with a function that draws one row, and owns the quick menu that rows ask for. The derived
 * values are memoised on their inputs, because the rows are memoised too and a fresh object among
 * their props would draw them all again. An open menu is remembered by the id of its solve, which
 * is looked up again whenever the solves change, so places may shift beneath it. When the lookup
 * finds nothing, an effect closes the menu.
 */
import { memo, useCallback, useEffect, useEffectEvent, useLayoutEffect, useMemo, useRef, useState } from 'react';
import type { Language } from '../base/localized-text.ts';
import { overlayIds } from '../catalogue/overlay-ids.ts';
import { rollingColumnsForEvent } from '../records/settings/rolling-column-choices.ts';
import type { SolveRecord } from '../records/timer-records.ts';
import { groupSolvesByDay } from '../stats/local-calendar.ts';
import { RollingColumnPicker } from '../stats/rolling-column-picker.tsx';
import type { RollingPickerLabels } from '../stats/stats-words.ts';
import { type ControllableOpen, useControllableOpen } from '../ui/popups/use-controllable-open.ts';
import { columnWidths } from './column-widths.ts';
import { HistoryLines } from './history-lines.ts';
import { HistoryList, type SolveLine } from './history-list.tsx';
import type { HistoryMarks } from './history-marks.ts';
import {
  HistoryQuickMenu,
  type QuickMenuActions,
  type QuickMenuRequest,
  type QuickMenuVariant,
} from './history-quick-menu.tsx';
import { HistoryRow, type HistoryRowProps, type HistorySelectionMode, RollingCells } from './history-row.tsx';
import { historyWords } from './history-words.ts';
import { TagBadges } from './tag-badges.tsx';
import { useHistoryMarks } from './use-history-marks.ts';

/**
 * The id is left out because the component supplies its own; open and onOpenChange let an owner
 * steer or watch the menu.
 */
export interface QuickMenuConfiguration extends QuickMenuActions, Omit<ControllableOpen, 'id'> {
  variant: QuickMenuVariant;
}

export interface HistorySolvesProps {
  /** Oldest first. */
  solves: readonly SolveRecord[];
  /** Those that pass the filters, newest first. */
  shown: readonly SolveRecord[];
  /** When it is another, the list starts at its top again. */
  subject: unknown;
  language: Language;
  mode: HistorySelectionMode;
  picked: ReadonlySet<string>;
  /**
   * May be a new function in each render, since the rows receive a steady wrapper around it.
   */
  onActivate: (solve: SolveRecord, index: number) => void;
  quickMenu: QuickMenuConfiguration | undefined;
  /**
   * The columns as chosen; the ones drawn are worked out from these and the event.
   */
  rollingColumns: readonly string[];
  onRollingColumnsChange: (columns: string[]) => void;
  rollingPickerLabels: RollingPickerLabels;
  viewportBottomInset: number;
}

/**
 * The omitted props are made inside the memoised component. Elements built outside would be new
 * objects each time and defeat memo's shallow comparison; the timestamp is a mere string, but made
 * inside it is not formatted for rows that are skipped.
 */
interface MarkedRowProps extends Omit<HistoryRowProps, 'resultExtras' | 'trailing' | 'accessibleTimestamp'> {
  marks: HistoryMarks;
  columns: readonly string[];
  language: Language;
  timestamps: Intl.DateTimeFormat;
}

/** A row that outlasts a search letter or a step of scrolling is not drawn again. */
const MarkedRow = memo(({ marks, columns, language, timestamps, ...row }: MarkedRowProps) => (
  <HistoryRow
    {...row}
    resultExtras={<TagBadges tagIds={marks.badgesAt(row.index)} language={language} rollingColumns={columns} />}
    trailing={<RollingCells columns={columns} event={row.solve.event} index={row.index} marks={marks} />}
    accessibleTimestamp={timestamps.format(row.solve.ts)}
  />
));

/** Always the same function, which calls the newest listener. */
function useSteady<Given extends unknown[]>(listener: (...given: Given) => void): (...given: Given) => void {
  const newest = useRef(listener);
  // There is no dependency list, so this runs after each render, and before the browser paints. An
  // event that follows a commit therefore meets the listener of that commit and not an older one.
  useLayoutEffect(() => {
    newest.current = listener;
  });
  return useCallback((...given) => newest.current(...given), []);
}

/**
 * The rows of the history with what stands beside them.
 *
 * There is one quick menu for all rows: rows come and go as the list scrolls or grows, and none may take it along.
 */
export function HistorySolves(props: HistorySolvesProps) {
  const { solves, shown, language, mode, rollingColumns, viewportBottomInset } = props;
  const words = historyWords[language];
  // The first solve speaks for the whole list: columns and heading follow its event, so the solves
  // are expected to share one.
  const event = solves[0]?.event ?? '';
  const columns = useMemo(() => rollingColumnsForEvent(event, rollingColumns), [event, rollingColumns]);
  const widths = useMemo(() => columnWidths(solves), [solves]);
  const marks = useHistoryMarks(solves, columns);
  // Days are grouped from all solves and lines from the shown ones, so a change of filter rebuilds
  // the lines but not the days.
  const days = useMemo(() => groupSolvesByDay(solves), [solves]);
  const lines = useMemo(() => new HistoryLines(shown, days), [shown, days]);
  // One formatter serves all rows, as an Intl formatter is costly to build and this one is a prop
  // of the memoised rows. The words are one constant object per language, so it changes only with
  // the language.
  const timestamps = useMemo(
    () => new Intl.DateTimeFormat(words.locale, { dateStyle: 'long', timeStyle: 'short' }),
    [words],
  );

  // While solves are being picked there is no menu. The open state below still reads
  // props.quickMenu, so a menu that is open when the mode changes counts as lost and gets closed.
  const quickMenu = mode === 'none' ? props.quickMenu : undefined;
  const [request, setRequest] = useState<QuickMenuRequest>();
  const [isOpen, setOpen] = useControllableOpen({
    id: overlayIds.historyQuickMenu,
    open: props.quickMenu?.open,
    onOpenChange: props.quickMenu?.onOpenChange,
  });
  // The result is -1 both when the menu is closed and when its solve is gone. The place is sought
  // anew because deleting an older solve moves the later ones down.
  const menuIndex = useMemo(
    () => (isOpen && request ? solves.findLastIndex(({ id }) => id === request.solveId) : -1),
    [isOpen, request, solves],
  );
  // For -1 the array lookup yields undefined, so a set menuSolve means that the menu is open, its
  // solve exists and quickMenu is present.
  const menuSolve = quickMenu && solves[menuIndex];
  // Both updates land in one render, so the menu appears with the new request. The request is not
  // cleared on closing; menuIndex ignores it while the menu is closed.
  const openMenu = useSteady((asked: QuickMenuRequest, reason: string) => {
    setRequest(asked);
    setOpen(true, reason);
  });
  const closeMenu = () => setOpen(false, 'outside');
  // An open overlay holds the timer back, so it must not outlive its solve or the list.
  const closeLostMenu = useEffectEvent(closeMenu);
  // Example: the menu stands at the second solve and the first two are removed. menuIndex becomes
  // -1, menuSolve undefined, and this turns true. Being open before any row has asked does not
  // count as lost.
  const isMenuLost = isOpen && request !== undefined && !menuSolve;
  // The effect event calls the closeMenu of the newest render without being a dependency, so the
  // effect runs again only when the flag changes.
  useEffect(() => {
    if (isMenuLost) closeLostMenu();
  }, [isMenuLost]);
  // Only the cleanup matters here: it runs on unmount and, through the effect event, does not hold
  // on to the closeMenu of the first render.
  useEffect(() => () => closeLostMenu(), []);

  const activate = useSteady(props.onActivate);
  // Activating the row whose menu is open closes the menu instead of passing the solve on. Rows
  // are matched to the menu by object identity, so shown must hold the same objects as solves.
  // closeMenu is new in each render, which redraws that one row; the others keep the steady
  // function.
  const renderRow = ({ solve, index }: SolveLine, isTabStop: boolean) => (
    <MarkedRow
      key={solve.id}
      solve={solve}
      index={index}
      onActivate={solve === menuSolve ? closeMenu : activate}
      selectionMode={mode}
      selected={props.picked.has(solve.id)}
      onMenuRequest={quickMenu && openMenu}
      menuOpen={solve === menuSolve}
      isTabStop={isTabStop}
      marks={marks}
      columns={columns}
      language={language}
      timestamps={timestamps}
    />
  );
  // The picker gets both lists: the stored choice, and the columns worked out for this event. The
  // head is passed on only in mode 'none', so columns cannot be changed while solves are picked.
  const head = (
    <div className="history-columns-head">
      <span>#</span>
      <span>{event === '333mbld' ? words.result : words.time}</span>
      <span />
      <RollingColumnPicker
        columns={rollingColumns}
        triggerColumns={columns}
        labels={props.rollingPickerLabels}
        onColumnsChange={props.onRollingColumnsChange}
        viewportBottomInset={viewportBottomInset}
      />
    </div>
  );

  // The two parts depend on different lists. When a filter hides all solves the list goes, but a
  // menu stays as long as its solve is among all solves.
  return (
    <>
      {shown.length > 0 && (
        <HistoryList
          lines={lines}
          solveCount={solves.length}
          columnCount={columns.length}
          widths={widths}
          mode={mode}
          language={language}
          head={mode === 'none' && head}
          subject={props.subject}
          renderRow={renderRow}
        />
      )}
      {menuSolve && request && (
        <HistoryQuickMenu
          actions={quickMenu}
          solve={menuSolve}
          index={menuIndex}
          language={language}
          request={request}
          variant={quickMenu.variant}
          viewportBottomInset={viewportBottomInset}
          onClose={closeMenu}
        />
      )}
    </>
  );
}
