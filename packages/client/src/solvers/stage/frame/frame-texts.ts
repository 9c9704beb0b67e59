/** Apart from the solver's other words, which arrive only when it opens. */
export const frameTexts = {
  title: { en: 'Solve', zh: '解法' },
  loading: { en: 'Loading', zh: '加载中' },
  failed: { en: 'Could not load the solver.', zh: '求解器加载失败。' },
  widen: { en: 'View solutions fullscreen', zh: '全屏查看解法' },
  collapse: { en: 'Collapse solutions panel', zh: '收起解法面板' },
  dock: { en: 'Restore to side panel', zh: '还原到左侧面板' },
} as const;
