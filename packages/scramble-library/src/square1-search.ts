/**
 * Finds a short way from the solved Square-1 to a state: first to cube shape, then on inside it.
 *
 * The order of the moves decides which of equally short ways becomes the scramble, so it stays as it is.
 */

import { FullCube_getShapeIdx, FullCube_getSquare, SqCubie, shapeTables, squareTables } from './square1-model.ts';

type LastMove = 0 | 1 | 2 | 3;
const none = 0;
const slice = 1;
const top = 2;
const bottom = 3;

const lastMoves = 6;

/** What leads from the solved puzzle to a state without a corner across a cut; nothing when the search finds no way. */
export function Search_solution(state: SqCubie): string | undefined {
  const { Shape_TopMove, Shape_BottomMove, Shape_TwistMove, ShapePrun } = shapeTables();
  const { Square_TwistMove, Square_TopMove, Square_BottomMove, SquarePrun, SlicedPrun } = squareTables();
  const moves: number[] = [];
  let length1 = 0;
  let maxlen2 = 0;
  let anyLength = false;

  const shape = FullCube_getShapeIdx(state);
  const distance = ShapePrun[shape];
  if (distance === undefined) return undefined;
  for (length1 = distance; length1 < 100; length1++) {
    maxlen2 = Math.min(32 - length1, 17);
    if (phase1(shape, distance, length1, 0, none)) return Search_move2string(moves, length1);
  }
  return undefined;

  function phase1(from: number, prun: number, left: number, depth: number, last: LastMove): boolean {
    // With four moves or more the way may leave cube shape and come back.
    if (prun === 0 && left < 4) return left === 0 && startPhase2();
    if (last !== slice) {
      const next = Shape_TwistMove[from]!;
      const far = ShapePrun[next]!;
      if (far < left) {
        moves[depth] = 0;
        if (phase1(next, far, left - 1, depth + 1, slice)) return true;
      }
    }
    if (last <= slice && turnShape(top, from, left, depth)) return true;
    return last <= top && turnShape(bottom, from, left, depth);
  }

  /** Tries the turns of one layer that leave no corner across a cut; of the bottom only those below a half turn. */
  function turnShape(layer: typeof top | typeof bottom, from: number, left: number, depth: number): boolean {
    const isTop = layer === top;
    const table = isTop ? Shape_TopMove : Shape_BottomMove;
    const end = isTop ? 12 : 6;
    for (let entry = table[from]!, turned = entry & 15; turned < end; ) {
      const next = entry >> 4;
      const far = ShapePrun[next]!;
      if (far > left) break;
      if (far < left) {
        moves[depth] = isTop ? turned : -turned;
        if (phase1(next, far, left - 1, depth + 1, layer)) return true;
      }
      entry = table[next]!;
      turned += entry & 15;
    }
    return false;
  }

  function startPhase2(): boolean {
    const reached = new SqCubie();
    reached.copy(state);
    for (let i = 0; i < length1; i++) reached.doMove(moves[i]!);
    const { edgeperm, cornperm, topEdgeFirst, botEdgeFirst, ml } = FullCube_getSquare(reached);
    const shortest = Math.max(SquarePrun[(edgeperm << 1) | ml]!, SquarePrun[(cornperm << 1) | ml]!);
    if (shortest >= maxlen2) return false;
    // Most starts have no solution. One pass over all lengths tells, instead of one for each.
    anyLength = true;
    if (!phase2(edgeperm, cornperm, topEdgeFirst, botEdgeFirst, ml, maxlen2 - 1, length1, slice)) return false;
    anyLength = false;
    for (let length2 = shortest; length2 < maxlen2; length2++) {
      if (phase2(edgeperm, cornperm, topEdgeFirst, botEdgeFirst, ml, length2, length1, slice)) {
        moves.length = length1 + length2;
        return true;
      }
    }
    return false;
  }

  function phase2(
    edge: number,
    corner: number,
    topEdgeFirst: boolean,
    botEdgeFirst: boolean,
    ml: number,
    left: number,
    depth: number,
    last: LastMove,
  ): boolean {
    if (left === 0 || anyLength) {
      if ((edge | corner | ml) === 0 && !topEdgeFirst && botEdgeFirst) return true;
      if (left === 0) return false;
    }
    if (last !== slice && topEdgeFirst === botEdgeFirst) {
      const nextEdge = Square_TwistMove[edge]!;
      const nextCorner = Square_TwistMove[corner]!;
      const flipped = ml ^ 1;
      const begins = (flipped << 1) | (topEdgeFirst ? 1 : 0);
      if (SlicedPrun[(nextEdge << 2) | begins]! < left && SlicedPrun[(nextCorner << 2) | begins]! < left) {
        moves[depth] = 0;
        if (phase2(nextEdge, nextCorner, topEdgeFirst, botEdgeFirst, flipped, left - 1, depth + 1, slice)) return true;
      }
    }
    if (last <= slice && turnLayer(top, edge, corner, topEdgeFirst, botEdgeFirst, ml, left, depth)) return true;
    return last <= top && turnLayer(bottom, edge, corner, topEdgeFirst, botEdgeFirst, ml, left, depth);
  }

  /** Tries the turns of one layer, one piece farther each time. */
  function turnLayer(
    layer: typeof top | typeof bottom,
    edge: number,
    corner: number,
    topEdgeFirst: boolean,
    botEdgeFirst: boolean,
    ml: number,
    left: number,
    depth: number,
  ): boolean {
    const isTop = layer === top;
    const table = isTop ? Square_TopMove : Square_BottomMove;
    let within = left;
    let nextEdge = edge;
    let nextCorner = corner;
    let edgeFirst = isTop ? topEdgeFirst : botEdgeFirst;
    let turned = 0;
    for (;;) {
      edgeFirst = !edgeFirst;
      if (edgeFirst) {
        nextEdge = table[nextEdge]!;
        turned += 1;
      } else {
        nextCorner = table[nextCorner]!;
        turned += 2;
      }
      if (turned >= 12) return false;
      // Half turns of the bottom and more are tried only among the last moves.
      if (turned >= 6 && within > lastMoves && !isTop) {
        if (!anyLength) return false;
        within = lastMoves;
      }
      const farEdge = SquarePrun[(nextEdge << 1) | ml]!;
      const farCorner = SquarePrun[(nextCorner << 1) | ml]!;
      if (farEdge > within || farCorner > within) return false;
      if (farEdge === within || farCorner === within) continue;
      moves[depth] = isTop ? turned : -turned;
      const nextTop = isTop ? edgeFirst : topEdgeFirst;
      const nextBot = isTop ? botEdgeFirst : edgeFirst;
      if (phase2(nextEdge, nextCorner, nextTop, nextBot, ml, within - 1, depth + 1, layer)) return true;
    }
  }
}

/** Writes the inverse of the moves found. Backquotes mark the slice at which the puzzle leaves cube shape. */
function Search_move2string(moves: readonly number[], length1: number): string {
  let text = '';
  let topAmount = 0;
  let bottomAmount = 0;
  const inverse = (slots: number) => (slots < 6 ? -slots : 12 - slots);
  const turns = () => (topAmount || bottomAmount ? ` (${topAmount},${bottomAmount})` : '');
  for (let i = moves.length - 1; i >= 0; i--) {
    const move = moves[i]!;
    if (move > 0) {
      topAmount = inverse(move);
    } else if (move < 0) {
      bottomAmount = inverse(-move);
    } else {
      text += turns() + (i === length1 - 1 ? '`/`' : '/');
      topAmount = bottomAmount = 0;
    }
  }
  const last = turns();
  return last ? `${text}${last} ` : text;
}
