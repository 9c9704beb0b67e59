/**
 * Two thumbs that pick a range of whole numbers.
 *
 * Each thumb is the browser's own range input, for keys and screen readers. The pointer is ours: of two inputs
 * that lie on top of each other it would only ever reach the upper one.
 */
import { type CSSProperties, type PointerEvent, useRef } from 'react';
import { orderedPair } from '../../base/number-ranges.ts';
import {
  allowedEnds,
  correctThumb,
  nearerThumb,
  type RangeScale,
  rangeAfterKey,
  shareOf,
  valueAt,
  type WholeRange,
} from './range-thumbs.ts';
import './slider.css';
import './range-slider.css';

export interface RangeSliderProps extends RangeScale {
  /**
   * Held by the owner; the thumbs move only when a new range comes back.
   */
  value: WholeRange;
  onChange: (range: [lo: number, hi: number]) => void;
  /** Numbered ticks under the track. */
  marks?: readonly number[] | undefined;
  ariaLabel?: string | undefined;
  disabled?: boolean | undefined;
}

/**
 * Lives in a ref, since nothing drawn depends on it. The anchor is fixed at the press, so the
 * dragged thumb may cross the other one; keys cannot do that.
 */
interface Drag {
  readonly pointerId: number;
  /** The value of the thumb that stays. */
  readonly anchor: number;
  /**
   * The last value of the moving thumb. It filters out repeats and tells correctThumb which way
   * the thumb is heading.
   */
  value: number;
}

/**
 * The thumb number is an index into the range and also the place of the input in the markup, which
 * press relies on to focus the right one.
 */
const thumbs = [
  { thumb: 0, suffix: 'min', name: 'minimum' },
  { thumb: 1, suffix: 'max', name: 'maximum' },
] as const;

export function RangeSlider({ value, onChange, marks, ariaLabel, disabled = false, ...scale }: RangeSliderProps) {
  const rail = useRef<HTMLSpanElement>(null);
  const drag = useRef<Drag>(undefined);
  // The highest value a thumb may take; a cap is drawn there when the scale runs on beyond it.
  const [, top] = allowedEnds(scale);
  const at = (number: number) => ({ '--at': shareOf(scale, number) }) as CSSProperties;

  // Not limited to 0 to 1: a pointer left of the rail gives a negative share, and valueAt clamps
  // later. With the rail at 100 and 200 wide, a pointer at 150 gives 0.25. A rail without width
  // gives 0 instead of dividing by zero.
  function shareUnder({ clientX }: PointerEvent): number {
    const { left, width } = rail.current!.getBoundingClientRect();
    return width > 0 ? (clientX - left) / width : 0;
  }

  // Only picks a thumb up. A plain tap still moves it, because follow also runs when the pointer
  // is lifted. Capture keeps the moves coming outside the slider, and a second pointer is ignored
  // while a drag lasts.
  function press(event: PointerEvent<HTMLDivElement>): void {
    if (disabled || event.button !== 0 || drag.current) return;
    const thumb = nearerThumb(scale, value, shareUnder(event));
    event.preventDefault();
    event.currentTarget.querySelectorAll('input')[thumb]?.focus({ preventScroll: true });
    event.currentTarget.setPointerCapture(event.pointerId);
    drag.current = { pointerId: event.pointerId, anchor: value[1 - thumb]!, value: value[thumb] };
  }

  // Reports only when the corrected value changes. With the anchor at 2, a thumb dragged from 8 to
  // 1 has crossed it, so the two go through orderedPair first.
  function follow(event: PointerEvent): void {
    const dragged = drag.current;
    if (disabled || dragged?.pointerId !== event.pointerId) return;
    const next = correctThumb(scale, valueAt(scale, shareUnder(event)), dragged.value);
    if (next === dragged.value) return;
    dragged.value = next;
    onChange(orderedPair(dragged.anchor, next));
  }

  // Losing capture follows both a lift and a cancel, so this one handler ends either kind of drag,
  // after follow has used the lift.
  function letGo({ pointerId }: PointerEvent): void {
    if (drag.current?.pointerId === pointerId) drag.current = undefined;
  }

  return (
    <div
      className={`range-slider ${disabled ? 'is-disabled' : ''}`}
      onPointerDown={press}
      onPointerMove={follow}
      onPointerUp={follow}
      onLostPointerCapture={letGo}
    >
      <span className="range-slider-rail" ref={rail}>
        <span
          className="range-slider-fill"
          style={{ left: `${shareOf(scale, value[0]) * 100}%`, right: `${(1 - shareOf(scale, value[1])) * 100}%` }}
        />
        {top < scale.max && <span className="range-slider-cap" style={at(top)} />}
      </span>
      {thumbs.map(({ thumb, suffix, name }) => (
        <input
          key={thumb}
          type="range"
          min={scale.min}
          max={scale.max}
          step={1}
          value={value[thumb]}
          disabled={disabled}
          aria-label={ariaLabel ? `${ariaLabel} — ${suffix}` : name}
          aria-valuemax={top}
          aria-valuetext={String(value[thumb])}
          onChange={({ target }) => onChange(rangeAfterKey(scale, value, thumb, target.valueAsNumber))}
        />
      ))}
      {marks && (
        <span className="range-slider-marks" aria-hidden="true">
          {marks.map((mark) => (
            <span
              key={mark}
              style={at(mark)}
              data-out={scale.allowed?.length && !scale.allowed.includes(mark) ? '' : undefined}
              data-chosen={mark >= value[0] && mark <= value[1] ? '' : undefined}
            >
              {mark}
            </span>
          ))}
        </span>
      )}
    </div>
  );
}
