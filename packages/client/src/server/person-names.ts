/** A WCA name may carry its local script in parentheses, as in "Ana Lima (安娜)"; each language shows one of the two. */
import type { Language } from '../base/localized-text.ts';

function withoutParentheses(name: string): string {
  const kept = name.split(/\([^)]*\)/).map((part) => part.trim());
  return kept.filter(Boolean).join(' ');
}

function chinesePart(name: string): string | undefined {
  const last = /\(([^)]*)\)$/.exec(name.trimEnd())?.[1];
  return last && /[\u4e00-\u9fff]/.test(last) ? last : undefined;
}

export const formatPersonName = (name: string, isChinese: boolean): string =>
  (isChinese && chinesePart(name)) || withoutParentheses(name);

/** Keeps the counter by which a room tells equal names apart; a name that somebody typed is not touched at all. */
export function formatRoomPlayerName(
  { name, wcaId }: { name: string; wcaId?: string | null | undefined },
  language: Language,
): string {
  if (!wcaId) return name;
  const counter = / \(\d+\)$/.exec(name)?.[0] ?? '';
  return formatPersonName(name.slice(0, name.length - counter.length), language === 'zh') + counter;
}
