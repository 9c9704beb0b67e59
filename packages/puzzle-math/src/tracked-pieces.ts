/**
 * The coordinate of a few pieces among many: which positions they hold, in which order, and how they are turned.
 *
 * Its value is combination × width + arrangement. What a move does to the arrangement depends on the combination
 * alone, and few different things can happen, so the move tables stay small however many values there are.
 */

import { type BlockCoordinate, blockDistances } from './block-distances.ts';
import { Cnk, fact, getNPerm, setNPerm } from './permutations.ts';

/** Pieces of one kind, by position. As a move: where each position's piece comes from, and the turn that it gains. */
export interface Pieces {
  readonly perm: readonly number[];
  readonly ori: readonly number[];
}

export class TrackedPieces implements BlockCoordinate {
  /** The number of combinations. */
  readonly blocks: number;
  /** The number of arrangements within one. */
  readonly width: number;
  readonly moves: number;
  /** These two by combination × moves + move. */
  readonly combinationMoves: Uint16Array;
  readonly arrangementMoves: Uint16Array[] = [];
  private readonly orientations: number;

  /** `base` is the number of ways in which one piece can be turned. */
  constructor(
    private readonly positions: number,
    private readonly tracked: number,
    private readonly base: number,
    moves: readonly Pieces[],
  ) {
    this.orientations = base ** tracked;
    this.blocks = Cnk[positions]![tracked]!;
    this.width = fact[tracked]! * this.orientations;
    this.moves = moves.length;
    this.combinationMoves = new Uint16Array(this.blocks * moves.length);

    const rows: Uint16Array[] = [];
    const untouched = this.arrangementRow(0);
    const moved = { perm: new Array<number>(positions).fill(0), ori: [] as readonly number[] };
    const touched = moves.map(({ perm }) =>
      perm.reduce((bits, from, to) => (from === to ? bits : bits | (1 << to)), 0),
    );
    for (let combination = 0; combination < this.blocks; combination++) {
      const inOrder = this.inOrder(combination);
      const held = inOrder.reduce((bits, piece, position) => (piece < tracked ? bits | (1 << position) : bits), 0);
      moves.forEach(({ perm, ori }, move) => {
        const entry = combination * moves.length + move;
        if ((held & touched[move]!) === 0) {
          this.combinationMoves[entry] = combination;
          this.arrangementMoves[entry] = untouched;
          return;
        }
        for (let position = 0; position < positions; position++) moved.perm[position] = inOrder[perm[position]!]!;
        moved.ori = ori;
        const value = this.get(moved);
        const change = value % this.width;
        rows[change] ??= this.arrangementRow(change);
        this.combinationMoves[entry] = (value - change) / this.width;
        this.arrangementMoves[entry] = rows[change];
      });
    }
  }

  /** The value of the pieces numbered from `first` on; 0 when the lowest stand at home. */
  get({ perm, ori }: Pieces, first = 0): number {
    const order = new Array<number>(this.tracked);
    let left = this.tracked;
    let combination = 0;
    let orientation = 0;
    for (let position = this.positions - 1; left > 0; position--) {
      const piece = perm[position]! - first;
      if (piece < 0 || piece >= this.tracked) continue;
      combination += Cnk[position]![left--]!;
      order[left] = piece;
      orientation = orientation * this.base + ori[position]!;
    }
    return combination * this.width + getNPerm(order) * this.orientations + orientation;
  }

  move(value: number, move: number): number {
    const combination = (value / this.width) | 0;
    const entry = combination * this.moves + move;
    return (
      this.combinationMoves[entry]! * this.width + this.arrangementMoves[entry]![value - combination * this.width]!
    );
  }

  nextBlock(combination: number, move: number): number {
    return this.combinationMoves[combination * this.moves + move]!;
  }

  nextPlaces(combination: number, move: number): Uint16Array {
    return this.arrangementMoves[combination * this.moves + move]!;
  }

  /** Distances by combination × size + value of a second coordinate, which is given by its moves and solved at 0. */
  distancesBeside(rows: readonly Uint16Array[], solved = 0): Uint8Array {
    const { blocks, moves } = this;
    const width = rows[0]!.length;
    const nextBlock = (combination: number, move: number) => this.nextBlock(combination, move);
    const nextPlaces = (_: number, move: number) => rows[move]!;
    return blockDistances({ blocks, width, moves, nextBlock, nextPlaces }, [Math.floor(solved / this.width) * width]);
  }

  /** The tracked pieces in rising order on a combination's positions; an untracked number everywhere else. */
  private inOrder(combination: number): number[] {
    const perm = new Array<number>(this.positions).fill(this.tracked);
    let rest = combination;
    for (let position = this.positions - 1, left = this.tracked; left > 0; position--) {
      if (rest < Cnk[position]![left]!) continue;
      rest -= Cnk[position]![left--]!;
      perm[position] = left;
    }
    return perm;
  }

  /** What becomes of every arrangement under a move that makes `change` of the plain one. */
  private arrangementRow(change: number): Uint16Array {
    const { tracked, base, orientations } = this;
    const perm = setNPerm([], Math.floor(change / orientations), tracked);
    const turned = orientationRow({ perm, ori: digitsOf(change % orientations, tracked, base) }, base);
    const row = new Uint16Array(this.width);
    permutationRow(perm).forEach((order, rank) => {
      for (let i = 0; i < orientations; i++) row[rank * orientations + i] = order * orientations + turned[i]!;
    });
    return row;
  }
}

/** What a move makes of each permutation of its positions, by rank. */
export function permutationRow(move: readonly number[]): Uint16Array {
  const [before, after] = [[...move], [...move]];
  const row = new Uint16Array(fact[move.length]!);
  for (let rank = 0; rank < row.length; rank++) {
    setNPerm(before, rank, move.length);
    for (let i = 0; i < move.length; i++) after[i] = before[move[i]!]!;
    row[rank] = getNPerm(after);
  }
  return row;
}

/** What a move makes of each `orientationNumber` of its positions. */
export function orientationRow({ perm, ori }: Pieces, base: number): Uint16Array {
  const row = new Uint16Array(base ** perm.length);
  let filled = 1;
  // Digit by digit: each position's orientation adds its own term, wherever the move takes it.
  for (let from = 0; from < perm.length; from++, filled *= base) {
    const to = perm.indexOf(from);
    for (let digit = base - 1; digit >= 0; digit--) {
      const term = ((digit + ori[to]!) % base) * base ** to;
      for (let i = 0; i < filled; i++) row[digit * filled + i] = row[i]! + term;
    }
  }
  return row;
}

/** Orientations as digits, the first position's the lowest. */
export const orientationNumber = (ori: readonly number[], base: number): number =>
  ori.reduceRight((number, digit) => number * base + digit, 0);

const digitsOf = (number: number, length: number, base: number): number[] =>
  Array.from({ length }, (_, i) => Math.floor(number / base ** i) % base);
