/** What is said when a solve can't be kept or changed as it was asked. */
export const solvingWords = {
  pendingSolveDamaged: {
    en: 'A solve that was waiting to be saved is damaged and could not be kept.',
    zh: '一条等待保存的成绩已损坏，无法保留。',
  },
  solveIsLeaving: { en: 'That solve is being deleted.', zh: '该成绩正在删除。' },
  resultHasNoTime: { en: 'A result without a time cannot be OK or +2.', zh: '没有时间的成绩不能设为无罚时或 +2。' },
} as const;
