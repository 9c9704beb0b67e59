/*
 * Holds the words of the bulk dialog in both languages.
 */
import type { LocalizedText } from '../../base/localized-text.ts';

/**
 * `satisfies` checks each entry but keeps the exact keys, so a misspelt one fails to compile. The
 * freeze covers the outer object only.
 */
export const bulkTexts = Object.freeze({
  title: { en: 'Bulk scrambles', zh: '批量打乱' },
  event: { en: 'Event', zh: '项目' },
  count: { en: 'Count', zh: '数量' },
  generate: { en: 'Generate', zh: '生成' },
  generating: { en: 'Generating…', zh: '生成中…' },
  stop: { en: 'Stop', zh: '停止' },
  generationFailed: { en: 'Could not generate a scramble.', zh: '打乱生成失败。' },
  copy: { en: 'Copy all', zh: '全部复制' },
  copied: { en: 'Copied', zh: '已复制' },
  download: { en: 'Download .txt', zh: '下载 .txt' },
  actionFailed: { en: 'Action failed. Please try again.', zh: '操作失败，请重试。' },
  close: { en: 'Close', zh: '关闭' },
} satisfies Record<string, LocalizedText>);
