/**
 * The Sphere Cube: a 3x3x3 with round stickers.
 *
 * Its moves mean what they do on the simulated cube, where "2R" is the second layer alone and "2-3R" a range.
 * The sticker model only turns blocks from a face inwards, so a range is a deep block with a shallow one turned back.
 */

import { type CubeFace, DEFAULT_FACE_COLORS } from '../base/cube-colors.ts';
import { applyMoves, type FaceletMove, solvedFaceletCube, toFaceletString } from '../puzzles/cube/facelet-cube.ts';
import { type AlgMoveToken, parseMoves, stripLineComments } from '../puzzles/notation/move-tokens.ts';
import { renderFaceletNetSvg } from './facelet-net-drawing.ts';

const maxLength = 16384;
const maxMoves = 1024;

/** The face that a move follows, and the first and last layer from there that it turns. */
type Layers = readonly [face: CubeFace, first: number, last: number];

// biome-ignore format: rotations, then slices
const fixedLayers: Readonly<Record<string, Layers>> = {
  x: ['R', 1, 3], y: ['U', 1, 3], z: ['F', 1, 3],
  m: ['L', 2, 2], e: ['D', 2, 2], s: ['F', 2, 2],
};

function layersOf({ family, layer, kind }: AlgMoveToken): Layers | undefined {
  if (kind === 'rotation' || kind === 'slice') return layer ? undefined : fixedLayers[family.toLowerCase()];
  const face = family.charAt(0).toUpperCase() as CubeFace;
  const isWide = family !== face;
  const [named, last] = layer ? layer.split('-').map(Number) : [isWide ? 2 : 1];
  const layers: Layers = last === undefined ? [face, isWide ? 1 : named!, named!] : [face, named!, last];
  return layers[1] >= 1 && layers[1] <= layers[2] && layers[2] <= 3 ? layers : undefined;
}

function blockTurn(face: CubeFace, layers: number, quarters: number): FaceletMove[] {
  const amount = ([undefined, 1, 2, -1] as const)[quarters & 3];
  return amount ? [{ face, layers, amount, isRotation: false }] : [];
}

function sphereMoves(scramble: string): FaceletMove[] | undefined {
  if (scramble.length > maxLength) return undefined;
  const { moves, junk } = parseMoves(stripLineComments(scramble).replace(/[‘＇’]/g, "'"));
  if (junk.length > 0 || moves.length > maxMoves) return undefined;
  const turns: FaceletMove[] = [];
  for (const move of moves) {
    const layers = layersOf(move);
    if (!layers || !Number.isSafeInteger(move.amount)) return undefined;
    const [face, first, last] = layers;
    turns.push(...blockTurn(face, last, move.amount), ...blockTurn(face, first - 1, -move.amount));
  }
  return turns;
}

/** Nothing when the text is not made of this cube's moves. */
export function renderSphereNetSvg(scramble: string): string | undefined {
  const moves = sphereMoves(scramble);
  if (!moves) return undefined;
  const serialized = toFaceletString(applyMoves(solvedFaceletCube(3), 3, moves));
  return renderFaceletNetSvg({ order: 3, serialized, faceColors: DEFAULT_FACE_COLORS, stickerShape: 'circle' });
}
