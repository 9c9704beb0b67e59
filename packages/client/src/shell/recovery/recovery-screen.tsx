/*
 * Offers the ways on when stored data can't be used: loading it again, importing a file and, for
 * damaged data, restoring a backup found in the store. The kind of error decides the text, the
 * primary action and whether backups are listed at all. The work is done by the handlers from
 * recovery.ts, and mutationBusy from the root state disables the controls while it is set.
 */
import { useEffect, useState } from 'react';
import { backupLabel, backupWords } from '../../store/backup-words.ts';
import type { BackupSummary } from '../../store/timer-storage.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import { useApp, useRoot } from '../core/app-context.ts';
import { languageOf } from '../core/root-selectors.ts';
import { useScreenCopy } from '../core/screen-copy.ts';
import { Toasts } from '../toasts.tsx';
import { importFromRecoveryScreen, isDamage, loadAgain, restoreFromRecoveryScreen } from './recovery.ts';
import './recovery-screen.css';

/** Shown when the stored data can't be used. Nothing is replaced until a person has chosen what by. */
export function RecoveryScreen({ error }: { error: Error }) {
  const services = useApp();
  const copy = useScreenCopy();
  const language = useRoot(languageOf);
  const busy = useRoot((state) => state.mutationBusy);
  // A database that failed just now may answer the next time, so loading again is primary then.
  // Damaged data would fail the same way, so importing takes that place.
  const isDamaged = isDamage(error);
  return (
    <main className="recovery-screen" lang={language === 'zh' ? 'zh-Hans' : 'en'} aria-busy={busy}>
      <h1>{copy.corruptTitle}</h1>
      <p className="recovery-detail">{isDamaged ? copy.corruptDetail : copy.actionFailed}</p>
      <div className="recovery-actions">
        <Button tone={isDamaged ? 'plain' : 'primary'} disabled={busy} onClick={() => void loadAgain(services)}>
          {copy.retry}
        </Button>
        <label className={`btn recovery-import ${isDamaged ? 'btn--primary' : ''}`}>
          {copy.importData}
          <input
            type="file"
            className="visually-hidden"
            accept="application/json,.json"
            disabled={busy}
            onChange={({ target }) => {
              // Taken out before the value is emptied, since emptying it clears target.files too.
              // A dismissed picker leaves undefined, and nothing is imported.
              const file = target.files?.[0];
              target.value = ''; // so that the same file can be chosen again
              if (file) void importFromRecoveryScreen(services, file);
            }}
          />
        </label>
      </div>
      {isDamaged && <LocalBackups disabled={busy} />}
      <Toasts />
    </main>
  );
}

function LocalBackups({ disabled }: { disabled: boolean }) {
  const services = useApp();
  const language = useRoot(languageOf);
  const [backups, setBackups] = useState<readonly BackupSummary[]>([]);
  // Runs on mount and again only when services changes, so a backup made in the meantime isn't
  // listed.
  useEffect(() => {
    // Without their list a file is still a way out.
    services.changes.store.listBackups().then(setBackups, (error) => console.warn('[timer] no backups read:', error));
  }, [services]);
  // Covers a list still on its way, a failed read and an empty store alike: no heading without
  // entries.
  if (backups.length === 0) return null;
  return (
    <section className="recovery-backups" aria-labelledby="recovery-backups-title">
      <h2 id="recovery-backups-title">{backupWords.localBackups[language]}</h2>
      <ul>
        {backups.map((backup) => (
          <li key={backup.key}>
            <span id={`backup-${backup.key}`}>{backupLabel(backup)}</span>
            <Button
              aria-describedby={`backup-${backup.key}`}
              disabled={disabled}
              onClick={() => void restoreFromRecoveryScreen(services, backup.key)}
            >
              {backupWords.restore[language]}
            </Button>
          </li>
        ))}
      </ul>
    </section>
  );
}
