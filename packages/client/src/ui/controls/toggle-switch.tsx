import { type PointerEvent, useRef } from 'react';
import './toggle-switch.css';

export interface ToggleSwitchProps {
  value: boolean;
  onChange: (value: boolean) => void;
  ariaLabel: string;
  disabled?: boolean | undefined;
}

/** Further than this and a press is a drag. */
const slop = 3;

/** An on/off switch that is tapped, or dragged to the side a person wants. */
export function ToggleSwitch({ value, onChange, ariaLabel, disabled = false }: ToggleSwitchProps) {
  const drag = useRef<{ startX: number; moved: boolean } | null>(null);

  const move = (event: PointerEvent<HTMLButtonElement>) => {
    const press = drag.current;
    if (!press) return;
    press.moved ||= Math.abs(event.clientX - press.startX) > slop;
    if (!press.moved) return;
    const { left, width } = event.currentTarget.getBoundingClientRect();
    const side = event.clientX - left > width / 2;
    if (side !== value) onChange(side);
  };
  const release = (event: PointerEvent<HTMLButtonElement>) => {
    const press = drag.current;
    drag.current = null;
    if (event.currentTarget.hasPointerCapture(event.pointerId)) {
      event.currentTarget.releasePointerCapture(event.pointerId);
    }
    return press;
  };

  return (
    <button
      type="button"
      role="switch"
      className={`timer-222-mode-toggle timer-222-mode-toggle--switch ${value ? 'is-on' : ''}`}
      aria-checked={value}
      aria-label={ariaLabel}
      disabled={disabled}
      // The pointer handlers decide for pointers; only a key's click counts here, and it reports no pointer clicks.
      onClick={(event) => event.detail === 0 && onChange(!value)}
      onPointerDown={(event) => {
        // A disabled button gets no clicks, but it does get the pointer's own events.
        if (disabled || event.button !== 0) return;
        drag.current = { startX: event.clientX, moved: false };
        try {
          event.currentTarget.setPointerCapture(event.pointerId);
        } catch {
          // The pointer is gone already; its moves just end at the switch's edge.
        }
      }}
      onPointerMove={move}
      onPointerUp={(event) => {
        if (release(event)?.moved === false) onChange(!value);
      }}
      onPointerCancel={release}
    >
      <span className="timer-222-mode-toggle-knob" />
    </button>
  );
}
