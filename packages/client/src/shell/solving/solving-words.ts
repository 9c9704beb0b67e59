/** What is said when a solve can't be kept or changed as it was asked. */
export const solvingWords = {
  pendingSolveDamaged: {
    en: 'A solve that was waiting to be saved is damaged and could not be kept.',
    zh: '一条等待保存的成绩已损坏，无法保留。',
  },
  resultHasNoTime: { en: 'A result without a time cannot be OK or +2.', zh: '没有时间的成绩不能设为无罚时或 +2。' },
} as const;

/** Why a solve can't be changed here any more. */
export const leavingWords = {
  deleted: { en: 'That solve is being deleted.', zh: '该成绩正在删除。' },
  moved: { en: 'That solve is being moved to another session.', zh: '该成绩正在移到其他分组。' },
} as const;
