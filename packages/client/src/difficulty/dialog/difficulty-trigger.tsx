/*
 * Draws the button that opens the difficulty dialog and marks whether such a choice is in force;
 * it holds no state of its own.
 */
import { Gauge } from 'lucide-react';
import type { Language } from '../../base/localized-text.ts';
import { appCopy } from '../../ui/app-words.ts';
import './difficulty-trigger.css';

export interface DifficultyTriggerProps {
  language: Language;
  /** Scrambles are being chosen by difficulty. */
  active: boolean;
  /**
   * Whether the dialog is showing, told to screen readers. The owner must update it after
   * `onOpen`.
   */
  open: boolean;
  disabled?: boolean | undefined;
  onOpen: () => void;
}

/** For the top bar; where that is narrow, its icon stands alone. */
export function DifficultyTrigger({ language, active, open, disabled, onOpen }: DifficultyTriggerProps) {
  // Also given as the accessible name and the tooltip, since the visible text can be hidden.
  const label = appCopy[language].difficulty;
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
