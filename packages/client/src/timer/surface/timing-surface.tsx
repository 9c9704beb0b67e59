/**
 * The surface that a solver presses: the readout on its centre line, the scramble above, the puzzle below.
 *
 * It only draws. Presses are handled by whoever owns `surfaceRef`; here the readout is merely kept from
 * selecting text and from opening the system's menu under a holding finger.
 */
import {
  type CSSProperties,
  type ReactNode,
  type Ref,
  type RefObject,
  useEffect,
  useImperativeHandle,
  useRef,
} from 'react';
import type { TimerPhase } from '../../base/timer-phase.ts';
import { fitReadout } from './fit-readout.ts';
import './timing-surface.css';

export interface TimingSurfaceProps {
  surfaceRef: Ref<HTMLDivElement>;
  phase: TimerPhase;
  layout?: 'default' | 'solo' | 'net' | 'local';
  digits: ReactNode;
  digitsRef?: RefObject<HTMLDivElement | null>;
  colorClass?: string;
  fontScale?: number;
  fontSize?: string;
  scrambleSlot?: ReactNode;
  scrambleAbove?: boolean;
  cornerSlot?: ReactNode;
  /** Width over height of what stands in the corner. */
  cornerAspect?: number | undefined;
  cubeFooter?: ReactNode;
  digitsCorner?: ReactNode;
  readoutLabel?: ReactNode;
  interactive?: boolean;
  ariaLabel?: string;
  className?: string;
  children?: ReactNode;
}

const defaultFontSize = (layout: string, scale: number): string => {
  const base = layout === 'local' ? 'clamp(40px, 8vw, 80px)' : 'clamp(48px, 10vw, 132px)';
  // Capped before it is scaled: after it, the scale would do nothing wherever the cap holds.
  return `calc(min(${base}, var(--timer-readout-max-size, 1000px)) * ${scale})`;
};

/** A finger that rests on the digits must not select them, nor anywhere call up the system's menu. */
function keepReadoutStill(surface: HTMLElement): () => void {
  const cancel = (event: Event) => {
    const isOnDigits = event.target instanceof Element && event.target.closest('.timer-display');
    if (isOnDigits || event.type === 'contextmenu') event.preventDefault();
  };
  const kinds = ['touchstart', 'selectstart', 'contextmenu'];
  for (const kind of kinds) surface.addEventListener(kind, cancel, { passive: false });
  return () => {
    for (const kind of kinds) surface.removeEventListener(kind, cancel);
  };
}

export function TimingSurface(props: TimingSurfaceProps) {
  const { layout = 'default', phase, fontScale = 1, interactive = false, cornerAspect = 0 } = props;
  const scrambleAbove = props.scrambleAbove || layout !== 'default';
  const surface = useRef<HTMLDivElement>(null);
  const core = useRef<HTMLDivElement>(null);
  const value = useRef<HTMLSpanElement>(null);
  useImperativeHandle(props.surfaceRef, () => surface.current as HTMLDivElement);
  useEffect(() => (surface.current ? keepReadoutStill(surface.current) : undefined), []);
  useEffect(() => {
    if (!surface.current || !core.current || !value.current) return;
    return fitReadout(surface.current, core.current, value.current, scrambleAbove);
  }, [scrambleAbove]);

  const classes = ['timing-surface', layout !== 'default' && `timing-surface--${layout}`];
  classes.push(scrambleAbove && 'timing-surface--scramble-above', phase === 'running' && 'surface--running');
  classes.push(props.className ?? false);
  // The surface holds controls of its own, so the readout alone is the button that keyboards and screen readers find.
  const press = interactive && ({ role: 'button', tabIndex: 0 } as const);
  const scramble = props.scrambleSlot && (
    <div className="timing-surface-scramble surface-chrome">{props.scrambleSlot}</div>
  );
  const aspect =
    cornerAspect > 0 && Number.isFinite(cornerAspect) ? { '--timer-cube-aspect': cornerAspect } : undefined;

  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset brings borders and a least width of its own.
    <div
      ref={surface}
      className={classes.filter(Boolean).join(' ')}
      role="group"
      aria-label={props.ariaLabel}
      data-timer-pad={interactive ? '' : undefined}
    >
      {scrambleAbove && scramble}
      <div ref={core} className="timing-surface-core">
        {props.readoutLabel}
        <div className="timing-surface-readout" {...press}>
          <div
            ref={props.digitsRef}
            className={`timer-display ${props.colorClass ?? ''}`}
            style={{ fontSize: props.fontSize ?? defaultFontSize(layout, fontScale) }}
          >
            <span ref={value} className="timer-display-value">
              {props.digits}
            </span>
          </div>
          {props.digitsCorner && <div className="timer-display-corner surface-chrome">{props.digitsCorner}</div>}
        </div>
        <div className="timing-surface-sub">
          {props.children}
          {!scrambleAbove && scramble}
          {props.cornerSlot && (
            <div className="timing-surface-cube surface-chrome">
              {layout === 'default' ? (
                props.cornerSlot
              ) : (
                <div className="timing-surface-cube-frame" style={aspect as CSSProperties}>
                  {props.cornerSlot}
                </div>
              )}
              {props.cubeFooter}
            </div>
          )}
        </div>
      </div>
    </div>
  );
}
