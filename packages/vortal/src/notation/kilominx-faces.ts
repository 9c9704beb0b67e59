/** The scramble library calls four lower faces of the kilominx otherwise than the catalogue's puzzle does. */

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

/** Comments stay as they are. */
export function toVortalNotation(text: string, from: 'quarnel' | 'vortal' = 'quarnel'): string {
  if (from === 'vortal') return text;
  const pieces = text.split(comment);
  return pieces.map((piece, i) => (i % 2 === 1 ? piece : piece.replace(/[^\s()[\],:]+/g, renameFace))).join('');
}
