/*
 * Draws a solve as segments placed in percent of its whole time, with optional captions and a
 * cursor. The lines and moves become spans in timeline-spans, and share turns their milliseconds
 * into CSS lengths. The cursor is set straight on its element, either from currentIdx after a
 * drawing or through the handle while the replay runs. A press is converted back from pixels to a
 * time and then to a position for onSeek.
 */
import { type MouseEvent, type Ref, useContext, useImperativeHandle, useLayoutEffect, useRef } from 'react';
import type { MoveRecord } from '../../records/timer-records.ts';
import type { ReconLine } from '../analysis/analysis-results.ts';
import { ReconHostContext } from '../report/recon-host.ts';
import { secondsText, stageName } from '../report/report-formats.ts';
import { CFOP_STEPS } from '../steps/step-timing.ts';
import { positionAtTime, timeOfPosition } from './replay-clock.ts';
import { type StageSpan, stageSpans, timelineSegments } from './timeline-spans.ts';
import './step-timeline.css';

const words = {
  seek: { en: 'Seek on the timeline', zh: '跳到时间轴上的某一手' },
  picture: { en: 'Recognition and execution time per step', zh: '每一步的观察与执行用时' },
};

export interface StepTimelineHandle {
  /** Moves the cursor without a new drawing. Without a time it follows the position again. */
  setPlayhead(ms: number | undefined): void;
}

export interface StepTimelineProps {
  moves: readonly MoveRecord[];
  totalMs: number;
  lines: readonly ReconLine[];
  showLabels?: boolean;
  currentIdx?: number;
  /** Without it the timeline is a picture. */
  onSeek?: (position: number) => void;
  /**
   * Gives the parent setPlayhead, so that it can move the cursor often without passing new props.
   */
  ref?: Ref<StepTimelineHandle>;
}

/** Each step as a pale pause and a bar of turning. */
export function StepTimeline({ moves, totalMs, lines, showLabels, currentIdx, onSeek, ref }: StepTimelineProps) {
  const { localize } = useContext(ReconHostContext);
  // At least 1, so that a total of 0 does not divide by zero.
  const wholeMs = Math.max(1, totalMs);
  // Cut at the right edge, as a time may lie beyond the total. With a total of 1000, 250 gives
  // "25.000%" and 1200 gives "100.000%".
  const share = (ms: number) => `${(Math.min(1, ms / wholeMs) * 100).toFixed(3)}%`;

  const cursor = useRef<HTMLSpanElement>(null);
  // A ref and not state: writing it causes no drawing, and its value outlasts the drawings that
  // come for other reasons.
  const playheadMs = useRef<number>(undefined);
  function placeCursor(): void {
    // A playhead of 0 is a valid time, so only undefined falls back to the position. The cursor
    // element is absent without currentIdx, and then nothing is set.
    cursor.current?.style.setProperty('left', share(playheadMs.current ?? timeOfPosition(moves, currentIdx ?? 0)));
  }
  // Runs after each drawing, without dependencies, because the markup gives the cursor no left
  // value. As a layout effect it acts before the browser paints, so the cursor is not seen in a
  // wrong place.
  useLayoutEffect(placeCursor);
  // Renewed at each drawing too, so that setPlayhead calls the placeCursor that knows the current
  // moves and total.
  useImperativeHandle(ref, () => ({
    setPlayhead(ms) {
      playheadMs.current = ms;
      placeCursor();
    },
  }));
  if (moves.length === 0) return null;

  function seekToPress({ currentTarget, clientX }: MouseEvent): void {
    const { left, width } = currentTarget.getBoundingClientRect();
    // The share of the width is the share of the time: a press 100 px into a track of 400 px, with
    // a total of 1000 ms, stands for 250 ms.
    onSeek?.(positionAtTime(moves, ((clientX - left) / width) * wholeMs));
  }
  const placed = ({ stage, fromMs, toMs }: StageSpan) => ({
    'data-tone': CFOP_STEPS.indexOf(stage),
    style: { left: share(fromMs), width: share(toMs - fromMs) },
  });
  const spans = showLabels ? stageSpans(lines, moves) : [];
  // Segments without duration were dropped before, so each start time can serve as a key. The
  // captions are not placed one by one: their box runs from the first span to the last, and each
  // grows in proportion to its duration.
  const content = (
    <span className="step-timeline-track">
      {timelineSegments(lines, moves).map((segment) => (
        <span
          key={segment.fromMs}
          className={`step-timeline-segment ${segment.isPause ? 'is-pause' : ''}`}
          data-shade={segment.shade}
          {...placed(segment)}
        />
      ))}
      {spans.length > 0 && (
        <span
          className="step-timeline-captions"
          style={{ left: share(spans[0]!.fromMs), width: share(spans.at(-1)!.toMs - spans[0]!.fromMs) }}
        >
          {spans.map((span) => (
            <span
              key={`${span.stage} ${span.fromMs}`}
              className="step-timeline-caption"
              data-tone={CFOP_STEPS.indexOf(span.stage)}
              style={{ flexGrow: span.toMs - span.fromMs }}
            >
              <span>{secondsText(span.toMs - span.fromMs)}</span>
              <b>{captionOf(span)}</b>
            </span>
          ))}
        </span>
      )}
      {currentIdx !== undefined && <span ref={cursor} className="step-timeline-cursor" />}
    </span>
  );

  /** The stages of other methods, and moves that ended no stage, only borrow a kind for its colour. */
  function captionOf({ stage }: StageSpan): string {
    // The spans were made from these same lines, so a line of the stage is there to be found.
    // Where several share the stage, the first one decides the caption.
    const { key, label } = lines.find(({ kind }) => kind === stage)!;
    const isCfop = key === stage || key.startsWith('slot-');
    return isCfop ? localize(stageName(stage)).toUpperCase() : (label ?? '');
  }

  // With onSeek an empty button follows the content and takes the presses, so it needs a spoken
  // name of its own; the picture carries its name on the outer element.
  return onSeek ? (
    <div className="step-timeline">
      {content}
      <button type="button" aria-label={localize(words.seek)} onClick={seekToPress} />
    </div>
  ) : (
    <div className="step-timeline" role="img" aria-label={localize(words.picture)}>
      {content}
    </div>
  );
}
