/**
 * Solves the Master Pyraminx's body in two phases: every edge is paired with its wings, then wide turns, which keep
 * the pairs, do the rest.
 *
 * Each phase takes the first of its shortest solutions in the order of the moves: that decides what a seed gives.
 */

import { blockDistances } from '@tavrinel/puzzle-math/block-distances.ts';
import { lazy } from '@tavrinel/puzzle-math/lazy.ts';
import { moveSkipMasks } from '@tavrinel/puzzle-math/move-skip-masks.ts';
import { Coord, createMoveHash, permOriMult } from '@tavrinel/puzzle-math/permutations.ts';
import { Solver } from '@tavrinel/puzzle-math/pruning-search.ts';
import { applyMoves, type MpyrCubie, moveCube } from './cubie.ts';

/** Where an edge stands, and where the wings stand that belong on its first and its second side. */
type Configuration = readonly [edge: number, firstWing: number, secondWing: number];

const configurations = 792;
const edges = [0, 1, 2, 3, 4, 5];
/** One pair of edges in eighty is farther than this. */
const deepestPair = 7;
const longestPhase1 = 14;
const longestPhase2 = 20;

const phase1e1w2Hash = ([edge, first, second]: Configuration) => (edge * 12 + first) * 12 + second;
const paired = (slot: number): Configuration => [slot, 2 * slot, 2 * slot + 1];

function configurationOf({ ep, eo, wp }: MpyrCubie, edge: number): Configuration {
  const slot = ep.indexOf(edge);
  return [slot, wp.indexOf(2 * edge + eo[slot]!), wp.indexOf(2 * edge + 1 - eo[slot]!)];
}

function moveConfiguration([edge, first, second]: Configuration, { ep, eo, wp }: MpyrCubie): Configuration {
  const slot = ep.indexOf(edge);
  return eo[slot] ? [slot, wp.indexOf(second), wp.indexOf(first)] : [slot, wp.indexOf(first), wp.indexOf(second)];
}

/** How the corners' twists stand to the centres. Wide turns cannot change it, so the first phase must make it 0. */
const getCosetIdx = ({ co, ct }: MpyrCubie) => (co.reduce((sum, twist) => sum + twist, 3) - ct[ct.indexOf(3) ^ 3]!) % 3;

const isWide = (move: number) => (move & 2) !== 0;
const doCosetMove = (coset: number, move: number) => (isWide(move) ? coset : (coset + 1 + (move & 1)) % 3);
/** By coset × 16 + move. */
const cosetTurns = Uint8Array.from({ length: 3 * 16 }, (_, at) => doCosetMove(at >> 4, at & 15));

/** Two turns commute when they are about one tip, or both narrow. */
const skippedAfter = moveSkipMasks([0, 2, 4, 6, 8, 10, 12, 14], (a, b) => a >> 2 === b >> 2 || !isWide(a | b));
const allMoves = 0xffff;
/** By move: the set of moves that may follow it. */
const followers = Int32Array.from({ length: 16 }, (_, move) =>
  moveCube.reduce(
    (set, _cube, next) => ((skippedAfter[move >> 1]! >> (next >> 1)) & 1 ? set ^ (1 << next) : set),
    allMoves,
  ),
);
const lowestBit = (set: number) => 31 - Math.clz32(set & -set);

/** Every two edges, one after the other, in rounds of three that share no edge: each then tells something new. */
const edgePairs = Uint8Array.from('01 23 45 02 14 35 04 13 25 03 15 24 05 12 34'.replaceAll(' ', ''), Number);

class PairingSearch {
  private readonly indexOf: Map<number, number>;
  /** By configuration × 16 + move. */
  private readonly turns: Uint16Array;
  /** By (coset × 792 + one edge's configuration) × 792 + another's: the moves to pair both and clear the coset. */
  private readonly distances: Uint8Array;
  /** By moves left × 6 + edge: where the search stands. */
  private readonly states = new Int32Array(6 * (longestPhase1 + 1));
  /** The moves found, the last first. */
  private moves: number[] = [];

  constructor() {
    const [table, indexOf] = createMoveHash(paired(0), moveCube, phase1e1w2Hash, moveConfiguration);
    const rows = table.map((row) => Uint16Array.from(row));
    const solved = edges.map((slot) => indexOf.get(phase1e1w2Hash(paired(slot)))!);
    const goals = solved.flatMap((a) => solved.filter((b) => b !== a).map((b) => a * configurations + b));
    const nextBlock = (block: number, move: number) =>
      doCosetMove((block / configurations) | 0, move) * configurations + rows[move]![block % configurations]!;
    const nextPlaces = (_: number, move: number) => rows[move]!;
    const blocks = 3 * configurations;
    this.distances = blockDistances(
      { blocks, width: configurations, moves: 16, nextBlock, nextPlaces },
      goals,
      deepestPair,
    );
    this.indexOf = indexOf;
    this.turns = Uint16Array.from({ length: configurations * 16 }, (_, at) => rows[at & 15]![at >> 4]!);
  }

  solve(cubie: MpyrCubie): number[] {
    const start = edges.map((edge) => this.indexOf.get(phase1e1w2Hash(configurationOf(cubie, edge)))!);
    const coset = getCosetIdx(cubie);
    this.moves = [];
    const distance = (a: number, b: number) => this.distances[(coset * configurations + a) * configurations + b]!;
    const atLeast = Math.max(...start.flatMap((a, i) => start.slice(0, i).map((b) => distance(a, b))));
    for (let length = atLeast; length <= longestPhase1; length++) {
      this.states.set(start, 6 * length);
      if (this.search(coset, length, allMoves)) return this.moves.reverse();
    }
    throw new Error('mpyr: no solution found');
  }

  /**
   * The moves after which every two edges are still near enough. One pair is asked about all moves before the next:
   * the look-ups then wait neither for one another nor for a branch.
   */
  private movesWithin(candidates: number, coset: number, left: number): number {
    const { states, distances, turns } = this;
    let alive = candidates;
    for (let pair = 0; pair < edgePairs.length && alive !== 0; pair += 2) {
      const a = states[6 * left + edgePairs[pair]!]!;
      const b = states[6 * left + edgePairs[pair + 1]!]!;
      // With two moves to spare, no move takes the pair too far.
      if (distances[(coset * configurations + a) * configurations + b]! < left - 1) continue;
      for (let rest = alive; rest !== 0; rest &= rest - 1) {
        const move = lowestBit(rest);
        const block = cosetTurns[16 * coset + move]! * configurations + turns[16 * a + move]!;
        const tooFar = (left - 1 - distances[block * configurations + turns[16 * b + move]!]!) >>> 31;
        alive ^= tooFar << move;
      }
    }
    return alive;
  }

  private search(coset: number, left: number, candidates: number): boolean {
    if (left === 0) return true;
    const { states, turns } = this;
    for (let rest = this.movesWithin(candidates, coset, left); rest !== 0; rest &= rest - 1) {
      const move = lowestBit(rest);
      for (let at = 6 * (left - 1); at < 6 * left; at++) states[at] = turns[16 * states[at + 6]! + move]!;
      if (!this.search(cosetTurns[16 * coset + move]!, left - 1, followers[move]!)) continue;
      this.moves.push(move);
      return true;
    }
    return false;
  }
}

const phase2Moves = [2, 6, 10, 14];
const edgeOrder = new Coord('p', 6, -1);
const edgeFlips = new Coord('o', 6, -2);
const cornerTwists = new Coord('o', 4, 3);

/** The order of the edges, and where the first centre stands: with a clear coset the others follow. */
const phase2EpCtHash = ({ ep, ct }: MpyrCubie) => edgeOrder.get(ep) * 4 + ct.indexOf(0);
const phase2EoCoHash = ({ eo, co }: MpyrCubie) => edgeFlips.get(eo) * 81 + cornerTwists.get(co);

function movePlaces(index: number, axis: number): number {
  const { ep, ct } = moveCube[phase2Moves[axis]!]!;
  const moved: number[] = [];
  permOriMult(edgeOrder.set([], index >> 2), ep, moved);
  return edgeOrder.get(moved) * 4 + ct.indexOf(index & 3);
}

function moveOrientations(index: number, axis: number): number {
  const { ep, eo, co } = moveCube[phase2Moves[axis]!]!;
  const flips = edgeFlips.set([], Math.floor(index / 81));
  const twists = cornerTwists.set([], index % 81).map((twist, i) => twist + co[i]!);
  return edgeFlips.get(ep.map((from, i) => flips[from]! + eo[i]!)) * 81 + cornerTwists.get(twists);
}

export const masterPyraminxPhases = lazy(() => {
  const wideTurns = new Solver(4, 2, [
    [0, movePlaces, 1440],
    [0, moveOrientations, 2592],
  ]);
  wideTurns.init();
  return { pairing: new PairingSearch(), wideTurns };
});

/** The moves of both phases, one after the other as they are found. */
export function solveMpyr(cubie: MpyrCubie): number[] {
  const { pairing, wideTurns } = masterPyraminxPhases();
  const phase1 = pairing.solve(cubie);
  const reduced = applyMoves(cubie, phase1);
  const phase2 = wideTurns.search([phase2EpCtHash(reduced), phase2EoCoHash(reduced)], 0, longestPhase2 - 1);
  if (!phase2) throw new Error('mpyr: no solution found');
  return [...phase1, ...phase2.map(([axis, power]) => phase2Moves[axis]! + power)];
}
