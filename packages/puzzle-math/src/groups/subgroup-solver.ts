/**
 * Finds moves that bring an element of a group G into a subgroup H; with no H, moves that solve it.
 *
 * Short solutions are found by iterative deepening over the distances of the mid cosets. Longer ones are dissected: for
 * each coset that the solution may pass halfway, both halves are searched from there and joined. The order of all
 * searches is fixed, since a seed must give the same scramble everywhere.
 */

import { type CanonSeqGen, forbidden, maskWordsFor, nextState, rootState } from './canonical-sequences.ts';
import { type ExtendedMoves, extendMoves } from './extended-moves.ts';
import { MidCosets, type MidGroup, type PruningRecord } from './mid-cosets.ts';
import { identityPerm, type Permutation, permHash, permInv, permMult } from './permutation-product.ts';
import { SchreierSims } from './schreier-sims.ts';

/** Stands among the moves where the element itself is passed; those before it are made before the element. */
export const insertion = -1;

/** The moves s1 … sk of a solution for p put sk · … · s1 · p in H. */
export type Solution = (readonly [generator: number, power: number] | typeof insertion)[];

/** What several calls for one element share. */
export interface SolveContext {
  /** `ONLY_IDA`, `ALLOW_PRE`, or both. */
  mask?: number;
  prunTable?: PruningRecord;
}

/** Any answer that counts as true ends the search and becomes its result. */
type Verdict<T> = T | undefined | null | false | 0 | '';

interface Tables extends ExtendedMoves {
  readonly cosets: MidCosets;
  readonly prunTable: PruningRecord;
}

/** What stays the same all through one search. */
interface Search<T> {
  readonly automaton: CanonSeqGen;
  readonly pruning: PruningRecord;
  /** Follows the tracked element where the search passes the insertion. */
  readonly inserted: Permutation;
  /** Both lists change as the search goes on. */
  readonly found: (moves: readonly number[], tracked: readonly number[]) => Verdict<T>;
  readonly moves: number[];
  /** Room for the tracked element, by the number of moves left. */
  readonly trail: number[][];
}

/** As the root, but the insertion may not come first. */
const rootBeforeMove = 0;
const defaultMaxCosets = 100_000;

export class SubgroupSolver {
  /** Never dissect. */
  static readonly ONLY_IDA = 1;
  /** Allow moves before the element; it counts only where H is more than the identity. */
  static readonly ALLOW_PRE = 2;

  readonly sgsH: SchreierSims;
  readonly sgsG: SchreierSims;
  private readonly isCosetSearch: boolean;
  private built: Tables | undefined;

  /** `genM` generates the group between H and G whose cosets are tabled; without it one is chosen. */
  constructor(
    readonly genG: readonly Permutation[],
    readonly genH: readonly Permutation[] = [identityPerm(genG[0]?.length ?? 0)],
    readonly genM?: readonly Permutation[],
  ) {
    this.sgsH = new SchreierSims(genH);
    this.sgsG = new SchreierSims(this.sgsH);
    this.sgsG.extend(genG);
    this.isCosetSearch = this.sgsH.size() > 1;
  }

  /** Only the first call builds anything. */
  initTables(maxCosets?: number): Tables {
    if (this.built) return this.built;
    const moves = extendMoves(this.genG);
    const cosets = new MidCosets(this.sgsG, this.midGroup(maxCosets || defaultMaxCosets), moves);
    this.built = { ...moves, cosets, prunTable: cosets.initPrunTable(this.sgsG.e) };
    return this.built;
  }

  /** 1 for an element of H, 2 for a permutation outside G, otherwise 0. */
  checkPerm(perm: Permutation): 0 | 1 | 2 {
    if (this.sgsH.isMember(perm) >= 0) return 1;
    return this.sgsG.isMember(perm) < 0 ? 2 : 0;
  }

  /** The first solution of the least length in the range that has one, or what `accept` makes of the first it takes. */
  DissectionSolve<T = Solution>(
    perm: Permutation,
    minLength: number,
    maxLength: number,
    permCtx: SolveContext = {},
    accept: (solution: Solution) => Verdict<T> = (solution) => solution as T,
  ): T | undefined {
    const { sgsG, sgsH } = this;
    const { cosets, prunTable, canon } = this.initTables();
    if (sgsG.isMember(perm) < 0) {
      console.warn('[Subgroup Solver] NOT A MEMBER OF G');
      return undefined;
    }
    const coset = cosets.indexOf(perm);
    if (coset === undefined) {
      console.warn('[Subgroup Solver] ERROR!');
      return undefined;
    }
    const { mask = 0 } = permCtx;
    const inserts = this.isCosetSearch && (mask & SubgroupSolver.ALLOW_PRE) !== 0;
    if (inserts) permCtx.prunTable ??= cosets.initPrunTable(perm, true);
    const toGoal = inserts ? permCtx.prunTable! : prunTable;
    let toElement = inserts ? toGoal : undefined;
    const start = inserts ? cosets.clen : coset;
    const inverse = permInv(perm);
    const offer = (moves: readonly number[]) => accept(this.spell(moves));
    const whole = newSearch(
      canon,
      toGoal,
      inverse,
      (moves, key) => sgsG.isSubgroupMemberByKey(key, sgsH) >= 0 && offer(moves),
    );

    for (let length = Math.max(minLength, toGoal.distances[start]!); length <= maxLength; length++) {
      let result: Verdict<T>;
      if (mask & SubgroupSolver.ONLY_IDA || length <= prunTable.passes) {
        result = this.idaMidSearch(whole, start, length, rootState, sgsG.toKeyIdx(inserts ? sgsG.e : inverse));
      } else {
        toElement ??= cosets.initPrunTable(perm);
        result = this.dissect(perm, length, toGoal, toElement, offer);
      }
      if (result) return result;
    }
    return undefined;
  }

  /** How many elements, or cosets of H, lie within so many moves. */
  godsAlgo(maxLength: number): number {
    const { cosets, canon, prunTable } = this.initTables();
    const seen = new Set<string>();
    const search = newSearch(canon, prunTable, this.sgsG.e, (_, tracked) => void seen.add(this.joint(tracked)));
    const origin = this.origin();
    let count = 0;
    for (let coset = 0; coset < cosets.clen; coset++) {
      for (let length = 0; length <= maxLength; length++) this.idaMidSearch(search, coset, length, rootState, origin);
      count += seen.size;
      seen.clear();
    }
    return count;
  }

  private midGroup(maxCosets: number): MidGroup {
    const { sgsG, sgsH } = this;
    if (this.genM) return { sgsM: new SchreierSims(this.genM) };
    if (this.isCosetSearch)
      return sgsG.size() / sgsH.size() <= maxCosets ? { sgsM: sgsH } : { sgsMdepth: sgsG.e.length };
    let sgsMdepth = sgsG.e.length;
    for (let count = 1; sgsMdepth > 0; sgsMdepth--) {
      count *= sgsG.i2t[sgsMdepth - 1]!.length;
      if (count > maxCosets) break;
    }
    return { sgsMdepth };
  }

  /** From each middle, one half leads on to the goal and the other back to the element. */
  private dissect<T>(
    perm: Permutation,
    length: number,
    toGoal: PruningRecord,
    toElement: PruningRecord,
    offer: (moves: readonly number[]) => Verdict<T>,
  ): Verdict<T> {
    const { cosets, canon, canoni, genExMap } = this.built!;
    const { clen } = cosets;
    const inserts = toGoal.permMove.length > 0;
    const half = length >> 1;
    const origin = this.origin();
    const endings = new Map<string, number[][]>();

    const onward = newSearch(canon, toGoal, permInv(perm), (moves, tracked) => {
      const joint = this.joint(tracked);
      if (!endings.get(joint)?.push([...moves])) endings.set(joint, [[...moves]]);
      return undefined;
    });
    const back = newSearch(canoni, toElement, perm, (moves, tracked) => {
      const fitting = endings.get(this.joint(inserts ? tracked : permMult(tracked, perm)));
      if (!fitting) return undefined;
      const beginning = moves.map((move) => (move === insertion ? insertion : genExMap[move]![2])).reverse();
      for (const ending of fitting) {
        const joined = [...beginning, ...ending];
        const result = isCanonical(canon, joined) && offer(joined);
        if (result) return result;
      }
      return undefined;
    });

    for (let middle = 0; middle < (inserts ? 2 : 1) * clen; middle++) {
      // The insertion lies in exactly one of the halves.
      const backFrom = !inserts ? middle : middle >= clen ? middle - clen : middle + 2 * clen;
      if (toGoal.distances[middle]! > half || toElement.distances[backFrom]! > length - half) continue;
      endings.clear();
      this.idaMidSearch(onward, middle, half, rootBeforeMove, origin);
      const result = this.idaMidSearch(back, backFrom, length - half, rootState, origin);
      if (result) return result;
    }
    return undefined;
  }

  /** Tries all canonical ways of exactly `left` moves to the target; `tracked` is multiplied by each move's inverse. */
  private idaMidSearch<T>(
    search: Search<T>,
    index: number,
    left: number,
    state: number,
    tracked: readonly number[],
  ): Verdict<T> {
    const { pruning, moves } = search;
    const slack = left - pruning.distances[index]!;
    if (slack < 0) return undefined;
    const { cosets, genExi, glen } = this.built!;
    const { clen, moveTable } = cosets;

    if (index >= clen && (left === 0 || state !== rootBeforeMove)) {
      moves.push(insertion);
      const result = this.idaMidSearch(
        search,
        pruning.permMove[index - clen]!,
        left,
        rootState,
        permMult(tracked, search.inserted),
      );
      moves.pop();
      if (result || left === 0) return result;
    }
    if (left === 0) return search.found(moves, tracked);

    const node = search.automaton.trieNodes[state || rootState]!;
    const words = maskWordsFor(glen);
    const coset = index % clen;
    search.trail[left] ??= tracked.slice();
    const moved = search.trail[left];
    for (let word = 0; word < words; word++) {
      let barred = node[glen + word]!;
      if (slack === 0) barred |= pruning.noCloser[index * words + word]!;
      else if (slack === 1) barred |= pruning.farther[index * words + word]!;
      let allowed = ~barred & (-1 >>> Math.max(0, 32 * (word + 1) - glen));
      while (allowed !== 0) {
        const bit = 31 - Math.clz32(allowed);
        allowed ^= 1 << bit;
        const move = 32 * word + bit;
        const inverse = genExi[move]!;
        for (let i = 0; i < moved.length; i++) moved[i] = inverse[tracked[i]!]!;
        moves.push(move);
        const next = moveTable[coset * glen + move]! + index - coset;
        const result = this.idaMidSearch(search, next, left - 1, nextState(node[move]!), moved);
        moves.pop();
        if (result) return result;
      }
    }
    return undefined;
  }

  /** The identity as the halves track it: a key will do unless cosets of H must be told apart. */
  private origin(): readonly number[] {
    return this.isCosetSearch ? this.sgsG.e : this.sgsG.toKeyIdx();
  }

  /** Equal for two halves that fit together. */
  private joint(tracked: readonly number[]): string {
    return permHash(this.isCosetSearch ? this.sgsH.minElem(tracked) : tracked);
  }

  private spell(moves: readonly number[]): Solution {
    const { genExMap } = this.built!;
    return moves.map((move) => (move === insertion ? insertion : [genExMap[move]![0], genExMap[move]![1]]));
  }
}

function newSearch<T>(
  automaton: CanonSeqGen,
  pruning: PruningRecord,
  inserted: Permutation,
  found: Search<T>['found'],
): Search<T> {
  return { automaton, pruning, inserted, found, moves: [], trail: [] };
}

function isCanonical(canon: CanonSeqGen, moves: readonly number[]): boolean {
  let state = rootState;
  for (const move of moves) {
    const entry = move === insertion ? rootState : canon.trieNodes[state]![move]!;
    if (entry === forbidden) return false;
    state = nextState(entry);
  }
  return true;
}
