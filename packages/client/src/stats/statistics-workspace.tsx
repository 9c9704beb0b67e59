/*
 * Shows either a chart or the panel of figures with its further tables, as `view` says. The parts
 * that are not always needed are fetched on first display: `late` wraps the import and `WithCode`
 * renders its children once the code is there. The language goes down through a context to charts
 * and tables, while the panel receives its words as `labels`. Which chart is chosen and whether
 * the table across sessions is open is held here.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { RecordRankBadge } from '../account/record-rank-badge.tsx';
import { type Late, late } from '../base/late.ts';
import type { Language } from '../base/localized-text.ts';
import type { TimerEventId } from '../catalogue/timer-events.ts';
import { isSingleCaseTrainerEvent } from '../puzzles/training/trainer-case.ts';
import { Button } from '../ui/controls/buttons.tsx';
import type { ChartKind } from './charts/chart-view.tsx';
import { StatsPanel, type StatsPanelProps } from './stats-panel.tsx';
import type { SessionSolves } from './tables/session-rows.ts';
import { ChartLanguageContext } from './use-chart-localize.ts';

/**
 * `renderPrBadge` is left out because the workspace supplies its own. `event` is required here,
 * though the panel can do without it.
 */
export interface StatisticsWorkspaceProps extends Omit<StatsPanelProps, 'renderPrBadge'> {
  language: Language;
  view: 'stats' | 'chart';
  event: TimerEventId;
  sessionData: readonly SessionSolves[];
  activeSessionId: string;
  onOpenFull: () => void;
}

/**
 * Made once at module level: `WithCode` runs its effect again whenever it gets another loader, so
 * one created during rendering would load on each render.
 */
const charts = late(() => import('./charts/chart-view.tsx'));
const perCase = late(() => import('./tables/per-case-stats.tsx'));
const crossSession = late(() => import('./tables/cross-session-table.tsx'));

const personalRecord = () => <RecordRankBadge record="PR" variant="inline" />;

/** What the results view shows in place of the list of solves. Charts and tables fetch their code when first shown. */
export function StatisticsWorkspace(props: StatisticsWorkspaceProps) {
  // What remains in `panel` goes to `StatsPanel` as it is, so a new prop meant only for the
  // workspace must be taken out here.
  const { language, view, sessionData, activeSessionId, onOpenFull, ...panel } = props;
  const { event, solves } = panel;
  // Kept above the chart, which is unmounted in the other view; so the chosen kind is still there
  // on coming back.
  const [chart, setChart] = useState<ChartKind>('histogram');
  const [crossSessionOpen, setCrossSessionOpen] = useState(false);
  return (
    <section className="statistics-workspace" data-no-timer="">
      <ChartLanguageContext value={language}>
        {view === 'chart' ? (
          <WithCode of={charts}>
            {({ ChartView }) => <ChartView solves={solves} chart={chart} onChartChange={setChart} />}
          </WithCode>
        ) : (
          <>
            <StatsPanel {...panel} renderPrBadge={personalRecord} />
            <div className="stats-more">
              {isSingleCaseTrainerEvent(event) && (
                <WithCode of={perCase}>{({ PerCaseStats }) => <PerCaseStats event={event} solves={solves} />}</WithCode>
              )}
              <div className="stats-more-actions">
                <Button onClick={onOpenFull}>{{ en: 'Full stats', zh: '完整统计' }[language]}</Button>
                <Button aria-expanded={crossSessionOpen} onClick={() => setCrossSessionOpen(!crossSessionOpen)}>
                  {{ en: 'Cross-session', zh: '跨分组统计' }[language]}
                </Button>
              </div>
              {crossSessionOpen && (
                <WithCode of={crossSession}>
                  {({ CrossSessionTable }) => (
                    <CrossSessionTable event={event} data={sessionData} activeId={activeSessionId} />
                  )}
                </WithCode>
              )}
            </div>
          </>
        )}
      </ChartLanguageContext>
    </section>
  );
}

/** Not `Suspense`, which holds back what has arrived for 300 ms. A failed fetch goes to the nearest error boundary. */
function WithCode<Code>({ of: load, children }: { of: Late<Code>; children: (code: Code) => ReactNode }) {
  // Code that has already arrived is used from the first render, so switching views does not flash
  // an empty place.
  const [code, setCode] = useState(load.loaded);
  useEffect(() => {
    // Runs after mounting even if the code was there at first, and again if the loader changes.
    load().then(setCode, (error) =>
      setCode(() => {
        // Thrown inside a state updater, the error surfaces while React renders, where an error
        // boundary can catch it. Thrown in the promise callback it would only be an unhandled
        // rejection.
        throw error;
      }),
    );
  }, [load]);
  // Until the code is there this renders nothing.
  return code && children(code);
}
