/**
 * Whole-number coordinates of puzzle pieces: permutations, orientations and arrangements of coloured pieces.
 *
 * The numbering is lexicographic throughout and never changes: random-state scramblers draw coordinates, so a
 * seeded scramble is the same on every device only while a number keeps standing for the same pieces.
 */

/** A list that the operations here read and write: plain or typed. */
export interface NumberList {
  [index: number]: number;
  readonly length: number;
}

/** Above this size ranks leave the two packed words and are counted directly. */
const packedSize = 15;

/** Binomial coefficients: `Cnk[n][k]`, 0 for k above n. */
export const Cnk: readonly (readonly number[])[] = binomials(32);

/** Factorials up to 32!, exact up to 22!. */
export const fact: readonly number[] = factorials(32);

/** Ranks of the products of all permutations of four items: `permMul4[i][j]` is the rank of k ↦ i[j[k]]. */
export const permMul4: readonly (readonly number[])[] = productsOfFour();

/** Writes the permutation of rank `idx` into the first `n` entries; a negative `even` numbers the even ones alone. */
export function setNPerm(arr: number[], idx: number, n: number, even?: number): number[];
export function setNPerm<T extends NumberList>(arr: T, idx: number, n: number, even?: number): T;
export function setNPerm(arr: NumberList, idx: number, n: number, even = 0): NumberList {
  let rest = even < 0 ? idx * 2 : idx;
  let parity = 0;
  if (n <= packedSize) {
    // The values not yet placed, in order, one in four bits.
    let low = 0x76543210;
    let high = 0xfedcba98;
    for (let i = 0; i < n - 1; i++) {
      const weight = fact[n - 1 - i]!;
      const digit = Math.floor(rest / weight);
      rest -= digit * weight;
      parity ^= digit;
      if (digit < 8) {
        const shift = digit * 4;
        const below = (1 << shift) - 1;
        arr[i] = (low >>> shift) & 15;
        low = (low & below) | ((low >>> 4) & ~below) | (high << 28);
        high >>>= 4;
      } else {
        const shift = digit * 4 - 32;
        const below = (1 << shift) - 1;
        arr[i] = (high >>> shift) & 15;
        high = (high & below) | ((high >>> 4) & ~below);
      }
    }
    if (n > 0) arr[n - 1] = low & 15;
  } else {
    arr[n - 1] = 0;
    for (let i = n - 2; i >= 0; i--) {
      const digit = rest % (n - i);
      rest = Math.floor(rest / (n - i));
      parity ^= digit;
      arr[i] = digit;
      for (let j = i + 1; j < n; j++) if (arr[j]! >= digit) arr[j]! += 1;
    }
  }
  if (even < 0 && parity & 1) {
    const last = arr[n - 1]!;
    arr[n - 1] = arr[n - 2]!;
    arr[n - 2] = last;
  }
  return arr;
}

/** The rank of the permutation in the first `n` entries; a negative `even` ranks it among the even ones. */
export function getNPerm(arr: NumberList, n = arr.length, even = 0): number {
  let rank = 0;
  if (n <= packedSize) {
    // Field v counts the values below v that are not yet placed.
    let low = 0x76543210;
    let high = 0xfedcba98;
    for (let i = 0; i < n - 1; i++) {
      const shift = arr[i]! * 4;
      if (shift < 32) {
        rank = rank * (n - i) + ((low >>> shift) & 15);
        high -= 0x11111111;
        low -= 0x11111110 << shift;
      } else {
        rank = rank * (n - i) + ((high >>> (shift - 32)) & 15);
        high -= 0x11111110 << (shift - 32);
      }
    }
  } else {
    for (let i = 0; i < n - 1; i++) {
      let smaller = 0;
      for (let j = i + 1; j < n; j++) if (arr[j]! < arr[i]!) smaller++;
      rank = rank * (n - i) + smaller;
    }
  }
  return even < 0 ? Math.floor(rank / 2) : rank;
}

/** The parity, 0 even or 1 odd, of the permutation of `n` items with this rank. */
export function getNParity(idx: number, n: number): number {
  let rest = idx;
  let parity = 0;
  for (let i = n - 2; i >= 0; i--) {
    parity ^= rest % (n - i);
    rest = Math.floor(rest / (n - i));
  }
  return parity & 1;
}

/** Writes orientations of base |evenbase|; a negative `evenbase` makes entry 0 complete their sum to 0. */
export function setNOri(arr: number[], idx: number, n: number, evenbase: number): number[];
export function setNOri<T extends NumberList>(arr: T, idx: number, n: number, evenbase: number): T;
export function setNOri(arr: NumberList, idx: number, n: number, evenbase: number): NumberList {
  const base = Math.abs(evenbase);
  let rest = idx;
  let sum = 0;
  for (let i = 1; i < n; i++) {
    const digit = rest % base;
    rest = Math.floor(rest / base);
    sum += digit;
    arr[i] = digit;
  }
  arr[0] = evenbase < 0 ? (base * n - sum) % base : rest;
  return arr;
}

/** The number of these orientations; entries may stand above the base. */
export function getNOri(arr: NumberList, n: number, evenbase: number): number {
  const base = Math.abs(evenbase);
  let idx = evenbase < 0 ? 0 : arr[0]! % base;
  for (let i = n - 1; i > 0; i--) idx = idx * base + (arr[i]! % base);
  return idx;
}

/** "p": permutations, "o": orientations, "c": arrangements of coloured pieces. */
export type CoordKind = 'p' | 'o' | 'c';

/** A numbering of lists: `set` writes the list of an index, `get` reads it back. */
export class Coord {
  /** The number of pieces of each colour, of kind "c". */
  readonly cnts: readonly number[] = [];
  readonly cntn: number = 0;
  /** Where each colour's pieces begin when sorted. */
  readonly cums: readonly number[] = [0];
  /** The number of pieces. */
  readonly n: number;
  /** The number of arrangements, of kind "c". */
  readonly x: number = 0;
  private readonly left: Int32Array = new Int32Array(0);

  constructor(
    readonly kind: CoordKind,
    readonly length: number,
    readonly evenbase: number | readonly number[] = 0,
  ) {
    this.n = length;
    if (kind !== 'c') return;
    if (typeof evenbase === 'number') throw new Error('arrangements need a count for each colour');
    this.cnts = [...evenbase];
    this.cntn = this.cnts.length;
    const cums = [0];
    let arrangements = 1;
    let n = 0;
    for (const count of this.cnts) {
      for (let j = 1; j <= count; j++) arrangements = (arrangements * ++n) / j;
      cums.push(n);
    }
    this.cums = cums;
    this.n = n;
    this.x = Math.round(arrangements);
    this.left = new Int32Array(this.cntn);
  }

  get(arr: NumberList): number {
    if (this.kind === 'p') return getNPerm(arr, this.length, this.evenbase as number);
    if (this.kind === 'o') return getNOri(arr, this.length, this.evenbase as number);
    const { left, n } = this;
    left.set(this.cnts);
    let idx = 0;
    let remaining = this.x;
    for (let i = 0; i < n; i++) {
      const colour = arr[i]!;
      let smaller = 0;
      for (let j = 0; j < colour; j++) smaller += left[j]!;
      idx += Math.round((remaining * smaller) / (n - i));
      remaining = Math.round((remaining * left[colour]!) / (n - i));
      left[colour]! -= 1;
    }
    return idx;
  }

  set(arr: number[], idx: number): number[];
  set<T extends NumberList>(arr: T, idx: number): T;
  set(arr: NumberList, idx: number): NumberList {
    if (this.kind === 'p') return setNPerm(arr, idx, this.length, this.evenbase as number);
    if (this.kind === 'o') return setNOri(arr, idx, this.length, this.evenbase as number);
    const { left, n } = this;
    left.set(this.cnts);
    let rest = idx;
    let remaining = this.x;
    for (let i = 0; i < n; i++) {
      for (let colour = 0; colour < this.cntn; colour++) {
        if (left[colour] === 0) continue;
        const here = Math.round((remaining * left[colour]!) / (n - i));
        if (rest < here) {
          arr[i] = colour;
          left[colour]! -= 1;
          remaining = here;
          break;
        }
        rest -= here;
      }
    }
    return arr;
  }
}

/** The number of set bits of a 32-bit value. */
export function bitCount(x: number): number {
  let v = x - ((x >>> 1) & 0x55555555);
  v = (v & 0x33333333) + ((v >>> 2) & 0x33333333);
  return Math.imul((v + (v >>> 4)) & 0x0f0f0f0f, 0x01010101) >>> 24;
}

type Circle = <T>(arr: { [index: number]: T }, ...places: number[]) => Circle;

/** Moves the entry at each place to the next place named, the last to the first; calls chain. */
export const circle: Circle = (arr, ...places) => {
  const last = places.length - 1;
  const carried = arr[places[last]!]!;
  for (let i = last; i > 0; i--) arr[places[i]!] = arr[places[i - 1]!]!;
  arr[places[0]!] = carried;
  return circle;
};

/** A four-cycle from a over b and c to d that also flips each entry it moves when `ori` is 1. */
export function circleOri(arr: NumberList, a: number, b: number, c: number, d: number, ori: number): void {
  const carried = arr[d]!;
  arr[d] = arr[c]! ^ ori;
  arr[c] = arr[b]! ^ ori;
  arr[b] = arr[a]! ^ ori;
  arr[a] = carried ^ ori;
}

type Acycle = (arr: NumberList, perm: readonly number[], pow?: number, ori?: readonly number[]) => Acycle;

/**
 * Cycles the entries named by `perm` by `pow` steps; calls chain.
 *
 * `ori` holds a value for each place of the cycle and the base last. Entries grow beyond the base: readers reduce them.
 */
export const acycle: Acycle = (arr, perm, pow = 1, ori) => {
  const size = perm.length;
  const before = perm.map((place) => arr[place]!);
  for (let i = 0; i < size; i++) {
    const j = (i + pow) % size;
    arr[perm[j]!] = before[i]! + (ori ? ori[j]! - ori[i]! + ori[size]! : 0);
  }
  return acycle;
};

/** The edges that a turn of F, R, U, B, L or D carries round, and whether it flips them. */
const edgeTurns: readonly (readonly [a: number, b: number, c: number, d: number, ori: number])[] = [
  [0, 7, 8, 4, 1],
  [3, 6, 11, 7, 0],
  [0, 1, 2, 3, 0],
  [2, 5, 10, 6, 1],
  [1, 4, 9, 5, 0],
  [11, 10, 9, 8, 0],
];

/** Turns one face, numbered F, R, U, B, L, D, on twelve edge entries that carry a flip bit. */
export function edgeMove(arr: NumberList, m: number): void {
  const turn = edgeTurns[m];
  if (turn) circleOri(arr, ...turn);
}

/** The product of two permutations, p1 first: `prod[i] = p1[p2[i]]`, with their orientations if a base is given. */
export function permOriMult(
  p1: NumberList,
  p2: NumberList,
  prod: NumberList,
  o1?: NumberList,
  o2?: NumberList,
  ori?: NumberList,
  oriMod?: number,
): void {
  for (let i = 0; i < p2.length; i++) {
    if (oriMod) ori![i] = (o1![p2[i]!]! + o2![i]!) % oriMod;
    prod[i] = p1[p2[i]!]!;
  }
}

/** A move on an index, or on the list that a coordinate gives for it. */
export type IndexMove = (index: number, move: number) => number;
export type ListMove = readonly [
  move: (list: number[], move: number) => unknown,
  kind: CoordKind,
  length: number,
  evenbase?: number | readonly number[],
];

/** One row for each move: the index that it leads to from each index. */
export type MoveTable = Int32Array[];

/** Fills a move table over the indices 0..size−1. */
export function createMove(moveTable: MoveTable, size: number, doMove: IndexMove | ListMove, N_MOVES = 6): void {
  let next: IndexMove;
  if (typeof doMove === 'function') {
    next = doMove;
  } else {
    const [turn, kind, length, evenbase] = doMove;
    const coord = new Coord(kind, length, evenbase);
    const list: number[] = new Array(coord.n).fill(0);
    next = (index, move) => {
      turn(coord.set(list, index), move);
      return coord.get(list);
    };
  }
  for (let move = 0; move < N_MOVES; move++) {
    const row = new Int32Array(size);
    for (let index = 0; index < size; index++) row[index] = next(index, move);
    moveTable[move] = row;
  }
}

/** Numbers every state that can be reached, nearest first, and gives the move table over them; −1: no such move. */
export function createMoveHash<State, Move, Hash>(
  initState: State,
  validMoves: readonly Move[],
  hashFunc: (state: State) => Hash,
  moveFunc: (state: State, move: Move) => State | null | undefined,
): [moveTable: number[][], indexOf: Map<Hash, number>] {
  const states = [initState];
  const indexOf = new Map([[hashFunc(initState), 0]]);
  const moveTable: number[][] = validMoves.map(() => []);
  for (let i = 0; i < states.length; i++) {
    for (let m = 0; m < validMoves.length; m++) {
      const next = moveFunc(states[i]!, validMoves[m]!);
      if (next === null || next === undefined) {
        moveTable[m]![i] = -1;
        continue;
      }
      const hash = hashFunc(next);
      let index = indexOf.get(hash);
      if (index === undefined) {
        index = states.length;
        indexOf.set(hash, index);
        states.push(next);
      }
      moveTable[m]![i] = index;
    }
  }
  return [moveTable, indexOf];
}

function binomials(size: number): number[][] {
  const rows: number[][] = [];
  for (let i = 0; i < size; i++) {
    const row: number[] = new Array(size).fill(0);
    row[0] = 1;
    for (let j = 1; j <= i; j++) row[j] = rows[i - 1]![j - 1]! + rows[i - 1]![j]!;
    rows.push(row);
  }
  return rows;
}

function factorials(last: number): number[] {
  const values = [1];
  for (let i = 1; i <= last; i++) values.push(values[i - 1]! * i);
  return values;
}

function productsOfFour(): number[][] {
  const all = Array.from({ length: 24 }, (_, rank) => setNPerm([0, 0, 0, 0], rank, 4));
  return all.map((p) => all.map((q) => getNPerm(q.map((k) => p[k]!))));
}
