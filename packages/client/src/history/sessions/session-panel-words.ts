/** What the session panel says. */
import type { Language, LocalizedText } from '../../base/localized-text.ts';

/**
 * Both languages of a text stand side by side, and sessionPanelLabels picks one. The freeze is
 * shallow: it protects the table but not the pairs in it. "satisfies" keeps the exact keys, from
 * which SessionTexts is made.
 */
export const SESSION_TEXTS = Object.freeze({
  session: { en: 'Session', zh: '分组' },
  sessions: { en: 'Sessions', zh: '分组' },
  switchSession: { en: 'Switch session', zh: '切换分组' },
  newSession: { en: 'New session', zh: '新建分组' },
  newSessionDefault: { en: 'New session', zh: '新分组' },
  sessionName: { en: 'Session name', zh: '分组名称' },
  newSessionName: { en: 'New session name', zh: '新分组名称' },
  clear: { en: 'Clear', zh: '清空' },
  confirm: { en: 'Confirm', zh: '确认' },
  confirmRename: { en: 'Confirm rename', zh: '确认重命名' },
  rename: { en: 'Rename', zh: '重命名' },
  renameSession: { en: 'Rename session', zh: '重命名分组' },
  clearSolves: { en: 'Clear solves', zh: '清空成绩' },
  clearSessionSolves: { en: 'Clear session solves', zh: '清空分组成绩' },
  keepOneSession: { en: 'Keep at least one session', zh: '至少保留一个分组' },
  deleteSession: { en: 'Delete session', zh: '删除分组' },
  create: { en: 'Create', zh: '创建' },
  createSession: { en: 'Create session', zh: '创建分组' },
  operationFailed: { en: 'Session change failed. Your existing data was kept.', zh: '分组操作失败，原有数据已保留。' },
} satisfies Record<string, LocalizedText>);

/**
 * Builds the question in both languages at once and leaves the choice to the caller.
 */
export const clearSessionConfirmText = (name: string): LocalizedText => ({
  en: `Clear all solves in "${name}"? This cannot be undone.`,
  zh: `清空分组「${name}」的全部成绩？此操作无法撤销。`,
});

export const deleteSessionConfirmText = (name: string): LocalizedText => ({
  en: `Delete session "${name}" and all its solves? This cannot be undone.`,
  zh: `删除分组「${name}」及其全部成绩？此操作无法撤销。`,
});

/**
 * One plain string for each key of the table, so a new entry there becomes a label without being
 * declared again.
 */
type SessionTexts = Readonly<Record<keyof typeof SESSION_TEXTS, string>>;

export interface SessionPanelLabels extends SessionTexts {
  clearConfirmation(name: string): string;
  deleteConfirmation(name: string): string;
}

/**
 * For 'en' the entry rename becomes the string "Rename". The cast is needed because
 * Object.fromEntries forgets the exact keys; it holds because the mapping keeps each of them. Each
 * call makes a new object.
 */
export const sessionPanelLabels = (language: Language): SessionPanelLabels => ({
  ...(Object.fromEntries(Object.entries(SESSION_TEXTS).map(([key, text]) => [key, text[language]])) as SessionTexts),
  // The questions contain a name, so they are functions of it and not entries of the table.
  clearConfirmation: (name) => clearSessionConfirmText(name)[language],
  deleteConfirmation: (name) => deleteSessionConfirmText(name)[language],
});
