/** The plain blocks of a report, in the order in which they stand. */
import { ChevronDown } from 'lucide-react';
import { Fragment, type ReactNode, useContext } from 'react';
import type { LocalizedText } from '../../base/localized-text.ts';
import { formatSolveTime } from '../../records/results/solve-results.ts';
import { effectiveTimeMs, type MoveRecord, type SolveRecord } from '../../records/timer-records.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import type { BldMemo } from '../steps/bld-memo.ts';
import type { WastedSpan } from '../steps/wasted-moves.ts';
import { ReconHostContext } from './recon-host.ts';
import { ABSENT, secondsText } from './report-formats.ts';

const words = {
  time: { en: 'Time', zh: '时间' },
  fluency: { en: 'Fluency', zh: '流畅' },
  date: { en: 'Date', zh: '日期' },
  detectedMemo: { en: 'auto-detected memo', zh: '自动检测记忆时长' },
  apply: { en: 'Apply', zh: '应用' },
  speffz: { en: 'BLD memo (Speffz)', zh: '盲拧记忆 (Speffz)' },
  buffers: { en: 'buffers: corner UFR / edge UF', zh: '缓冲块: 角 UFR / 棱 UF' },
  parity: { en: ' · parity', zh: ' · 奇偶' },
  corners: { en: 'Corners', zh: '角块' },
  edges: { en: 'Edges', zh: '棱块' },
  none: { en: '(none)', zh: '(无)' },
  twisted: { en: 'Twisted', zh: '角扭' },
  flipped: { en: 'Flipped', zh: '棱翻' },
  memo: { en: 'Memo', zh: '记忆' },
  execution: { en: 'Execution', zh: '执行' },
  noMoves: { en: 'No bluetooth moves recorded for this solve.', zh: '此次成绩未记录蓝牙动作。' },
  wasted: { en: 'wasted: this run returns to a prior state', zh: '废步:这一段转完回到了之前的状态' },
};

/**
 * A gap has to exceed this to be marked: exactly 500 ms is not yet slow.
 */
const SLOW_GAP_MS = 500;

/**
 * The div keeps a label and its value together, so that a dl can lay out each pair as one unit.
 */
const Figure = ({ label, children }: { label: string; children: ReactNode }) => (
  <div>
    <dt>{label}</dt>
    <dd>{children}</dd>
  </div>
);

export interface ReportSummaryProps {
  solve: SolveRecord;
  stm: number;
  executionMs: number;
  /**
   * A whole per cent. Undefined prints the absent mark, while 0 prints as 0%.
   */
  fluency: number | undefined;
  hideDate: boolean | undefined;
}

/**
 * The time shown is the effective one, with the penalty's own name after it unless that is 'ok'.
 * TPS divides stm by the execution time in seconds: 60 turns in 12,000 ms give 5.00. Below 1 ms it
 * prints 0.00, which keeps a zero time from being a divisor.
 */
export function ReportSummary({ solve, stm, executionMs, fluency, hideDate }: ReportSummaryProps) {
  const { localize } = useContext(ReconHostContext);
  const date = new Date(solve.ts);
  return (
    <dl className="recon-figures">
      <Figure label={localize(words.time)}>
        {formatSolveTime(effectiveTimeMs(solve))}
        {solve.penalty !== 'ok' && <small> {solve.penalty}</small>}
      </Figure>
      <Figure label="STM">{stm}</Figure>
      <Figure label="TPS">{(executionMs >= 1 ? stm / (executionMs / 1000) : 0).toFixed(2)}</Figure>
      <Figure label={localize(words.fluency)}>{fluency === undefined ? ABSENT : `${fluency}%`}</Figure>
      {!hideDate && (
        <Figure label={localize(words.date)}>
          <time title={date.toLocaleString()}>{date.toLocaleDateString()}</time>
        </Figure>
      )}
    </dl>
  );
}

/**
 * The button hands over the exact milliseconds, not the text printed beside it. Without onApply
 * the time is still shown, just with nothing to press.
 */
export function DetectedMemo({ memoMs, onApply }: { memoMs: number; onApply: ((memoMs: number) => void) | undefined }) {
  const { localize } = useContext(ReconHostContext);
  return (
    <p>
      {`${localize(words.detectedMemo)}: ${secondsText(memoMs)}s `}
      {onApply && <Button onClick={() => onApply(memoMs)}>{localize(words.apply)}</Button>}
    </p>
  );
}

export function SpeffzMemo({ memo }: { memo: BldMemo }) {
  const { localize } = useContext(ReconHostContext);
  // The first two rows fall back to a word for "none", so they stay visible when there are no
  // pairs. The last two have no such fallback: an empty list joins to an empty string, and the
  // filter below removes the row. The English name serves as the React key, so these names must
  // differ from one another.
  const rows: [LocalizedText, string][] = [
    [words.corners, memo.cornerPairs || localize(words.none)],
    [words.edges, memo.edgePairs || localize(words.none)],
    [words.twisted, memo.twistedCorners.join(' ')],
    [words.flipped, memo.flippedEdges.join(' ')],
  ];
  return (
    <ReportSection title={localize(words.speffz)}>
      <small>{localize(words.buffers) + (memo.parity ? localize(words.parity) : '')}</small>
      <dl className="recon-pairs">
        {rows
          .filter(([, letters]) => letters)
          .map(([name, letters]) => (
            <Fragment key={name.en}>
              <dt>{localize(name)}:</dt>
              <dd className="recon-moves">{letters}</dd>
            </Fragment>
          ))}
      </dl>
    </ReportSection>
  );
}

export function MemoAndExecution({ memoMs, executionMs }: { memoMs: number; executionMs: number }) {
  const { localize } = useContext(ReconHostContext);
  return (
    <dl className="recon-figures">
      <Figure label={localize(words.memo)}>{formatSolveTime(memoMs)}</Figure>
      <Figure label={localize(words.execution)}>{formatSolveTime(executionMs)}</Figure>
    </dl>
  );
}

export interface ReportSectionProps {
  title: string;
  /**
   * Without this, expanded and onToggle have no effect and the children are shown.
   */
  collapsible?: boolean;
  expanded?: boolean;
  onToggle?: () => void;
  className?: string;
  children: ReactNode;
}

/**
 * Holds no open state of its own: the parent must change expanded when onToggle fires. A
 * collapsible section whose expanded is left undefined is closed. Closing it unmounts the
 * children, so any state inside them is lost.
 */
export function ReportSection({
  title,
  collapsible,
  expanded,
  onToggle,
  className = '',
  children,
}: ReportSectionProps) {
  return (
    <section className={`recon-section ${className}`}>
      <h3>
        {collapsible ? (
          <button type="button" aria-expanded={expanded} onClick={onToggle}>
            {title}
            <ChevronDown className="icon chevron" aria-hidden="true" />
          </button>
        ) : (
          title
        )}
      </h3>
      {(!collapsible || expanded) && children}
    </section>
  );
}

/** The moves as the cube reported them. */
export function MoveStream({ moves, wasted }: { moves: readonly MoveRecord[]; wasted: readonly WastedSpan[] }) {
  const { localize } = useContext(ReconHostContext);
  if (moves.length === 0) return <small>{localize(words.noMoves)}</small>;
  // The first move has no predecessor and therefore no gap, which prints as a dash. Stamps of 0,
  // 300 and 900 ms give gaps of undefined, 300 and 600, so only the third row is slow. A wasted
  // span includes both its ends and counts from 0, while the printed numbers count from 1: a span
  // from 2 to 4 marks rows 3 to 5.
  const rows = moves.map(({ m, ts }, index) => ({
    ...{ m, ts, number: index + 1 },
    gapMs: index > 0 ? ts - moves[index - 1]!.ts : undefined,
    isWasted: wasted.some(({ fromIdx, toIdx }) => fromIdx <= index && index <= toIdx),
  }));
  // The number is the key because the same move can occur many times. A row can be slow and wasted
  // at once, as the two classes are set independently.
  return (
    <ol className="move-stream">
      {rows.map(({ number, m, ts, gapMs, isWasted }) => (
        <li
          key={number}
          className={`${(gapMs ?? 0) > SLOW_GAP_MS ? 'is-slow' : ''} ${isWasted ? 'is-wasted' : ''}`}
          title={isWasted ? localize(words.wasted) : undefined}
        >
          <span>{number}</span>
          <span className="recon-moves">{m}</span>
          <span>{`t=${secondsText(ts)}s`}</span>
          <span>{gapMs === undefined ? '—' : `Δ=+${secondsText(gapMs)}s`}</span>
        </li>
      ))}
    </ol>
  );
}
