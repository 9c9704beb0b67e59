/** Scrambles as the puzzle viewer reads them, where the scramble library names its moves otherwise. */

/** For a Redi Cube scramble of R, L and x alone; any other text stays as it is. */
export function remapRlxScramble(text: string): string {
  const tokens = text.trim().split(/\s+/);
  const isRlx = tokens.every((token) => /^[RLx]2?'?$/.test(token)) && tokens.some((token) => token.startsWith('x'));
  return isRlx ? tokens.map((token) => token.replace(/^R/, 'F').replace(/^L/, 'UL')).join(' ') : text;
}
