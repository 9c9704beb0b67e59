/**
 * How far a 3x3x3 has come on the way of CFOP, for a cross on any face. Colours count only through the centres.
 *
 * The cube is never turned to look: each face has its own lists of stickers, those that a cross on D would have.
 */
import type { CubeFace } from '../../base/cube-colors.ts';
import { applyMoves, type FaceletCube, parseMoveTokens } from './facelet-cube.ts';

/** Rising; "pll" is the solved cube. */
export const SOLVE_STAGES = Object.freeze(['scrambled', 'cross', 'f2l', 'oll', 'pll'] as const);
export type SolveStage = (typeof SOLVE_STAGES)[number];

export const stageIndex = (name: string): number => SOLVE_STAGES.indexOf(name as SolveStage);

export const FACE_ORDER: readonly CubeFace[] = Object.freeze(['U', 'D', 'F', 'B', 'L', 'R']);

/** What brings each face to the bottom. */
export const CROSS_TO_D_ROTATION: Readonly<Record<CubeFace, string>> = Object.freeze({
  U: 'z2',
  D: '',
  F: "x'",
  B: 'x',
  L: "z'",
  R: 'z',
});

/** A text without moves gives the very cube back. */
export function applyMoveText(cube: FaceletCube, text: string): FaceletCube {
  const moves = parseMoveTokens(text);
  return moves.length > 0 ? applyMoves(cube, 3, moves) : cube;
}

export type Sticker = readonly [face: CubeFace, cell: number];

/** "D2 F8" as places on the cube. */
export const stickersOf = (names: string): Sticker[] =>
  names.split(' ').map((name) => [name[0] as CubeFace, Number(name[1])]);

export const matchCenters = (cube: FaceletCube, stickers: readonly Sticker[]): boolean =>
  stickers.every(([face, cell]) => cube[face][cell] === cube[face][4]);

/** What each stage adds to the one before it, with the cross on D. */
const STAGE_STICKERS = [
  'D1 D3 D5 D7 F7 R7 B7 L7',
  'D0 D2 D6 D8 F6 F8 R6 R8 B6 B8 L6 L8 F3 F5 R3 R5 B3 B5 L3 L5',
  'U0 U1 U2 U3 U5 U6 U7 U8',
  'F0 F1 F2 R0 R1 R2 B0 B1 B2 L0 L1 L2',
].map(stickersOf);

/** A cube whose stickers bear the names of their places is turned, and tells where each has come from. */
function stageStickersFor(crossFace: CubeFace): Sticker[][] {
  const named = FACE_ORDER.map((face) => [face, Array.from({ length: 9 }, (_, cell) => face + cell)]);
  const turned = applyMoveText(Object.fromEntries(named), CROSS_TO_D_ROTATION[crossFace]);
  return STAGE_STICKERS.map((stickers) => stickers.flatMap(([face, cell]) => stickersOf(turned[face][cell]!)));
}

const stageStickersByFace = new Map(FACE_ORDER.map((face) => [face, stageStickersFor(face)]));

export function detectSolveStage(cube: FaceletCube, crossFace: CubeFace = 'D'): SolveStage {
  const firstOpen = stageStickersByFace.get(crossFace)!.findIndex((stickers) => !matchCenters(cube, stickers));
  return SOLVE_STAGES[firstOpen] ?? 'pll';
}

export const isCrossOnD = (cube: FaceletCube): boolean => matchCenters(cube, STAGE_STICKERS[0]!);
