/*
 * Draws the export buttons from one table and passes the kind of the clicked one to onExport. It
 * makes no file and keeps no state, so progress and errors are the caller's concern. The visible
 * label of a button comes from its setting field, found by way of exportSettingIds, while the
 * table supplies icon and tooltip.
 */
import { FileBraces, FileSpreadsheet, FileText, type LucideIcon } from 'lucide-react';
import type { Localize, LocalizedText } from '../../base/localized-text.ts';
import { exportSettingIds } from '../../settings/setting-contracts.ts';
import { SettingsSection } from '../../settings/settings-rows.tsx';
import { getSettingField } from '../../settings/settings-schema.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import type { ExportKind } from '../export-files.ts';
import { transferWords } from '../transfer-words.ts';
import './panels.css';

/**
 * The buttons appear in this order. The kind also serves as React key, so it may occur only once,
 * and it needs an entry in exportSettingIds.
 */
const buttons: readonly { kind: ExportKind; Icon: LucideIcon; hint: LocalizedText }[] = [
  {
    kind: 'tavrinel',
    Icon: FileBraces,
    hint: { en: 'Back up all solves for later re-import into Tavrinel', zh: '完整备份全部成绩，可重新导入 Tavrinel' },
  },
  {
    kind: 'quarnel',
    Icon: FileBraces,
    hint: {
      en: 'Export all events in the current session as Quarnel JSON',
      zh: '导出当前分组的全部项目为 Quarnel JSON',
    },
  },
  {
    kind: 'csv',
    Icon: FileSpreadsheet,
    hint: {
      en: 'Export all events in the current session, one row per solve',
      zh: '导出当前分组的全部项目，每条成绩一行',
    },
  },
  {
    kind: 'speedstacks',
    Icon: FileText,
    hint: { en: 'Export the current event as Speedstacks text', zh: '导出当前项目为 Speedstacks 文本' },
  },
];

export interface ExportPanelProps {
  onExport: (kind: ExportKind) => void;
  /**
   * Blocks the buttons and also marks the section as busy for assistive technology.
   */
  disabled?: boolean;
  localize: Localize;
}

/** A button for each kind of file. */
export function ExportPanel({ onExport, disabled = false, localize }: ExportPanelProps) {
  // Used twice: as the heading and as the accessible name of the group.
  const title = localize(transferWords.export);
  return (
    <SettingsSection title={title} role="group" aria-label={title} aria-busy={disabled}>
      <div className="export-buttons">
        {buttons.map(({ kind, Icon, hint }) => (
          <Button
            key={kind}
            data-setting-id={exportSettingIds[kind]}
            title={localize(hint)}
            disabled={disabled}
            onClick={() => onExport(kind)}
          >
            <Icon className="icon" aria-hidden="true" />
            {localize(getSettingField(exportSettingIds[kind]).copy)}
          </Button>
        ))}
      </div>
    </SettingsSection>
  );
}
