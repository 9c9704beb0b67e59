/**
 * Merges moves that turn about one axis of a 3x3x3, so that "R M'" becomes "r" and "R L R'" becomes "L".
 *
 * A move is seen as an amount that is switched on at one layer boundary and off again at another. Boundaries are
 * counted from the near face (R, U or F), from 0 to 3.
 */
import { Move, type QuantumMove } from './alg.ts';
import type { PuzzleSpecificSimplifyOptions } from './cancel-moves.ts';

export const MoveSourceType = {
  /** A single layer, counted from the near face. */
  INDEXABLE_SLICE_NEAR: 0,
  /** A single layer, counted from the far face. */
  INDEXABLE_SLICE_FAR: 1,
  /** A block of layers, counted from the near face. */
  INDEXABLE_WIDE_NEAR: 2,
  /** A block of layers, counted from the far face. */
  INDEXABLE_WIDE_FAR: 3,
  SPECIFIC_SLICE: 4,
  /** The whole puzzle. */
  ROTATION: 5,
} as const;
export type MoveSourceType = (typeof MoveSourceType)[keyof typeof MoveSourceType];

export interface MoveSourceInfo {
  family: string;
  /** -1 when the move turns against the near face. */
  direction: 1 | -1;
  type: MoveSourceType;
  from: number;
  to: number;
}

export type Axis = 'x axis' | 'y axis' | 'z axis';

/** One entry for each move, whose prime says that it turns against the near face. */
export function makeSourceInfo(moves: readonly string[], type: MoveSourceType, from = 0, to = 0): MoveSourceInfo[] {
  return moves.map((text) => {
    const { family, amount } = Move.fromString(text);
    if (amount !== 1 && amount !== -1) throw new Error('Invalid config move');
    return { family, direction: amount, type, from, to };
  });
}

const axisInfo = (near: string, far: string, wide: string[], farWide: string[], slice: string, whole: string[]) => ({
  sliceDiameter: 3,
  moveSourceInfos: [
    ...makeSourceInfo([near], MoveSourceType.INDEXABLE_SLICE_NEAR),
    ...makeSourceInfo([far], MoveSourceType.INDEXABLE_SLICE_FAR),
    ...makeSourceInfo(wide, MoveSourceType.INDEXABLE_WIDE_NEAR),
    ...makeSourceInfo(farWide, MoveSourceType.INDEXABLE_WIDE_FAR),
    ...makeSourceInfo([slice], MoveSourceType.SPECIFIC_SLICE, 1, 2),
    ...makeSourceInfo(whole, MoveSourceType.ROTATION),
  ],
});

export const axisInfos: Readonly<Record<Axis, { sliceDiameter: number; moveSourceInfos: readonly MoveSourceInfo[] }>> =
  {
    'x axis': axisInfo('R', "L'", ['r', 'Rw'], ["l'", "Lw'"], "M'", ['x', 'Rv', "Lv'"]),
    'y axis': axisInfo('U', "D'", ['u', 'Uw'], ["d'", "Dw'"], "E'", ['y', 'Uv', "Dv'"]),
    'z axis': axisInfo('F', "B'", ['f', 'Fw'], ["b'", "Bw'"], 'S', ['z', 'Fv', "Bv'"]),
  };

/** A map, because move families such as "constructor" are legal. */
const byFamily = new Map<string, { axis: Axis; info: MoveSourceInfo }>();
for (const axis of Object.keys(axisInfos) as Axis[]) {
  for (const info of axisInfos[axis].moveSourceInfos) byFamily.set(info.family, { axis, info });
}

export function firstOfType(axis: Axis, moveSourceType: MoveSourceType): MoveSourceInfo {
  const info = axisInfos[axis].moveSourceInfos.find(({ type }) => type === moveSourceType);
  if (!info) throw new Error(`Could not find a reference move (axis: ${axis}, move source type: ${moveSourceType})`);
  return info;
}

export function areQuantumMovesSameAxis(a: QuantumMove, b: QuantumMove): boolean {
  const axis = byFamily.get(a.family)?.axis;
  return axis !== undefined && axis === byFamily.get(b.family)?.axis;
}

/** The boundaries between which a move turns the layers. */
function boundariesOf({ innerLayer, outerLayer }: Move, info: MoveSourceInfo, diameter: number): [number, number] {
  switch (info.type) {
    case MoveSourceType.INDEXABLE_SLICE_NEAR:
      return [(innerLayer ?? 1) - 1, innerLayer ?? 1];
    case MoveSourceType.INDEXABLE_SLICE_FAR:
      return [diameter - (innerLayer ?? 1), diameter - (innerLayer ?? 1) + 1];
    case MoveSourceType.INDEXABLE_WIDE_NEAR:
      return [(outerLayer ?? 1) - 1, innerLayer ?? 2];
    case MoveSourceType.INDEXABLE_WIDE_FAR:
      return [diameter - (innerLayer ?? 2), diameter - ((outerLayer ?? 1) - 1)];
    case MoveSourceType.SPECIFIC_SLICE:
      return [info.from, info.to];
    case MoveSourceType.ROTATION:
      return [0, diameter];
  }
}

/** The one move that turns the layers between two boundaries. */
export function simplestMove(axis: Axis, from: number, to: number, amount: number): Move {
  const { family, direction } = firstOfType(axis, typeOfLayers(from, to));
  return new Move(family, amount * direction);
}

function typeOfLayers(from: number, to: number): MoveSourceType {
  if (to - from === 3) return MoveSourceType.ROTATION;
  if (to - from === 2) return from === 0 ? MoveSourceType.INDEXABLE_WIDE_NEAR : MoveSourceType.INDEXABLE_WIDE_FAR;
  if (from === 1) return MoveSourceType.SPECIFIC_SLICE;
  return from === 0 ? MoveSourceType.INDEXABLE_SLICE_NEAR : MoveSourceType.INDEXABLE_SLICE_FAR;
}

/**
 * What a run of moves about one axis comes to. Only the longest tail that is one turn of neighbouring layers is merged;
 * the moves before it stay as they are. A run with a move that no 3x3x3 has stays whole.
 */
export function simplifySameAxisMoves(moves: Move[], reduceAmounts = true): Move[] {
  const axis = moves[0] && byFamily.get(moves[0].family)?.axis;
  if (!axis) return moves;
  const { sliceDiameter } = axisInfos[axis];
  const changes = new Map<number, number>();
  const addAt = (boundary: number, amount: number) => {
    const sum = (changes.get(boundary) ?? 0) + amount;
    const change = reduceAmounts ? sum % 4 : sum;
    if (change === 0) changes.delete(boundary);
    else changes.set(boundary, change);
  };

  let mergedFrom = moves.length;
  let merged: Move[] = [];
  for (let i = moves.length - 1; i >= 0; i--) {
    const move = moves[i]!;
    const { info } = byFamily.get(move.family)!;
    const [from, to] = boundariesOf(move, info, sliceDiameter);
    if (from < 0 || from >= to || to > sliceDiameter) return moves;
    addAt(from, move.amount * info.direction);
    addAt(to, -move.amount * info.direction);
    if (changes.size !== 0 && changes.size !== 2) continue;
    mergedFrom = i;
    const [first, last] = [...changes.keys()].sort();
    merged = first === undefined ? [] : [simplestMove(axis, first, last!, changes.get(first)!)];
  }
  return [...moves.slice(0, mergedFrom), ...merged];
}

export const cube3x3x3SimplifyOptions: PuzzleSpecificSimplifyOptions = {
  quantumMoveOrder: () => 4,
  axis: { areQuantumMovesSameAxis, simplifySameAxisMoves },
};
