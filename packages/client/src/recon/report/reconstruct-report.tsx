/** What happened in one solve. Nothing of it is stored: all follows from the record, at once or from the worker. */
import { useContext, useMemo, useState } from 'react';
import { eventCubeOrder } from '../../catalogue/timer-events.ts';
import type { SolveList, SolveRecord } from '../../records/timer-records.ts';
import { NoOrientationNotice, ReconFeedback } from '../replay/recon-notes.tsx';
import { ReconPlayback, type ReconPlaybackProps } from '../replay/recon-playback.tsx';
import { StepMoveList } from '../replay/step-move-list.tsx';
import { averageStageTimes } from '../stages/stage-segments.ts';
import { mergeEditedReconText } from '../steps/edited-recon.ts';
import type { ReconMethodId } from '../steps/method-stages.ts';
import { ReconHostContext, type ReconstructHost } from './recon-host.ts';
import { ReconstructActions } from './reconstruct-actions.tsx';
import { ReferenceLinesList, StageMetaLine } from './reference-lines.tsx';
import {
  DetectedMemo,
  MemoAndExecution,
  MoveStream,
  ReportSection,
  ReportSummary,
  SpeffzMemo,
} from './report-blocks.tsx';
import { fluencyOf, methodViewOf, withMethodLines } from './report-facts.ts';
import { StepAnalysisTable } from './step-analysis-table.tsx';
import { useSolveAnalysis } from './use-solve-analysis.ts';
import './reconstruct-report.css';

const words = {
  scramble: { en: 'Scramble', zh: '打乱' },
  analyzing: { en: 'Analyzing solve…', zh: '正在分析复盘…' },
  failed: {
    en: 'Some analysis could not load. Reopen this report to retry.',
    zh: '部分复盘分析未能加载，请重新打开重试。',
  },
  references: { en: 'Reference lines', zh: '参考解法' },
  moveStream: (count: number) => ({ en: `Move stream (${count})`, zh: `动作序列 (${count})` }),
};

/**
 * The limit passed to averageStageTimes. With the minimum below, a sample of 4 yields no averages
 * and a sample of 5 does.
 */
const AVERAGED_SOLVES = 12;
const FEWEST_AVERAGED_SOLVES = 5;

export interface ReconstructReportProps {
  host: ReconstructHost;
  solve: SolveRecord;
  isZh: boolean;
  /** The solves to compare with. */
  history: SolveList;
  onMemoApply?: ((memoMs: number) => void) | undefined;
  /**
   * Also decides whether the button for it is shown: without the callback there is none.
   */
  onUseScramble?: ((scramble: string) => void) | undefined;
  /** Nothing when the mark is taken back. */
  onReconFeedback?: ((isRight: boolean | undefined) => void) | undefined;
  hideDate?: boolean | undefined;
  hideActions?: boolean | undefined;
}

/**
 * The view reads the host by useContext, and a component cannot see a provider that it renders
 * itself. Hence the two layers: this one provides, the inner one consumes.
 */
export const ReconstructReport = ({ host, ...inputs }: ReconstructReportProps) => (
  <ReconHostContext value={host}>
    <ReconstructReportView {...inputs} />
  </ReconHostContext>
);

/**
 * The shown solve is taken out first, or it would be compared partly with itself. The memo holds
 * as long as the history array and the id stay the same, so a history rebuilt at each drawing
 * would be averaged anew each time.
 */
function useRecentAverages(history: SolveList, solveId: string) {
  return useMemo(() => {
    const others = history.filter(({ id }) => id !== solveId);
    const averages = averageStageTimes(others, AVERAGED_SOLVES);
    return averages.sampleSize >= FEWEST_AVERAGED_SOLVES ? averages : undefined;
  }, [history, solveId]);
}

/**
 * Each call keeps its own open state, closed at first. The result is spread as props into a
 * ReportSection.
 */
function useFold() {
  const [expanded, setExpanded] = useState(false);
  return { collapsible: true, expanded, onToggle: () => setExpanded(!expanded) };
}

/**
 * Joins two sources: facts, which are there at the first drawing, and snapshot, which may still be
 * undefined. What depends on the snapshot is therefore optional below, and the report fills up as
 * it arrives. The chosen method then decides which lines the playback, the move list and the table
 * show.
 */
function ReconstructReportView(props: Omit<ReconstructReportProps, 'host'>) {
  const { solve, isZh, onReconFeedback } = props;
  const host = useContext(ReconHostContext);
  const { localize } = host;
  const [method, setMethod] = useState<ReconMethodId>('cfop');
  const [referenceFold, streamFold] = [useFold(), useFold()];
  const averages = useRecentAverages(props.history, solve.id);
  const { facts, snapshot } = useSolveAnalysis(solve);
  const { moves, metrics, viewRotation } = facts;
  // Undefined when the facts hold no request; the step table and the status line are then left out
  // altogether.
  const viewed = facts.request?.text;
  const { text, reference, slotReference } = snapshot ?? {};

  // Stays undefined until the snapshot brings a text; only then is the solve's own reconstruction
  // merged in.
  const recon = useMemo(() => text && mergeEditedReconText(text, solve.reconstruction), [text, solve.reconstruction]);
  const byMethod = useMemo(() => methodViewOf(method, viewed, isZh), [method, viewed, isZh]);
  // A method's lines go before those of the reconstruction. An empty list from the method is kept,
  // as only a missing one falls through.
  const lines = byMethod?.lines ?? recon?.lines ?? [];
  // The list needs the reconstruction for its scramble and inspection, so without it there is
  // nothing to list, even if the method has lines.
  const listed = recon && byMethod ? withMethodLines(recon, viewRotation, lines) : recon;

  // A function and not an element, because the position and playFrom belong to the playback, which
  // calls it with its current ones. The notice is for solves without a gyro track whose
  // reconstruction has blind pairs.
  const side: ReconPlaybackProps['side'] = ({ position, playFrom }) => (
    <StepMoveList
      recon={listed}
      reference={reference}
      slotReference={slotReference}
      currentIdx={position}
      onSeek={playFrom}
      notice={!solve.gyro && Boolean(recon?.blindPairs) && <NoOrientationNotice />}
      feedback={onReconFeedback && <ReconFeedback value={solve.reconOk} onChange={onReconFeedback} />}
    />
  );

  // The move list prints the scramble itself once it has lines, so the block here stands in only
  // while it has none. The playback needs moves and an event with a cube order. A missing snapshot
  // counts as pending, both for the playback and for the status line, which goes away at
  // "complete" and turns into the failure text at "error". Until the reconstruction is there, the
  // turn count falls back to the one from the metrics. Solves with bld get the memo split in place
  // of the step table.
  return (
    <div className="recon-report">
      <div className="recon-report-head">
        <ReportSummary
          solve={solve}
          stm={recon?.stm ?? metrics.htmCount}
          executionMs={metrics.executionMs}
          fluency={fluencyOf(byMethod ? byMethod.walk?.stages : viewed?.metrics?.steps, solve.timeMs)}
          hideDate={props.hideDate}
        />
        {!props.hideActions && (
          <ReconstructActions host={host} solve={solve} onUseScramble={props.onUseScramble} placement="report" />
        )}
      </div>
      {solve.scramble.trim() && !listed?.lines.length && (
        <div>
          <small>{localize(words.scramble)}</small>
          <p className="recon-moves">{solve.scramble}</p>
        </div>
      )}
      {facts.detectedMemoMs !== undefined && <DetectedMemo memoMs={facts.detectedMemoMs} onApply={props.onMemoApply} />}
      {facts.speffzMemo && <SpeffzMemo memo={facts.speffzMemo} />}
      {solve.bld && <MemoAndExecution memoMs={solve.bld.memoMs} executionMs={metrics.executionMs} />}
      {moves.length > 0 && eventCubeOrder(solve.event) !== undefined && (
        <ReconPlayback
          event={solve.event}
          scramble={solve.scramble}
          moves={moves}
          viewRotation={viewRotation}
          totalMs={solve.timeMs}
          lines={lines}
          rotations={recon?.rotations}
          gyro={solve.gyro}
          deviceModel={solve.device?.model}
          language={isZh ? 'zh' : 'en'}
          isAnalyzing={viewed !== undefined && (snapshot?.status ?? 'pending') === 'pending'}
          side={recon && side}
        />
      )}
      {viewed && snapshot?.status !== 'complete' && (
        <small role="status">{localize(snapshot?.status === 'error' ? words.failed : words.analyzing)}</small>
      )}
      {viewed && !solve.bld && (
        <>
          <StepAnalysisTable
            method={method}
            onMethodChange={setMethod}
            segs={viewed.segs}
            stepMetrics={viewed.metrics}
            slots={viewed.slots}
            reference={reference}
            slotReference={slotReference}
            ao12={averages}
            walk={byMethod?.walk}
            moves={viewed.moves}
            rotations={recon?.rotations}
            hideBar={lines.length > 0}
            isZh={isZh}
          />
          {method === 'cfop' && <StageMetaLine metrics={viewed.metrics} inspectionMs={solve.inspectionMs} />}
        </>
      )}
      <div>
        {reference && (
          <ReportSection title={localize(words.references)} {...referenceFold}>
            <ReferenceLinesList reference={reference} />
          </ReportSection>
        )}
        <ReportSection title={localize(words.moveStream(moves.length))} {...streamFold}>
          <MoveStream moves={moves} wasted={facts.wastedSpans} />
        </ReportSection>
      </div>
    </div>
  );
}
