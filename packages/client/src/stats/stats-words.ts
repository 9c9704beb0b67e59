/** What the table of figures says. */

import type { Language } from '../base/localized-text.ts';
import { screenCopy } from '../ui/screen-words.ts';

/**
 * These words come from the general screen texts, not from the two lists below. `changeColumn` is
 * a function because its text names the column.
 */
export interface RollingPickerLabels {
  readonly changeColumn: (column: string) => string;
  readonly clear: string;
  readonly customPlaceholder: string;
  readonly customSize: string;
  readonly replace: string;
}

/**
 * The type of this object is the pattern for the other language and for `HistoryLabels`, so a key
 * is added here first.
 */
const en = {
  single: 'time',
  current: 'current',
  best: 'best',
  mean: 'mean',
  worst: 'worst',
  bestMo3: 'best mo3',
  bestBo3: 'best bo3',
  count: 'count',
  showAllStats: 'Show all stats',
  hideExtras: 'Hide extras',
  subX: 'Sub-X',
};

/**
 * Typed after the English list: a missing or misspelt key does not compile.
 */
const zh: typeof en = {
  single: '单次',
  current: '当前',
  best: '最佳',
  mean: '平均',
  worst: '最差',
  bestMo3: 'mo3 最佳',
  bestBo3: 'bo3 最佳',
  count: '总数',
  showAllStats: '显示全部统计',
  hideExtras: '收起',
  subX: '阈值占比',
};

export type HistoryLabels = typeof en & { readonly rollingPicker: RollingPickerLabels };

/**
 * Builds a new object on each call. `StatsPanel` has the labels among the dependencies of its
 * extras, so a caller should hold on to the result while the language stays the same.
 */
export function historyLabels(language: Language): HistoryLabels {
  const copy = screenCopy[language];
  return {
    ...{ en, zh }[language],
    rollingPicker: {
      changeColumn: copy.statsChangeColumn,
      clear: copy.clear,
      customPlaceholder: copy.statsCustomPlaceholder,
      customSize: copy.statsCustomSize,
      replace: copy.replace,
    },
  };
}
