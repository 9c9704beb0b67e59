/*
 * Offers one button that starts the reanalysis passed in as a prop and then tells how many solves
 * were scanned and updated. The calculation is the caller's; useOperation blocks a second start
 * and turns a rejection into the failure text.
 */
import { type Language, localizer } from '../../base/localized-text.ts';
import { SettingsRow, SettingsSection } from '../../settings/settings-rows.tsx';
import { getSettingField } from '../../settings/settings-schema.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import { type Operation, useOperation } from './use-operation.ts';
import './panels.css';

const field = getSettingField('settings.data.reanalyze');

const words = {
  reanalyze: { en: 'Reanalyze', zh: '重新分析' },
  working: { en: 'Working…', zh: '处理中…' },
  failed: { en: 'Reanalyze failed', zh: '重算失败' },
};

export interface ReanalyzePanelProps {
  language: Language;
  run: () => Promise<{ scanned: number; updated: number }>;
  disabled?: boolean;
}

/** Has the stage data of the session's smart-cube solves worked out anew. */
export function ReanalyzePanel({ language, run, disabled = false }: ReanalyzePanelProps) {
  const localize = localizer(language);
  // Renamed, because the prop is called run as well. The button has to use perform: calling the
  // prop directly would skip the busy check and the status line.
  const { run: perform, busy, resting, status } = useOperation(disabled, words.failed);
  const reanalyze: Operation = async () => {
    const { scanned, updated } = await run();
    // Carries both languages, so the line follows a later change of language.
    return {
      en: `Scanned ${scanned} solves; updated ${updated}.`,
      zh: `已检查 ${scanned} 条成绩，更新 ${updated} 条。`,
    };
  };
  return (
    <SettingsSection aria-busy={busy}>
      <SettingsRow field={field} label={localize(field.copy)}>
        <Button disabled={resting} onClick={() => void perform(reanalyze)}>
          {localize(busy ? words.working : words.reanalyze)}
        </Button>
      </SettingsRow>
      <output className="transfer-status">{status && localize(status)}</output>
    </SettingsSection>
  );
}
