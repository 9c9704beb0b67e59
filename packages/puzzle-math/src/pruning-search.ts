/**
 * Distance tables and iterative-deepening searches over coordinates: what random-state scramblers solve with.
 *
 * The order in which moves are tried, and the lengths, are part of the behaviour. They decide which of many
 * solutions becomes the scramble and which drawn states are refused, so a quicker order would change every
 * seeded scramble.
 */

import { createMove, type IndexMove, type ListMove, type MoveTable } from './permutations.ts';

/** Distances of four bits, eight to a word; 15: farther than 14 moves, or never reached. */
export type PruningTable = Int32Array;

const unreached = 15;

/** An empty table, to be filled by `createPrun`. */
export const pruningTable = (size: number): PruningTable => new Int32Array(Math.ceil(size / 8));

export function getPruning(table: PruningTable, index: number): number {
  return (table[index >> 3]! >> ((index & 7) << 2)) & 15;
}

/**
 * Fills a table with the distance of each index from the start indices, in layers.
 *
 * From layer `N_INV` on it looks back from the indices not yet reached, which are few by then. Layers end at 14:
 * in four bits a longer distance could not be told from none. A limit of 0 stands for the usual one.
 */
export function createPrun(
  prun: PruningTable,
  init: number | readonly number[],
  size: number,
  maxd: number | undefined,
  doMove: MoveTable | IndexMove,
  N_MOVES?: number,
  N_POWER?: number,
  N_INV?: number,
): void {
  const [moves, powers, firstBackward] = [N_MOVES || 6, N_POWER || 3, N_INV || 256];
  const rows = typeof doMove === 'function' ? undefined : doMove;
  const turn = typeof doMove === 'function' ? doMove : (index: number, move: number) => rows![move]![index]!;
  const lastLayer = Math.min(maxd || 256, unreached - 2);
  prun.fill(-1);
  for (const start of typeof init === 'number' ? [init] : init) prun[start >> 3]! ^= unreached << ((start & 7) << 2);

  for (let layer = 0; layer <= lastLayer; layer++) {
    const backward = layer >= firstBackward;
    const scanned = backward ? unreached : layer;
    const wanted = backward ? layer : unreached;
    const mark = (layer + 1) ^ unreached;
    let found = 0;
    for (let p = 0; p < size; p++) {
      const word = prun[p >> 3]!;
      if (!backward && word === -1) {
        p |= 7;
        continue;
      }
      if (((word >> ((p & 7) << 2)) & 15) !== scanned) continue;
      search: for (let move = 0; move < moves; move++) {
        const row = rows?.[move];
        let q = p;
        for (let power = 0; power < powers; power++) {
          q = row ? row[q]! : turn(q, move);
          if (q < 0) break;
          if (((prun[q >> 3]! >> ((q & 7) << 2)) & 15) !== wanted) continue;
          found++;
          const reached = backward ? p : q;
          prun[reached >> 3]! ^= mark << ((reached & 7) << 2);
          if (backward) break search;
        }
      }
    }
    if (found === 0) break;
  }
}

/** One move of a solution: the axis, turned power + 1 times. */
export type Step = [axis: number, power: number];

/** Says whether a solution is taken. The list is the searcher's own: copy it to keep it. */
export type Accept = (solution: Step[], startIndex: number) => boolean;

const found = 0;
const notFound = 1;
/** So far out of reach that further turns of the same axis cannot help. */
const farAway = 2;

const plenty = 1e9;

/** Iterative-deepening search over states that the caller defines: numbers, or lists that `doMove` may change. */
export class Searcher<State = number[]> {
  private idxs: readonly State[] = [];
  private sidx = 0;
  private length = 0;
  private sol: Step[] = [];
  private cost = 0;
  private callback: Accept = () => true;
  /** The search stands on a solution already given, which `next` passes over. */
  private given = false;
  private readonly ckmv: readonly number[];

  constructor(
    private readonly isSolved: ((state: State) => boolean) | null | undefined,
    private readonly getPrun: (state: State) => number,
    private readonly doMove: (state: State, axis: number, power: number) => State | null | undefined,
    private readonly N_AXIS: number,
    private readonly N_POWER: number,
    ckmv?: readonly number[],
  ) {
    this.ckmv = ckmv ?? Array.from({ length: N_AXIS }, (_, axis) => 1 << axis);
  }

  solve(idx: State, minl: number, MAXL: number, callback?: Accept, cost?: number): Step[] | undefined {
    return this.solveMulti([idx], minl, MAXL, callback, cost)?.[0];
  }

  /** The shortest solution of any of these states, and which state it solves. */
  solveMulti(idxs: readonly State[], minl: number, MAXL: number, callback?: Accept, cost?: number) {
    this.sidx = 0;
    this.sol = [];
    this.length = minl;
    this.idxs = idxs;
    this.given = false;
    return this.nextMulti(MAXL, callback, cost);
  }

  next(MAXL: number, callback?: Accept, cost?: number): Step[] | undefined {
    return this.nextMulti(MAXL, callback, cost)?.[0];
  }

  /** Goes on where the last search stopped. */
  nextMulti(MAXL: number, callback?: Accept, cost?: number): [solution: Step[], startIndex: number] | undefined {
    this.cost = (cost || plenty) + 1;
    this.callback = callback ?? (() => true);
    for (; this.length <= MAXL; this.length++) {
      for (; this.sidx < this.idxs.length; this.sidx++) {
        if (this.idaSearch(this.idxs[this.sidx]!, this.length, 0, -1) === found) {
          return this.cost <= 0 ? undefined : [this.sol, this.sidx];
        }
      }
      this.sidx = 0;
    }
    return undefined;
  }

  private idaSearch(state: State, left: number, depth: number, lastAxis: number): number {
    if (--this.cost <= 0) return found;
    const distance = this.getPrun(state);
    if (distance > left) return distance > left + 1 ? farAway : notFound;
    if (left === 0) {
      if (this.given) {
        this.given = false;
        return notFound;
      }
      this.given = (this.isSolved?.(state) ?? true) && this.callback(this.sol, this.sidx);
      return this.given ? found : notFound;
    }
    if (distance === 0 && left === 1 && (this.isSolved?.(state) ?? true)) return notFound;

    const resumed = this.sol[depth];
    const blocked = lastAxis < 0 ? 0 : this.ckmv[lastAxis]!;
    for (let axis = resumed?.[0] ?? 0; axis < this.N_AXIS; axis++) {
      if ((blocked >> axis) & 1) continue;
      const firstPower = resumed?.[0] === axis ? resumed[1] : 0;
      let turned: State | null | undefined = Array.isArray(state) ? (state.slice() as State) : state;
      for (let power = 0; power < this.N_POWER; power++) {
        turned = this.doMove(turned, axis, power);
        if (turned === null || turned === undefined) break;
        if (power < firstPower) continue;
        if (this.sol.length <= depth) this.sol.push([axis, power]);
        const result = this.idaSearch(turned, left - 1, depth + 1, axis);
        if (result === found) return found;
        this.sol.pop();
        if (result === farAway) break;
      }
    }
    return notFound;
  }
}

/** A coordinate of a `Solver`: where it is solved, how it moves, its size, and limits for its distance table. */
export type StateParam = readonly [
  init: number | readonly number[],
  doMove: IndexMove | ListMove,
  size: number,
  maxd?: number,
  N_INV?: number,
];

/** Solves states of one or more coordinates; each gets its tables on the first search. */
export class Solver {
  readonly N_STATES: number;
  readonly move: MoveTable[] = [];
  readonly prun: PruningTable[] = [];
  sol: Step[] | undefined;
  private solv: Searcher | undefined;

  constructor(
    readonly N_MOVES: number,
    readonly N_POWER: number,
    readonly stateParams: readonly StateParam[],
  ) {
    this.N_STATES = stateParams.length;
  }

  get inited(): boolean {
    return this.solv !== undefined;
  }

  init(): void {
    this.searcher();
  }

  /** The first solution of `minl` to MAXL + 1 moves; a MAXL of 0 stands for the usual limit. */
  search(state: readonly number[], minl: number, MAXL = 0): Step[] | undefined {
    this.sol = this.searcher().solve([...state], minl, (MAXL || 99) + 1);
    return this.sol;
  }

  toStr(sol: readonly Step[], move_map: ArrayLike<string>, power_map: ArrayLike<string>): string {
    const moves = sol.map(([axis, power]) => `${move_map[axis]}${power_map[power]}`);
    return moves.join(' ').replace(/ +/g, ' ');
  }

  private searcher(): Searcher {
    if (this.solv) return this.solv;
    const { N_MOVES, N_POWER, N_STATES, move, prun } = this;
    this.stateParams.forEach(([init, doMove, size, maxd, N_INV], i) => {
      move[i] = [];
      createMove(move[i], size, doMove, N_MOVES);
      prun[i] = pruningTable(size);
      createPrun(prun[i], init, size, maxd, move[i], N_MOVES, N_POWER, N_INV);
    });
    const distance = (state: number[]) => {
      let farthest = 0;
      for (let i = 0; i < N_STATES; i++) farthest = Math.max(farthest, getPruning(prun[i]!, state[i]!));
      return farthest;
    };
    const turn = (state: number[], axis: number) => {
      for (let i = 0; i < N_STATES; i++) state[i] = move[i]![axis]![state[i]!]!;
      return state;
    };
    this.solv = new Searcher<number[]>(null, distance, turn, N_MOVES, N_POWER);
    return this.solv;
  }
}

/** The distance map of a `gSolver` grows by no further layer once it holds this many states. */
const MAX_PRUN_SIZE = 100000;

/**
 * Solves states written as texts, without tables made beforehand.
 *
 * The low four bits of a move's code name its axis, the others the face on it: equal codes never follow each other,
 * faces of one axis only in the order of their names.
 */
export class gSolver {
  readonly movesList: readonly (readonly [name: string, code: number])[];
  readonly prunTable = new Map<string, number>();
  /** The last complete layer. */
  prunDepth = -1;
  private prevSize = 0;
  /** States of the layer being expanded, while a budget cuts it in pieces. */
  private toUpdateArr: string[] | undefined;
  /** Steps left; −1: no budget. */
  private cost = -1;
  private state = '';
  private sol: number[] = [];
  private maxl = 0;
  private visited = new Map<string, number>();
  private subOpt = false;
  private solArr: string[] | undefined;
  private prevSolStr: string | undefined;

  constructor(
    private readonly solvedStates: readonly string[],
    private readonly doMove: (state: string, move: string) => string | null | undefined,
    moves: Readonly<Record<string, number>>,
  ) {
    this.movesList = Object.entries(moves);
  }

  getPruning(state: string): number {
    return this.prunTable.get(state) ?? this.prunDepth + 1;
  }

  updatePrun(targetDepth = this.prunDepth + 1): void {
    for (let depth = this.prunDepth + 1; depth <= targetDepth; depth++) {
      if (this.prevSize >= MAX_PRUN_SIZE) return;
      if (depth === 0) {
        for (const state of this.solvedStates) if (!this.prunTable.has(state)) this.prunTable.set(state, 0);
      } else if (!this.expand(depth - 1)) {
        return;
      }
      this.prunDepth = depth;
      this.prevSize = this.prunTable.size;
    }
  }

  /** The first solution, as move names, of `minl` moves or more. */
  search(state: string, minl = 0, MAXL?: number): string[] | undefined {
    this.sol = [];
    this.subOpt = false;
    this.visited = new Map();
    this.maxl = minl;
    this.state = state;
    this.solArr = undefined;
    this.prevSolStr = undefined;
    return this.searchNext(MAXL);
  }

  /** The next solution; with a budget the answer may be nothing, and the next call goes on. */
  searchNext(MAXL = -1, cost = 0): string[] | undefined {
    const bound = MAXL === -1 ? 99 : MAXL + 1;
    this.prevSolStr = this.solArr?.join(',') ?? this.prevSolStr;
    this.solArr = undefined;
    this.cost = cost || -1;
    for (; this.maxl < bound; this.maxl++) {
      this.updatePrun(Math.ceil(this.maxl / 2));
      if (this.cost === 0) return undefined;
      if (this.idaSearch(this.state, this.maxl, undefined, 0)) break;
    }
    return this.solArr;
  }

  /** Adds the neighbours of one layer; false when the budget ran out on the way. */
  private expand(fromDepth: number): boolean {
    this.toUpdateArr ??= [...this.prunTable].filter(([, depth]) => depth === fromDepth).map(([state]) => state);
    const open = this.toUpdateArr;
    while (open.length > 0) {
      const state = open.pop()!;
      for (const [name] of this.movesList) {
        const next = this.doMove(state, name);
        if (next && !this.prunTable.has(next)) this.prunTable.set(next, fromDepth + 1);
      }
      if (this.cost === 0) return false;
      if (this.cost > 0) this.cost--;
    }
    this.toUpdateArr = undefined;
    return true;
  }

  private idaSearch(state: string, left: number, last: number | undefined, depth: number): boolean {
    if (this.getPruning(state) > left) return false;
    if (left === 0) {
      if (!this.solvedStates.includes(state)) return false;
      const names = this.sol.map((move) => this.movesList[move]![0]);
      this.subOpt = true;
      if (names.join(',') === this.prevSolStr) return false;
      this.solArr = names;
      return true;
    }
    if (!this.subOpt) {
      if ((this.visited.get(state) ?? depth) < depth) return false;
      this.visited.set(state, depth);
    }
    if (this.cost === 0) return true;
    if (this.cost > 0) this.cost--;

    for (let move = this.sol[depth] ?? 0; move < this.movesList.length; move++) {
      const [name, code] = this.movesList[move]!;
      if (last !== undefined) {
        const [lastName, lastCode] = this.movesList[last]!;
        const change = code ^ lastCode;
        if (change === 0 || ((change & 15) === 0 && name <= lastName)) continue;
      }
      const next = this.doMove(state, name);
      if (!next || next === state) continue;
      this.sol[depth] = move;
      if (this.idaSearch(next, left - 1, move, depth + 1)) return true;
      this.sol.pop();
    }
    return false;
  }
}
