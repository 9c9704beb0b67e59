/** What a person reads when a cube would not connect. */
import type { LocalizedText } from '../../base/localized-text.ts';
import { MISSING_DEVICE_KEY, missingDeviceKeyText } from '../bluetooth/device-keys.ts';
import { MAC_REQUIRED } from './cube-mac.ts';

/**
 * Serves as the error's message and as the key of the table below, so it must arrive unchanged:
 * with a word added, it would be shown as an unexplained failure.
 */
export const NO_VALID_STATE = 'Cube did not return a valid state; check the MAC address';
export const PROTOCOL_ERROR = 'Cube protocol error; check the MAC address';

/**
 * The missing device key has no entry here, because its text also needs the name of the device.
 */
const explanations: ReadonlyMap<string, LocalizedText> = new Map([
  [
    MAC_REQUIRED,
    { en: 'Enter the cube’s real Bluetooth MAC address to connect.', zh: '连接需要这颗魔方的真实蓝牙 MAC 地址。' },
  ],
  [
    NO_VALID_STATE,
    {
      en: 'No valid cube state received. Check the MAC address and reconnect.',
      zh: '未收到有效魔方状态，请核对 MAC 地址后重新连接。',
    },
  ],
  [
    PROTOCOL_ERROR,
    {
      en: 'Cube data could not be decoded. Check the MAC address and reconnect.',
      zh: '无法解码魔方数据，请核对 MAC 地址后重新连接。',
    },
  ],
]);

/** The phone's own messages are English, so a Chinese reader is first told what happened. */
const unexplained = (message: string): LocalizedText => ({ en: message, zh: `连接失败：${message}` });

export function connectionFailureText(message: string, deviceName: string): LocalizedText {
  // A message such as "timeout" has no entry and stays "timeout" in English, while the Chinese
  // text puts its own words in front.
  if (message !== MISSING_DEVICE_KEY) return explanations.get(message) ?? unexplained(message);
  return { en: `${deviceName}: ${missingDeviceKeyText.en}`, zh: `${deviceName}：${missingDeviceKeyText.zh}` };
}
