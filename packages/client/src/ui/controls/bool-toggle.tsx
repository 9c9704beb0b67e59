/*
 * Pairs a label with a switch over one value that the owner holds. Pressing the label reports the
 * opposite value, and the switch gets the same onChange.
 */
import type { ReactNode } from 'react';
import { ToggleSwitch, type ToggleSwitchProps } from './toggle-switch.tsx';

export interface BoolToggleProps {
  value: boolean;
  onChange: (value: boolean) => void;
  label: ReactNode;
  disabled?: boolean;
  className?: string;
  ariaLabel?: string;
  /**
   * Called as a plain function, so hooks inside it belong to BoolToggle; keep to one renderer
   * while mounted.
   */
  renderSwitch?: (inputs: ToggleSwitchProps) => ReactNode;
}

/** A switch with its words, which can be pressed too; screen readers and the Tab key meet the switch alone. */
export function BoolToggle(props: BoolToggleProps) {
  const { value, onChange, label, disabled = false, className = '', renderSwitch = ToggleSwitch } = props;
  // Only a string label can name the switch; other labels need ariaLabel.
  const ariaLabel = props.ariaLabel ?? (typeof label === 'string' ? label : '');
  return (
    <div className={`bool-toggle ${disabled ? 'is-disabled' : ''} ${className}`}>
      <button
        type="button"
        className="bool-toggle-label"
        tabIndex={-1}
        aria-hidden="true"
        disabled={disabled}
        onClick={() => onChange(!value)}
      >
        {label}
      </button>
      {renderSwitch({ value, onChange, disabled, ariaLabel })}
    </div>
  );
}
