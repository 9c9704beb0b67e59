import type { CSSProperties } from 'react';
import './spinner.css';

export interface SpinnerProps {
  /** In pixels. */
  size?: number;
  className?: string;
  /** Read out; without it the spinner is only seen, beside words that say what goes on. */
  label?: string | undefined;
}

const spokes = Array.from({ length: 12 }, (_, index) => index);

export function Spinner({ size = 16, className = '', label }: SpinnerProps) {
  const meaning = label ? { role: 'status', 'aria-label': label } : { 'aria-hidden': true };
  return (
    <span className={`spinner ${className}`} style={{ '--spinner-size': `${size}px` } as CSSProperties} {...meaning}>
      {spokes.map((index) => (
        <span key={index} className="spinner-spoke" style={{ '--spinner-i': index } as CSSProperties} />
      ))}
    </span>
  );
}
