/*
 * Shows the current player mode as a select, or as plain text when read-only. It keeps no state:
 * the mode and whether the list is open come from the props, and changes go back through the
 * callbacks.
 */
import { CompactSelect } from '../../ui/popups/compact-select.tsx';

/** Alone, in a battle on this device, or in an online room. */
export type PlayerMode = 1 | 2 | 3 | 4 | 'net';

export interface PlayersSelectProps {
  value: PlayerMode;
  modes: readonly PlayerMode[];
  playerLabel: (count: number) => string;
  onlineLabel: string;
  ariaLabel: string;
  onChange: (mode: PlayerMode) => void;
  open: boolean;
  onOpenChange: (open: boolean) => void;
  className?: string;
  disabled?: boolean;
  readOnly?: boolean;
}

export function PlayersSelect(props: PlayersSelectProps) {
  const { value, ariaLabel, className = '', disabled = false } = props;
  // Mode 3 is labelled by `playerLabel(3)`; only `'net'` takes the fixed label.
  const labelOf = (mode: PlayerMode) => (mode === 'net' ? props.onlineLabel : props.playerLabel(mode));
  if (props.readOnly) {
    // Here `open`, `disabled` and both callbacks have no effect; the attribute still keeps presses
    // from the timer around it.
    return (
      <span className={`shell-players-select shell-players-select--readonly ${className}`} data-no-timer="">
        {labelOf(value)}
      </span>
    );
  }
  return (
    <CompactSelect
      className={`shell-players-select ${className}`}
      items={props.modes.map((mode) => ({ value: mode, label: labelOf(mode) }))}
      value={value}
      label={labelOf(value)}
      ariaLabel={ariaLabel}
      title={ariaLabel}
      disabled={disabled}
      onChange={props.onChange}
      open={props.open}
      onOpenChange={props.onOpenChange}
      dataNoTimer
    />
  );
}
