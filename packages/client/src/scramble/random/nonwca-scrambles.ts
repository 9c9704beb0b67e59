/**
 * The events whose scrambles come from the scramble library. It runs in the random-scramble worker, unseeded; a seed
 * takes the same types from `seeded-library.ts`.
 *
 * Each loads its own module of the library and no other, which is why this stands apart from `library-adapter.ts`.
 */
import { createFamilyLibrary } from '@tavrinel/scramble-library/family-library.ts';

const QUARNEL_NONWCA_TYPES = Object.freeze({ kilominx: 'klmso', mpyram: 'mpyrso' } as const);

const library = createFamilyLibrary();

const isQuarnelNonWcaTimerEvent = (event: string): event is keyof typeof QUARNEL_NONWCA_TYPES =>
  Object.hasOwn(QUARNEL_NONWCA_TYPES, event);

export function quarnelTypeOf(event: string): string {
  if (!isQuarnelNonWcaTimerEvent(event)) throw new Error(`Quarnel non-WCA provider cannot generate event: ${event}`);
  return QUARNEL_NONWCA_TYPES[event];
}

export async function generateQuarnelNonWcaTimerScramble(event: string): Promise<string> {
  const type = quarnelTypeOf(event);
  await library.load(type);
  const scramble = library.getScramble(type, 0).trim();
  if (!scramble) throw new Error(`Quarnel non-WCA provider returned empty: ${event} (${type})`);
  return scramble;
}
