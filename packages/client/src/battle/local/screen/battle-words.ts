/*
 * Holds the texts of the local battle screen in English and Chinese, looked up by key and then by
 * language.
 */
import type { LocalizedText } from '../../../base/localized-text.ts';

/**
 * Some keys are tied to code elsewhere. The settings dialog looks up flipTopRow, showImage,
 * syncStart, hideTime, versus and side by the names of the settings and layouts, so renaming one
 * side alone breaks the lookup. The history table uses the English column heads as React keys, so
 * player, attempts, wins and best must differ in English. The satisfies clause checks each entry
 * as a LocalizedText while keeping the exact keys, so a misspelt key is a type error.
 */
export const battleWords = Object.freeze({
  generating: { en: 'Generating scramble…', zh: '生成打乱中…' },
  scrambleFailed: { en: 'Unable to load scramble. Retry', zh: '打乱加载失败，点击重试' },
  confirm: { en: 'Confirm', zh: '确认' },
  player: { en: 'Player', zh: '玩家' },

  // Settings
  layout: { en: 'Layout', zh: '布局' },
  versus: { en: 'Face to face', zh: '面对面' },
  side: { en: 'Side by side', zh: '并排' },
  flipTopRow: { en: 'Rotate top players', zh: '旋转上方玩家' },
  precision: { en: 'Precision', zh: '精度' },
  inspection: { en: 'Inspection', zh: '观察' },
  off: { en: 'Off', zh: '关闭' },
  hold: { en: 'Hold to start', zh: '按住起表' },
  showImage: { en: 'Show scramble preview', zh: '显示打乱图' },
  syncStart: { en: 'Start together', zh: '同时开始' },
  hideTime: { en: 'Hide running time', zh: '隐藏计时读数' },
  keys: { en: 'Key bindings', zh: '按键' },
  pressKey: { en: 'Press a key…', zh: '按任意键…' },
  space: { en: 'Space', zh: '空格' },
  resetAll: { en: 'Reset All', zh: '全部重置' },

  // The shared smart cube
  smartCube: { en: 'Smart cube', zh: '智能魔方' },
  passAround: { en: 'Pass around', zh: '一颗轮流' },
  nowUp: { en: 'Now up', zh: '轮到' },
  cubeHint: {
    en: 'Match the scramble to arm, first turn starts, solved stops.',
    zh: '拧到打乱即预备，第一下转动起表，还原停表。',
  },
  passCube: { en: 'After a solve, pass the cube to the next player.', zh: '停表后把魔方传给下一位玩家。' },

  // History
  history: { en: 'Local battle history', zh: '本地对战历史' },
  noRounds: { en: 'No rounds yet', zh: '暂无对战记录' },
  attempts: { en: 'Attempts', zh: '次数' },
  wins: { en: 'Wins', zh: '胜场' },
  best: { en: 'Best', zh: '最佳' },
  round: { en: 'Round', zh: '轮次' },
  scramble: { en: 'Scramble', zh: '打乱' },
  deleteRound: { en: 'Delete round', zh: '删除此轮' },
  clearHistory: { en: 'Clear history', zh: '清空历史' },
  backToRounds: { en: 'Back to rounds', zh: '返回轮次' },
  scramblePreview: { en: 'Scramble preview', zh: '打乱预览' },
} satisfies Record<string, LocalizedText>);
