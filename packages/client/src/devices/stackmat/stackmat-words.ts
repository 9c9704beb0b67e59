/*
 * Holds the English and Chinese wording for a Stackmat timer that is heard through an audio input.
 * Labels are looked up by signal health and by timer phase, and both tables are full records, so a
 * value added to either union does not compile until it has a label here. Only the text for a
 * microphone error is worked out at run time.
 */
import type { LocalizedText } from '../../base/localized-text.ts';
import type { StackmatPhase } from './stackmat-packet.ts';
import type { StackmatHealth } from './stackmat-snapshot.ts';

export const stackmatHealthLabel: Readonly<Record<StackmatHealth, LocalizedText>> = {
  off: { en: 'Not listening', zh: '未监听' },
  silent: { en: 'No input signal', zh: '没有输入信号' },
  'wrong-signal': { en: 'Audio present, but not Stackmat data', zh: '有声音，但不是 Stackmat 数据' },
  ok: { en: 'Connected, decoding', zh: '已连接，正在解码' },
};

export const stackmatPhaseLabel: Readonly<Record<StackmatPhase, LocalizedText>> = {
  idle: { en: 'Idle', zh: '空闲' },
  'one-hand': { en: 'One hand down', zh: '单手在垫上' },
  starting: { en: 'Both hands, ready', zh: '双手就绪' },
  running: { en: 'Running', zh: '计时中' },
  stopped: { en: 'Stopped', zh: '已停表' },
  unknown: { en: '—', zh: '—' },
};

/**
 * Partial, because off and ok have no advice: a lookup can give undefined, and the caller must
 * then show nothing.
 */
export const stackmatGuidance: Readonly<Partial<Record<StackmatHealth, LocalizedText>>> = {
  'wrong-signal': {
    en: 'That is probably the built-in microphone. Pick the input the timer is plugged into below.',
    zh: '听到的多半是内置麦克风。在下面选中计时器所接的那个输入设备。',
  },
  silent: {
    en: 'Check: cable in the mic/line input (not the headphone jack), timer powered on, and system input volume above zero.',
    zh: '检查：线是否插在麦克风/输入口（不是耳机口）、计时器是否开机、系统输入音量是否为 0。',
  },
};

export const stackmatWords = {
  title: { en: 'Stackmat timer', zh: 'Stackmat 计时器' },
  howTo: {
    en: 'Run a 3.5 mm cable from the timer’s data jack into your device’s microphone input. This page decodes the signal directly and records the solve when the timer stops.',
    zh: '用一根 3.5 mm 音频线把计时器的数据口接到设备的麦克风输入，本页直接解码它发出的信号，停表后自动记成绩。',
  },
  worksWith: {
    en: 'Works with Gen 3 / Gen 4, both millisecond and centisecond firmwares, and with either cable polarity.',
    zh: '支持 Gen 3 / Gen 4，毫秒和百分秒两种固件都行，线的极性接反也能解。',
  },
  level: { en: 'Level', zh: '电平' },
  timerState: { en: 'Timer state', zh: '计时器状态' },
  reading: { en: 'Reading', zh: '显示读数' },
  resolution: { en: 'Resolution', zh: '精度' },
  milliseconds: { en: 'milliseconds (Gen 4)', zh: '毫秒（Gen 4）' },
  centiseconds: { en: 'centiseconds (Gen 3)', zh: '百分秒（Gen 3）' },
  input: { en: 'Input device', zh: '输入设备' },
  systemDefault: { en: 'System default', zh: '系统默认' },
  stop: { en: 'Stop listening', zh: '停止监听' },
  start: { en: 'Start listening', zh: '开始监听' },
  starting: { en: 'Starting…', zh: '正在启用…' },
} as const;

/**
 * Browser errors are told apart by name, the client's own by message. The names are tested first,
 * so a NotAllowedError gets the permission text whatever its message says.
 */
export function micErrorText({ name, message }: Error): LocalizedText {
  if (name === 'NotAllowedError')
    return {
      en: 'Microphone access was denied. Allow it in system or site permissions and retry.',
      zh: '麦克风权限被拒绝。请在系统或网站权限设置中允许后重试。',
    };
  if (name === 'NotFoundError') return { en: 'No audio input device found.', zh: '没有找到音频输入设备。' };
  if (message === 'mic-not-supported')
    return {
      en: 'Microphone capture is unavailable. Check system permissions; web pages require HTTPS.',
      zh: '当前环境无法采集麦克风，请检查系统权限；网页需使用 HTTPS。',
    };
  // Everything else shows its raw message, untranslated in both languages: an Error with the
  // message audio-not-supported reads "Mic error: audio-not-supported".
  return { en: `Mic error: ${message}`, zh: `麦克风启用失败：${message}` };
}
