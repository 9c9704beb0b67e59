/** What the store takes from the device: the clock, new ids and the system's language. */
import type { Language } from './localized-text.ts';

export interface TimerEnvironment {
  now: () => number;
  createId: () => string;
  language: () => Language;
}

/** A random UUID, also on pages served without encryption, where the platform makes none. */
export const createRandomId = (): string =>
  crypto.randomUUID?.() ??
  '10000000-1000-4000-8000-100000000000'.replace(/[018]/g, (digit) =>
    (+digit ^ (crypto.getRandomValues(new Uint8Array(1))[0]! & (15 >> (+digit / 4)))).toString(16),
  );

export const deviceEnvironment: TimerEnvironment = Object.freeze({
  now: () => Date.now(),
  createId: createRandomId,
  language: () => (/^zh/i.test(globalThis.navigator?.language ?? '') ? 'zh' : 'en'),
});
