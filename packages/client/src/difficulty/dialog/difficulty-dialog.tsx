/** What the difficulty panels of generated and of official scrambles share: their dialog and its rows. */
import { ChevronDown } from 'lucide-react';
import type { ReactNode } from 'react';
import type { Language } from '../../base/localized-text.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import { TimerRoomDialog } from '../../ui/dialogs/timer-room-dialog.tsx';
import { difficultyDialogTexts as texts } from '../difficulty-dialog-texts.ts';
import '../../ui/controls/field.css';
import './difficulty-dialog.css';

/**
 * What the owner of the dialog supplies. The dialog keeps no state: it reports a press on a button
 * and stays open until the owner removes it.
 */
export interface DifficultyDialogProps {
  language: Language;
  /**
   * Reaches the controls inside through the fieldset. The footer lies outside that, so its two
   * buttons get the flag themselves. Closing stays possible.
   */
  disabled?: boolean | undefined;
  /**
   * False stops only the apply button, so that an unusable choice can still be changed or cleared.
   * It counts as true when left out.
   */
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
  /**
   * Shown as the text of the row, which screen readers skip, and given to the select as its name,
   * so it is read once.
   */
  label: string;
  value: Value;
  /**
   * The values also serve as React keys, so no two options may share one.
   */
  options: readonly { value: Value; label: string }[];
  onChange: (value: Value) => void;
  disabled?: boolean | undefined;
}

/**
 * A native select reports its value as a string. The choice is therefore looked up by its index in
 * `options`, which keeps the type: with the values -1, 0 and 1, picking the third entry passes on
 * the number 1, not '1'. This needs the option elements to stay one for one in the order of the
 * array.
 */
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
