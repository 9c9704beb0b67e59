import { X } from 'lucide-react';
import { useMemo } from 'react';
import { overlayIds } from '../../catalogue/overlay-ids.ts';
import { HistoryPanel } from '../../history/history-panel.tsx';
import { historyWords, resultsViews } from '../../history/history-words.ts';
import type { SolveRecord } from '../../records/timer-records.ts';
import { StatisticsWorkspace } from '../../stats/statistics-workspace.tsx';
import { historyLabels } from '../../stats/stats-words.ts';
import { IconButton } from '../../ui/controls/buttons.tsx';
import { dateInputLabels } from '../../ui/dates/date-input-labels.ts';
import { CompactSelect } from '../../ui/popups/compact-select.tsx';
import { useApp, useRoot } from '../core/app-context.ts';
import { setOverlayOpen } from '../core/layers.ts';
import { activeEvent, activeSolves, historyContext, languageOf, settingsOf } from '../core/root-selectors.ts';
import { useScreenCopy } from '../core/screen-copy.ts';
import { SessionSwitcher } from './session-switcher.tsx';
import { SolveDetailView } from './solve-detail-view.tsx';
import './history-screen.css';

/** The solves of the current session and event, as a list, as figures or as charts. */
export function HistoryScreen() {
  const language = useRoot(languageOf);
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

function TitleBar() {
  const { root, handles } = useApp();
  const copy = useScreenCopy();
  const network = useRoot((state) => state.networkState);
  const close = () => {
    handles.historyPanelRef.current?.dismiss();
    root.setState({ view: 'timer' });
  };
  return (
    <header className="app-titlebar">
      <h1 id="history-title" className="section-heading">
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
  const sessionData = useMemo(
    () => database?.sessions.map((session) => ({ session, byEvent: database.dataBySession[session.id] ?? {} })) ?? [],
    [database],
  );

  const changeColumns = (statsRollingColumns: string[]) => void commands.changeSettings({ statsRollingColumns });
  const withSolve = (id: string, act: (solve: SolveRecord) => unknown) => {
    const solve = activeSolves(root.getState()).findLast((listed) => listed.id === id);
    if (solve) act(solve);
  };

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
