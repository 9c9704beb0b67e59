/*
 * Compares a library that has loaded a single family with the complete one, type by type and from
 * equal seeds.
 */
import { expect, test } from 'vitest';
import { createFamilyLibrary, loadableTypes } from './family-library.ts';
import { createScrambleLibrary } from './library.ts';

const whole = createScrambleLibrary();

test.each([...loadableTypes.keys()])('%s needs no other family to give what the whole library gives', async (type) => {
  const library = createFamilyLibrary();
  await library.load(type);
  // Seeding both here cancels the draws that earlier types made on the shared library.
  for (const each of [library, whole]) each.setSeed(type);
  expect(library.getScramble(type, 20)).toBe(whole.getScramble(type, 20));
});
