/*
 * Checks that a registry filters the registrations by the ids a host offers, and that signal
 * strengths change their word exactly at each limit.
 */
import { expect, test } from 'vitest';
import { signalStrengthLabel } from './device-words.ts';
import { createInputAdapterRegistry, INPUT_ADAPTERS } from './input-adapters.ts';

test('the registry keeps what the host offers, in its own order', () => {
  // The repeated id and `keyboard`, which has no registration, must leave no trace in the list.
  const adapterIds = ['stackmat', 'keyboard', 'smart-cube', 'stackmat'];
  const registry = createInputAdapterRegistry({ adapterIds, registrations: INPUT_ADAPTERS });
  expect(registry.list().map(({ id }) => id)).toEqual(['smart-cube', 'stackmat']);
  expect(registry.get('smart-timer')).toBeUndefined();
});

test('signals in words', () => {
  const texts = { signalGood: 'good', signalFair: 'fair', signalWeak: 'weak' };
  const words = [undefined, -60, -61, -75, -76].map((rssi) => signalStrengthLabel(rssi, texts));
  expect(words).toEqual(['good', 'good', 'fair', 'fair', 'weak']);
});
