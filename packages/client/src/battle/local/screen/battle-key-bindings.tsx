/*
 * Lets each player's key be rebound by pressing a button and then the new key. While a row is
 * capturing, a window listener takes every keydown before the elements of the page see it, and a
 * valid key ends the capture. The bindings themselves belong to the parent, which hears of a new
 * one through onChange.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import type { Language } from '../../../base/localized-text.ts';
import { LabelledRow, SettingsSection } from '../../../settings/settings-rows.tsx';
import { Button } from '../../../ui/controls/buttons.tsx';
import { screenCopy } from '../../../ui/screen-words.ts';
import { isValidBattleKey } from '../battle-keys.ts';
import { battleWords } from './battle-words.ts';

export interface BattleKeyBindingsProps {
  language: Language;
  keys: readonly string[];
  onChange: (index: number, key: string) => void;
}

/**
 * A space would be invisible as a label, so it gets a word. Single characters are shown in upper
 * case, 'a' as 'A', and longer names such as 'Enter' stay as they are.
 */
const keyName = (key: string, language: Language): string =>
  key === ' ' ? battleWords.space[language] : key.length === 1 ? key.toUpperCase() : key;

export function BattleKeyBindings({ language, keys, onChange }: BattleKeyBindingsProps) {
  const [capturing, setCapturing] = useState<number>();
  // Reaches the newest onChange without making it a dependency, so a new callback does not
  // reinstall the listener.
  const report = useEffectEvent(onChange);
  useEffect(() => {
    // Compared with undefined because 0 is the index of the first player.
    if (capturing === undefined) return;
    const capture = (event: KeyboardEvent) => {
      event.preventDefault();
      event.stopImmediatePropagation();
      // Auto-repeat of a held key and keys that cannot be bound are swallowed, and the capture
      // goes on waiting.
      if (event.repeat || !isValidBattleKey(event.key)) return;
      // Escape is never handed on as a binding.
      if (event.key !== 'Escape') report(capturing, event.key);
      setCapturing(undefined);
    };
    window.addEventListener('keydown', capture, true);
    return () => window.removeEventListener('keydown', capture, true);
  }, [capturing]);

  return (
    <SettingsSection title={battleWords.keys[language]}>
      {[...keys.entries()].map(([id, key]) => (
        <LabelledRow key={id} label={screenCopy[language].battlePlayer(id + 1)}>
          <Button
            tone={capturing === id ? 'primary' : 'plain'}
            aria-pressed={capturing === id}
            onClick={() => setCapturing(capturing === id ? undefined : id)}
          >
            {capturing === id ? battleWords.pressKey[language] : keyName(key, language)}
          </Button>
        </LabelledRow>
      ))}
    </SettingsSection>
  );
}
