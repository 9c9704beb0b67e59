/**
 * What the gear cube and the ivy cube share: every state is listed, each with its first move back to solved.
 *
 * The order of states and of moves is part of the result: a seed must give the same scramble on every device.
 */
import { type DistanceTable, drawShare, stateInBand, UNREACHED } from './distance-bands.ts';

/** States are numbers, solved is 0; a move is its place among the names, which stand axis by axis. */
export interface ListedStates extends DistanceTable {
  readonly after: (state: number, move: number) => number;
  readonly backMoves: Uint8Array;
}

export interface ListedPuzzle {
  /** Begins every error message. */
  readonly label: string;
  /** On each axis the first move undoes the last, the second the last but one, and so on. */
  readonly moveNames: readonly string[];
  readonly movesPerAxis: number;
  readonly maxDistance: number;
  readonly states: () => ListedStates;
}

const axisOf = ({ movesPerAxis }: ListedPuzzle, move: number): number => Math.floor(move / movesPerAxis);

const inverseOf = (puzzle: ListedPuzzle, move: number): number =>
  (2 * axisOf(puzzle, move) + 1) * puzzle.movesPerAxis - 1 - move;

/** Breadth first from solved. */
export function listStates(puzzle: ListedPuzzle, size: number, after: ListedStates['after']): ListedStates {
  const distances = new Uint8Array(size).fill(UNREACHED, 1);
  const backMoves = new Uint8Array(size);
  const counts: number[] = new Array(puzzle.maxDistance + 1).fill(0);
  const reached = [0];
  for (const state of reached) {
    counts[distances[state]!]!++;
    for (let move = 0; move < puzzle.moveNames.length; move++) {
      const next = after(state, move);
      if (distances[next] !== UNREACHED) continue;
      distances[next] = distances[state]! + 1;
      backMoves[next] = inverseOf(puzzle, move);
      reached.push(next);
    }
  }
  return { distances, counts, after, backMoves };
}

const scrambleOf = (puzzle: ListedPuzzle, solution: readonly number[]): string =>
  solution
    .toReversed()
    .map((move) => puzzle.moveNames[inverseOf(puzzle, move)])
    .join(' ');

function drawState(puzzle: ListedPuzzle, lo: number, hi: number, rng: () => number): number {
  const share = drawShare(rng, `${puzzle.label}: rng must return a number in [0,1)`);
  return stateInBand(puzzle.states(), lo, hi, share);
}

/** Any state `minDistance` or more from solved, in no fewer than `minLength` moves: its length tells little. */
export function competitionScramble(puzzle: ListedPuzzle, minDistance: number, minLength: number, rng: () => number) {
  const start = drawState(puzzle, minDistance, puzzle.maxDistance, rng);
  const { distances, after } = puzzle.states();
  const solution: number[] = [];
  const solves = (state: number, left: number, lastAxis: number): boolean => {
    if (distances[state]! > left) return false;
    if (left === 0) return true;
    for (let move = 0; move < puzzle.moveNames.length; move++) {
      if (axisOf(puzzle, move) === lastAxis) continue;
      solution.push(move);
      if (solves(after(state, move), left - 1, axisOf(puzzle, move))) return true;
      solution.pop();
    }
    return false;
  };
  for (let length = minLength; length <= minLength + puzzle.maxDistance; length++) {
    if (solves(start, length, -1)) return scrambleOf(puzzle, solution);
  }
  throw new Error(`${puzzle.label}: no competition-style path for sampled state`);
}

/** The shortest scramble of any state from `lo` to `hi` moves away; empty for solved. */
export function scrambleInBand(puzzle: ListedPuzzle, lo: number, hi: number, rng: () => number): string {
  const { label, maxDistance } = puzzle;
  if (!Number.isInteger(lo) || !Number.isInteger(hi)) throw new Error(`${label}: difficulty bounds must be integers`);
  if (lo < 0 || lo > hi || hi > maxDistance)
    throw new Error(`${label}: difficulty range must be within 0..${maxDistance}`);
  let state = drawState(puzzle, lo, hi, rng);
  const { after, backMoves } = puzzle.states();
  const solution: number[] = [];
  for (; state !== 0; state = after(state, backMoves[state]!)) solution.push(backMoves[state]!);
  return scrambleOf(puzzle, solution);
}

export function distanceAfter(puzzle: ListedPuzzle, text: string, nameOf = (token: string) => token): number {
  const { after, distances } = puzzle.states();
  let state = 0;
  for (const token of text.match(/\S+/g) ?? []) {
    const move = puzzle.moveNames.indexOf(nameOf(token));
    if (move < 0) throw new Error(`bad: ${token}`);
    state = after(state, move);
  }
  return distances[state]!;
}
