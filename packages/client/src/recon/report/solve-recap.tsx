/*
 * Frames the reconstruction report with a header of buttons for full screen, for the solve's
 * actions and for hiding. It keeps no state: both callbacks belong to the parent, and the
 * remaining props pass on to the report.
 */
import { Maximize2, X } from 'lucide-react';
import { IconButton } from '../../ui/controls/buttons.tsx';
import { ReconstructActions } from './reconstruct-actions.tsx';
import { ReconstructReport, type ReconstructReportProps } from './reconstruct-report.tsx';
import './solve-recap.css';

const words = {
  region: { en: 'Solve reconstruction', zh: '计时复盘' },
  full: { en: 'Full screen', zh: '整屏' },
  hide: { en: 'Hide', zh: '收起' },
};

export interface SolveRecapProps extends ReconstructReportProps {
  onFull: () => void;
  onDismiss: () => void;
}

/** The report of the solve just made, beside the timer. */
export function SolveRecap({ onFull, onDismiss, ...report }: SolveRecapProps) {
  // These are read from report, not split off in the parameters, so the spread below still hands
  // them to ReconstructReport.
  const { host, solve, onUseScramble } = report;
  return (
    <section className="solve-recap" aria-label={host.localize(words.region)}>
      <header>
        <IconButton label={host.localize(words.full)} icon={Maximize2} onClick={onFull} />
        <ReconstructActions host={host} solve={solve} onUseScramble={onUseScramble} placement="recap" />
        <IconButton label={host.localize(words.hide)} icon={X} onClick={onDismiss} />
      </header>
      <div className="solve-recap-body">
        <ReconstructReport {...report} hideDate hideActions />
      </div>
    </section>
  );
}
