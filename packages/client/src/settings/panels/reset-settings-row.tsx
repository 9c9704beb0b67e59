/*
 * Draws the row that puts all settings back to their defaults. A press does not reset at once: the
 * localized question goes through `confirmReset`, and `onReset` runs only when that returns true.
 */
import type { Localize, LocalizedText } from '../../base/localized-text.ts';
import { advancedResetIds, settingFields } from '../setting-contracts.ts';
import { ResetDefaultsButton, SettingsSection } from '../settings-rows.tsx';

/**
 * The id list has one entry, so this takes its only field, whose id then marks the row in the
 * markup.
 */
const [resetDefaults] = settingFields(advancedResetIds);

const title: LocalizedText = {
  en: 'Reset all timer settings without deleting solves',
  zh: '恢复全部计时器设置，不会删除成绩',
};
const question: LocalizedText = { en: 'Reset all settings to defaults?', zh: '把所有设置恢复为默认值？' };

export interface ResetSettingsRowProps {
  localize: Localize;
  /**
   * Has to answer at once with a boolean: a promise would count as true and reset without waiting.
   */
  confirmReset: (question: string) => boolean;
  onReset: () => void;
  disabled?: boolean;
}

export function ResetSettingsRow({ localize, confirmReset, onReset, disabled = false }: ResetSettingsRowProps) {
  return (
    <SettingsSection>
      <p>{localize(title)}</p>
      <div className="action-row" data-setting-id={resetDefaults.id}>
        <ResetDefaultsButton
          localize={localize}
          disabled={disabled}
          onReset={() => {
            if (confirmReset(localize(question))) onReset();
          }}
        />
      </div>
    </SettingsSection>
  );
}
