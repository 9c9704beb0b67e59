/*
 * Lets the user enter, apply and clear a seed for scrambles, and shows the position reached in its
 * sequence. Typed text lives in a local draft and takes effect only through Enter or Apply. Apply,
 * Clear and the counter reset all go through `onReset`, with the draft, null or the current seed;
 * the outcome comes back through `settings`.
 */
import { useState } from 'react';
import { type Language, type LocalizedText, localizer } from '../../base/localized-text.ts';
import { readSyncSeedState } from '../../records/settings/sync-seed.ts';
import type { SyncSeedState } from '../../records/settings/timer-settings.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import { ClearButton } from '../../ui/controls/clear-button.tsx';
import { settingFields, syncSeedSettingIds } from '../setting-contracts.ts';
import { SettingsRow, SettingsSection } from '../settings-rows.tsx';
import './sync-seed-settings.css';

/**
 * Taken in the order of `syncSeedSettingIds`: the seed first, then its counter.
 */
const [seedField, counterField] = settingFields(syncSeedSettingIds);

const texts = {
  placeholder: { en: 'any string', zh: '任意字符串' },
  clearInput: { en: 'Clear input', zh: '清除输入' },
  apply: { en: 'Apply', zh: '应用' },
  clear: { en: 'Clear', zh: '清除' },
  off: { en: 'off', zh: '未启用' },
  resetCounter: { en: 'Reset counter', zh: '重置计数' },
  explanation: {
    en: 'The seed controls local scrambles. Difficulty, move-count and cloud optimization settings are suspended. Manual scrambles and official WCA scrambles are unchanged.',
    zh: '种子用于本地打乱，启用后暂停按难度、按步数与云端最优生成；手动打乱和 WCA 真题保持原来源。',
  },
} satisfies Record<string, LocalizedText>;

/**
 * Seed "abc" with counter 4 reads "seed=abc, scramble #4" in English. The counter is shown as it
 * is stored, with nothing added.
 */
const positionText = (seed: string, counter: number): LocalizedText => ({
  en: `seed=${seed}, scramble #${counter}`,
  zh: `seed=${seed}，第 ${counter} 个打乱`,
});

export interface SyncSeedSettingsProps {
  settings: SyncSeedState;
  language: Language;
  disabled?: boolean;
  /** Starts this seed from its first scramble; without one, seeding ends. */
  onReset: (seed: string | null) => void;
}

/** The seed that gives everybody who enters it the same scrambles. */
export function SyncSeedSettings({ settings, language, disabled = false, onReset }: SyncSeedSettingsProps) {
  const localize = localizer(language);
  const { syncSeed: seed, syncSeedCounter } = readSyncSeedState(settings);
  // The draft remembers the seed it was typed against, so a seed changed from outside can be told
  // from plain typing.
  const [draft, setDraft] = useState({ seed, text: seed ?? '' });
  // Setting state while rendering makes React render again at once, so the old text is not shown
  // beside a new seed. The condition ends the loop, as the new draft carries the current seed.
  // With seed "abc" and text "abcd", typing leaves `draft.seed` at "abc"; once "abcd" is applied
  // the seeds differ and the draft starts afresh from "abcd".
  if (draft.seed !== seed) setDraft({ seed, text: seed ?? '' });
  const { text } = draft;
  // The text is not trimmed, so a single space counts as filled and would be applied as it stands.
  const isFilled = !disabled && text !== '';
  // Looks at the stored seed, not the draft: text typed but not yet applied enables neither Clear
  // nor the counter reset.
  const hasNoSeed = disabled || seed === null;

  return (
    <SettingsSection className="settings-section sync-seed">
      <SettingsRow field={seedField} label={localize(seedField.copy)} disabled={disabled}>
        <span className="field">
          <input
            aria-label={localize(seedField.copy)}
            placeholder={localize(texts.placeholder)}
            value={text}
            disabled={disabled}
            autoCapitalize="none"
            autoComplete="off"
            autoCorrect="off"
            spellCheck={false}
            onChange={({ target }) => setDraft({ seed, text: target.value })}
            onKeyDown={(event) => {
              // While Chinese is being composed, Enter only chooses the characters.
              if (event.key !== 'Enter' || event.nativeEvent.isComposing) return;
              // Enter is kept from the browser's default action and from handlers further up, even
              // when the field is empty and nothing gets applied.
              event.preventDefault();
              event.stopPropagation();
              if (isFilled) onReset(text);
            }}
          />
          {isFilled && (
            <ClearButton
              variant="standalone"
              ariaLabel={localize(texts.clearInput)}
              preserveFocus
              onClick={() => setDraft({ seed, text: '' })}
            />
          )}
        </span>
        <Button disabled={!isFilled} onClick={() => onReset(text)}>
          {localize(texts.apply)}
        </Button>
        <Button disabled={hasNoSeed} onClick={() => onReset(null)}>
          {localize(texts.clear)}
        </Button>
      </SettingsRow>
      <SettingsRow field={counterField} label={localize(counterField.copy)} disabled={disabled}>
        <output>{localize(seed === null ? texts.off : positionText(seed, syncSeedCounter))}</output>
        <Button disabled={hasNoSeed} onClick={() => onReset(seed)}>
          {localize(texts.resetCounter)}
        </Button>
      </SettingsRow>
      <p>{localize(texts.explanation)}</p>
    </SettingsSection>
  );
}
