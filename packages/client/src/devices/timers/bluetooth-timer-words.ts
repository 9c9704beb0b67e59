/*
 * Holds the English and Chinese wording for the Bluetooth timer dialog. State and device kind come
 * as codes and are looked up in full records, so a new code in the timer status does not compile
 * until it has a label. The question for an address and the error text are functions, since they
 * depend on a device name or on the error that a failed connection gave.
 */
import type { LocalizedText } from '../../base/localized-text.ts';
import { MISSING_DEVICE_KEY, missingDeviceKeyText } from '../bluetooth/device-keys.ts';
import type { TimerDeviceStatus } from './timer-source.ts';

/**
 * Covers the states of all timers together, so no single one uses the whole table: HANDS_OFF and
 * GAN_RESET come from GAN frames, INSPECTION from QiYi frames.
 */
export const timerStateLabel: Readonly<Record<TimerDeviceStatus['state'], LocalizedText>> = {
  DISCONNECT: { en: 'Disconnected', zh: '未连接' },
  GET_SET: { en: 'Ready', zh: '已就绪' },
  HANDS_OFF: { en: 'Hands off', zh: '手已离开' },
  RUNNING: { en: 'Running', zh: '计时中' },
  STOPPED: { en: 'Stopped', zh: '已停表' },
  IDLE: { en: 'Idle', zh: '空闲' },
  HANDS_ON: { en: 'Hands on', zh: '双手在垫上' },
  FINISHED: { en: 'Result recorded', zh: '成绩已记录' },
  INSPECTION: { en: 'Inspection', zh: '观察中' },
  GAN_RESET: { en: 'Reset', zh: '已复位' },
};

export const deviceKindLabel: Readonly<Record<TimerDeviceStatus['kind'], LocalizedText>> = {
  'gan-timer': { en: 'GAN Smart Timer', zh: 'GAN 智能计时器' },
  'qiyi-timer': { en: 'QiYi Timer / Adapter', zh: '奇艺智能计时器 / 转接器' },
  'stackmat-mic': { en: 'Stackmat', zh: 'Stackmat' },
  unknown: { en: '—', zh: '—' },
};

/**
 * The howTo text names devices as the picker lists them, so those names stay the same in both
 * languages.
 */
export const bluetoothTimerWords = {
  title: { en: 'Bluetooth smart timer', zh: '蓝牙智能计时器' },
  howTo: {
    en: 'Turn on the timer’s Bluetooth, search, then choose QY-Timer, QY-Adapter, or GAN Timer in the device picker.',
    zh: '打开计时器蓝牙，点击搜索，然后选择 QY-Timer、QY-Adapter 或 GAN Timer。',
  },
  supports: {
    en: 'Supports GAN Smart Timer, QiYi Timer, and QiYi Adapter. A stopped time is recorded in the current event automatically.',
    zh: '支持 GAN 智能计时器、奇艺智能计时器和奇艺转接器。停表后会自动记入当前项目。',
  },
  search: { en: 'Search & connect', zh: '搜索并连接' },
  connecting: { en: 'Connecting…', zh: '连接中…' },
  available: { en: 'Available timers', zh: '可用计时器' },
  searching: {
    en: 'Searching for timers… Wake your timer and keep it nearby.',
    zh: '正在搜索计时器…请唤醒计时器并保持靠近。',
  },
  device: { en: 'Device', zh: '设备' },
  state: { en: 'State', zh: '状态' },
  lastResult: { en: 'Last result', zh: '最近成绩' },
  useIt: {
    en: 'Use the timer normally. When it stops, the device reading is saved and the next scramble is loaded.',
    zh: '现在直接使用计时器。停表时，设备读数会自动保存并换下一条打乱。',
  },
  disconnect: { en: 'Disconnect', zh: '断开' },
  close: { en: 'Close', zh: '关闭' },
  macField: { en: 'Timer MAC address', zh: '计时器 MAC 地址' },
  clearMac: { en: 'Clear address', zh: '清除地址' },
  macInvalid: {
    en: 'Enter six hexadecimal pairs, for example AA:BB:CC:DD:EE:FF.',
    zh: '请输入 6 组十六进制地址，例如 AA:BB:CC:DD:EE:FF。',
  },
  macTip: {
    en: 'The address is usually shown in the QiYi app device info or on the timer label. Cancelling will not create a silent connection.',
    zh: '地址通常可在奇艺 App 的设备信息或计时器标签中找到。取消后不会建立一个无数据的连接。',
  },
  confirm: { en: 'Confirm', zh: '确定' },
  cancelConnection: { en: 'Cancel connection', zh: '取消连接' },
} as const;

/**
 * The name can be an empty string, and || replaces that too, where ?? would leave a hole in the
 * sentence. With '' the English text asks about "the QiYi timer".
 */
export const macQuestion = (deviceName: string): LocalizedText => ({
  en: `The Bluetooth address for ${deviceName || 'the QiYi timer'} could not be detected. Enter its MAC address.`,
  zh: `没有自动读到 ${deviceName || '奇艺计时器'} 的蓝牙地址，请输入设备的 MAC 地址。`,
});

/**
 * The missing key is known by its message and the browser's refusals by their DOMException name.
 * The message is tested first, so it wins whatever the name is.
 */
export function bluetoothErrorText({ name, message }: Error): LocalizedText {
  if (message === MISSING_DEVICE_KEY) return missingDeviceKeyText;
  if (name === 'SecurityError')
    return {
      en: 'The browser blocked Bluetooth. Make sure the page uses HTTPS and check site permissions.',
      zh: '浏览器不允许访问蓝牙。请确认页面使用 HTTPS，并检查网站权限。',
    };
  if (name === 'NetworkError')
    return {
      en: 'Bluetooth connection failed. Keep the timer powered on and nearby, and disconnect it from other apps.',
      zh: '蓝牙连接失败。请确认计时器已开机、靠近设备，并且没有连接到其他 App。',
    };
  // The message is shown as it came, in both languages: a QiYi session begun without an address
  // reads "Connection failed: QiYi timer requires a MAC address".
  return { en: `Connection failed: ${message}`, zh: `连接失败：${message}` };
}
