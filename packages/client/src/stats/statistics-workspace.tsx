import { RecordRankBadge } from '../account/record-rank-badge.tsx';
import { StatsPanel, type StatsPanelProps } from './stats-panel.tsx';

const personalRecord = () => <RecordRankBadge record="PR" variant="inline" />;

/** What the results view shows in place of the list of solves. */
export const StatisticsWorkspace = (props: Omit<StatsPanelProps, 'renderPrBadge'>) => (
  <section className="statistics-workspace" data-no-timer="">
    <StatsPanel {...props} renderPrBadge={personalRecord} />
  </section>
);
