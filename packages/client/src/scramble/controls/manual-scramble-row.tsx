import './manual-scramble-row.css';

export interface ManualScrambleRowProps {
  ariaLabel: string;
  placeholder: string;
  /** One scramble a line. */
  value: string;
  onChange: (value: string) => void;
}

/** The list of a user's own scrambles; typing and pressing in it never touch the timer. */
export function ManualScrambleRow({ ariaLabel, placeholder, value, onChange }: ManualScrambleRowProps) {
  return (
    <div className="manual-scramble-row" data-no-timer="">
      <textarea
        rows={3}
        aria-label={ariaLabel}
        placeholder={placeholder}
        value={value}
        autoCapitalize="off"
        autoCorrect="off"
        autoComplete="off"
        spellCheck={false}
        onChange={(event) => onChange(event.target.value)}
      />
    </div>
  );
}
