/*
 * Draws a ring of labels around a point and lets the owner of its handle place, fade and mark it
 * by writing to the DOM directly. `show` comes first, since it stores which directions are
 * enabled; `update` then reads that list on each move, and `hide` ends the round.
 */
import { memo, type Ref, useImperativeHandle, useRef } from 'react';
import { gestureLabels, gestureThresholdsFor } from '../../records/settings/gesture-pad.ts';
import type { GestureWheelHandle } from './timer-gestures.ts';
import './gesture-wheel.css';

export interface GestureWheelProps {
  ref?: Ref<GestureWheelHandle>;
  isZh: boolean;
  /** By direction; an empty one leaves its place free. */
  labels?: readonly string[];
  /** The direction that shows a cross in place of its text. */
  iconSlot?: number;
}

/** A finger on a label has left the zone that chooses nothing; large letters stay apart. */
const radius = `max(${gestureThresholdsFor('touch').deadZonePx + 8}px, 5.2em)`;

/**
 * Directions run anticlockwise from the right in steps of 45 degrees. Direction 2 gives a left of
 * 0 and a top of minus one radius, so straight up; the sine is negated because `top` grows
 * downwards.
 */
function placeOf(direction: number) {
  const angle = (direction * Math.PI) / 4;
  const away = (share: number) => `calc(${share.toFixed(3)} * ${radius})`;
  return { left: away(Math.cos(angle)), top: away(-Math.sin(angle)) };
}

const Cross = () => (
  <svg viewBox="0 0 12 12" aria-hidden="true">
    <path d="M2 2 10 10M10 2 2 10" />
  </svg>
);

/** Follows the finger by its handle, without rendering. */
export const GestureWheel = memo(function GestureWheel(props: GestureWheelProps) {
  const { ref, isZh, labels = gestureLabels(isZh), iconSlot = 6 } = props;
  const wheel = useRef<HTMLDivElement>(null);
  useImperativeHandle(ref, () => {
    const markItems = (mark: string, isMarked: (direction: number) => boolean) => {
      // Items are matched by their attribute, not their position: an empty label renders no
      // element, so the two can differ.
      for (const item of wheel.current?.querySelectorAll<HTMLElement>('[data-direction]') ?? []) {
        if (isMarked(Number(item.dataset.direction))) item.setAttribute(mark, 'true');
        else item.removeAttribute(mark);
      }
    };
    const clearHighlight = () => markItems('data-chosen', () => false);
    let enabledNow: readonly boolean[] = [];
    return {
      show({ x, y }, enabled) {
        if (!wheel.current) return;
        enabledNow = enabled;
        // Placed but still transparent: only `update` raises the opacity, as the finger moves
        // away.
        Object.assign(wheel.current.style, { left: `${x}px`, top: `${y}px`, opacity: '0', visibility: 'visible' });
        markItems('aria-disabled', (direction) => !enabled[direction]);
        clearHighlight();
      },
      update(direction, opacity) {
        if (!wheel.current) return;
        wheel.current.style.opacity = String(opacity);
        // A disabled direction is never marked, and one that no item carries clears the mark.
        markItems('data-chosen', (item) => item === direction && Boolean(enabledNow[item]));
      },
      hide() {
        if (!wheel.current) return;
        wheel.current.style.visibility = 'hidden';
        clearHighlight();
      },
    };
  }, []);
  return (
    <div ref={wheel} className="gesture-wheel" aria-hidden="true">
      <i className="gesture-wheel-centre" />
      {labels.map((label, direction) =>
        label || direction === iconSlot ? (
          // biome-ignore lint/suspicious/noArrayIndexKey: the index is the direction.
          <span key={direction} className="gesture-wheel-item" data-direction={direction} style={placeOf(direction)}>
            {direction === iconSlot ? <Cross /> : label}
          </span>
        ) : null,
      )}
    </div>
  );
});
