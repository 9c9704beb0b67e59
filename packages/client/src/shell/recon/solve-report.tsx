/*
 * Renders the full report of one solve, with its code loaded on demand. The inputs come from
 * useReportInputs, a caller may override any of them, and until the code has arrived a spinner or,
 * after a failure, a short message stands in.
 */
import { type ComponentType, useState } from 'react';
import type { ReconstructReportProps } from '../../recon/report/reconstruct-report.tsx';
import type { SolveRecord } from '../../records/timer-records.ts';
import { Spinner } from '../../ui/controls/spinner.tsx';
import { useCopy, useRoot } from '../core/app-context.ts';
import { Boundary } from '../core/places.tsx';
import { languageOf } from '../core/root-selectors.ts';
import { useLazyScreen } from '../core/use-lazy-screen.ts';
import { useReportInputs } from './report-inputs.ts';
import './solve-report.css';

const loading = { en: 'Loading', zh: '加载中' };

/**
 * Picks the component out of the module, since the lazy loader is to resolve to the component
 * itself.
 */
const loadReport = async (): Promise<ComponentType<ReconstructReportProps>> =>
  (await import('../../recon/report/reconstruct-report.tsx')).ReconstructReport;

export const ReportSpinner = () => (
  <Spinner className="report-spinner" size={20} label={loading[useRoot(languageOf)]} />
);

/** The report of a solve, fetched when it is first shown. What is given takes the place of the root screen's inputs. */
export function SolveReport(given: Partial<ReconstructReportProps> & { solve: SolveRecord }) {
  // Built for the given solve; below, the caller's props are spread after these and win.
  const inputs = useReportInputs(given.solve);
  const copy = useCopy();
  const [hasFailed, setFailed] = useState(false);
  const Report = useLazyScreen(loadReport, () => setFailed(true));
  // Nothing here resets hasFailed, so the message stays until the report arrives or this component
  // is mounted again.
  if (!Report) return hasFailed ? <p className="muted">{copy.actionFailed}</p> : <ReportSpinner />;
  return (
    <Boundary>
      <Report {...inputs} {...given} />
    </Boundary>
  );
}
