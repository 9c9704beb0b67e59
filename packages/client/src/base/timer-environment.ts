/** What the store takes from the device: the clock, new ids and the system's language. */
import type { Language } from './localized-text.ts';

export interface TimerEnvironment {
  now: () => number;
  createId: () => string;
  language: () => Language;
}

/** A random id, also on pages served without encryption, where the platform gives none. */
export const createRandomId = (): string =>
  globalThis.crypto?.randomUUID?.() ?? `${Date.now().toString(36)}-${Math.random().toString(36).slice(2)}`;

export const deviceEnvironment: TimerEnvironment = Object.freeze({
  now: () => Date.now(),
  createId: createRandomId,
  language: () => (/^zh/i.test(globalThis.navigator?.language ?? '') ? 'zh' : 'en'),
});
