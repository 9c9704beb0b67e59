/** What the difficulty panels of generated and of official scrambles share: their button, their dialog, its rows. */
import { ChevronDown, Gauge } from 'lucide-react';
import type { ReactNode } from 'react';
import type { Language } from '../../base/localized-text.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import { TimerRoomDialog } from '../../ui/dialogs/timer-room-dialog.tsx';
import { difficultyDialogTexts as texts } from '../difficulty-dialog-texts.ts';
import '../../ui/controls/field.css';
import './difficulty-dialog.css';

export interface DifficultyTriggerProps {
  language: Language;
  /** Scrambles are being chosen by difficulty. */
  active: boolean;
  open: boolean;
  disabled?: boolean | undefined;
  onOpen: () => void;
}

/** For the top bar; where that is narrow, its icon stands alone. */
export function DifficultyTrigger({ language, active, open, disabled, onOpen }: DifficultyTriggerProps) {
  const label = texts.difficulty[language];
  return (
    <button
      type="button"
      className="difficulty-trigger"
      aria-label={label}
      title={label}
      aria-haspopup="dialog"
      aria-expanded={open}
      data-active={active || undefined}
      data-no-timer=""
      disabled={disabled}
      onClick={onOpen}
    >
      <span>
        <Gauge className="icon" aria-hidden="true" />
        <span className="difficulty-trigger-label">{label}</span>
      </span>
    </button>
  );
}

export interface DifficultyDialogProps {
  language: Language;
  disabled?: boolean | undefined;
  canApply?: boolean;
  onClose: () => void;
  onApply: () => void;
  onClear: () => void;
  children: ReactNode;
}

export function DifficultyDialog(props: DifficultyDialogProps) {
  const { language, disabled = false, canApply = true, onClose, onApply, onClear, children } = props;
  return (
    <TimerRoomDialog
      title={texts.difficulty[language]}
      language={language}
      onClose={onClose}
      className="difficulty-dialog"
    >
      <fieldset className="difficulty-fields" disabled={disabled}>
        {children}
      </fieldset>
      <footer className="difficulty-actions">
        <Button disabled={disabled} onClick={onClear}>
          {texts.anyDifficulty[language]}
        </Button>
        <Button tone="primary" disabled={disabled || !canApply} onClick={onApply}>
          {texts.apply[language]}
        </Button>
      </footer>
    </TimerRoomDialog>
  );
}

/** A control at the end of a line. The control says its own name to screen readers. */
export const DifficultyRow = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className="difficulty-row">
    <span aria-hidden="true">{label}</span>
    {children}
  </div>
);

export interface DifficultySelectProps<Value> {
  label: string;
  value: Value;
  options: readonly { value: Value; label: string }[];
  onChange: (value: Value) => void;
  disabled?: boolean | undefined;
}

export function DifficultySelect<Value extends string | number>(props: DifficultySelectProps<Value>) {
  const { label, value, options, onChange, disabled } = props;
  return (
    <DifficultyRow label={label}>
      <span className="select">
        <select
          aria-label={label}
          value={value}
          disabled={disabled}
          onChange={({ target }) => onChange(options[target.selectedIndex]!.value)}
        >
          {options.map((option) => (
            <option key={option.value} value={option.value}>
              {option.label}
            </option>
          ))}
        </select>
        <ChevronDown className="icon chevron" aria-hidden="true" />
      </span>
    </DifficultyRow>
  );
}
