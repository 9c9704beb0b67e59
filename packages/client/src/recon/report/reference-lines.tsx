/*
 * Prints the solver's turn counts beside those of a reference solution, and the times that lie
 * outside the steps. ReferenceLinesList leaves out stages without reference data, pairs the counts
 * of the rest, and closes with totals that the comparison brings along rather than a sum of the
 * rows shown. StageMetaLine is independent of it and works from the step metrics. Both take their
 * wording through ReconHostContext and show nothing when they have no data.
 */
import { Fragment, useContext } from 'react';
import type { ReferenceComparison } from '../analysis/analysis-results.ts';
import type { CfopStepMetrics } from '../steps/step-timing.ts';
import { Difference } from './comparison-marks.tsx';
import { ReconHostContext } from './recon-host.ts';
import { secondsText, stageName } from './report-formats.ts';

const words = {
  optimal: { en: 'optimal', zh: '最优' },
  'step-optimal': { en: 'step-optimal', zh: '步进最优' },
  'library-alg': { en: 'shortest in library', zh: '库内最短' },
  skipped: { en: 'skipped', zh: '跳过' },
  total: { en: 'Total', zh: '合计' },
  turns: { en: 'turns', zh: '步' },
  inspect: { en: 'inspect', zh: '观察' },
  putDown: { en: 'put-down', zh: '放下' },
};

/** For each stage the solver's turns, those of the reference, and the reference itself. */
export function ReferenceLinesList({ reference }: { reference: ReferenceComparison }) {
  const { localize } = useContext(ReconHostContext);
  // A count of 0 keeps its stage, because refTurns is compared with undefined and not tested for
  // truth. An empty solution text without a count drops it.
  const stages = reference.stages.filter(({ refSolution, refTurns }) => refSolution || refTurns !== undefined);
  if (stages.length === 0) return null;
  return (
    <dl className="recon-pairs">
      {stages.map(({ step, userTurns, refTurns, kind, refSolution, note }) => (
        <Fragment key={step}>
          <dt>{localize(stageName(step))}</dt>
          <dd>
            {`${userTurns ?? '—'} / ${refTurns ?? '—'}`} {kind && <small>{localize(words[kind])}</small>}
            <p className="recon-moves">{refSolution || (note === 'skipped' ? localize(words.skipped) : '—')}</p>
          </dd>
        </Fragment>
      ))}
      <dt>{localize(words.total)}</dt>
      <dd>
        {`${reference.userTurns} / ${reference.refTurns} ${localize(words.turns)} `}
        {reference.delta ? <Difference value={reference.delta} /> : null}
      </dd>
    </dl>
  );
}

export interface StageMetaLineProps {
  metrics: CfopStepMetrics | undefined;
  inspectionMs: number | undefined;
}

/** The time before the first step and after the last. */
export function StageMetaLine({ metrics, inspectionMs }: StageMetaLineProps) {
  const { localize } = useContext(ReconHostContext);
  if (!metrics) return null;
  const times = [[words.inspect, inspectionMs] as const, [words.putDown, metrics.putDownMs] as const];
  // A missing time defaults to 0, and the empty array then removes it, so the separator stands
  // only between times that are printed.
  const parts = times.flatMap(([name, ms = 0]) => (ms > 0 ? `${localize(name)} ${secondsText(ms)}s` : []));
  return parts.length > 0 && <small>{parts.join(' · ')}</small>;
}
