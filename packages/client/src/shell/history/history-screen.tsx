/*
 * Lays out the history screen: a title bar, a toolbar, the results and the detail of a solve. The
 * parts do not pass data to each other but read the root store, where the chosen tab decides which
 * results are seen. The list panel is also reached through a shared handle, so that leaving the
 * screen or changing the tab can first dismiss what it has open. Edits go from the results to
 * solveChanges and come back as new solves in the store.
 */
import { X } from 'lucide-react';
import { useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { overlayIds } from '../../catalogue/overlay-ids.ts';
import { HistoryPanel } from '../../history/history-panel.tsx';
import { historyWords, resultsViews } from '../../history/history-words.ts';
import type { SolveRecord } from '../../records/timer-records.ts';
import { StatisticsWorkspace } from '../../stats/statistics-workspace.tsx';
import { historyLabels } from '../../stats/stats-words.ts';
import { IconButton } from '../../ui/controls/buttons.tsx';
import { dateInputLabels } from '../../ui/dates/date-input-labels.ts';
import { openLayer } from '../../ui/dialogs/escape-layers.ts';
import { giveFocusBack } from '../../ui/dialogs/use-focus-trap.ts';
import { CompactSelect } from '../../ui/popups/compact-select.tsx';
import { useApp, useRoot } from '../core/app-context.ts';
import { setOverlayOpen } from '../core/layers.ts';
import {
  activeEvent,
  activeSolves,
  historyBesideTimer,
  historyContext,
  languageOf,
  settingsOf,
} from '../core/root-selectors.ts';
import { useScreenCopy } from '../core/screen-copy.ts';
import { SessionSwitcher } from './session-switcher.tsx';
import { SolveDetailView } from './solve-detail-view.tsx';
import './history-screen.css';

/** The solves of the current session and event, as a list, as figures or as charts. */
export function HistoryScreen() {
  const language = useRoot(languageOf);
  // Selecting the length rather than the list means that an edit which keeps the number of solves
  // does not redraw the whole screen from here.
  const count = useRoot((state) => activeSolves(state).length);
  return (
    <section className="history-view timer-workspace-panel" data-no-timer="" aria-labelledby="history-title">
      <TitleBar />
      <div className="history-toolbar">
        <SessionSwitcher />
        <ResultsViewSelect />
        <span className="history-count">{historyWords[language].solveCount(count)}</span>
      </div>
      <Results />
      <SolveDetailView />
    </section>
  );
}

/**
 * In the timer's place the history has the focus and answers Escape, as a dialog would. Beside the timer it does
 * neither: there the keys are the timer's.
 */
function useKeysInTimersPlace() {
  const { root, handles } = useApp();
  const isBeside = useRoot(historyBesideTimer);
  const heading = useRef<HTMLHeadingElement>(null);
  // Seen while drawing, since the row leaves the page together with the timer.
  const [isFromRail] = useState(() => document.activeElement === handles.statRailRef.current);
  // Runs before the browser paints, so focus does not visibly rest on nothing. It moves to the
  // heading only if the focused element went away with the timer; a control that still has focus
  // keeps it.
  useLayoutEffect(() => {
    if (!isBeside && isFocusLost()) heading.current?.focus({ preventScroll: true });
  }, [isBeside]);
  useEffect(() => {
    if (isBeside) return;
    // A truthy answer from dismiss means that Escape was used up inside the panel, and the history
    // stays. Otherwise, or when no panel is mounted, the same press returns to the timer.
    const close = () => handles.historyPanelRef.current?.dismiss() || root.setState({ view: 'timer' });
    const leave = openLayer({ kind: 'dialog', close });
    // Runs when the screen goes and also when the history moves beside the timer, so Escape is
    // given up in both cases. Focus returns to the stat rail only if the history was opened from
    // there and nothing else has taken focus since.
    return () => {
      leave();
      // By now the timer is drawn again.
      if (isFromRail && isFocusLost()) giveFocusBack(handles.statRailRef.current);
    };
  }, [root, handles, isBeside, isFromRail]);
  // A heading cannot take focus by itself. With -1 a script can focus it, yet it adds no stop for
  // the Tab key; beside the timer it needs neither.
  return { ref: heading, tabIndex: isBeside ? undefined : -1 };
}

/** What had it has left the page. */
const isFocusLost = () => document.activeElement === document.body;

function TitleBar() {
  const { root, handles } = useApp();
  const heading = useKeysInTimersPlace();
  const copy = useScreenCopy();
  // The state's value is both the suffix of the class name and the key of the text, so a new
  // network state needs a style and an entry in the screen copy.
  const network = useRoot((state) => state.networkState);
  // Unlike Escape, the close button leaves at once: the panel is dismissed, and the view changes
  // whatever dismiss answers.
  const close = () => {
    handles.historyPanelRef.current?.dismiss();
    root.setState({ view: 'timer' });
  };
  return (
    <header className="app-titlebar">
      <h1 {...heading} id="history-title" className="section-heading">
        {copy.history}
      </h1>
      <IconButton className="icon-button app-titlebar-close" label={copy.close} icon={X} onClick={close} />
      <span className={`network network--${network}`} role="status">
        {copy[network]}
      </span>
    </header>
  );
}

const offeredViews = ['history', 'stats', 'chart'] as const;

function ResultsViewSelect() {
  const { root, handles } = useApp();
  const language = useRoot(languageOf);
  const view = useRoot((state) => state.historyTab);
  return (
    <CompactSelect
      ariaLabel={historyWords[language].resultsView}
      label={resultsViews[view][language]}
      items={offeredViews.map((value) => ({ value, label: resultsViews[value][language] }))}
      value={view}
      onChange={(historyTab) => {
        // Another tab only hides the panel and does not unmount it, so what it has open must be
        // dismissed explicitly.
        handles.historyPanelRef.current?.dismiss();
        root.setState({ historyTab });
      }}
      dataNoTimer
    />
  );
}

/** The list stays in place while the figures are shown, so that it keeps its filters. */
function Results() {
  const { root, host, commands, solveChanges, handles } = useApp();
  const language = useRoot(languageOf);
  const event = useRoot(activeEvent);
  const solves = useRoot(activeSolves);
  const context = useRoot(historyContext);
  const view = useRoot((state) => state.historyTab);
  const database = useRoot((state) => state.timerData?.database);
  const quickMenuOpen = useRoot((state) => state.openOverlay === overlayIds.historyQuickMenu);
  const columns = useRoot((state) => settingsOf(state).statsRollingColumns);
  const bottomInset = useRoot((state) => state.bottomInset);
  const labels = useMemo(() => historyLabels(language), [language]);
  // Pairs each session with its solves by event. A session without an entry in dataBySession gets
  // an empty object, and before the database has loaded the list is empty. The result keeps its
  // identity until the database object is replaced, so a change made inside the same object would
  // not be seen.
  const sessionData = useMemo(
    () => database?.sessions.map((session) => ({ session, byEvent: database.dataBySession[session.id] ?? {} })) ?? [],
    [database],
  );

  // The list and the figures share this one setting, so columns changed in either show up in both.
  const changeColumns = (statsRollingColumns: string[]) => void commands.changeSettings({ statsRollingColumns });
  // The quick actions give only an id. The solve is looked up in the store when the action
  // happens, not in the list that was drawn, so the change starts from its latest record. If it
  // has been deleted meanwhile, or belongs to another session or event, nothing happens.
  const withSolve = (id: string, act: (solve: SolveRecord) => unknown) => {
    const solve = activeSolves(root.getState()).findLast((listed) => listed.id === id);
    if (solve) act(solve);
  };

  // The statistics are mounted only outside the list view. Going from figures to charts keeps the
  // same workspace with another view, while a visit to the list discards it together with its
  // state.
  return (
    <>
      {view !== 'history' && (
        <StatisticsWorkspace
          language={language}
          view={view}
          sessionData={sessionData}
          activeSessionId={database?.activeSessionId ?? ''}
          onOpenFull={() => root.setState({ statisticsDialogOpen: true })}
          event={event}
          solves={solves}
          labels={labels}
          viewportBottomInset={bottomInset}
          rollingColumns={columns}
          onRollingColumnsChange={changeColumns}
        />
      )}
      <HistoryPanel
        ref={handles.historyPanelRef}
        hidden={view !== 'history'}
        viewportBottomInset={bottomInset}
        solves={solves}
        historyContextKey={context}
        isZh={language === 'zh'}
        rollingStatColumns={columns}
        onRollingColumnsChange={changeColumns}
        dateRangeLabels={dateInputLabels(language)}
        rollingPickerLabels={labels.rollingPicker}
        quickMenuOpen={quickMenuOpen}
        onQuickMenuOpenChange={(open) => setOverlayOpen(root, open, overlayIds.historyQuickMenu)}
        onBlockingChange={(historyBlocking) => root.setState({ historyBlocking })}
        onRowClick={(solve) => solveChanges.openSolveDetail(solve)}
        onQuickComment={(solve) => solveChanges.openSolveDetail(solve, true)}
        onQuickPenalty={(id, penalty) => withSolve(id, (solve) => solveChanges.changeSolve(solve, { penalty }))}
        onQuickDelete={(id) => withSolve(id, (solve) => solveChanges.removeSolveWithUndo(solve))}
        onCopyText={(text) => host.writeClipboardText(text)}
        onBulkDelete={(ids) => solveChanges.deleteSolves(ids)}
      />
    </>
  );
}
