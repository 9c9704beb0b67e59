/** What is said about imports, exports and the backups on the device. */
import type { LocalizedText } from '../base/localized-text.ts';

/**
 * The freeze reaches the table alone, not the pairs inside it. Because satisfies checks the
 * entries without widening the type, a missing language or a misspelt key at a point of use fails
 * to compile.
 */
export const transferWords = Object.freeze({
  import: { en: 'Import', zh: '导入' },
  importing: { en: 'Importing…', zh: '正在导入…' },
  importHint: {
    en: 'Quarnel and dcTimer groups are added as new sessions. Tavrinel backups ask before replacing data.',
    zh: 'Quarnel 和 dcTimer 按原分组新增会话；Tavrinel 备份覆盖前会确认。',
  },
  importComplete: { en: 'Import complete', zh: '导入完成' },
  importFailed: { en: 'Import failed. Check the file and try again.', zh: '导入失败，请检查文件后重试。' },
  export: { en: 'Export', zh: '导出' },
  nothingToExport: { en: 'No solves to export.', zh: '当前没有可导出的成绩。' },
  exportTooLarge: {
    en: 'Backup prepared, but it is larger than 200 MB and cannot be imported again.',
    zh: '备份已准备好，但超过 200 MB，无法重新导入。',
  },
  frequencyHint: { en: '0 disables; keeps last 10', zh: '0 为禁用；保留最近 10 份' },
  hideBackups: { en: 'Hide backups', zh: '收起备份' },
  noBackups: { en: 'No local backups yet', zh: '还没有本机备份' },
  backupCreated: { en: 'Local backup created', zh: '已写入本机备份' },
  backupFailed: {
    en: 'Backup operation failed. Your current data has been kept.',
    zh: '备份操作失败，已保留当前数据。',
  },
} satisfies Record<string, LocalizedText>);

/**
 * Fills both languages at once, so the caller can choose one later, just as with the fixed entries
 * above.
 */
export const importedText = (groups: number, solves: number): LocalizedText => ({
  en: `Imported ${groups} groups and ${solves} solves.`,
  zh: `已导入 ${groups} 个分组、${solves} 条成绩。`,
});

/**
 * English alone changes with the count: 1 gives "1 solve added", while 0 and 2 give "solves". The
 * Chinese sentence has one form for every number.
 */
export const lostByUndoText = (count: number): LocalizedText => ({
  en: `${count} ${count === 1 ? 'solve' : 'solves'} added since then will be lost.`,
  zh: `此后新增的 ${count} 条成绩将会丢失。`,
});
