/**
 * Holds the drill picker's texts, read by language; the placeholder is looked up by case type
 * first. The freeze covers only the outer object, not the nested pairs.
 */
export const drillDialogLabels = Object.freeze({
  title: { en: 'Drill mode', zh: '专项练习' },
  typeLabel: { en: 'Drill type: OLL or PLL', zh: '专项类型：OLL 或 PLL' },
  searchLabel: { en: 'Search cases', zh: '搜索 case' },
  clearSearch: { en: 'Clear search', zh: '清除搜索' },
  searchPlaceholder: {
    oll: { en: 'Search (e.g. 21)', zh: '搜索 (例如 21)' },
    pll: { en: 'Search (e.g. T)', zh: '搜索 (例如 T)' },
  },
  noMatches: { en: 'No matches', zh: '无匹配结果' },
  exit: { en: 'Exit drill', zh: '退出专项' },
  close: { en: 'Close', zh: '关闭' },
});
