/*
 * Shows a solve as a table with one column per step, under a method picker and a bar of time
 * shares. rowsOf turns the props into step rows, and the bar, the column headings and StepFigures
 * all read that one list. Turns and rotation counts are derived separately and matched to the rows
 * by position, so none of these lists may be reordered or filtered alone. The only state is the
 * key of the opened step, whose turns appear below the table.
 */
import { ChevronDown } from 'lucide-react';
import { useContext, useState } from 'react';
import type { MoveRecord, StageSegments } from '../../records/timer-records.ts';
import type { EmittedRotation, ReferenceComparison, SlotReference } from '../analysis/analysis-results.ts';
import { bucketByBoundaries, stageBoundaryTimes } from '../stages/stage-buckets.ts';
import type { StageAverages } from '../stages/stage-segments.ts';
import type { SlotOrder } from '../steps/f2l-slots.ts';
import { type MethodWalk, RECON_METHODS, type ReconMethodId } from '../steps/method-stages.ts';
import type { CfopStepMetrics } from '../steps/step-timing.ts';
import { ReconHostContext } from './recon-host.ts';
import { secondsText } from './report-formats.ts';
import { StepFigures } from './step-figures.tsx';
import { buildCfopStepRows, buildMethodStepRows, type StepRow, turnsByRow } from './step-rows.ts';
import '../../ui/controls/field.css';
import './step-analysis-table.css';

const words = {
  title: { en: 'Step analysis', zh: '分步分析' },
  method: { en: 'Method', zh: '还原方法' },
  bar: { en: 'Time per step', zh: '各步用时占比' },
  showTurns: { en: 'Show this step’s turns', zh: '看这一步拧了什么' },
  total: { en: 'Total', zh: '合计' },
  reference: { en: 'Reference', zh: '参考' },
};

export interface StepAnalysisTableProps {
  method: ReconMethodId;
  onMethodChange: (method: ReconMethodId) => void;
  segs: StageSegments | undefined;
  stepMetrics: CfopStepMetrics | undefined;
  slots: SlotOrder | undefined;
  reference: ReferenceComparison | undefined;
  slotReference: readonly SlotReference[] | undefined;
  /**
   * Used for CFOP rows only, as are the metrics, the slots and both references in building rows.
   */
  ao12: StageAverages | undefined;
  walk: MethodWalk | undefined;
  /**
   * The endIdx of a row is a position in this log, so rows and moves must come from the same one.
   */
  moves: readonly MoveRecord[];
  rotations: readonly EmittedRotation[] | undefined;
  hideBar: boolean;
  /**
   * Picks the labels of method rows. CFOP labels do not depend on it.
   */
  isZh: boolean;
}

/**
 * CFOP needs its segments. When they are missing, or another method is chosen, the rows come from
 * the walk, and without a walk the list is empty and the table disappears.
 */
function rowsOf({ method, segs, walk, ...found }: StepAnalysisTableProps): StepRow[] {
  if (method === 'cfop' && segs)
    return buildCfopStepRows(segs, found.stepMetrics, found.slots, found.reference, found.slotReference, found.ao12);
  return walk ? buildMethodStepRows(walk, found.isZh) : [];
}

/** The steps of a solve side by side. A step's heading opens its turns. */
export function StepAnalysisTable(props: StepAnalysisTableProps) {
  const { moves, rotations = [] } = props;
  const { localize } = useContext(ReconHostContext);
  // A key is kept and not the row itself, because rows are built anew on each render. After a
  // change of method a key that matches no row simply leaves the panel closed.
  const [openKey, setOpenKey] = useState<string>();
  const rows = rowsOf(props);
  // Has to stay below the hooks: React needs them called in the same order on each render, with or
  // without rows.
  if (rows.length === 0) return null;
  const turns = turnsByRow(rows, moves);
  // The very object from rows, so the identity checks and indexOf below find it.
  const open = rows.find(({ key }) => key === openKey);
  // The ends cut the rotations into one bucket per step, and only the bucket sizes go on to
  // StepFigures.
  const ends = rows.map(({ endIdx }) => endIdx);

  // The blank col elements at either end stand for the line headings and the totals. Each line in
  // StepFigures has the same shape, so an extra column must be added in both places. A heading
  // without turns is disabled, since it would open an empty panel.
  return (
    <section className="step-analysis">
      <header>
        <h3>{localize(words.title)}</h3>
        <span className="select">
          <select
            aria-label={localize(words.method)}
            value={props.method}
            onChange={({ target }) => props.onMethodChange(target.value as ReconMethodId)}
          >
            {RECON_METHODS.map((method) => (
              <option key={method.id} value={method.id}>
                {localize(method)}
              </option>
            ))}
          </select>
          <ChevronDown className="icon chevron" aria-hidden="true" />
        </span>
      </header>
      {!props.hideBar && <StepShares rows={rows} label={localize(words.bar)} />}
      <div className="step-analysis-scroll">
        <table>
          <colgroup>
            <col />
            {rows.map((row) => (
              <col key={row.key} className={row === open ? 'is-open' : undefined} />
            ))}
            <col />
          </colgroup>
          <thead>
            <tr>
              <td />
              {rows.map((row, place) => (
                <th key={row.key} scope="col">
                  <button
                    type="button"
                    data-tone={row.tone}
                    disabled={turns[place]!.length === 0}
                    title={turns[place]!.length > 0 ? localize(words.showTurns) : undefined}
                    aria-expanded={row === open}
                    onClick={() => setOpenKey(row === open ? undefined : row.key)}
                  >
                    {row.label}
                  </button>
                </th>
              ))}
              <th scope="col">{localize(words.total)}</th>
            </tr>
          </thead>
          <StepFigures
            rows={rows}
            rotations={bucketByBoundaries(rotations, stageBoundaryTimes(ends, moves)).map(({ length }) => length)}
            referenceTotal={props.reference?.refTurns}
          />
        </table>
      </div>
      {open && (
        <dl className="recon-pairs">
          <dt>{open.label}</dt>
          <dd className="recon-moves">{turns[rows.indexOf(open)]!.join(' ')}</dd>
          {!open.skipped && open.refSolution && (
            <>
              <dt>{localize(words.reference)}</dt>
              <dd className="recon-moves">{open.refSolution}</dd>
            </>
          )}
        </dl>
      )}
    </section>
  );
}

/**
 * Each share grows by its raw milliseconds, so no percentages are needed: steps of 2000 and 6000
 * ms divide the free width as one to three.
 */
function StepShares({ rows, label }: { rows: readonly StepRow[]; label: string }) {
  // Steps with a missing or zero time get no segment, and if none is left the bar is omitted.
  const timed = rows.filter(({ stepMs = 0 }) => stepMs > 0);
  if (timed.length === 0) return null;
  return (
    <div className="step-shares" role="img" aria-label={label}>
      {timed.map(({ key, label, tone, stepMs }) => (
        <span key={key} data-tone={tone} style={{ flexGrow: stepMs }} title={`${label} ${secondsText(stepMs)}s`} />
      ))}
    </div>
  );
}
