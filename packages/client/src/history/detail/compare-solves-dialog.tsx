/*
 * Lays two solves side by side in a dialog: their results on top, then a table with a row for each
 * stage and one for the totals. compareSolves gathers the values of both sides, with
 * computeStageSegments filling in for a solve stored without stages. The delta functions turn each
 * pair of values into a text and a verdict, which DeltaText puts on the page. Differences are
 * taken as B against A, so the order of the arguments has to stay the same in each call.
 */
import { ArrowRight } from 'lucide-react';
import { computeStageSegments } from '../../recon/stages/stage-segments.ts';
import { formatSeconds, formatSolveResult } from '../../records/results/solve-results.ts';
import type { SolveRecord } from '../../records/timer-records.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import { solveDateText } from '../history-words.ts';
import { type Delta, htmDelta, overallDelta, timeDelta, tpsDelta } from './compare-deltas.ts';
import type { CompareLabels } from './compare-words.ts';
import { HistoryDialog } from './history-dialog.tsx';
import { type ComparedSide, type ComparedStage, compareSolves } from './solve-comparison.ts';
import './compare-solves-dialog.css';

interface Labelled {
  labels: CompareLabels;
}

/**
 * solveA is the base of the comparison: swapping the two solves turns the signs and verdicts
 * around.
 */
export interface CompareSolvesDialogProps extends Labelled {
  solveA: SolveRecord;
  solveB: SolveRecord;
  onClose: () => void;
}

/**
 * The unit stays when the speed is unknown, as in "— TPS".
 */
const speedText = (tps: number | undefined, labels: CompareLabels) => `${tps?.toFixed(2) ?? '—'} ${labels.tps}`;

/** Two solves side by side, stage by stage. */
export function CompareSolvesDialog(props: CompareSolvesDialogProps) {
  const { labels, solveA, solveB, onClose } = props;
  const { a, b, stages } = compareSolves(solveA, solveB, computeStageSegments);
  // With stages on both sides this is false and no notice appears. If only B lacks them it is
  // noStageB, if only A does it is noStageA, and if both do it is noStageBoth.
  const notice = a.stageSegments
    ? !b.stageSegments && labels.noStageB
    : labels[b.stageSegments ? 'noStageA' : 'noStageBoth'];

  return (
    <HistoryDialog
      className="compare-dialog"
      title={labels.title}
      onClose={onClose}
      actions={<Button onClick={onClose}>{labels.close}</Button>}
    >
      <div className="compare-summary">
        <CompareSummaryCard label="A" solve={solveA} labels={labels} />
        <CompareSummaryCard label="B" solve={solveB} labels={labels} />
        <div>
          <small>{labels.deltaDirection}</small>
          <b>
            <DeltaText {...overallDelta(solveA, solveB, labels)} />
          </b>
        </div>
      </div>
      {notice && <p className="compare-notice">{notice}</p>}
      <table className="compare-stages">
        <thead>
          <tr>
            <td />
            <th scope="col">A</th>
            <th scope="col">B</th>
            <th scope="col">{labels.delta}</th>
          </tr>
        </thead>
        <tbody>
          {stages.map(({ key, a, b }) => {
            // Both labels must be known before a case counts as changed, so a stage without a
            // label on one side is not marked. Within this callback a and b are the two values of
            // the stage and hide the two sides of the same names, which the total row reads again.
            const caseChanged = Boolean(a.caseLabel && b.caseLabel) && a.caseLabel !== b.caseLabel;
            return (
              <tr key={key}>
                <th scope="row" data-stage={key}>
                  {labels.stage[key]}
                </th>
                <CompareStageValue stage={a} caseChanged={caseChanged} labels={labels} />
                <CompareStageValue stage={b} caseChanged={caseChanged} labels={labels} />
                <td>
                  <DeltaText {...timeDelta(a.ms, b.ms, labels)} />
                  <MoveDeltas
                    htm={htmDelta(a.htm, b.htm, labels)}
                    tps={tpsDelta(a.tps, b.tps, labels)}
                    labels={labels}
                  />
                </td>
              </tr>
            );
          })}
          <tr>
            <th scope="row">{labels.total}</th>
            <CompareTotal side={a} labels={labels} />
            <CompareTotal side={b} labels={labels} />
            <td>
              <MoveDeltas
                htm={htmDelta(a.totalHtm, b.totalHtm, labels)}
                tps={tpsDelta(a.totalTps, b.totalTps, labels)}
                labels={labels}
              />
            </td>
          </tr>
        </tbody>
      </table>
      <small className="compare-legend">
        A <ArrowRight className="icon chevron" aria-hidden="true" /> B <span>{labels.greenMeansBetter}</span>
      </small>
    </HistoryDialog>
  );
}

/**
 * The verdict goes into a data attribute, so the colour is left to the stylesheet and the
 * component needs no classes.
 */
const DeltaText = ({ text, verdict }: Delta) => <span data-verdict={verdict}>{text}</span>;

/**
 * The time stamp must be a valid date, as toISOString throws a RangeError on any other. The
 * machine-readable form is ISO, while the visible text follows the locale of the labels.
 */
function CompareSummaryCard({ label, solve, labels }: Labelled & { label: string; solve: SolveRecord }) {
  return (
    <div>
      <small>
        {label} · {labels.eventName(solve)}
      </small>
      <b>
        {formatSolveResult(solve)}
        {solve.penalty === '+2' && <small> (+2)</small>}
      </b>
      <time dateTime={new Date(solve.ts).toISOString()}>{solveDateText(solve.ts, labels.locale)}</time>
    </div>
  );
}

/**
 * Time and moves can be missing independently, and each then shows its own dash. The speed appears
 * only next to a known move count: 12 moves in 3000 ms read "12 HTM · 4.00 TPS".
 */
const CompareStageValue = ({
  stage,
  caseChanged,
  labels,
}: Labelled & { stage: ComparedStage; caseChanged: boolean }) => (
  <td>
    {stage.ms === undefined ? '—' : `${formatSeconds(stage.ms)}s`}
    <small>
      {stage.htm === undefined ? (
        '—'
      ) : (
        <>
          <span>{`${stage.htm} ${labels.htm} ·`}</span> <span>{speedText(stage.tps, labels)}</span>
        </>
      )}
    </small>
    {stage.caseLabel && <small className={caseChanged ? 'compare-case-changed' : ''}>{stage.caseLabel}</small>}
  </td>
);

/**
 * The speed is taken over the time of the whole solve, so it need not match the speeds of the
 * stages above.
 */
const CompareTotal = ({ side, labels }: Labelled & { side: ComparedSide }) => (
  <td>
    {side.totalHtm === undefined ? '—' : `${side.totalHtm} ${labels.htm}`}
    <small>{speedText(side.totalTps, labels)}</small>
  </td>
);

/**
 * Serves the stage rows and the total row. The latter shows no time here, since the difference of
 * the results stands in the summary.
 */
const MoveDeltas = ({ htm, tps, labels }: Labelled & { htm: Delta; tps: Delta }) => (
  <>
    <small>
      {labels.htm} <DeltaText {...htm} />
    </small>
    <small>
      {labels.tps} <DeltaText {...tps} />
    </small>
  </>
);
