/** The Bluetooth timer as the app has it: with the keys of this build, and a picker in the person's language. */
import type { BlePickerLabels, BleTransport } from '../../base/ble-transport.ts';
import type { Language } from '../../base/localized-text.ts';
import { buildDeviceKeys } from '../bluetooth/device-keys.ts';
import { type SmartTimerCallbacks, SmartTimerConnection } from './smart-timer-connection.ts';

const pickerLabels: Readonly<Record<Language, BlePickerLabels>> = {
  en: {
    availableDevices: 'Available timers',
    cancel: 'Cancel',
    noDeviceFound: 'No timer found',
    scanning: 'Scanning…',
  },
  zh: { availableDevices: '可用计时器', cancel: '取消', noDeviceFound: '未找到计时器', scanning: '搜索中…' },
};

export const createSmartTimer = (transport: BleTransport, language: Language, callbacks: SmartTimerCallbacks) =>
  new SmartTimerConnection(transport, pickerLabels[language], callbacks, buildDeviceKeys());
