/**
 * The one place that reads the devices' cipher material. It belongs to their makers' firmware and is not in this
 * repository: a build is given it in `.env` (see `.env.example`), and may lack any of it. Whoever talks to a device
 * receives `DeviceKeys` from outside, so tests bring their own.
 */
import type { LocalizedText } from '../../base/localized-text.ts';

/** What a cube's key and IV are made from, with its address. */
export interface KeyBases {
  key: Uint8Array;
  iv: Uint8Array;
}

export interface DeviceKeys {
  gan?: KeyBases | undefined;
  /** Second-generation GAN cubes named "AiCube…". */
  aiCube?: KeyBases | undefined;
  moyu32?: KeyBases | undefined;
  qiyiCube?: Uint8Array | undefined;
  /** 36 bytes; only some Giiker cubes mask their frames. */
  giikerMask?: Uint8Array | undefined;
  /** The whole key: one constant, sixteen times. */
  qiyiTimer?: Uint8Array | undefined;
}

/** The message of the error with which a connection ends at once, and what the person reads of it. */
export const MISSING_DEVICE_KEY = 'This build has no key for this device';
export const missingDeviceKeyText: LocalizedText = {
  en: 'This build of the app has no key for this device, so it cannot connect to it.',
  zh: '此版本的应用没有这台设备的密钥，无法连接。',
};

export function requireDeviceKey<Name extends keyof DeviceKeys>(keys: DeviceKeys, name: Name) {
  const material = keys[name];
  if (!material) throw new Error(MISSING_DEVICE_KEY);
  return material;
}

/** The build has checked the digits and their number. */
const bytesOf = (hex?: string) =>
  hex ? Uint8Array.from(hex.match(/../g) ?? [], (pair) => Number.parseInt(pair, 16)) : undefined;

function basesOf(keyHex?: string, ivHex?: string): KeyBases | undefined {
  const [key, iv] = [bytesOf(keyHex), bytesOf(ivHex)];
  return key && iv && { key, iv };
}

/** What this build was given. */
export const buildDeviceKeys = (): DeviceKeys => ({
  gan: basesOf(import.meta.env.TAVRINEL_GAN_KEY, import.meta.env.TAVRINEL_GAN_IV),
  aiCube: basesOf(import.meta.env.TAVRINEL_AICUBE_KEY, import.meta.env.TAVRINEL_AICUBE_IV),
  moyu32: basesOf(import.meta.env.TAVRINEL_MOYU32_KEY, import.meta.env.TAVRINEL_MOYU32_IV),
  qiyiCube: bytesOf(import.meta.env.TAVRINEL_QIYI_CUBE_KEY),
  giikerMask: bytesOf(import.meta.env.TAVRINEL_GIIKER_MASK),
  qiyiTimer: bytesOf(import.meta.env.TAVRINEL_QIYI_TIMER_BYTE?.repeat(16)),
});
