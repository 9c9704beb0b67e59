/** What is said about the backup in the cloud. */
import type { LocalizedText } from '../base/localized-text.ts';

/**
 * `satisfies` checks each entry against LocalizedText yet keeps the literal keys, so a misspelt
 * `cloudWords` key fails to compile. The freeze is shallow: it holds the keys, not the texts
 * inside each entry.
 */
export const cloudWords = Object.freeze({
  title: { en: 'Cloud backup', zh: '云备份' },
  hint: {
    en: 'Restore replaces all local sessions. Timer settings are not included.',
    zh: '恢复会覆盖本地所有分组，计时器设置不在云备份内。',
  },
  notLoaded: { en: 'No cloud backup loaded', zh: '尚未读取到云备份' },
  unreadable: { en: 'Unable to read cloud backup.', zh: '无法读取云备份。' },
  uploaded: { en: 'Uploaded to cloud', zh: '已上传到云端' },
  restoreConfirm: { en: 'Replace all local solves with the cloud backup?', zh: '确认用云备份覆盖当前全部成绩？' },
  restored: { en: 'Restored from cloud', zh: '已从云端恢复' },
  none: { en: 'No cloud backup yet', zh: '云端暂无备份' },
} satisfies Record<string, LocalizedText>);

export const cloudCountText = (count: number): LocalizedText => ({
  en: `Cloud: ${count} solves`,
  zh: `云端 ${count} 条成绩`,
});

/**
 * Both counts are plain numbers, so swapping them still compiles. The wording holds only when
 * `inCloud` is the larger, which the caller has to have checked.
 */
export const smallerUploadQuestion = (inCloud: number, here: number): LocalizedText => ({
  en: `The cloud backup has more solves (${inCloud}) than this device (${here}). Replace it? This cannot be undone.`,
  zh: `云备份有 ${inCloud} 条成绩，本机只有 ${here} 条。确认覆盖云备份？此操作无法撤销。`,
});

/**
 * `count` is the number of local solves absent from the backup, not the difference between two
 * totals.
 */
export const lostByRestoreQuestion = (count: number): LocalizedText => ({
  en: `The cloud backup lacks ${count} of the solves on this device. Restore anyway? You can undo this once from Settings.`,
  zh: `本机有 ${count} 条成绩不在云备份中。仍要恢复吗？可在设置中撤销一次。`,
});
