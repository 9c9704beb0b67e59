/**
 * Which move sequences a search needs to try: not those that do what an earlier sequence does.
 *
 * The short sequences to skip are kept in a trie whose missing edges lead to the longest known suffix, so that a search
 * learns with one read a move whether it has just ended with one of them.
 */

import { identityPerm, type Permutation, permHash, permMult } from './permutation-product.ts';

export const rootState = 1;
export const forbidden = -1;
const unknown = 0;

/** An edge of the trie holds its child, an edge to a suffix the complement of that state. */
export const nextState = (entry: number): number => entry ^ (entry >> 31);

export const maskWordsFor = (moves: number): number => (moves + 31) >> 5;

export class CanonSeqGen {
  readonly glen: number;
  readonly skipSeqs: number[][] = [];
  /** For each state an entry a move, then its forbidden moves as words of 32 bits. Entry 0 is no state. */
  trieNodes: Int32Array[];

  constructor(readonly gens: readonly Permutation[]) {
    this.glen = gens.length;
    this.trieNodes = [this.newNode(), this.newNode()];
  }

  /** Finds every sequence to skip of up to so many moves. */
  initTrie(maxLength: number): void {
    this.trieNodes = [this.newNode(), this.newNode()];
    this.refillNext();
    const identity = identityPerm(this.gens[0]?.length ?? 0);
    const seen = new Set<string>();
    for (let length = 0; length <= maxLength; length++) {
      this.searchSkip(identity, length, [], rootState, seen);
      this.refillNext();
    }
  }

  /** Shorter sequences must come first, and `refillNext` must follow before the automaton is walked. */
  addSkipSeq(sequence: readonly number[]): void {
    this.skipSeqs.push([...sequence]);
    let node = this.trieNodes[rootState]!;
    for (const [i, move] of sequence.entries()) {
      if (node[move] === forbidden) return;
      if (i === sequence.length - 1) {
        node[move] = forbidden;
        return;
      }
      if (node[move]! <= 0) {
        node[move] = this.trieNodes.push(this.newNode()) - 1;
        for (let next = 0; next < this.glen; next++) this.updateNext([...sequence.slice(0, i + 1), next]);
      }
      node = this.trieNodes[node[move]!]!;
    }
  }

  /** The state that a sequence leads to, or −1; edges missing on the way are worked out. */
  updateNext(sequence: readonly number[]): number {
    let state = rootState;
    for (const [i, move] of sequence.entries()) {
      const node = this.trieNodes[state]!;
      if (node[move] === unknown) {
        const suffix = this.updateNext(sequence.slice(1, i + 1));
        node[move] = suffix === forbidden ? forbidden : ~suffix;
      }
      if (node[move] === forbidden) return forbidden;
      state = nextState(node[move]!);
    }
    return state;
  }

  /** Works out all edges to suffixes, and the masks, anew. */
  refillNext(): void {
    const { glen } = this;
    for (const node of this.trieNodes) {
      for (let move = 0; move < glen; move++) if (node[move]! < forbidden) node[move] = unknown;
      node.fill(0, glen);
    }
    this.traversalTrie(rootState, [], (node, path) => {
      for (let move = 0; move < glen; move++) {
        if (node[move] === unknown) this.updateNext([...path, move]);
        if (node[move] === forbidden) node[glen + (move >> 5)]! |= 1 << (move & 31);
      }
    });
  }

  /** How many sequences are allowed of each length from 0 on. */
  countSeq(maxLength: number, accuracy?: false): number[];
  countSeq(maxLength: number, accuracy: true): bigint[];
  countSeq(maxLength: number, accuracy = false): number[] | bigint[] {
    let counts = new Map([[rootState, 1n]]);
    const totals = [1n];
    while (totals.length <= maxLength) {
      const longer = new Map<number, bigint>();
      for (const [state, count] of counts) {
        for (const [, next] of this.stepsFrom(state)) longer.set(next, (longer.get(next) ?? 0n) + count);
      }
      counts = longer;
      totals.push([...counts.values()].reduce((sum, count) => sum + count, 0n));
    }
    return accuracy ? totals : totals.map(Number);
  }

  /** For each length from 1 on two items: the allowed sequences by the coordinate that they reach, and their sum. */
  countSeqMove(maxLength: number, moveTable: readonly ArrayLike<number>[], start: number): (number[] | number)[] {
    const states = this.trieNodes.length;
    let counts = new Map([[start * states + rootState, 1]]);
    const results: (number[] | number)[] = [];
    for (let length = 1; length <= maxLength; length++) {
      const longer = new Map<number, number>();
      const byCoordinate: number[] = [];
      for (const [pair, count] of counts) {
        for (const [move, next] of this.stepsFrom(pair % states)) {
          const coordinate = moveTable[move]![Math.floor(pair / states)]!;
          const nextPair = coordinate * states + next;
          longer.set(nextPair, (longer.get(nextPair) ?? 0) + count);
          byCoordinate[coordinate] = (byCoordinate[coordinate] ?? 0) + count;
        }
      }
      counts = longer;
      results.push(
        byCoordinate,
        byCoordinate.reduce((sum, count) => sum + count, 0),
      );
    }
    return results;
  }

  /** Children before their parent. The path is one list that changes between visits. */
  private traversalTrie(state: number, path: number[], visit: (node: Int32Array, path: number[]) => void): void {
    const node = this.trieNodes[state]!;
    for (let move = 0; move < this.glen; move++) {
      if (node[move]! <= 0) continue;
      path.push(move);
      this.traversalTrie(node[move]!, path, visit);
      path.pop();
    }
    visit(node, path);
  }

  private searchSkip(element: Permutation, left: number, sequence: number[], state: number, seen: Set<string>): void {
    if (left === 0) {
      const key = permHash(element);
      if (seen.has(key)) this.addSkipSeq(sequence);
      else seen.add(key);
      return;
    }
    for (const [move, next] of this.stepsFrom(state)) {
      this.searchSkip(permMult(this.gens[move]!, element), left - 1, [...sequence, move], next, seen);
    }
  }

  private *stepsFrom(state: number): Generator<[move: number, next: number]> {
    const node = this.trieNodes[state]!;
    for (let move = 0; move < this.glen; move++) if (node[move] !== forbidden) yield [move, nextState(node[move]!)];
  }

  private newNode(): Int32Array {
    return new Int32Array(this.glen + maskWordsFor(this.glen));
  }
}
