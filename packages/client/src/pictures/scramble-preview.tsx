import { type CSSProperties, type ReactNode, useLayoutEffect, useRef } from 'react';
import type { TimerEventId } from '../catalogue/timer-events.ts';
import { normalizeScrambleText } from '../puzzles/notation/scramble-text.ts';
import type { PuzzleKind } from '../sim/world/puzzle-kinds.ts';
import type { PreviewOutcome } from './draw-preview.ts';
import {
  isRelay,
  previewGridEntry,
  previewKeyForEvent,
  relayThreeByThreeLine,
  scramblePreviewAspect,
} from './preview-grid.ts';
import { replacePicture } from './replace-picture.ts';
import { usePreviewPicture } from './use-preview-picture.ts';
import { solidKindFor, useSolidPuzzle } from './use-solid-puzzle.ts';
import './scramble-preview.css';

export interface ScramblePreviewProps {
  event: TimerEventId;
  scramble?: string | undefined;
  /** Without a simulated puzzle or a graphics context, "3D" is the flat picture too. */
  visualization?: '2D' | '3D';
  /** Pixels to a unit of the picture's size. */
  size?: number;
  /** Takes the place of `size`. A number is in pixels. */
  height?: number | string;
  /** As large as its parent. */
  fill?: boolean;
  ariaLabel?: string | undefined;
  className?: string | undefined;
}

const defaultSize = 14;
const filling = { width: '100%', height: '100%' };

/** The puzzle as the scramble leaves it. Its place is kept from the start, while the picture is still on its way. */
export function ScramblePreview({ scramble = '', ...rest }: ScramblePreviewProps) {
  // Solves may have been stored as they were typed.
  const props = { ...rest, scramble: normalizeScrambleText(scramble) };
  const key = previewKeyForEvent(props.event);
  return key ? <PuzzlePicture key={key} previewKey={key} {...props} /> : <NoFlatPicture key={props.event} {...props} />;
}

function boxSize(
  { fill, height, size = defaultSize }: ScramblePreviewProps,
  aspect: number,
  units: number,
): CSSProperties {
  if (fill) return filling;
  if (height !== undefined) return { height, aspectRatio: aspect };
  return { width: units * aspect * size, height: units * size };
}

interface PictureProps {
  outcome: PreviewOutcome | undefined;
  /** An own drawing that fails leaves no box. */
  isOwnDrawing: boolean;
  label: string;
  className: string;
  style: CSSProperties;
}

/** The flat picture is drawn in either case: it knows which texts are moves of the puzzle, and it is ready to stand in. */
function PuzzlePicture(props: ScramblePreviewProps & { previewKey: string }) {
  const { previewKey, event, scramble = '', className = '' } = props;
  const entry = previewGridEntry(previewKey)!;
  const moves = isRelay(event) ? relayThreeByThreeLine(scramble) : scramble;
  const outcome = usePreviewPicture(previewKey, moves);
  const size = boxSize(props, scramblePreviewAspect(event, scramble, props.visualization), entry.h);
  const picture: PictureProps = {
    outcome,
    isOwnDrawing: entry.inlineSvg !== undefined,
    label: props.ariaLabel ?? `${previewKey} scramble preview`,
    className: `scramble-preview ${className}`.trim(),
    style: outcome?.failure?.step === 'draw' ? { ...size, visibility: 'hidden' } : size,
  };
  // A model may pass over a word that makes an own drawing give up; it would then show a wrong state.
  const isRefused = picture.isOwnDrawing && outcome && !outcome.svg && outcome.failure?.step !== 'load';
  const kind = props.visualization === '3D' && !isRefused ? solidKindFor(event, moves, previewKey) : undefined;
  const flat = <FlatPicture {...picture} />;
  return kind === undefined ? flat : <SolidPicture kind={kind} moves={moves} standIn={flat} {...picture} />;
}

/** Some puzzles exist in 3D only. */
function NoFlatPicture(props: ScramblePreviewProps) {
  const { event, scramble = '', className = '' } = props;
  const kind = props.visualization === '3D' ? solidKindFor(event, scramble) : undefined;
  const placeholder = <NoPreviewPlaceholder {...props} />;
  if (kind === undefined) return placeholder;
  return (
    <SolidPicture
      kind={kind}
      moves={scramble}
      standIn={placeholder}
      label={props.ariaLabel ?? `${event} scramble preview`}
      className={`scramble-preview ${className}`.trim()}
      style={boxSize(props, scramblePreviewAspect(event, scramble, '3D'), 5)}
    />
  );
}

function FlatPicture({ outcome, isOwnDrawing, label, className, style }: PictureProps) {
  const svg = outcome?.svg ?? '';
  const box = useRef<HTMLDivElement>(null);
  const shown = useRef('');
  useLayoutEffect(() => {
    // The app's own drawings, which hold no text of a scramble.
    if (box.current) replacePicture(box.current, shown.current, svg);
    shown.current = svg;
  }, [svg]);
  if (outcome && !svg && isOwnDrawing) return <div ref={box} hidden aria-hidden="true" />;
  return <div ref={box} role="img" aria-label={label} className={className} style={style} />;
}

interface SolidPictureProps extends Pick<PictureProps, 'label' | 'className' | 'style'> {
  kind: PuzzleKind;
  moves: string;
  standIn: ReactNode;
}

/** Its canvas stays while the flat picture stands in, since a lost context may come back. */
function SolidPicture({ kind, moves, standIn, label, className, style }: SolidPictureProps) {
  const host = useRef<HTMLDivElement>(null);
  const isShown = useSolidPuzzle(host, kind, moves);
  return (
    <>
      <div
        ref={host}
        role="img"
        aria-label={label}
        className={className}
        style={style}
        hidden={!isShown}
        data-no-timer="until-held"
      />
      {!isShown && standIn}
    </>
  );
}

function NoPreviewPlaceholder({ size = defaultSize, height, fill, ariaLabel, className }: ScramblePreviewProps) {
  const unit = typeof height === 'number' ? Math.round(height / 5) : size;
  const box = { width: 8 * unit, height: 5 * unit };
  return (
    <svg
      role="img"
      aria-label={ariaLabel ?? 'no preview available'}
      className={className}
      viewBox={`0 0 ${box.width} ${box.height}`}
      {...(fill ? filling : box)}
    >
      <rect {...box} rx={4} fill="#1c1c1c" />
      <text
        x="50%"
        y="50%"
        textAnchor="middle"
        dominantBaseline="central"
        fill="#888"
        fontSize={Math.round(0.9 * unit)}
      >
        no preview
      </text>
    </svg>
  );
}
