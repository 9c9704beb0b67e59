/** Scrambles as the puzzle viewer reads them, where the scramble library names its moves otherwise. */

const viewerFaces: ReadonlyMap<string, string> = new Map([
  ['DR', 'FR'],
  ['DL', 'FL'],
  ['DBL', 'DL'],
  ['DBR', 'DR'],
]);

const comment = /(\/\/[^\n]*|\/\*[\s\S]*?(?:\*\/|$))/;

function renameFace(token: string): string {
  const [, letters = '', amount = ''] = /^([A-Za-z]+)(\d*'?)$/.exec(token) ?? [];
  const face = viewerFaces.get(letters);
  return face ? face + amount : token;
}

/** For the faces of the kilominx. Comments stay as they are. */
export function toVortalNotation(text: string, from: 'quarnel' | 'vortal' = 'quarnel'): string {
  if (from === 'vortal') return text;
  const pieces = text.split(comment);
  return pieces.map((piece, i) => (i % 2 === 1 ? piece : piece.replace(/[^\s()[\],:]+/g, renameFace))).join('');
}

/** For a Redi Cube scramble of R, L and x alone; any other text stays as it is. */
export function remapRlxScramble(text: string): string {
  const tokens = text.trim().split(/\s+/);
  const isRlx = tokens.every((token) => /^[RLx]2?'?$/.test(token)) && tokens.some((token) => token.startsWith('x'));
  return isRlx ? tokens.map((token) => token.replace(/^R/, 'F').replace(/^L/, 'UL')).join(' ') : text;
}
