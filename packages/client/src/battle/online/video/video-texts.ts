/*
 * Holds the texts for video that could not start or failed, and for connections that ended. The
 * keys of the two tables are the codes that the rest of the video code passes around, so adding a
 * code means adding its text in both languages. Lookups return the stored text, except that a full
 * room can name its limit.
 */
import type { LocalizedText } from '../../../base/localized-text.ts';

const errors = {
  cancelled: {
    en: 'This scheduled meeting was cancelled. Contact the organizer.',
    zh: '这场预约会议已取消，请联系发起人',
  },
  bandwidth: { en: 'Server video capacity is full — try again shortly', zh: '服务器视频带宽已满,过一会儿再试' },
  unavailable: { en: 'Video service is unreachable', zh: '视频服务暂时连不上' },
  changed: { en: 'Room membership just changed — try once more', zh: '房间成员刚刚发生变化，请再试一次' },
  'not in room': { en: 'You are no longer in this room', zh: '你已不在这个房间里' },
  invalid: { en: 'Bad meeting code — check and try again', zh: '会议码不对,请检查后重试' },
  auth: { en: 'Meetings require you to be signed in', zh: '会议需要登录后使用' },
  'video not configured': { en: 'Video is not enabled on this site', zh: '本站未启用视频' },
  media: {
    en: 'Cannot access camera/mic — check camera and microphone permissions',
    zh: '无法使用摄像头/麦克风,请检查摄像头和麦克风权限',
  },
  camera: { en: 'Could not switch camera — another app may be using it', zh: '切换摄像头失败,可能被其他应用占用' },
  full: { en: 'Video is full — someone needs to leave first', zh: '视频位已满,可以先让别人退出' },
  connect: { en: 'Video connection failed', zh: '视频连接失败' },
};

const disconnects = {
  duplicate: {
    en: 'You joined this meeting on another device, so this one was disconnected',
    zh: '你在另一台设备上进入了这场会议,这一端已退出',
  },
  removed: { en: 'You were removed from this room', zh: '你已被移出这个房间' },
  ended: { en: 'This room has ended', zh: '这个房间已经结束了' },
  shutdown: { en: 'The video service is restarting — try again shortly', zh: '视频服务正在重启,过一会儿再进' },
  refused: { en: 'Could not join — the room may be full', zh: '进不去这个房间,可能已经满了' },
  other: { en: 'Disconnected from the room', zh: '与房间的连接断开了' },
};

export type VideoErrorCode = keyof typeof errors;
export type VideoDisconnect = keyof typeof disconnects;

/**
 * With a known limit of 4, "full" reads "Video is full (4 max)". Without one, most defaults to 0
 * and the general text is used.
 */
export function videoErrorText(code: VideoErrorCode, most = 0): LocalizedText {
  if (code !== 'full' || most <= 0) return errors[code];
  return {
    en: `Video is full (${most} max) — someone needs to leave first`,
    zh: `视频位已满(最多 ${most} 人),可以先让别人退出`,
  };
}

/**
 * An undefined reason gives no text, which the caller stores as no error.
 */
export const videoDisconnectText = (reason: VideoDisconnect | undefined): LocalizedText | undefined =>
  reason && disconnects[reason];
