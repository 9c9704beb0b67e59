/** Under the running time: the splits that are marked, and a place to press for those that are not. */
import type { SyntheticEvent } from 'react';
import type { Localize } from '../../base/localized-text.ts';
import { formatSolveTime } from '../../records/results/solve-results.ts';
import { STAGE_CHIP_TEXTS } from '../../records/stage-chip-texts.ts';
import { MARKER_STAGES, type MarkerStage, type StageSplitState } from '../manual-stage-marker.ts';
import './stage-split-chips.css';

export interface StageSplitChipsProps {
  state: StageSplitState;
  multiStageActive: boolean;
  bldMemoActive: boolean;
  /** `atMs`: the time stamp of the press. */
  onMarkStage: (stage: MarkerStage, atMs: number) => void;
  onMarkMemo: (atMs: number) => void;
  localize: Localize;
  precision?: Parameters<typeof formatSolveTime>[1];
}

export function StageSplitChips(props: StageSplitChipsProps) {
  const { state, localize, precision = 2 } = props;
  const labels = { cross: localize(STAGE_CHIP_TEXTS.cross), f2l: 'F2L', oll: 'OLL' };
  const marked = (label: string, ms: number) => (
    <span key={label} className="stage-chip stage-chip--done">
      {label} {formatSolveTime(ms, precision)}
    </span>
  );
  return (
    <>
      {props.multiStageActive && (
        <div className="stage-chips">
          {MARKER_STAGES.map((stage) => {
            const ms = state.stages[stage];
            if (ms !== undefined) return marked(labels[stage], ms);
            return <MarkButton key={stage} label={labels[stage]} onMark={(atMs) => props.onMarkStage(stage, atMs)} />;
          })}
        </div>
      )}
      {props.bldMemoActive && (
        <div className="stage-chips">
          {state.memoMs === undefined ? (
            <MarkButton label={localize(STAGE_CHIP_TEXTS.memoAction)} onMark={props.onMarkMemo} />
          ) : (
            <>
              {marked(localize(STAGE_CHIP_TEXTS.memo), state.memoMs)}
              <span className="stage-chip">{localize(STAGE_CHIP_TEXTS.executing)}</span>
            </>
          )}
        </div>
      )}
    </>
  );
}

/**
 * A finger marks when it lands, like the stop, and never when it leaves: it may have landed before the start or bounced.
 * Clicks without a pointer are for keyboards and screen readers.
 */
function MarkButton({ label, onMark }: { label: string; onMark: (atMs: number) => void }) {
  const mark = (event: SyntheticEvent) => {
    event.stopPropagation();
    onMark(event.timeStamp);
  };
  return (
    <button
      type="button"
      className="stage-chip"
      data-no-timer=""
      data-split-control=""
      onPointerDown={mark}
      onClick={(event) => event.detail === 0 && mark(event)}
    >
      {label}
    </button>
  );
}
