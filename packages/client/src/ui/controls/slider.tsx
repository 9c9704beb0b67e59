import { useEffect, useEffectEvent, useRef, useState } from 'react';
import './slider.css';

export interface SliderProps {
  value: number;
  min: number;
  max: number;
  step: number;
  ariaLabel: string;
  /** Called once for each drag, tap or key, with the value it ended at; which shows until the answer settles. */
  onCommit: (value: number) => unknown;
  /** Called with every value on the way, for what should follow the finger. */
  onPreview?: (value: number) => void;
  /** The value in words, shown beside the slider and read out. */
  format?: (value: number) => string;
  disabled?: boolean;
}

/** A slider that follows the finger at once and reports a value when it is settled. */
export function Slider(props: SliderProps) {
  const { value, min, max, step, ariaLabel, format, disabled = false } = props;
  const input = useRef<HTMLInputElement>(null);
  const [draft, setDraft] = useState<number | null>(null);
  const shown = draft ?? value;

  // React's own `onChange` follows every move; the browser's "change" comes once, when the value is settled.
  const commit = useEffectEvent((settled: number) => {
    const taken = settled === value ? undefined : props.onCommit(settled);
    const showValue = () => setDraft(null);
    Promise.resolve(taken).then(showValue, showValue);
  });
  useEffect(() => {
    const element = input.current;
    const settle = () => element && commit(element.valueAsNumber);
    element?.addEventListener('change', settle);
    return () => element?.removeEventListener('change', settle);
  }, []);

  return (
    <span className="slider">
      <input
        ref={input}
        type="range"
        min={min}
        max={max}
        step={step}
        value={shown}
        disabled={disabled}
        aria-label={ariaLabel}
        aria-valuetext={format?.(shown)}
        onChange={(event) => {
          setDraft(event.target.valueAsNumber);
          props.onPreview?.(event.target.valueAsNumber);
        }}
      />
      {format && <output>{format(shown)}</output>}
    </span>
  );
}
