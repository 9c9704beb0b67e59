/** Seeded scrambles of the scramble library, which draws from a source of its own and is seeded anew for each. */
import { createFamilyLibrary } from '@tavrinel/scramble-library/family-library.ts';

const library = createFamilyLibrary();

export const loadSeededType = library.load;

export function seededLibraryScramble(key: string, length: number, seedText: string): string {
  library.setSeed(seedText);
  const scramble = library.getScramble(key, length).trim();
  if (!scramble) throw new Error(`Empty seeded scramble: ${key}`);
  return scramble;
}
