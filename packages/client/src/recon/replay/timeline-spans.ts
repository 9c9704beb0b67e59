/** The stretches of time that the lines of a reconstruction take. */
import type { MoveRecord } from '../../records/timer-records.ts';
import type { ReconLine, StageKind } from '../analysis/analysis-results.ts';
import { timeOfPosition } from './replay-clock.ts';

export interface StageSpan {
  readonly stage: StageKind;
  readonly fromMs: number;
  readonly toMs: number;
}

export interface TimelineSegment extends StageSpan {
  /** Tells the lines of one stage apart, 0 to 3. */
  readonly shade: number;
  readonly isPause: boolean;
}

const spanOf = ({ kind, fromIdx, toIdx }: ReconLine, moves: readonly MoveRecord[]): StageSpan => ({
  stage: kind,
  fromMs: timeOfPosition(moves, fromIdx),
  toMs: timeOfPosition(moves, toIdx + 1),
});

/** For each line the looking and then the turning, as far as they took any time. */
export const timelineSegments = (lines: readonly ReconLine[], moves: readonly MoveRecord[]): TimelineSegment[] =>
  lines.flatMap((line, place) => {
    const { stage, fromMs, toMs } = spanOf(line, moves);
    const shade = Math.min(3, lines.slice(0, place).filter(({ kind }) => kind === stage).length);
    const turningMs = Math.min(toMs, fromMs + Math.max(0, line.recognitionMs ?? 0));
    return [
      { stage, shade, isPause: true, fromMs, toMs: turningMs },
      { stage, shade, isPause: false, fromMs: turningMs, toMs },
    ].filter((segment) => segment.toMs > segment.fromMs);
  });

/** Neighbouring lines of one stage are one span. */
export function stageSpans(lines: readonly ReconLine[], moves: readonly MoveRecord[]): StageSpan[] {
  const spans: StageSpan[] = [];
  for (const span of lines.map((line) => spanOf(line, moves))) {
    const begun = spans.at(-1)?.stage === span.stage ? spans.pop() : undefined;
    spans.push({ ...span, fromMs: (begun ?? span).fromMs });
  }
  return spans;
}
