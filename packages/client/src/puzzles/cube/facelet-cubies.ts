/**
 * From 54 stickers to the pieces of a 3x3x3, with a sentence on what makes a text impossible.
 * The six centres say which letter is which colour, so any letters will do.
 */

import { CORNER_FACELETS, type CubieState, EDGE_FACELETS } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { getNParity, getNPerm } from '@tavrinel/puzzle-math/permutations.ts';

const homeColor = (facelet: number) => Math.floor(facelet / 9);

function readColors(text: string): number[] {
  const letters = [...text.replace(/\s/g, '').toUpperCase()];
  if (letters.length !== 54) throw new Error(`facelet length ${letters.length}, expected 54`);
  const centers = letters.filter((_, facelet) => facelet % 9 === 4);
  const colors = letters.map((letter, facelet) => {
    const color = centers.indexOf(letter);
    if (color < 0) throw new Error(`facelet ${facelet} char '${letter}' not in centers '${centers.join('')}'`);
    return color;
  });
  if (centers.some((_, face) => colors.filter((color) => color === face).length !== 9)) {
    throw new Error('facelet color counts != 9 each');
  }
  return colors;
}

/** The piece that shows exactly these colours in this order when it is at home; -1 if there is none. */
const pieceShowing = (pieces: readonly (readonly number[])[], shown: readonly number[]): number =>
  pieces.findIndex((facelets) => facelets.every((facelet, index) => homeColor(facelet) === shown[index]));

export function faceletsToCubie(text: string): CubieState {
  const colors = readColors(text);
  const state: CubieState = { cp: [], co: [], ep: [], eo: [] };
  CORNER_FACELETS.forEach((facelets, place) => {
    const stickers = facelets.map((facelet) => colors[facelet]!);
    const twist = stickers.findIndex((color) => color === 0 || color === 3);
    if (twist < 0) throw new Error(`corner ${place}: no U/D sticker found`);
    const shown = [...stickers.slice(twist), ...stickers.slice(0, twist)];
    const piece = pieceShowing(CORNER_FACELETS, shown);
    if (piece < 0) throw new Error(`corner ${place}: no matching piece for colors (${shown[1]},${shown[2]})`);
    state.cp.push(piece);
    state.co.push(twist);
  });
  EDGE_FACELETS.forEach((facelets, place) => {
    const shown = facelets.map((facelet) => colors[facelet]!);
    const upright = pieceShowing(EDGE_FACELETS, shown);
    const piece = upright < 0 ? pieceShowing(EDGE_FACELETS, shown.reverse()) : upright;
    if (piece < 0) throw new Error(`edge ${place}: no matching piece`);
    state.ep.push(piece);
    state.eo.push(upright < 0 ? 1 : 0);
  });
  return state;
}

/** 0 for an even permutation, 1 for an odd one. */
export const permutationParity = (list: readonly number[]): number =>
  getNParity(getNPerm(list, list.length), list.length);

const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0);

/** Why no turns lead to these pieces; nothing when some do. */
export function cubieValidationMessage({ cp, co, ep, eo }: CubieState): string | undefined {
  if (new Set(cp).size !== 8) return 'corner permutation not bijective (some piece appears twice)';
  if (new Set(ep).size !== 12) return 'edge permutation not bijective (some piece appears twice)';
  if (sum(co) % 3 !== 0) return `corner orientation sum ${sum(co)} not divisible by 3 (one corner is twisted)`;
  if (sum(eo) % 2 !== 0) return `edge orientation sum ${sum(eo)} not divisible by 2 (one edge is flipped)`;
  if (permutationParity(cp) !== permutationParity(ep)) {
    return 'corner/edge permutation parity mismatch (single 2-cycle swap is impossible)';
  }
  return undefined;
}

/** Why no cube shows these stickers; nothing when one does. */
export function validateFacelets(text: string): string | undefined {
  try {
    return cubieValidationMessage(faceletsToCubie(text));
  } catch (error) {
    return (error as Error).message;
  }
}
