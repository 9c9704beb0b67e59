/*
 * Shows the recap of the solve that the root store's recapSolveId points to, loading the recap
 * screen on demand. Clearing that id is what takes it away.
 */
import type { SolveRecord } from '../../records/timer-records.ts';
import { useApp, useRoot } from '../core/app-context.ts';
import { recapSolve } from '../core/root-selectors.ts';
import type { Subject } from '../core/subject-loader.ts';
import { useLazyScreen } from '../core/use-lazy-screen.ts';
import { useReportInputs } from './report-inputs.ts';
import { ReportSpinner } from './solve-report.tsx';
import './recap-subject.css';

const loadRecap = async () => (await import('../../recon/report/solve-recap.tsx')).SolveRecap;

function RecapOf({ solve }: { solve: SolveRecord }) {
  const { root, solveChanges } = useApp();
  const inputs = useReportInputs(solve);
  const dismiss = () => root.setState({ recapSolveId: undefined });
  // The second argument is the same function that closes the recap by hand, so both ways end with
  // a cleared recapSolveId.
  const SolveRecap = useLazyScreen(loadRecap, dismiss);
  // Changes to the history view first and then opens the solve's detail.
  function showFull(): void {
    root.setState({ view: 'history' });
    solveChanges.openSolveDetail(solve);
  }
  return (
    <div className="recap-place" data-no-timer="">
      {SolveRecap ? <SolveRecap {...inputs} onFull={showFull} onDismiss={dismiss} /> : <ReportSpinner />}
    </div>
  );
}

function Recap() {
  const solve = useRoot(recapSolve);
  // The key remounts the recap for another solve, so no state is carried over from the last one.
  return solve && <RecapOf key={solve.id} solve={solve} />;
}

export const subject: Subject = { places: { recap: Recap } };
