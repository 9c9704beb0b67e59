import type { Language } from '../base/localized-text.ts';

/**
 * The shell's dictionary: every text that the first screen shows. What several later screens share is in
 * `screen-words.ts`, which has these too; a text of one panel stays beside that panel.
 *
 * Both languages of a text stand on one line, so none is forgotten; `dictionaries` turns the table into one dictionary
 * a language, where a screen reads `copy.settings` or `copy.players(2)` without knowing which language it speaks.
 */

export const appWords = {
  // Shell, navigation and network state
  title: { en: 'Tavrinel', zh: 'Tavrinel' },
  timer: { en: 'Timer', zh: '计时' },
  tools: { en: 'Tools', zh: '工具' },
  my: { en: 'Me', zh: '我的' },
  more: { en: 'More', zh: '更多' },
  settings: { en: 'Settings', zh: '设置' },
  history: { en: 'History', zh: '记录' },
  close: { en: 'Close', zh: '关闭' },
  undo: { en: 'Undo', zh: '撤销' },
  retry: { en: 'Try again', zh: '重试' },
  online: { en: 'Online', zh: '在线' },

  // Account and site links
  account: { en: 'Account', zh: '账号' },
  authError: { en: 'Account sign-in is temporarily unavailable. Try again.', zh: '账号登录暂时不可用，请重试。' },

  // Data, saving and failures
  actionFailed: { en: 'That did not work. Your existing data was kept.', zh: '操作失败，原有数据已保留。' },
  saveFailed: {
    en: (count: number) =>
      count === 1
        ? 'One solve is waiting to be saved. Try again to keep it.'
        : `${count} solves are waiting to be saved. Try again to keep them.`,
    zh: (count: number) => `${count} 条成绩正在等待保存，请点击重试保留。`,
  },
  saveRetryFailed: { en: 'Still not saved. Try again.', zh: '仍未保存，请再次重试。' },
  saveSessionMissing: {
    en: 'The original session was deleted. This solve is still waiting to be saved.',
    zh: '原计时分组已被删除，本次成绩仍在等待保存。',
  },
  finishAttemptFirst: {
    en: 'Finish or cancel the current attempt before changing timer controls.',
    zh: '请先结束或取消当前计时，再更改计时选项。',
  },
  corruptTitle: { en: 'Local data needs attention', zh: '本地数据需要处理' },
  deletedSolve: { en: 'Solve deleted', zh: '已删除成绩' },
  deletedLastSolve: { en: 'Deleted last solve', zh: '已删除最后一次成绩' },

  // Timing surface prompts
  nextScramble: { en: 'Next scramble', zh: '下一个打乱' },
  holdToArm: { en: 'Hold to start', zh: '按住开始' },
  keepHolding: { en: 'Keep holding', zh: '继续按住' },
  releaseToStart: { en: 'Release to start', zh: '松开开始' },
  tapToStop: { en: 'Tap to stop', zh: '轻触停止' },

  // Players and battles
  onePlayer: { en: '1 player', zh: '1人' },
  players: { en: (count: number) => `${count}P`, zh: (count: number) => `${count}人` },
  battleLocalTitle: { en: 'Local battle', zh: '本地对战' },
  battleOnlineTitle: { en: 'Online battle', zh: '联机对战' },

  // Puzzle and scramble source
  puzzle: { en: 'Puzzle', zh: '项目' },
  scrambleType: { en: 'Scramble type', zh: '打乱类型' },
  scrambleSource: { en: 'Scramble source', zh: '打乱来源' },
  real: { en: 'Real', zh: '真题' },
  random: { en: 'Random', zh: '随机' },
  manual: { en: 'Manual', zh: '手动' },
  manualScrambles: { en: 'Manual scrambles', zh: '手动输入打乱' },
  difficulty: { en: 'Difficulty', zh: '难度' },
  connectingBluetooth: { en: 'Connecting…', zh: '正在连接…' },
  cubeState: { en: 'Cube state after this scramble', zh: '这条打乱后的魔方状态' },
} satisfies WordTable;

interface Both<Value> {
  readonly en: Value;
  readonly zh: Value;
}

export type WordTable = Readonly<
  Record<string, Both<string> | Both<readonly string[]> | Both<(...inserted: never[]) => string>>
>;

type Copy<Words extends WordTable> = { readonly [Key in keyof Words]: Words[Key]['en'] };

export function dictionaries<Words extends WordTable>(words: Words): Readonly<Record<Language, Copy<Words>>> {
  const dictionary = (language: Language) =>
    Object.freeze(Object.fromEntries(Object.entries(words).map(([key, text]) => [key, text[language]]))) as Copy<Words>;
  return { en: dictionary('en'), zh: dictionary('zh') };
}

export type AppCopy = Copy<typeof appWords>;

export const appCopy = dictionaries(appWords);
