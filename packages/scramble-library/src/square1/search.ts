/**
 * Finds a short way from the solved Square-1 to a state: first to cube shape, then on inside it.
 *
 * The order of the moves decides which of equally short ways becomes the scramble, so it stays as it is.
 */

import { FullCube_getShapeIdx, type ShapeTables, SqCubie, shapeTables } from './model.ts';
import {
  FullCube_getSquare,
  longestPhase2,
  type SquareTables,
  squareTables,
  turnedMembers,
  turnedPlace,
  wordsPerDistance,
} from './square.ts';

type LastMove = 0 | 1 | 2 | 3;
const none = 0;
const slice = 1;
const top = 2;
const bottom = 3;

const longest = 31;
/** Half turns of the bottom and more are tried only among so many last moves. */
const lastMoves = 6;

/** What happens between two slices in cube shape: a turn of the top, of the bottom, or of both. */
interface LayerTurns {
  /** In slots. */
  readonly top: number;
  readonly bottom: number;
  readonly length: number;
  /** The quarter turns that edges and corners make. */
  readonly edges: number;
  readonly corners: number;
  /** Afterwards: 2 if a corner begins the top, plus 1 if one begins the bottom. */
  readonly begins: number;
}

const solvedBegins = 1;

/** Every turn of a layer that begins with a corner (1) or an edge (0), from none on, one piece farther each time. */
const turnsOfLayer = (begins: number) =>
  Array.from({ length: 8 }, (_, pieces) => {
    const corners = (pieces + begins) >> 1;
    const edges = pieces - corners;
    return { slots: edges + 2 * corners, edges: edges & 3, corners: corners & 3, begins: begins ^ (pieces & 1) };
  });

/** By what begins the layers, in the order in which they are tried: those without the top last. */
const layerTurns: readonly (readonly LayerTurns[])[] = [0, 1, 2, 3].map((begins) => {
  const [still, ...tops] = turnsOfLayer(begins >> 1);
  return [...tops, still!].flatMap((up) =>
    turnsOfLayer(begins & 1).map((down) => ({
      top: up.slots,
      bottom: down.slots,
      length: Math.sign(up.slots) + Math.sign(down.slots),
      edges: up.edges * 4 + down.edges,
      corners: up.corners * 4 + down.corners,
      begins: up.begins * 2 + down.begins,
    })),
  );
});
/** A slice keeps the cube shape when both layers begin alike. */
const beforeSlice = layerTurns.map((all) => all.filter(({ length, begins }) => length > 0 && begins % 3 === 0));
/**
 * The same, split by whether both layers then begin with an edge or with a corner. In each half edges and corners
 * differ by the same quarter turns throughout, so that all 16 choices can be judged at once.
 */
const sliceChoices = beforeSlice.map((all) =>
  [0, 3].map((begins) => {
    const half = all.filter((turns) => turns.begins === begins);
    const { edges, corners } = half[0]!;
    /** By the further quarter turns, a bit for the place of that choice in `beforeSlice`. */
    const choiceBits = new Int32Array(16);
    let shortBottoms = 0;
    for (let further = 0; further < 16; further++) {
      const turns = half.find((choice) => choice.edges === turnedPlace(edges, further));
      if (turns) choiceBits[further] = 1 << all.indexOf(turns);
      if (turns && turns.bottom < 6) shortBottoms |= 1 << further;
    }
    return { edges, corners, shortest: Math.min(...half.map(({ length }) => length)), shortBottoms, choiceBits };
  }),
);
const beforeSolved = layerTurns.map((all) => all.filter(({ begins }) => begins === solvedBegins));

/** What leads from the solved puzzle to a state without a corner across a cut; nothing when the search finds no way. */
export function Search_solution(state: SqCubie): string | undefined {
  return new Search_Search(state, shapeTables(), squareTables()).run();
}

class Search_Search {
  private readonly moves: number[] = new Array(longest + 1).fill(0);
  private readonly reached = new SqCubie();
  private length1 = 0;
  /** Phase 2 only asks whether there is a way of at most so many moves. */
  private anyLength = false;

  constructor(
    private readonly state: SqCubie,
    private readonly shapes: ShapeTables,
    private readonly squares: SquareTables,
  ) {}

  run(): string | undefined {
    const shape = FullCube_getShapeIdx(this.state);
    const distance = this.shapes.ShapePrun[shape];
    if (distance === undefined) return undefined;
    for (this.length1 = distance; this.length1 <= longest; this.length1++) {
      if (this.phase1(shape, distance, this.length1, 0, none)) return Search_move2string(this.moves, this.length1);
    }
    return undefined;
  }

  private phase1(from: number, prun: number, left: number, depth: number, last: LastMove): boolean {
    // With four moves or more the way may leave cube shape and come back.
    if (prun === 0 && left < 4) return left === 0 && this.startPhase2();
    if (last !== slice) {
      const next = this.shapes.Shape_TwistMove[from]!;
      const far = this.shapes.ShapePrun[next]!;
      if (far < left) {
        this.moves[depth] = 0;
        if (this.phase1(next, far, left - 1, depth + 1, slice)) return true;
      }
    }
    if (last <= slice && this.turnShape(top, from, left, depth)) return true;
    return last <= top && this.turnShape(bottom, from, left, depth);
  }

  /** Tries the turns of one layer that leave no corner across a cut; of the bottom only those below a half turn. */
  private turnShape(layer: typeof top | typeof bottom, from: number, left: number, depth: number): boolean {
    const { Shape_TopMove, Shape_BottomMove, ShapePrun } = this.shapes;
    const isTop = layer === top;
    const table = isTop ? Shape_TopMove : Shape_BottomMove;
    const end = isTop ? 12 : 6;
    for (let entry = table[from]!, turned = entry & 15; turned < end; ) {
      const next = entry >> 4;
      const far = ShapePrun[next]!;
      if (far > left) break;
      if (far < left) {
        this.moves[depth] = isTop ? turned : -turned;
        if (this.phase1(next, far, left - 1, depth + 1, layer)) return true;
      }
      entry = table[next]!;
      turned += entry & 15;
    }
    return false;
  }

  private startPhase2(): boolean {
    const { reached, moves, length1 } = this;
    reached.copy(this.state);
    for (let i = 0; i < length1; i++) reached.doMove(moves[i]!);
    const { edgeperm, cornperm, topEdgeFirst, botEdgeFirst, ml } = FullCube_getSquare(reached);
    const edge = this.squares.placeOfRank[edgeperm]!;
    const corner = this.squares.placeOfRank[cornperm]!;
    const begins = (topEdgeFirst ? 2 : 0) + (botEdgeFirst ? 1 : 0);
    const limit = Math.min(longest - length1, longestPhase2);
    // Most starts have no solution. One pass over all lengths tells, instead of one for each.
    this.anyLength = true;
    if (!this.phase2(edge, corner, begins, ml, limit, length1)) return false;
    this.anyLength = false;
    for (let length2 = 0; length2 <= limit; length2++) {
      if (this.phase2(edge, corner, begins, ml, length2, length1)) {
        moves.length = length1 + length2;
        return true;
      }
    }
    return false;
  }

  /** Goes on after a slice: layer turns, then the next slice unless they solve the puzzle. */
  private phase2(edge: number, corner: number, begins: number, ml: number, left: number, depth: number): boolean {
    if (ml === 0 && (edge | corner) < 16 && this.finish(edge, corner, begins, left, depth)) return true;
    const { Square_TwistMove, SquarePrun } = this.squares;
    const choices = beforeSlice[begins]!;
    for (let open = this.promising(edge, corner, begins, ml, left); open; open &= open - 1) {
      const turns = choices[31 - Math.clz32(open & -open)]!;
      let rest = left - turns.length;
      if (turns.bottom >= 6 && rest >= lastMoves) {
        if (!this.anyLength) continue;
        rest = lastMoves - 1;
      }
      if (rest < 2) continue;
      const words = rest * wordsPerDistance + ((ml << 1) | (turns.begins & 1));
      const nextEdge = turnedPlace(edge, turns.edges);
      const nextCorner = turnedPlace(corner, turns.corners);
      const edgeInReach = SquarePrun[words + ((edge >> 4) << 2)]! >> (nextEdge & 15);
      const cornerInReach = SquarePrun[words + ((corner >> 4) << 2)]! >> (nextCorner & 15);
      if (!(edgeInReach & cornerInReach & 1)) continue;
      const next = this.record(turns, depth);
      this.moves[next] = 0;
      const slicedEdge = Square_TwistMove[nextEdge]!;
      if (this.phase2(slicedEdge, Square_TwistMove[nextCorner]!, turns.begins, ml ^ 1, rest - 1, next + 1)) return true;
    }
    return false;
  }

  /** The choices of `beforeSlice`, as bits, that the distances do not rule out at a first look. */
  private promising(edge: number, corner: number, begins: number, ml: number, left: number): number {
    let open = 0;
    for (let half = 0; half < 2; half++) {
      const { edges, corners, shortest, shortBottoms, choiceBits } = sliceChoices[begins]![half]!;
      const rest = left - shortest;
      if (rest < 2) continue;
      const nextEdge = turnedPlace(edge, edges);
      const nextCorner = turnedPlace(corner, corners);
      const layers = (ml << 1) | half;
      let found =
        (this.inReach(nextEdge, nextCorner, layers, rest) & shortBottoms) |
        this.inReach(nextEdge, nextCorner, layers, Math.min(rest, lastMoves - 1));
      for (; found; found &= found - 1) open |= choiceBits[31 - Math.clz32(found & -found)]!;
    }
    return open;
  }

  /** The quarter turns, as bits, after which both the edges and the corners are at most `distance` moves away. */
  private inReach(edge: number, corner: number, layers: number, distance: number): number {
    const words = distance * wordsPerDistance + layers;
    const edges = this.squares.SquarePrun[words + ((edge >> 4) << 2)]!;
    const corners = edges && this.squares.SquarePrun[words + ((corner >> 4) << 2)]!;
    return corners && turnedMembers(edges, edge) & turnedMembers(corners, corner);
  }

  /** Whether layer turns alone solve the puzzle in the moves that are left. */
  private finish(edge: number, corner: number, begins: number, left: number, depth: number): boolean {
    for (const turns of beforeSolved[begins]!) {
      if (turnedPlace(edge, turns.edges) !== 0 || turnedPlace(corner, turns.corners) !== 0) continue;
      this.record(turns, depth);
      return this.anyLength ? turns.length <= left : turns.length === left;
    }
    return false;
  }

  /** Answers the depth after the turns. */
  private record(turns: LayerTurns, depth: number): number {
    let next = depth;
    if (turns.top) this.moves[next++] = turns.top;
    if (turns.bottom) this.moves[next++] = -turns.bottom;
    return next;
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
