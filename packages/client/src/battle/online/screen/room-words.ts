/*
 * Holds the texts of the online room in English and Chinese, and builds those that depend on a
 * count or a result. Callers pick an entry first and apply the language last, so a choice between
 * two texts can be made before the language comes in. Some entries are looked up by the name of an
 * action, a phase or a layer, and their keys have to match those names.
 */
import type { LocalizedText } from '../../../base/localized-text.ts';
import { formatSolveTime, type TimePrecision } from '../../../records/results/solve-results.ts';
import { effectiveRoomTime } from '../room/room-rules.ts';
import type { RoomResult } from '../room/room-state.ts';

/**
 * `satisfies` checks that each entry is a LocalizedText but keeps the exact keys, so a misspelt
 * one fails to compile. The freeze is shallow: it covers the list of entries, not the pairs of
 * texts inside. Keys such as transfer, kick, ready, inspecting, standings and admin are reached
 * through computed names, so a search for `words.kick` does not find their uses.
 */
export const roomWords = Object.freeze({
  // Lobby
  create: { en: 'Create room', zh: '创建房间' },
  code: { en: 'Room code', zh: '房间码' },
  or: { en: 'or enter', zh: '或输入' },
  joining: { en: 'Joining room…', zh: '正在进入房间…' },
  identity: { en: 'Nickname, or search name / WCA ID (optional)', zh: '昵称，或搜姓名 / WCA ID（可留空）' },

  // Toolbar
  room: { en: 'Room', zh: '房间' },
  sync: { en: 'Synchronized start', zh: '同时开始计时' },
  copied: { en: 'Invite link copied', zh: '已复制邀请链接' },
  qr: { en: 'Room QR code', zh: '房间二维码' },
  standings: { en: 'Scramble history and results', zh: '历史打乱与战绩' },
  admin: { en: 'Room settings', zh: '房间管理' },
  leave: { en: 'Leave room', zh: '离开房间' },

  // Players
  players: { en: 'Players', zh: '玩家' },
  me: { en: ' (me)', zh: '（我）' },
  host: { en: 'Host', zh: '房主' },
  score: { en: 'Score', zh: '得分' },
  rename: { en: 'Change name', zh: '改名' },
  save: { en: 'Save', zh: '保存' },
  ready: { en: 'Ready', zh: '已准备' },
  inspecting: { en: 'Inspecting', zh: '观察中' },
  waiting: { en: 'Waiting to start', zh: '待开始' },

  // The round
  getReady: { en: "I'm ready", zh: '我准备好了' },
  cancelReady: { en: 'Cancel ready', zh: '取消准备' },
  skip: { en: 'Skip waiting — next round', zh: '不等了，直接开下一轮' },
  next: { en: 'Next round', zh: '下一轮' },
  noResult: { en: 'No valid result this round', zh: '本轮无有效成绩' },
  syncHint: { en: 'A 3s countdown begins once everyone is ready', zh: '全员准备后，3 秒倒计时一起开始' },
  cubeHint: {
    en: 'Auto-ready is off during a synchronized start. Tap ready; the cube stops the timer when solved.',
    zh: '同时起表期间不自动预备，请手动准备；魔方还原时停表。',
  },
  spectator: {
    en: 'This round has started. You can watch and join the next round.',
    zh: '本轮已经开始，你可以旁观并等待下一轮',
  },
  countdown: { en: 'Starting together — get ready!', zh: '一起起表，准备！' },

  // The host's list
  transfer: { en: 'Make host', zh: '设为房主' },
  kick: { en: 'Remove', zh: '移出房间' },
  confirmTransfer: { en: 'Confirm host transfer', zh: '确认转让房主' },
  confirmKick: { en: 'Confirm removal', zh: '确认移出' },

  // Standings
  player: { en: 'Player', zh: '选手' },
  mean: { en: 'Mean', zh: '平均' },
  history: { en: 'Scramble history', zh: '历史打乱' },
  live: { en: 'In progress', zh: '进行中' },
  noScramble: { en: 'No scramble', zh: '打乱未生成' },
  former: { en: 'Former player', zh: '已离开玩家' },
} satisfies Record<string, LocalizedText>);

/**
 * The count goes in as given, without a special form for 1. RoomRoundStatus shows this text only
 * for a count above 0.
 */
export const stillSolving = (count: number): LocalizedText => ({
  en: `Waiting for others to finish (${count} left)…`,
  zh: `等待其他玩家完成（还差 ${count} 人）…`,
});

/**
 * Meant for a player who is ready already; before that, RoomRoundStatus shows syncHint instead. A
 * count of 0 is not treated apart and would read "0 left".
 */
export const notYetReady = (count: number): LocalizedText => ({
  en: `Waiting for others to get ready (${count} left)…`,
  zh: `等其他人准备（还差 ${count} 人）…`,
});

/**
 * The "+" is added after the time has been formatted: a "+2" result whose effective time formats
 * as "12.34" reads "12.34+". A missing result gives a dash, while the text for a DNF is left to
 * formatSolveTime.
 */
export const roomResultText = (result: RoomResult | undefined, precision: TimePrecision): string =>
  result ? formatSolveTime(effectiveRoomTime(result), precision) + (result.p === '+2' ? '+' : '') : '—';
