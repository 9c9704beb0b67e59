/** The scramble library as the random-scramble worker uses it: one unseeded copy, made when this module loads. */
import { createScrambleLibrary } from '@tavrinel/scramble-library/library.ts';

const library = createScrambleLibrary();

export function generateQuarnelScramble(type: string): string {
  const scramble = library.getScramble(type, 0).trim();
  if (!scramble) throw new Error(`Empty scramble: ${type}`);
  return scramble;
}
