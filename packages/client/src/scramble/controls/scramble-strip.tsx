import { type CSSProperties, type KeyboardEvent, type ReactNode, useLayoutEffect, useRef } from 'react';
import type { TimerFont } from '../../records/settings/timer-settings.ts';
import { fitScramble } from './fit-scramble.ts';
import { type ScrambleStatusProps, ScrambleStatusView } from './scramble-status-view.tsx';
import './scramble-strip.css';

/** How far a connected smart cube has followed the scramble. */
export interface ScrambleProgressHint {
  readonly done: readonly string[];
  readonly current?: string;
  readonly pending: readonly string[];
  readonly complete: boolean;
}

export interface ScrambleStripProps {
  scramble: string;
  hint?: ScrambleProgressHint | undefined;
  /** The cube left the scramble, and the way back is shown. */
  correctionActive?: boolean;
  copied?: boolean;
  copiedLabel?: string;
  copiedCorrection?: string;
  /** Whether the cube stands as the scramble says. */
  match?: boolean | undefined;
  nonOptimal?: { label: string; title: string } | undefined;
  status?: ScrambleStatusProps | undefined;
  fallback?: string;
  fallbackKind?: 'empty' | 'custom';
  font?: TimerFont;
  fontScale?: number;
  compact?: boolean;
  title?: string | undefined;
  onActivate?: (() => void) | undefined;
  children?: ReactNode;
}

/** Up to here a scramble has the strip's full size; a longer one is fitted to its room. */
const SHORT_CHARACTERS = 80;

/** A Square-1 pair, or any other move. */
const token = /(\(-?\d+, ?-?\d+\)|[^\s/]+)/;

/** Rows of a megaminx scramble, which are read as rows and never wrapped. */
const hasShortRows = (scramble: string): boolean =>
  scramble.includes('\n') && scramble.split('\n').every((row) => row.length <= 48);

/** A line breaks behind a slash, neither in a pair nor at a hyphen; the last move never parts from the mark behind it. */
function PlainMoves({ scramble, tail }: { scramble: string; tail: ReactNode }) {
  const pieces = scramble.split(token).filter(Boolean);
  const nodes: ReactNode[] = [];
  let plain = '';
  for (const [place, text] of pieces.entries()) {
    const isLast = place === pieces.length - 1;
    if (isLast || /[-,]/.test(text)) {
      nodes.push(
        plain,
        plain.endsWith('/') && <wbr key={`${place}/`} />,
        <span key={place} className="scramble-token">
          {text}
          {isLast && tail}
        </span>,
      );
      plain = '';
    } else plain += text;
  }
  return nodes;
}

export function ScrambleProgressMoves({ hint, tail }: { hint: ScrambleProgressHint; tail?: ReactNode }) {
  const tokens = [
    ...hint.done.map((text) => ({ text, state: 'done' })),
    ...(hint.current === undefined ? [] : [{ text: hint.current, state: 'current' }]),
    ...hint.pending.map((text) => ({ text, state: 'pending' })),
  ];
  return tokens.map(({ text, state }, i) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: a token is its place in the scramble.
    <span key={i}>
      {i > 0 && ' '}
      <span className="scramble-token" data-state={state}>
        {text}
        {i === tokens.length - 1 && tail}
      </span>
    </span>
  ));
}

/** The scramble above the readout; while there is none, how far it is, or what stands in for it. */
export function ScrambleStrip(props: ScrambleStripProps) {
  const { scramble, status, copied = false, correctionActive = false, fallback = '—', font = 'liberation' } = props;
  const hint = props.hint?.complete ? undefined : props.hint;
  const shown = hint ? [...hint.done, hint.current, ...hint.pending].filter(Boolean).join(' ') : scramble;
  const onActivate = status?.onRetry ? undefined : props.onActivate;
  const tail = copied && !correctionActive && (
    <span className="scramble-copied" role="img" aria-label={props.copiedLabel}>
      {' ✓'}
    </span>
  );

  const hasRows = hasShortRows(shown);
  const moves = hint ? (
    <ScrambleProgressMoves hint={hint} tail={tail} />
  ) : (
    <PlainMoves scramble={scramble} tail={tail} />
  );

  const activateByKey = (event: KeyboardEvent) => {
    if (event.target !== event.currentTarget || (event.key !== 'Enter' && event.key !== ' ')) return;
    event.preventDefault();
    onActivate?.();
  };
  const activation = onActivate && { role: 'button', onClick: onActivate, onKeyDown: activateByKey };
  const isLong = shown.length > 160;
  // A long one may have to be panned, which the keys can only do from the focus.
  const tabIndex = onActivate || isLong ? 0 : undefined;
  // Rows are as large as fits already, and what stood out at their ends could not be told from their end.
  const fontScale = Math.min(props.fontScale ?? 1, hasRows ? 1 : Infinity);
  const style = { '--scramble-font-scale': fontScale } as CSSProperties;
  const text = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: font, scale and spacing change the room that the text takes.
  useLayoutEffect(() => {
    if (text.current) return fitScramble(text.current, shown.length > SHORT_CHARACTERS);
  }, [shown, font, fontScale, props.compact]);

  return (
    <div
      className="scramble-strip"
      title={props.title}
      aria-busy={status?.kind === 'loading' && !scramble}
      data-match={props.match === undefined ? undefined : props.match ? 'ok' : 'off'}
      data-interactive={onActivate ? '' : undefined}
      data-compact={props.compact ? '' : undefined}
      data-rows={hasRows ? '' : undefined}
      data-long={isLong ? '' : undefined}
      data-longest={shown.length > 280 ? '' : undefined}
    >
      {scramble ? (
        <div ref={text} className={`scramble-text sf-${font}`} style={style} tabIndex={tabIndex} {...activation}>
          {hasRows ? <div className="scramble-rows">{moves}</div> : moves}
          {props.nonOptimal && (
            <small className="scramble-mark" data-no-timer="" title={props.nonOptimal.title}>
              {props.nonOptimal.label}
            </small>
          )}
        </div>
      ) : status ? (
        <ScrambleStatusView {...status} />
      ) : (
        <div className={props.fallbackKind === 'custom' ? 'scramble-text' : 'scramble-text muted'}>{fallback}</div>
      )}
      {hint && correctionActive && copied && (
        <p className="scramble-status" role="status">
          {props.copiedCorrection}
        </p>
      )}
      {props.children}
    </div>
  );
}
