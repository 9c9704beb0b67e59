/*
 * Shows the failed copy as an alert, which assistive technology announces when it appears;
 * localize is a prop, so no context is needed around it.
 */
import { generalSolverTexts } from '../../solvers/general/general-solver-texts.ts';
import type { ReconstructHost } from './recon-host.ts';
import './copy-failure.css';

export function CopyFailure({ localize }: Pick<ReconstructHost, 'localize'>) {
  return (
    <p className="recon-copy-failure" role="alert">
      {localize(generalSolverTexts.copyFailed)}
    </p>
  );
}
