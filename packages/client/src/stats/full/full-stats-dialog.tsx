/*
 * Shows the statistics of one event in a dialog with four tabs, and copies the overview as text.
 * The chosen range filters the solves once, and each tab works on that filtered list, although the
 * range is picked in the overview tab. The overview figures are worked out on demand and shared by
 * the tab and the copy button. The overview and chart tabs are unmounted when left, while the
 * daily and case tabs are only hidden and handed an empty list.
 */
import { CalendarDays, ChartScatter, Grid3x3, List } from 'lucide-react';
import { type KeyboardEvent, useId, useMemo, useState } from 'react';
import { isTimerEventId, timerEventName } from '../../catalogue/timer-events.ts';
import type { SolveList } from '../../records/timer-records.ts';
import { appCopy } from '../../ui/app-words.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import { TimerRoomDialog } from '../../ui/dialogs/timer-room-dialog.tsx';
import { filterSolvesByRange, type SolveRange } from '../solve-periods.ts';
import { ChartLanguageContext, useChartLocalize } from '../use-chart-localize.ts';
import { CasesTab, ChartsTab } from './chart-and-case-tabs.tsx';
import { DailyStatsPanel } from './daily-stats-panel.tsx';
import { type Overview, overviewOf, overviewText } from './overview-figures.ts';
import { OverviewTab } from './overview-tab.tsx';
import './full-stats-dialog.css';

export interface FullStatsDialogProps {
  /**
   * An id that the timer's catalogue does not know is allowed, and is then shown as its own name.
   */
  event: string;
  /** Oldest first. */
  solves: SolveList;
  isZh: boolean;
  onClose: () => void;
  /** The system's clipboard when there is none. */
  onCopyText?: (text: string) => unknown;
}

/**
 * The order counts: the arrow keys walk through it, and the hidden heading of the daily panel
 * reads its name from place 1.
 */
const tabs = [
  { id: 'overview', Icon: List, name: { en: 'Overview', zh: '概览' } },
  { id: 'daily', Icon: CalendarDays, name: { en: 'By day', zh: '按天' } },
  { id: 'charts', Icon: ChartScatter, name: { en: 'Charts', zh: '图表' } },
  { id: 'cases', Icon: Grid3x3, name: { en: 'Cases', zh: '案例' } },
] as const;

type TabId = (typeof tabs)[number]['id'];

/**
 * One shared array, so that a hidden tab gets the same reference at every render and nothing that
 * depends on it is worked out again.
 */
const NO_SOLVES: SolveList = [];
const COPIED_SHOWN_MS = 1500;

/** Every figure of one event. A closed tab that remembers a choice stays mounted, but has no solves to work on. */
export function FullStatsDialog({ event, solves, isZh, onClose, onCopyText }: FullStatsDialogProps) {
  const language = isZh ? 'zh' : 'en';
  const name = isTimerEventId(event) ? timerEventName(event, language) : event;
  // Serves as the id of the panel and as the prefix of each tab button's id. The panel's label and
  // the moving of focus both build `${panel}-${tab}` from it, so the pattern must stay the same in
  // all three places.
  const panel = useId();
  const [range, setRange] = useState<SolveRange>('all');
  const [tab, setTab] = useState<TabId>('overview');
  const [copied, setCopied] = useState(false);
  const ranged = useMemo(() => filterSolvesByRange(solves, range), [solves, range]);
  // The memo holds a function, not the figures: they are calculated at the first call and kept
  // until the solves, the event, its name or the language change. Opening another tab therefore
  // costs nothing here, and copying after the overview was shown reuses its result.
  const overview = useMemo(() => {
    let known: Overview | undefined;
    return () => (known ??= overviewOf(ranged, event, name, language));
  }, [ranged, event, name, language]);
  const solvesFor = (id: TabId) => (id === tab ? ranged : NO_SOLVES);

  async function copy() {
    // Copying works from whichever tab is open, and covers the solves of the chosen range only.
    const text = overviewText(overview(), ranged, name, language);
    try {
      // The await lies inside the try so that a rejected promise is caught like a direct throw,
      // such as the one from reading `writeText` where the browser offers no
      // `navigator.clipboard`.
      await (onCopyText ? onCopyText(text) : navigator.clipboard.writeText(text));
    } catch {
      // The button does not say "Copied", and can be pressed again.
      return;
    }
    setCopied(true);
    setTimeout(() => setCopied(false), COPIED_SHOWN_MS);
  }

  const title = `${{ en: 'Full stats', zh: '完整统计' }[language]} — ${name}`;
  const copyLabel = copied ? { en: 'Copied', zh: '已复制' } : { en: 'Copy text', zh: '复制文本' };
  return (
    <ChartLanguageContext value={language}>
      <TimerRoomDialog title={title} language={language} onClose={onClose} className="full-stats">
        <TabBar tab={tab} panel={panel} onChange={setTab} />
        {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the keys scroll it. */}
        <div id={panel} className="full-stats-panel" role="tabpanel" aria-labelledby={`${panel}-${tab}`} tabIndex={0}>
          {tab === 'overview' && (
            <OverviewTab event={event} overview={overview()} range={range} onRangeChange={setRange} />
          )}
          <div hidden={tab !== 'daily'}>
            <h3 className="visually-hidden">{tabs[1].name[language]}</h3>
            <DailyStatsPanel solves={solvesFor('daily')} event={event} />
          </div>
          {tab === 'charts' && <ChartsTab solves={ranged} />}
          <div hidden={tab !== 'cases'}>
            <CasesTab event={event} solves={solvesFor('cases')} />
          </div>
        </div>
        <div className="full-stats-actions">
          <Button tone="primary" onClick={copy}>
            {copyLabel[language]}
          </Button>
          <Button onClick={onClose}>{appCopy[language].close}</Button>
        </div>
      </TimerRoomDialog>
    </ChartLanguageContext>
  );
}

const arrowSteps: Readonly<Record<string, number>> = { ArrowLeft: -1, ArrowRight: 1 };

function TabBar({ tab, panel, onChange }: { tab: TabId; panel: string; onChange: (tab: TabId) => void }) {
  const localize = useChartLocalize();
  // The panel element is shared by the tabs, so its scroll position would carry over from one to
  // the next. Focus can move at once, since the buttons of all tabs are mounted whichever is
  // selected.
  const choose = (id: TabId) => {
    onChange(id);
    document.getElementById(panel)?.scrollTo(0, 0);
    document.getElementById(`${panel}-${id}`)?.focus();
  };
  // Wraps round at both ends. From the first tab, left gives (0 − 1) % 4 = −1, which `at` reads as
  // the last tab where plain indexing would find nothing; from the last, right gives 4 % 4 = 0.
  // Other keys have no step and do nothing.
  const step = ({ key }: KeyboardEvent, place: number) => {
    const by = arrowSteps[key];
    const next = by && tabs.at((place + by) % tabs.length);
    if (next) choose(next.id);
  };
  return (
    <div className="full-stats-tabs" role="tablist">
      {tabs.map(({ id, Icon, name }, place) => (
        <button
          key={id}
          id={`${panel}-${id}`}
          type="button"
          role="tab"
          aria-selected={id === tab}
          aria-controls={panel}
          onClick={() => choose(id)}
          onKeyDown={(event) => step(event, place)}
        >
          <Icon className="icon" aria-hidden="true" />
          {localize(name)}
        </button>
      ))}
    </div>
  );
}
