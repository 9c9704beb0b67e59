/*
 * Turns whatever a room request threw into a sentence for the player, in both languages. The
 * message is looked up as an exact code first, then the error's name is checked for a timeout, and
 * then patterns are tried on the message. What none of them knows is shown as it is.
 */
import type { LocalizedText } from '../../../base/localized-text.ts';
import { messageOf } from './battle-api.ts';

/**
 * The keys are the codes that travel as error messages, so they must match to the letter. A key
 * that is changed here alone loses its translation, and the player sees the raw code.
 */
const refusals: Readonly<Record<string, LocalizedText>> = {
  'removed from room': { en: 'The host removed you from the room', zh: '你已被房主移出房间' },
  'invalid battle room code': { en: 'Room code must be exactly four digits', zh: '房间码必须是 4 位数字' },
  'room not found': { en: 'Room not found or expired', zh: '房间不存在或已过期' },
  'room full': { en: 'Room is full', zh: '房间人数已满' },
  'round in progress': {
    en: 'This round is in progress — join on the next round',
    zh: '本轮正在进行，请等下一轮再加入',
  },
  'round already submitted': {
    en: 'This round is already submitted, so the event cannot be changed',
    zh: '本轮已经交卷，不能再更换项目',
  },
  'round already active': {
    en: 'This round already has results or active timers — enable synchronized start next round',
    zh: '本轮已有成绩或正在计时，请下一轮再开启同时起表',
  },
  'player is timing': { en: 'You cannot change events while timing', zh: '计时过程中不能更换项目' },
  'event does not match player': {
    en: 'You can only fill the scramble for your current event',
    zh: '只能填写自己当前项目的打乱',
  },
  'scramble unavailable': { en: 'The scramble could not be generated — retry', zh: '打乱暂时生成失败，请重试' },
  'submit a result before advancing': { en: 'Submit your result before advancing', zh: '请先提交本轮成绩' },
  'players are still solving': { en: 'Online players are still solving this round', zh: '还有在线玩家没有完成本轮' },
  'round is ahead of room': {
    en: 'Your round is ahead of the room — wait for it to sync',
    zh: '客户端轮次超前，请等待房间同步',
  },
  'round limit reached': {
    en: 'This room reached its round limit — create a new room',
    zh: '房间轮次已达上限，请新建房间',
  },
  'wait for next round': { en: 'This round has started — wait for the next round', zh: '本轮已经开始，请等下一轮' },
  'wait for synchronized start': {
    en: 'Wait for everyone to be ready and the synchronized start',
    zh: '请先等待全员准备完成并同时起表',
  },
  'result rejected': {
    en: 'The result was not accepted — refresh the room state',
    zh: '本轮成绩未被接受，请刷新房间状态',
  },
  'name taken': { en: 'That name is already taken in this room', zh: '这个名字房里已经有人用了,换一个' },
  'not admin': { en: 'You are no longer the host', zh: '你已不是房主了' },
  'player not in room': { en: 'That player is no longer in the room', zh: 'TA 已经不在房间里了' },
  'invalid player capability': { en: 'Your room session expired — rejoin the room', zh: '房间身份已失效，请重新加入' },
};

const timedOut = { en: 'Request timed out — check your connection and retry', zh: '请求超时，请检查网络后重试' };

/**
 * Tried from the top, and the first that fits wins. Most look for a part of the message, so "HTTP
 * 503" is found inside a longer text; the last fits only an empty one.
 */
const troubles: readonly [RegExp, LocalizedText][] = [
  [/HTTP 404/, { en: 'Online service is unavailable — please try again later', zh: '联机服务暂不可用,请稍后重试' }],
  [/HTTP 5\d\d/, { en: 'Server error — please try again later', zh: '服务器开小差了,请稍后重试' }],
  [
    /failed to fetch|networkerror|load failed/i,
    { en: 'Network error — check your connection', zh: '网络连接失败,请检查网络' },
  ],
  [/^$/, { en: 'Something went wrong — please retry', zh: '出错了,请重试' }],
];

export function battleErrorText(error: unknown): LocalizedText {
  const message = messageOf(error);
  // Messages can come from the server, and a plain lookup of "constructor" would find what every
  // object inherits. Only the table's own keys count.
  if (Object.hasOwn(refusals, message)) return refusals[message]!;
  // Told by name, because the wording of these errors differs between browsers.
  if (error instanceof Error && ['AbortError', 'TimeoutError'].includes(error.name)) return timedOut;
  // An unknown message stands in for both languages, so the player has at least something to
  // report.
  return troubles.find(([form]) => form.test(message))?.[1] ?? { en: message, zh: message };
}
