/** A solve that comes by a link: the dialog that takes the link, then its report. It is shown and never stored. */
import { PasteReplayDialog } from '../../recon/links/paste-replay-dialog.tsx';
import { loadReplay } from '../../recon/links/replay-links.ts';
import type { SolveRecord, SolvesByEvent } from '../../records/timer-records.ts';
import { useApp, useRoot } from '../core/app-context.ts';
import { languageOf } from '../core/root-selectors.ts';
import type { RootState } from '../core/root-store.ts';
import type { Subject } from '../core/subject-loader.ts';
import { useLazyScreen } from '../core/use-lazy-screen.ts';
import { replayApi, useReportInputs } from './report-inputs.ts';

const loadModal = async () => (await import('../../recon/report/reconstruct-modal.tsx')).ReconstructModal;

/**
 * The active session's solves by event, or an empty object while the timer data is not loaded or
 * the session has no entry.
 */
const sessionSolves = ({ timerData }: RootState): SolvesByEvent =>
  timerData?.database.dataBySession[timerData.database.activeSessionId] ?? {};

/**
 * Takes the usual report inputs and then replaces three of them, so the order of the props
 * matters: the inherited onMemoApply and onReconFeedback would go to solveChanges, which is for
 * stored solves, while this one lives in replaySolve alone.
 */
function ReplayReport({ solve }: { solve: SolveRecord }) {
  const { root } = useApp();
  const inputs = useReportInputs(solve);
  // Compared with solves of the replay's own event, which need not be the one the timer is set to.
  const history = useRoot((state) => sessionSolves(state)[solve.event]);
  const close = () => root.setState({ replaySolve: undefined });
  const ReconstructModal = useLazyScreen(loadModal, close);
  // Puts a changed copy in the store. The id stays the same, and with it the key in ReplayDialogs,
  // so the open report is updated and not mounted afresh.
  const change = (fields: Partial<SolveRecord>) => root.setState({ replaySolve: { ...solve, ...fields } });
  return (
    ReconstructModal && (
      <ReconstructModal
        {...inputs}
        history={history ?? []}
        onMemoApply={(memoMs) => change({ bld: { memoMs } })}
        onReconFeedback={(reconOk) => change({ reconOk })}
        onClose={close}
      />
    )
  );
}

/**
 * One dialog at a time: as soon as replaySolve is set, the report takes the place of the paste
 * dialog.
 */
function ReplayDialogs() {
  const { root } = useApp();
  const language = useRoot(languageOf);
  const solve = useRoot((state) => state.replaySolve);
  if (solve) return <ReplayReport key={solve.id} solve={solve} />;
  // The solves are read when a link is loaded, not when the dialog is rendered, and are flattened
  // across the events of the active session into one list.
  return (
    <PasteReplayDialog
      language={language}
      load={(text, signal) => loadReplay(text, Object.values(sessionSolves(root.getState())).flat(), replayApi, signal)}
      onOpen={(replaySolve) => root.setState({ replaySolve })}
      onClose={() => root.setState({ replayLoaderOpen: false })}
    />
  );
}

export const subject: Subject = { places: { dialogs: ReplayDialogs } };
