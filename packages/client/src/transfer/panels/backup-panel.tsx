/*
 * Lets a person set how often local backups are made, make one now, list them and restore one. The
 * work itself is done by the functions in the local prop; the panel keeps just the opened list.
 * Creating, listing and restoring pass through the one run of useOperation, so a second cannot
 * start while one is under way, and each result or failure ends up in the same status line.
 */
import { useState } from 'react';
import { type Language, localizer } from '../../base/localized-text.ts';
import { normalizeAutoBackupEvery } from '../../records/settings/settings-normalizers.ts';
import { integerBounds, settingFields } from '../../settings/setting-contracts.ts';
import { LabelledRow, SettingsRow, SettingsSection } from '../../settings/settings-rows.tsx';
import { backupLabel, backupWords } from '../../store/backup-words.ts';
import type { BackupSummary, IsCurrent } from '../../store/timer-storage.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import { transferWords } from '../transfer-words.ts';
import { type Operation, useOperation } from './use-operation.ts';
import './panels.css';

const [frequencyField, createField, listField, restoreField] = settingFields([
  'settings.data.auto-backup-frequency',
  'settings.data.local-backup-create',
  'settings.data.local-backup-list',
  'settings.data.local-backup-restore',
]);

export interface BackupPanelProps {
  language: Language;
  every: number;
  /**
   * Gets the number after normalizeAutoBackupEvery, not the raw input. An emptied box reaches that
   * function as 0, since Number('') is 0.
   */
  onEveryChange: (every: number) => void;
  local: {
    create(): Promise<void>;
    list(): Promise<BackupSummary[]>;
    /**
     * Is handed isWanted, which turns false once the panel is gone, so that a long restore can
     * find out that nobody waits for it.
     */
    restore(key: string, isWanted: IsCurrent): Promise<void>;
  };
  /**
   * Rests the controls, and also makes run return without doing anything.
   */
  disabled: boolean;
}

/** The copies that the app keeps on the device: how often they are made, and the way back to one. */
export function BackupPanel({ language, every, onEveryChange, local, disabled }: BackupPanelProps) {
  const localize = localizer(language);
  const { run, busy, resting, status } = useOperation(disabled, transferWords.backupFailed);
  // Undefined means that the list is closed. An empty array means that it is open and there are no
  // backups, which shows a line of its own.
  const [listed, setListed] = useState<readonly BackupSummary[]>();

  const create: Operation = async () => {
    await local.create();
    // Only an open list is read again, so that the new copy appears in it. A closed one is read
    // when it is opened.
    if (listed) setListed(await local.list());
    return transferWords.backupCreated;
  };
  // The void makes the operation answer undefined, so no status line follows. The list is awaited
  // before the state is set: if reading fails, the list stays closed and the failure text appears.
  const toggleList: Operation = async () => void setListed(listed ? undefined : await local.list());

  function restore(key: string): void {
    // Asked before run, so declining leaves the last status line as it was.
    if (!window.confirm(localize(backupWords.restoreConfirm))) return;
    void run(async (isWanted) => {
      await local.restore(key, isWanted);
      // Reached only after a successful restore. If that throws, the list stays open for another
      // try.
      setListed(undefined);
      return backupWords.restored;
    });
  }

  return (
    <SettingsSection title={localize(backupWords.localBackups)} aria-busy={busy}>
      <SettingsRow
        field={frequencyField}
        label={localize(frequencyField.copy)}
        hint={localize(transferWords.frequencyHint)}
      >
        <span className="field">
          <input
            type="number"
            inputMode="numeric"
            {...integerBounds(frequencyField)}
            aria-label={localize(frequencyField.copy)}
            value={`${every}`}
            disabled={resting}
            onChange={({ target }) => onEveryChange(normalizeAutoBackupEvery(Number(target.value)))}
          />
        </span>
      </SettingsRow>
      <div className="action-row">
        <Button data-setting-id={createField.id} disabled={resting} onClick={() => void run(create)}>
          {localize(createField.copy)}
        </Button>
        <Button data-setting-id={listField.id} disabled={resting} onClick={() => void run(toggleList)}>
          {localize(listed ? transferWords.hideBackups : listField.copy)}
        </Button>
      </div>
      {listed?.length === 0 && <p>{localize(transferWords.noBackups)}</p>}
      {listed?.map((backup) => (
        <LabelledRow key={backup.key} label={backupLabel(backup)}>
          <Button data-setting-id={restoreField.id} disabled={resting} onClick={() => restore(backup.key)}>
            {localize(restoreField.copy)}
          </Button>
        </LabelledRow>
      ))}
      <output className="transfer-status">{status && localize(status)}</output>
    </SettingsSection>
  );
}
