/*
 * Shows the three penalties as a set of buttons with the current one pressed. It holds no state: a
 * press reports the penalty, and the parent passes the new value back.
 */
import type { Language } from '../base/localized-text.ts';
import type { BattlePenalty } from './local/battle-state.ts';
import '../ui/controls/buttons.css';

export interface PenaltyButtonsProps {
  value: BattlePenalty;
  language: Language;
  onChange: (penalty: BattlePenalty) => void;
}

/**
 * The order here is the order on screen.
 */
const penalties = ['ok', '+2', 'dnf'] as const;
const label = { en: 'Penalty', zh: '罚时' };

export function PenaltyButtons({ value, language, onChange }: PenaltyButtonsProps) {
  return (
    <fieldset className="toggle-set battle-penalties" aria-label={label[language]} data-no-timer="">
      {penalties.map((penalty) => (
        <button key={penalty} type="button" aria-pressed={penalty === value} onClick={() => onChange(penalty)}>
          {penalty.toUpperCase()}
        </button>
      ))}
    </fieldset>
  );
}
