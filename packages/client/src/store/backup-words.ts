/** What is said about the backups that the app keeps on the device. */
import type { LocalizedText } from '../base/localized-text.ts';
import type { BackupSummary } from './timer-storage.ts';

export const backupWords = Object.freeze({
  localBackups: { en: 'Local auto-backup', zh: '本机自动备份' },
  restore: { en: 'Restore', zh: '恢复' },
  restoreConfirm: {
    en: 'Restore this backup and replace all current solves?',
    zh: '确认用此备份覆盖当前全部成绩？',
  },
  restored: { en: 'Local backup restored', zh: '已恢复本机备份' },
} satisfies Record<string, LocalizedText>);

/** Its time as the device writes times, and its size. */
export const backupLabel = ({ ts, size }: BackupSummary): string =>
  `${new Date(ts).toLocaleString()} · ${(size / 1024).toFixed(1)} KB`;
