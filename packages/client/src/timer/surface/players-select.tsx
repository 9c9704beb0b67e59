import { CompactSelect } from '../../ui/popups/compact-select.tsx';

/** Alone, in a battle on this device, or in an online room. */
export const playerModes = Object.freeze([1, 2, 3, 4, 'net'] as const);
export type PlayerMode = (typeof playerModes)[number];

export interface PlayersSelectProps {
  value: PlayerMode;
  playerLabel: (count: number) => string;
  onlineLabel: string;
  ariaLabel: string;
  onChange: (mode: PlayerMode) => void;
  className?: string;
  disabled?: boolean;
  readOnly?: boolean;
}

export function PlayersSelect(props: PlayersSelectProps) {
  const { value, ariaLabel, className = '', disabled = false } = props;
  const labelOf = (mode: PlayerMode) => (mode === 'net' ? props.onlineLabel : props.playerLabel(mode));
  if (props.readOnly) {
    return (
      <span className={`shell-players-select shell-players-select--readonly ${className}`} data-no-timer="">
        {labelOf(value)}
      </span>
    );
  }
  return (
    <CompactSelect
      className={`shell-players-select ${className}`}
      items={playerModes.map((mode) => ({ value: mode, label: labelOf(mode) }))}
      value={value}
      label={labelOf(value)}
      ariaLabel={ariaLabel}
      title={ariaLabel}
      disabled={disabled}
      onChange={props.onChange}
      dataNoTimer
    />
  );
}
