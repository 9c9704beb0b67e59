/**
 * The Redi Cube and the Dino Cube, which is its edges alone. A move turns a corner and the three edges around it.
 *
 * Edges 0 to 3 lie around the top, 4 to 7 around the bottom, 8 to 11 between. A scramble is the solution of the drawn
 * state, not its inverse.
 */

import { blockDistances } from '@tavrinel/puzzle-math/block-distances.ts';
import { lazy } from '@tavrinel/puzzle-math/lazy.ts';
import { moveSkipMasks } from '@tavrinel/puzzle-math/move-skip-masks.ts';
import { Coord, circle, createMove, type MoveTable } from '@tavrinel/puzzle-math/permutations.ts';
import { createPrun, getPruning, pruningTable, Searcher, type Step } from '@tavrinel/puzzle-math/pruning-search.ts';
import { orientationNumber, orientationRow, TrackedPieces } from '@tavrinel/puzzle-math/tracked-pieces.ts';
import type { LibraryContext } from '../context.ts';

/** The top corners, then the bottom ones. */
const AXIS_LETTERS = 'FLBRflbr';
const edgeCycles = [
  [1, 0, 8],
  [2, 1, 9],
  [3, 2, 10],
  [0, 3, 11],
  [4, 5, 8],
  [5, 6, 9],
  [6, 7, 10],
  [7, 4, 11],
] as const;

const longest = 15;
const solvedEdges = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11] as const;
const unturned = solvedEdges.map(() => 0);

function edgesAfter(edges: readonly number[], steps: readonly Step[]): number[] {
  const moved = [...edges];
  for (const [axis, power] of steps) for (let i = 0; i <= power; i++) circle(moved, ...edgeCycles[axis]!);
  return moved;
}

function twistsAfter(twists: readonly number[], steps: readonly Step[]): number[] {
  const turned = [...twists];
  for (const [axis, power] of steps) turned[axis] = (turned[axis]! + power + 1) % 3;
  return turned;
}

function prettySolution(steps: readonly Step[]): string {
  return steps.map(([axis, power]) => AXIS_LETTERS[axis] + (power ? "'" : '')).join(' ');
}

function found(steps: Step[] | undefined): Step[] {
  if (!steps) throw new Error('redi: no solution found');
  return steps;
}

/** Any four edges; moves are numbered 2 × axis + power. */
const fourEdges = lazy(() => {
  const moves = edgeCycles.flatMap((_, axis) => [0, 1].map((power) => edgesAfter(solvedEdges, [[axis, power]])));
  const turns = moves.map((perm) => ({ perm, ori: unturned }));
  return new TrackedPieces(12, 4, 1, turns);
});

/** The coordinate of the four edges from `first` on. */
const getEdgeComb = (perm: readonly number[], first: number) => fourEdges().get({ perm, ori: unturned }, first);
const groupDistances = (first: number) => blockDistances(fourEdges(), [getEdgeComb(solvedEdges, first)]);

const groups = [0, 4, 8];

const initDino = lazy(() => {
  const group = fourEdges();
  const [top, bottom, middle] = groups.map(groupDistances);
  const distance = (state: number[]) => Math.max(top![state[0]!]!, bottom![state[1]!]!, middle![state[2]!]!);
  const turn = (state: number[], axis: number) => {
    for (let i = 0; i < 3; i++) state[i] = group.move(state[i]!, 2 * axis);
    return state;
  };
  return new Searcher<number[]>(null, distance, turn, 8, 2);
});

function solveDino(edges: readonly number[], shortest: number): string {
  const state = groups.map((first) => getEdgeComb(edges, first));
  return prettySolution(found(initDino().solve(state, shortest, longest)));
}

const skipMasks = moveSkipMasks<readonly number[]>(edgeCycles, (a, b) => !a.some((edge) => b.includes(edge)));

/** What each move makes of the twists of the four corners from `first` on. */
const twistRows = (first: number) =>
  Array.from({ length: 16 }, (_, move) => {
    const ori = [0, 1, 2, 3].map((corner) => (first + corner === move >> 1 ? 1 + (move & 1) : 0));
    return orientationRow({ perm: [0, 1, 2, 3], ori }, 3);
  });

/** In both phases a state is a coordinate of edges above the seven bits of four corners' twists. */
const stateOf = (edges: number, twists: readonly number[]) => (edges << 7) | orientationNumber(twists, 3);

function bottomLayerSearcher(): Searcher<number> {
  const group = fourEdges();
  const rows = twistRows(4);
  const ofEdges = groupDistances(4);
  const ofTwists = group.distancesBeside(rows, getEdgeComb(solvedEdges, 4));
  const distance = (state: number) =>
    Math.max(ofEdges[state >> 7]!, ofTwists[(((state >> 7) / 24) | 0) * 81 + (state & 127)]!);
  const turn = (state: number, axis: number) => {
    const next = (group.move(state >> 7, 2 * axis) << 7) | rows[2 * axis]![state & 127]!;
    return next === state ? null : next;
  };
  return new Searcher<number>(null, distance, turn, 8, 2, skipMasks);
}

/** Above a solved bottom layer the middle edges and their positions are numbered 4 to 7. */
const renumbered = (edge: number) => (edge < 8 ? edge : edge - 4);
const upperCycles = edgeCycles.slice(0, 4).map((cycle) => cycle.map(renumbered));
const upperEdges = new Coord('p', 8, -1);

function upperLayersSearcher(): Searcher<number> {
  const orders = 20160;
  const edgeMoves: MoveTable = [];
  createMove(edgeMoves, orders, [(edges, axis) => circle(edges, ...upperCycles[axis]!), 'p', 8, -1], 4);
  const ofEdges = pruningTable(orders);
  createPrun(ofEdges, 0, orders, undefined, edgeMoves, 4, 2);
  const rows = twistRows(0);
  const twisted = new Uint8Array(81).map((_, twists) => twists.toString(3).replaceAll('0', '').length);
  const distance = (state: number) => Math.max(getPruning(ofEdges, state >> 7), twisted[state & 127]!);
  const turn = (state: number, axis: number) => (edgeMoves[axis]![state >> 7]! << 7) | rows[2 * axis]![state & 127]!;
  return new Searcher<number>(null, distance, turn, 4, 2, skipMasks);
}

export const initRedi = lazy(() => ({ bottomLayer: bottomLayerSearcher(), upperLayers: upperLayersSearcher() }));

/** The bottom layer first, then the rest by the top corners. */
function solveRedi(edges: readonly number[], twists: readonly number[]): string {
  const { bottomLayer, upperLayers } = initRedi();
  const phase1 = found(bottomLayer.solve(stateOf(getEdgeComb(edges, 4), twists.slice(4)), 0, longest));
  const upper = upperEdges.get(edgesAfter(edges, phase1).toSpliced(4, 4).map(renumbered));
  const phase2 = found(upperLayers.solve(stateOf(upper, twistsAfter(twists, phase1).slice(0, 4)), 0, 100));
  return prettySolution([...phase1, ...phase2]);
}

export function register({ random, scrMgr }: LibraryContext): void {
  scrMgr.reg(['rediso', 'dinoo', 'dinoso'], function getRandomScramble(type) {
    const edges = random.rndPerm(12, true);
    // Drawn for the Dino Cube too: what a seed gives afterwards depends on it.
    const twists = edgeCycles.map(() => random.rn(3));
    return type === 'rediso' ? solveRedi(edges, twists) : solveDino(edges, type === 'dinoso' ? 10 : 0);
  });
}

function parseDino(text: string): Step[] {
  return (text.match(/\S+/g) ?? []).map((token) => {
    if (!/^[FLBRflbr]'?$/.test(token)) throw new Error(`unknown dino token: ${token}`);
    return [AXIS_LETTERS.indexOf(token[0]!), token.length - 1];
  });
}

export const edgePermOfScramble = (text: string): number[] => edgesAfter(solvedEdges, parseDino(text));

/** A shortest solution of a Dino Cube scramble. */
export const solveScramble = (text: string): string => solveDino(edgePermOfScramble(text), 0);

export const roundTripCheck = (text: string): boolean =>
  edgePermOfScramble(`${text} ${solveScramble(text)}`).every((edge, position) => edge === position);

/** The self-tests write twenty random moves and, three blanks on, their solution. */
function logSolution(solve: (edges: number[], twists: number[]) => string): void {
  const below = (limit: number) => Math.floor(limit * Math.random());
  const steps = Array.from({ length: 20 }, (): Step => [below(8), below(2)]);
  console.log(
    `${prettySolution(steps)}   ${solve(edgesAfter(solvedEdges, steps), twistsAfter(Array(8).fill(0), steps))}`,
  );
}

export const testRedi = (): void => logSolution(solveRedi);
export const testDino = (): void => logSolution((edges) => solveDino(edges, 0));
