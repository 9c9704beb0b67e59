/** Marks of records beside competition results, such as "WR", "AsR" or "NR2", and the colour each is shown in. */
export type RecordClass = 'pr' | 'wr' | 'wcr' | 'cr' | 'nr' | 'other';

/** The first row that fits decides. Texts come in capitals, without a leading F and trailing digits. */
const classes: readonly (readonly [RegExp, RecordClass])[] = [
  [/^P[RB](\s|$)/, 'pr'],
  [/^(([FXU]|YT)?W[RB]|1STWR|NWR|RWR)$/, 'wr'],
  [/^WCR$/, 'wcr'],
  [/^CR$|(AS[RB]|E[RB])$|^(F|YT|X|U)?(SA|NA|OC|AF|AN|AS)[RB]$/, 'cr'],
  [/^([FXU]|YT)?N[RB]$/, 'nr'],
  [/P[RB]$/, 'pr'],
];

export function classifyRecordBadge(text: string): RecordClass {
  const mark = text
    .toUpperCase()
    .replace(/^YTF/, 'YT')
    .replace(/^F(?=\p{L})/u, '')
    .replace(/[0-9]+$/, '');
  return classes.find(([pattern]) => pattern.test(mark))?.[1] ?? 'other';
}

export interface RecordBadgeLabel {
  text: string;
  className: string;
}

const CANCELLED = /cancell?ed|取消/gi;

export function recordBadgeLabel(record: string | null | undefined): RecordBadgeLabel | undefined {
  if (!record) return undefined;
  const text = record.replace(CANCELLED, '').trim();
  const recordClass = text === record.trim() ? classifyRecordBadge(text) : 'cancelled';
  return { text, className: `record-badge record-${recordClass}` };
}
