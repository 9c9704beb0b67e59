import { useState } from 'react';
import type { Language } from '../../../base/localized-text.ts';
import { Button } from '../../../ui/controls/buttons.tsx';
import { battleWords } from './battle-words.ts';

export interface ConfirmButtonProps {
  label: string;
  language: Language;
  /** Answers whether it worked. */
  action: () => Promise<boolean>;
  onDone?: () => void;
}

/** Acts at the second tap; leaving it in between takes the first back. */
export function ConfirmButton({ label, language, action, onDone }: ConfirmButtonProps) {
  const [step, setStep] = useState<'resting' | 'armed' | 'acting'>('resting');
  const act = async () => {
    setStep('acting');
    const hasWorked = await action();
    setStep('resting');
    if (hasWorked) onDone?.();
  };
  return (
    <Button
      tone="danger"
      disabled={step === 'acting'}
      onBlur={() => step === 'armed' && setStep('resting')}
      onClick={({ currentTarget }) => {
        if (step === 'armed') return void act();
        // Not every browser focuses a button that is tapped.
        currentTarget.focus();
        setStep('armed');
      }}
    >
      {step === 'resting' ? label : battleWords.confirm[language]}
    </Button>
  );
}
