import { applyMoves, parseFaceletString, parseMoveTokens, toFaceletString } from './facelet-cube.ts';

/** The 54 stickers of a cube after it was turned in the hands. A text that is no cube stays as it is. */
export function rotateFacelets(facelets: string, rotation: string): string {
  const cube = rotation ? parseFaceletString(facelets) : undefined;
  return cube ? toFaceletString(applyMoves(cube, 3, parseMoveTokens(rotation))) : facelets;
}
