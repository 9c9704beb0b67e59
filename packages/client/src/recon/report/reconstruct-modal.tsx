/*
 * Puts the report into a dialog and passes its props through. The title and the dialog take their
 * language from isZh, and using the scramble also closes the dialog.
 */
import { TimerRoomDialog } from '../../ui/dialogs/timer-room-dialog.tsx';
import { ReconstructReport, type ReconstructReportProps } from './reconstruct-report.tsx';
import './reconstruct-modal.css';

const title = { en: 'Reconstruct', zh: '复盘' };

/** The report of a solve that came by a link. */
export function ReconstructModal({ onClose, ...report }: ReconstructReportProps & { onClose: () => void }) {
  const language = report.isZh ? 'zh' : 'en';
  const { onUseScramble } = report;
  // Handed on only if the caller gave onUseScramble; otherwise the report receives undefined and
  // shows no button for it.
  const takeScramble = (scramble: string) => {
    onUseScramble?.(scramble);
    onClose();
  };
  // The spread comes first so that the wrapped onUseScramble replaces the one among the report's
  // props.
  return (
    <TimerRoomDialog className="reconstruct-modal" title={title[language]} language={language} onClose={onClose}>
      <ReconstructReport {...report} onUseScramble={onUseScramble && takeScramble} />
    </TimerRoomDialog>
  );
}
