/*
 * Offers sign-in, or the upload and restore of a cloud backup, with a line about the copy that the
 * cloud holds. CloudBackupPanel reads that copy's details when it appears and again after each
 * upload. Uploads and restores run through useOperation, which allows one at a time and keeps the
 * status line; the first reading runs outside it, so it does not block the buttons.
 */
import { useEffect, useState } from 'react';
import { type Language, localizer } from '../../base/localized-text.ts';
import { settingFields } from '../../settings/setting-contracts.ts';
import { SettingsSection } from '../../settings/settings-rows.tsx';
import type { IsCurrent } from '../../store/timer-storage.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import type { CloudBackupMeta } from '../cloud-backup-client.ts';
import { cloudCountText, cloudWords } from '../cloud-words.ts';
import { transferWords } from '../transfer-words.ts';
import { type Operation, useOperation } from './use-operation.ts';
import './panels.css';

const [signInField, uploadField, restoreField] = settingFields([
  'settings.data.cloud-sign-in',
  'settings.data.cloud-upload',
  'settings.data.cloud-restore',
]);

export interface CloudBackup {
  /**
   * The panel takes updatedAt as seconds and multiplies it by 1000 for Date. A rejection is shown
   * as unreadable.
   */
  meta(): Promise<CloudBackupMeta>;
  upload(isWanted: IsCurrent): Promise<'uploaded' | 'declined'>;
  /**
   * Apart from 'declined', the answers double as keys of cloudWords, so a new answer needs a text
   * of the same name there.
   */
  restore(isWanted: IsCurrent): Promise<'restored' | 'none' | 'declined'>;
}

export function CloudSignInPanel({ language, login }: { language: Language; login: () => void }) {
  const localize = localizer(language);
  return (
    <SettingsSection title={localize(cloudWords.title)}>
      <div className="action-row">
        <Button data-setting-id={signInField.id} onClick={login}>
          {localize(signInField.copy)}
        </Button>
      </div>
    </SettingsSection>
  );
}

export interface CloudBackupPanelProps {
  language: Language;
  cloud: CloudBackup;
  disabled: boolean;
}

/** The backup of one account. Another account gets another panel, so that no late answer shows under it. */
export function CloudBackupPanel({ language, cloud, disabled }: CloudBackupPanelProps) {
  const localize = localizer(language);
  const { run, busy, resting, status } = useOperation(disabled, transferWords.backupFailed);
  // Undefined until the first answer arrives; 'unreadable' after a reading that failed.
  const [meta, setMeta] = useState<CloudBackupMeta | 'unreadable'>();
  useEffect(() => {
    // An upload may overtake this first reading.
    const take = (first: typeof meta) => setMeta((known) => known ?? first);
    // Runs again whenever cloud is another object, so the caller should keep the same one between
    // renders. Otherwise each render asks the cloud again.
    cloud.meta().then(take, () => take('unreadable'));
  }, [cloud]);

  const upload: Operation = async (isWanted) => {
    // Undefined leaves the status line empty: a declined upload is neither a success nor a
    // failure.
    if ((await cloud.upload(isWanted)) === 'declined') return undefined;
    // The catch belongs here. Without it, a failed reading after a finished upload would reach run
    // and be reported as a failed backup.
    setMeta(await cloud.meta().catch(() => 'unreadable' as const));
    return cloudWords.uploaded;
  };

  function restore(): void {
    // The question comes before run, so a refusal does not make the panel busy.
    if (!window.confirm(localize(cloudWords.restoreConfirm))) return;
    void run(async (isWanted) => {
      const outcome = await cloud.restore(isWanted);
      return outcome === 'declined' ? undefined : cloudWords[outcome];
    });
  }

  const known = meta === 'unreadable' ? undefined : meta;
  // The result of an operation goes first. After an upload whose second reading failed, the line
  // therefore still says that it was uploaded.
  const said = status ?? (meta === 'unreadable' && !busy ? cloudWords.unreadable : undefined);
  return (
    <SettingsSection title={localize(cloudWords.title)} aria-busy={busy}>
      <div className="action-row">
        <Button data-setting-id={uploadField.id} disabled={resting} onClick={() => void run(upload)}>
          {localize(uploadField.copy)}
        </Button>
        <Button data-setting-id={restoreField.id} disabled={resting} onClick={restore}>
          {localize(restoreField.copy)}
        </Button>
      </div>
      <p>
        <span>{localize(known?.exists ? cloudCountText(known.solveCount) : cloudWords.notLoaded)}</span>
        {known?.updatedAt ? ` · ${new Date(known.updatedAt * 1000).toLocaleString()}` : ''}
      </p>
      <p>{localize(cloudWords.hint)}</p>
      <output className="transfer-status">{said && localize(said)}</output>
    </SettingsSection>
  );
}
