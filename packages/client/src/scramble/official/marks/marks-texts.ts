/**
 * Holds the wording around a scramble's marks and the practice of a pool, in English and Chinese,
 * with the counts filled in by functions. The Chinese table takes its type from the English one,
 * so a text added to one must be added to the other.
 */
const en = {
  marks: (count: number) => `${count} did it`,
  marksTitle: 'Who did this scramble',
  allMarks: 'All marks',
  practiced: (seen: number, total: number) => `${seen}/${total} practiced`,
  practicedTitle: (total: number) =>
    `Only ${total} WCA scrambles match the current filters — they repeat once all are practiced`,
  allPracticed: (total: number) => `All ${total} practiced`,
  allPracticedTitle: (total: number) =>
    `Only ${total} WCA scrambles match the current filters — all practiced, so they now repeat`,
};

const zh: typeof en = {
  marks: (count) => `${count} 人做过`,
  marksTitle: '谁做过这条打乱',
  allMarks: '全站足迹',
  practiced: (seen, total) => `已练 ${seen}/${total}`,
  practicedTitle: (total) => `符合当前筛选的 WCA 真题只有 ${total} 条,练完后会重复出题`,
  allPracticed: (total) => `${total} 条已全部练过`,
  allPracticedTitle: (total) => `符合当前筛选的 WCA 真题只有 ${total} 条,已全部练过,之后是重复出题`,
};

/**
 * Any tag that begins with zh, in either case, gets Chinese, so zh-TW does too; the rest get
 * English.
 */
export const scrambleMarksTexts = (language: string) => (/^zh/i.test(language) ? zh : en);
