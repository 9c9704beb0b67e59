/** The figures inside one solve: its stages, memo and execution, a multi-blind score, the turns of a smart cube. */

import type { Localize } from '../../base/localized-text.ts';
import type { MoveLogMetrics } from '../../recon/move-log-metrics.ts';
import { isMbldDnf, mbldPoints } from '../../records/results/mbld-results.ts';
import { formatSeconds, formatSolveTime } from '../../records/results/solve-results.ts';
import { stageDurations } from '../../records/stage-durations.ts';
import type { SolveRecord } from '../../records/timer-records.ts';
import { bldMemoSplit } from '../history-actions.ts';
import { RECON_METRIC_TEXTS, STAGE_SPLIT_LABELS, SOLVE_DETAIL_TEXTS as texts } from './solve-detail-words.ts';
import './split-tables.css';

/** A split says how long it took and when it ended; other lines say one thing. */
type SplitLine = readonly [label: string, duration: string, value: string | number];

/**
 * Labels serve as row keys, so two lines of one table must not carry the same label. A line with a
 * single figure passes an empty duration, which keeps the middle cell and so the three columns.
 */
const SplitTable = ({ title, lines }: { title: string; lines: readonly SplitLine[] }) => (
  <table className="split-table">
    <caption>{title}</caption>
    <tbody>
      {lines.map(([label, duration, value]) => (
        <tr key={label}>
          <th scope="row">{label}</th>
          <td>{duration}</td>
          <td>{value}</td>
        </tr>
      ))}
    </tbody>
  </table>
);

/**
 * Tests for undefined and not for falsiness, so a stage of 0 ms is still formatted as a time and
 * the dash is left to splits that are not known.
 */
const time = (ms: number | undefined): string => (ms === undefined ? '—' : formatSolveTime(ms));

/**
 * The three tables and the warning are decided separately, so a solve can show several of them,
 * and one that has none of this data renders an empty fragment.
 */
export function SplitSections({ solve, localize }: { solve: SolveRecord; localize: Localize }) {
  const stages = stageDurations(solve).map(
    ({ id, durationMs, cumulativeMs }): SplitLine => [
      localize(STAGE_SPLIT_LABELS[id]),
      time(durationMs),
      time(cumulativeMs),
    ],
  );
  // Closes both the stage table and the memo table. It is the solve's own timeMs: no penalty is
  // added here.
  const total: SplitLine = [localize(texts.total), '', time(solve.timeMs)];
  const split = bldMemoSplit(solve);
  const { mbld } = solve;
  // With 8 of 10 solved this is 2, and the net score row reads "8 − 2 =" followed by what
  // mbldPoints returns.
  const unsolved = mbld ? mbld.attempted - mbld.solved : 0;
  return (
    <>
      {stages.length > 0 && <SplitTable title={localize(texts.stageSplits)} lines={[...stages, total]} />}
      {split && (
        <SplitTable
          title={localize(texts.memoExecution)}
          lines={[
            [localize(texts.memo), time(split.memoMs), time(split.memoMs)],
            [localize(texts.execution), time(split.executionMs), time(split.totalMs)],
            total,
          ]}
        />
      )}
      {mbld && (
        <SplitTable
          title={localize(texts.multiBlindResult)}
          lines={[
            [localize(texts.solved), '', mbld.solved],
            [localize(texts.unsolved), '', unsolved],
            [localize(texts.attempted), '', mbld.attempted],
            [localize(texts.netScore), '', `${mbld.solved} − ${unsolved} = ${mbldPoints(solve)}`],
            [localize(texts.time), '', formatSolveTime(solve.timeMs, 0)],
          ]}
        />
      )}
      {isMbldDnf(solve) && <p className="split-warning">{localize(texts.rule9f12c)}</p>}
    </>
  );
}

/**
 * The figures arrive already worked out in metrics and are only formatted here. The 0.5s beside
 * the pause count is fixed text, so it has to agree with the threshold by which pauseCount was
 * counted.
 */
export const ReconstructionMetrics = ({ metrics, localize }: { metrics: MoveLogMetrics; localize: Localize }) => (
  <section
    className="solve-metrics"
    aria-label={localize(RECON_METRIC_TEXTS.metrics)}
    data-timer-reconstruct-metrics=""
  >
    <p>
      <small>QTM</small>
      <b>{metrics.qtmCount}</b>
      <small>{`${metrics.qtps.toFixed(2)} ${localize(RECON_METRIC_TEXTS.tps)}`}</small>
    </p>
    <p>
      <small>{localize(RECON_METRIC_TEXTS.longestPause)}</small>
      <b>{`${formatSeconds(metrics.longestPauseMs)}s`}</b>
      <small>{`${metrics.pauseCount} × >0.5s`}</small>
    </p>
  </section>
);
