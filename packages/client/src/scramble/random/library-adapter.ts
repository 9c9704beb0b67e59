/** The scramble library's 3x3x3 types for the random-scramble worker: one unseeded copy, made when this module loads. */
import { createContext } from '@tavrinel/scramble-library/context.ts';
import { register } from '@tavrinel/scramble-library/cube3x3x3/scramblers.ts';

const context = createContext();
register(context);

export function generateQuarnelScramble(type: string): string {
  const { scrMgr } = context;
  const scramble = scrMgr.toTxt(scrMgr.scramble(type, 0)).trim();
  if (!scramble) throw new Error(`Empty scramble: ${type}`);
  return scramble;
}
