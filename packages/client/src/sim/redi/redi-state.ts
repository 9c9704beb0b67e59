/** The Redi Cube: the edges of a Dino Cube, and eight corners that twist in their places. */
import { DINO_CYCLES, dinoSolvedPerm } from '../dino/dino-state.ts';
import { CUBE_CORNERS } from '../toolbox/cube-places.ts';
import { type CornerMove, cycled, formatCornerMove, isInOwnSlots, parseCornerMoves } from '../toolbox/move-words.ts';

export type RediState = Readonly<Record<'edges' | 'corners', readonly number[]>>;

export const REDI_CORNERS: readonly string[] = 'UFR UFL UBL UBR DFR DFL DBL DBR'.split(' ');
/** A small letter is the corner below its capital's. */
const LETTERS = [...'FLBRflbr'];

export const rediEdgeCycle = (corner: number): readonly number[] =>
  DINO_CYCLES[CUBE_CORNERS.indexOf(REDI_CORNERS[corner]!)]!;

export const rediSolvedState = (): RediState => ({ edges: dinoSolvedPerm(), corners: Array(8).fill(0) });

export const isRediSolved = ({ edges, corners }: RediState): boolean =>
  isInOwnSlots(edges) && corners.every((twist) => twist === 0);

export const applyRediMove = ({ edges, corners }: RediState, { corner, dir }: CornerMove): RediState => ({
  edges: cycled(edges, rediEdgeCycle(corner), dir),
  corners: corners.with(corner, (corners[corner]! + dir + 3) % 3),
});

export const parseRediMoves = (text: string): CornerMove[] => parseCornerMoves(text, /^([A-Za-z])('?)$/, LETTERS);

export const formatRediMove = (move: CornerMove): string => formatCornerMove(move, LETTERS);
