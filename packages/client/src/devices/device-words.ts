import type { LocalizedText } from '../base/localized-text.ts';
import type { TimerDeviceKind } from './input-adapters.ts';

/** The toolbar's menu of timing devices: its own names, and those of its rows. */
export const deviceCenterLabels: Readonly<
  Record<'title' | 'menu' | 'trigger' | 'connected' | 'listening' | 'noBluetooth' | TimerDeviceKind, LocalizedText>
> = Object.freeze({
  title: { en: 'Timer devices', zh: '计时设备' },
  menu: { en: 'Available timer devices', zh: '可用计时设备' },
  trigger: { en: 'Devices', zh: '设备' },
  connected: { en: 'Connected', zh: '已连接' },
  listening: { en: 'Listening', zh: '监听中' },
  noBluetooth: { en: 'This browser offers no Bluetooth here', zh: '此浏览器在这里无法使用蓝牙' },
  'smart-cube': { en: 'Smart cube', zh: '智能魔方' },
  'smart-timer': { en: 'Smart timer', zh: '智能计时器' },
  stackmat: { en: 'Stackmat microphone', zh: 'Stackmat 麦克风' },
});

export interface SignalTexts {
  readonly signalGood: string;
  readonly signalFair: string;
  readonly signalWeak: string;
}

/** A received strength in dBm in words; a device that reports none is near enough. */
export function signalStrengthLabel(rssi: number | null | undefined, texts: SignalTexts): string {
  if (rssi === null || rssi === undefined || rssi >= -60) return texts.signalGood;
  return rssi >= -75 ? texts.signalFair : texts.signalWeak;
}
