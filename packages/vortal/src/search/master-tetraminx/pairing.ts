/**
 * Phase 1 of the master tetraminx: every middle edge gets its two wings, so that wide turns can finish.
 *
 * Wide turns keep one more thing, a number modulo 3 that ties the corners' twists to the centres; it must become 0.
 * An edge's coordinate is its place + 6 × the place of one wing + 72 × that of the other. The search is bounded by the
 * distance of every two edges from being paired, and by a score of how many wings are beside their edge. A node
 * first asks the pairs that have no move to spare: they let only a few moves through, and only those are made.
 */
import { moveSkipMasks } from '@tavrinel/puzzle-math/move-skip-masks.ts';
import type { Step } from '@tavrinel/puzzle-math/pruning-search.ts';
import { type TetraminxState, turns, WIDE_TURNS } from './model.ts';

const EDGES = 6;
const PLACINGS = 864;
const MOVES = 16;
const ALL_MOVES = 2 ** MOVES - 1;
const MAX_LENGTH = 32;
/** One pair of edges in eighty is this far or farther; they all count so much. */
const FAR = 8;
/** In place of a set of pairs, in which edges i and j < i are bit 5i + j. */
const TOO_FAR = -1;

const placing = (edge: number, firstWing: number, secondWing: number) => edge + 6 * firstWing + 72 * secondWing;
const placesOf = (value: number) => [value % 6, Math.floor(value / 6) % 12, Math.floor(value / 72)] as const;
const paired = Array.from({ length: EDGES }, (_, edge) => placing(edge, edge, edge + 6));
const pairIndex = (offset: number, a: number, b: number) => (offset * PLACINGS + a) * PLACINGS + b;

/** The fewest moves at each total score: first where the offset is 0, then where it is not. */
const boundsByScore = Uint8Array.from([
  ...[14, 0, 0, 11, 11, 10, 9, 8, 8, 7, 7, 6, 4, 5, 5, 3, 4, 4, 2, 3, 4, 3, 0, 0, 0],
  ...[13, 0, 0, 11, 10, 10, 9, 8, 8, 7, 7, 6, 4, 5, 5, 3, 4, 4, 2, 3, 3, 1, 0, 0, 6],
]);
const SCORES = 25;

/** From 2, a point more for each wing on its side of the edge and one less for each on the other side. */
function scoreOf(value: number): number {
  const [edge, first, second] = placesOf(value);
  return (
    2 + Number(first === edge) - Number(first === edge + 6) + Number(second === edge + 6) - Number(second === edge)
  );
}

/** Move 2k is turn k, move 2k + 1 its inverse; all moves of a placing stand side by side. */
function placingTurns(): Uint16Array {
  const once = (value: number, axis: number) => {
    const { mp, wp } = turns[axis]!;
    const [edge, first, second] = placesOf(value);
    const [half, a, b] = [mp.indexOf(edge), wp.indexOf(first), wp.indexOf(second)];
    return half < 6 ? placing(half, a, b) : placing(half - 6, b, a);
  };
  const table = new Uint16Array(PLACINGS * MOVES);
  for (let at = 0; at < table.length; at += 2) table[at] = once(at >> 4, (at & 15) >> 1);
  for (let at = 0; at < table.length; at += 2) table[at + 1] = table[table[at]! * MOVES + (at & 15)]!;
  return table;
}

/** A narrow turn adds 2. */
const offsetTurns = Uint8Array.from({ length: 3 * MOVES }, (_, at) => {
  const [offset, move] = [at >> 4, at & 15];
  return move < 2 * WIDE_TURNS ? offset : (offset + 2 - (move & 1)) % 3;
});

/** By turn, as bits: the moves that may follow it. */
const followers = moveSkipMasks([...turns.keys()], (a, b) => Math.min(a, b) >= WIDE_TURNS || a - b === WIDE_TURNS).map(
  (skipped) => turns.reduce((moves, _, axis) => ((skipped >> axis) & 1 ? moves : moves | (3 << (2 * axis))), 0),
);

const lowestBit = (bits: number) => 31 - Math.clz32(bits & -bits);

/** As bits, the places that a placing takes; all of them if its wings would share one. */
function placesTaken(value: number): number {
  const [edge, first, second] = placesOf(value);
  return first === second ? -1 : (1 << (12 + edge)) | (1 << first) | (1 << second);
}

/** Each pair is walked once and written both ways round. The last layer, half of all pairs, is found looking back. */
function pairDistances(next: Uint16Array): Uint8Array {
  const table = new Uint8Array(3 * PLACINGS * PLACINGS).fill(FAR);
  const queue: number[] = [];
  const write = (offset: number, a: number, b: number, distance: number) => {
    table[pairIndex(offset, a, b)] = distance;
    table[pairIndex(offset, b, a)] = distance;
  };
  const reach = (offset: number, a: number, b: number, distance: number) => {
    write(offset, a, b, distance);
    if (distance < FAR - 2) queue.push((offset << 20) | (a << 10) | b);
  };
  const stepOn = (pair: number, distance: number) => {
    for (let move = 0; move < MOVES; move++) {
      const offset = offsetTurns[(pair >> 20) * MOVES + move]!;
      const a = next[((pair >> 10) & 1023) * MOVES + move]!;
      const b = next[(pair & 1023) * MOVES + move]!;
      if (table[pairIndex(offset, a, b)] === FAR) reach(offset, a, b, distance);
    }
  };
  const taken = Int32Array.from({ length: PLACINGS }, (_, value) => placesTaken(value));
  const lookBack = (offset: number, a: number) => {
    for (let b = 0; b < a; b++) {
      if (table[pairIndex(offset, a, b)] !== FAR || (taken[a]! & taken[b]!) !== 0) continue;
      for (let move = 0; move < MOVES; move++) {
        const neighbour = pairIndex(
          offsetTurns[offset * MOVES + move]!,
          next[a * MOVES + move]!,
          next[b * MOVES + move]!,
        );
        if (table[neighbour] !== FAR - 2) continue;
        write(offset, a, b, FAR - 1);
        break;
      }
    }
  };

  for (const a of paired) for (const b of paired) if (a < b) reach(0, a, b, 0);
  for (let distance = 1, head = 0; head < queue.length; distance++) {
    for (const end = queue.length; head < end; head++) stepOn(queue[head]!, distance);
  }
  for (let offset = 0; offset < 3; offset++) for (let a = 0; a < PLACINGS; a++) lookBack(offset, a);
  return table;
}

/** Builds the tables of a search that offers the ways to pair the edges, shortest first. */
export function createPairing(): (state: TetraminxState, isEnough: (steps: readonly Step[]) => boolean) => void {
  const next = placingTurns();
  const distances = pairDistances(next);
  const scores = Uint8Array.from({ length: PLACINGS }, (_, value) => scoreOf(value));
  /** The six placings after each move made so far. */
  const placings = new Uint16Array(EDGES * (MAX_LENGTH + 1));
  const path = new Uint8Array(MAX_LENGTH);
  let offer: (steps: readonly Step[]) => boolean;

  /** Those of the moves after which two edges can still be paired in `left`. */
  function movesNear(a: number, b: number, offset: number, moves: number, left: number): number {
    let near = 0;
    for (let rest = moves; rest !== 0; rest &= rest - 1) {
      const move = lowestBit(rest);
      const pair = pairIndex(offsetTurns[offset * MOVES + move]!, next[a * MOVES + move]!, next[b * MOVES + move]!);
      near |= Number(distances[pair]! <= left) << move;
    }
    return near;
  }

  /** Makes a move, and gives the pairs that then need all the moves left, or TOO_FAR. */
  function advance(from: number, move: number, offset: number, left: number): number {
    const to = from + EDGES;
    let score = offset === 0 ? 0 : SCORES;
    for (let i = 0; i < EDGES; i++) {
      placings[to + i] = next[placings[from + i]! * MOVES + move]!;
      score += scores[placings[to + i]!]!;
    }
    if (boundsByScore[score]! > left) return TOO_FAR;
    let tight = 0;
    for (let i = 1; i < EDGES; i++) {
      const row = pairIndex(offset, placings[to + i]!, 0);
      for (let j = 0; j < i; j++) {
        const distance = distances[row + placings[to + j]!]!;
        if (distance > left) return TOO_FAR;
        tight |= Number(distance === left) << (5 * i + j);
      }
    }
    return tight;
  }

  function search(depth: number, length: number, offset: number, allowed: number, tight: number): boolean {
    if (depth === length) return offer(Array.from(path.subarray(0, length), (move): Step => [move >> 1, move & 1]));
    const left = length - depth - 1;
    const from = depth * EDGES;
    let moves = allowed;
    for (let rest = tight; rest !== 0 && moves !== 0; rest &= rest - 1) {
      const pair = lowestBit(rest);
      moves = movesNear(placings[from + ((pair / 5) | 0)]!, placings[from + (pair % 5)]!, offset, moves, left);
    }
    for (; moves !== 0; moves &= moves - 1) {
      const move = lowestBit(moves);
      const nextOffset = offsetTurns[offset * MOVES + move]!;
      const nextTight = advance(from, move, nextOffset, left);
      // No tight pair with one move left: the edges are paired too early.
      if (nextTight === TOO_FAR || (nextTight === 0 && left === 1)) continue;
      path[depth] = move;
      if (search(depth + 1, length, nextOffset, followers[move >> 1]!, nextTight)) return true;
    }
    return false;
  }

  return ({ co, mp, wp, cp }, isEnough) => {
    const offset = (co.reduce((sum, twist) => sum + twist) + 3 - cp[cp.indexOf(3) ^ 3]!) % 3;
    const start = paired.map((_, edge) => placing(edge, wp.indexOf(mp[edge]!), wp.indexOf(mp[edge + 6]!)));
    const isPaired = offset === 0 && start.every((value, edge) => value === paired[edge]);
    placings.set(start);
    offer = isEnough;
    for (let length = isPaired ? 0 : 1; length <= MAX_LENGTH; length++) {
      if (!(isPaired && length === 1) && search(0, length, offset, ALL_MOVES, 0)) return;
    }
  };
}
