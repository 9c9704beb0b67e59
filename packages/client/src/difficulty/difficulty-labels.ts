/** The names of the ways of solving and of their stages. */
import type { LocalizedText } from '../base/localized-text.ts';

/**
 * `ids` holds one or more ids, separated by single spaces, that share a name. Without `zh` the
 * English name serves for both languages.
 */
type Row = readonly [ids: string, en: string, zh?: string];

/**
 * Gives each id its own entry: the row `xcross xc` becomes two keys, both with "XCross" in English
 * and Chinese.
 */
const labels = (rows: readonly Row[]): ReadonlyMap<string, LocalizedText> =>
  new Map(rows.flatMap(([ids, en, zh = en]) => ids.split(' ').map((id) => [id, { en, zh }] as const)));

export const STEP_LABELS = labels([
  ['length', 'Length', '打乱'],
  ['333', 'Full', '整体'],
  ['std', 'Standard', '标准'],
  ['lbl', 'LBL', '层先'],
  ['daisy', 'Daisy', '小花'],
  ['first_layer', 'First Layer', '底层'],
  ['second_layer', 'Second Layer', '第二层'],
  ['eo', 'EO'],
  ['pair', 'Pair', '基态'],
  ['pseudo', 'Pseudo', '伪'],
  ['pseudo_pair', 'Pseudo Pair', '伪基态'],
  ['f2leo', 'F2LEO'],
  ['pseudo_f2leo', 'Pseudo F2LEO', '伪 F2LEO'],
  ['block', 'Block', '砖'],
  ['123', '123'],
  ['123x2', 'F2B'],
  ['222', '222'],
  ['223', '223'],
  ['eoline', 'EOLine'],
  ['dr', 'DR'],
  ['htr', 'HTR'],
  ['htr2', 'HTR-finish', 'HTR 收尾'],
  ['fr', 'Floppy Reduction', 'Floppy 还原'],
]);

/**
 * Keyed by the bare stage name that `stageLabel` leaves, so prefixed ids such as `eo_cross` need
 * no row here.
 */
export const STAGE_LABELS = labels([
  ['333', 'Full', '整体'],
  ['daisy bdaisy', 'Daisy', '小花'],
  ['first_face bfirst_face', 'First Face', '底面'],
  ['first_layer bfirst_layer', 'First Layer', '底层'],
  ['second_layer', 'Second Layer', '第二层'],
  ['cross', 'Cross', '十字'],
  ['xcross xc', 'XCross'],
  ['xxcross xxc', 'XXCross'],
  ['xxxcross xxxc', 'XXXCross'],
  ['xxxxcross xxxxc f2l', 'XXXXCross'],
  ['block222 b222', '222'],
  ['fbsquare b122', '122'],
  ['rouxs1 b123', '123'],
  ['block223 b223', '223'],
  ['f2b bf2b', 'F2B'],
  ['eo beo', 'EO'],
  ['eoline beoline', 'EOLine'],
  ['dr bdr', 'DR'],
  ['htr', 'HTR'],
  ['htr2', 'HTR-finish', 'HTR 收尾'],
  ['fr', 'Floppy Reduction', 'Floppy 还原'],
]);

export const stepLabel = (id: string, isZh: boolean): string => STEP_LABELS.get(id)?.[isZh ? 'zh' : 'en'] ?? id;

/** Without what the variant's name says already. */
export function stageLabel(id: string, isZh: boolean): string {
  // `pseudo_cross_pseudo_pair` loses `pseudo_` and then `_pseudo_pair`, which leaves `cross`. The
  // longer prefix has to come first: if `pseudo` matched before it, `pseudo_f2leo_xcross` would
  // end as `f2leo_xcross`, which has no label. The ids `eo` and `eoline` stay whole, as no
  // underscore follows.
  const stage = id.replace(/^(pseudo_f2leo|f2leo|pseudo|eo)_/, '').replace(/(_pseudo)?_pair$/, '');
  // An unknown stage shows its full id, not the shortened one.
  return STAGE_LABELS.get(stage)?.[isZh ? 'zh' : 'en'] ?? id;
}

/**
 * A variant that is not listed forms a group of its own.
 */
const VARIANT_GROUPS: Readonly<Record<string, string>> = {
  ...{ daisy: 'lbl', first_layer: 'lbl', second_layer: 'lbl', eoline: 'eo' },
  ...{ '123': 'block', '123x2': 'block', '222': 'block', '223': 'block' },
};

/** The way of solving under which a variant is offered. */
export const difficultyVariantGroup = (variant: string): string => VARIANT_GROUPS[variant] ?? variant;
