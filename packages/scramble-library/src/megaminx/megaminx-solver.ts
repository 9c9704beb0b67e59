/**
 * Solves the megaminx in ten phases, each placing a few pieces with the faces that leave the earlier ones alone.
 *
 * A phase hands many of its results to the next, which goes on from whichever it solves soonest.
 */

import { blockDistances } from '@tavrinel/puzzle-math/block-distances.ts';
import { lazy } from '@tavrinel/puzzle-math/lazy.ts';
import { getNPerm } from '@tavrinel/puzzle-math/permutations.ts';
import { Searcher, type Step } from '@tavrinel/puzzle-math/pruning-search.ts';
import { orientationNumber, orientationRow, permutationRow } from '@tavrinel/puzzle-math/tracked-pieces.ts';
import { CCombCoord, cornerView, ECombCoord, edgeView, type PieceView } from './coordinates.ts';
import { MgmCubie } from './cubie.ts';
import { afterSteps, faceTurnsText, moveCube, powersOf, skipMasks, topTurnsText } from './moves.ts';

/** The pieces in the order in which they are solved. */
const edgeOrder = [
  6, 7, 22, 5, 20, 9, 28, 8, 24, 26, 17, 23, 15, 16, 21, 13, 14, 29, 11, 12, 27, 18, 19, 25, 0, 1, 2, 3, 4, 10,
];
const cornerOrder = [6, 5, 9, 7, 8, 16, 13, 15, 12, 19, 11, 18, 14, 17, 0, 1, 2, 3, 4, 10];

type PhasePlan = readonly [edges: number, corners: number, faces: number, keep: number, flipsAllEdges?: true];

/** All phases but the last. Once F is no longer turned nothing flips an edge, so the eighth orients them all. */
const plans: readonly PhasePlan[] = [
  [3, 1, 12, 100],
  [2, 1, 9, 100],
  [2, 1, 8, 100],
  [3, 2, 7, 10],
  [2, 1, 6, 100],
  [3, 2, 5, 100],
  [3, 2, 4, 100],
  [3, 2, 3, 5, true],
  [3, 2, 2, 20],
];

const longest = 30;

interface Phase {
  readonly searcher: Searcher;
  readonly moves: MgmCubie[];
  /** How many different results it hands on. */
  readonly keep: number;
  getIdx(state: MgmCubie): number[];
}

/** A state on the way, and the moves of each phase that led to it. */
interface Progress {
  readonly state: MgmCubie;
  readonly steps: readonly Step[][];
}

function MgmPhaseSolver(edgeList: number[], cornerList: number[], plan: PhasePlan): Phase {
  const [edgeCount, cornerCount, faces, keep, flipsAllEdges] = plan;
  const mgmECoord = ECombCoord(edgeList, edgeCount, faces);
  const mgmCCoord = CCombCoord(cornerList, cornerCount, faces);
  const [edges, corners] = [mgmECoord.pieces, mgmCCoord.pieces];
  const moves = moveCube().slice(0, 4 * faces);
  // Where the flips do not count they are those of no edges: always 0.
  const flipView: PieceView = edgeView(flipsAllEdges ? edgeList : []);
  const flipRows = moves.map((move) => orientationRow(flipView(move), 2));
  const flipCount = flipRows[0]!.length;
  const edgeRows = moves.map((_, move) => new Uint16Array(edges.blocks).map((_, i) => edges.nextBlock(i, move)));

  const edgeDistances = blockDistances(edges, [0]);
  const cornerDistances = blockDistances(corners, [0]);
  const pairDistances = corners.distancesBeside(edgeRows);
  const flipDistances = corners.distancesBeside(flipRows);

  const distance = (state: number[]) => {
    const cornerPlaces = (state[1]! / corners.width) | 0;
    return Math.max(
      edgeDistances[state[0]!]!,
      cornerDistances[state[1]!]!,
      pairDistances[cornerPlaces * edges.blocks + ((state[0]! / edges.width) | 0)]!,
      flipDistances[cornerPlaces * flipCount + state[2]!]!,
    );
  };
  const turn = (state: number[], face: number) => {
    const edge = edges.move(state[0]!, 4 * face);
    const corner = corners.move(state[1]!, 4 * face);
    const flips = flipRows[4 * face]![state[2]!]!;
    if (edge === state[0] && corner === state[1] && flips === state[2]) return null;
    state[0] = edge;
    state[1] = corner;
    state[2] = flips;
    return state;
  };
  return {
    searcher: new Searcher<number[]>(null, distance, turn, faces, 4, skipMasks),
    moves,
    keep,
    getIdx: (state) => [mgmECoord.get(state), mgmCCoord.get(state), orientationNumber(flipView(state).ori, 2)],
  };
}

/** The top layer and the last slot, by U and R U R'. */
function MgmLastPhaseSolver(edgeList: number[], cornerList: number[]): Phase {
  const faceTurns = moveCube();
  const moves = [faceTurns[0]!, MgmCubie.MgmMult3(faceTurns[4]!, faceTurns[0]!, faceTurns[7]!)].flatMap(powersOf);
  const edges = allOf(edgeView(edgeList), 2, moves);
  const corners = allOf(cornerView(cornerList), 3, moves);
  const distance = (state: number[]) => Math.max(edges.distances[state[0]!]!, corners.distances[state[1]!]!);
  const turn = (state: number[], axis: number) => {
    state[0] = edges.move(state[0]!, 4 * axis);
    state[1] = corners.move(state[1]!, 4 * axis);
    return state;
  };
  return {
    searcher: new Searcher<number[]>(null, distance, turn, 2, 4),
    moves,
    keep: 1,
    getIdx: (state) => [edges.get(state), corners.get(state)],
  };
}

/** The coordinate of every piece in view: permutation × width + orientation. */
function allOf(view: PieceView, base: number, moves: readonly MgmCubie[]) {
  const orders = moves.map((move) => permutationRow(view(move).perm));
  const turns = moves.map((move) => orientationRow(view(move), base));
  const width = turns[0]!.length;
  const nextBlock = (order: number, move: number) => orders[move]![order]!;
  const nextPlaces = (_: number, move: number) => turns[move]!;
  return {
    distances: blockDistances({ blocks: orders[0]!.length, width, moves: moves.length, nextBlock, nextPlaces }, [0]),
    get: (state: MgmCubie) => getNPerm(view(state).perm) * width + orientationNumber(view(state).ori, base),
    move: (value: number, move: number) => nextBlock((value / width) | 0, move) * width + turns[move]![value % width]!,
  };
}

const phases = lazy(() => {
  let [edges, corners] = [edgeOrder, cornerOrder];
  const early = plans.map((plan) => {
    const phase = MgmPhaseSolver(edges, corners, plan);
    [edges, corners] = [edges.slice(plan[0]), corners.slice(plan[1])];
    return phase;
  });
  return [...early, MgmLastPhaseSolver(edges, corners)];
});

/** The first different results that a phase reaches from any of these starts, nearest first. */
function solveMulti(starts: readonly Progress[], { searcher, moves, keep, getIdx }: Phase): Progress[] {
  const results = new Map<number, Progress>();
  const indices = starts.map(({ state }) => getIdx(state));
  searcher.solveMulti(indices, 0, longest, (solution, index) => {
    const start = starts[index]!;
    const state = afterSteps(start.state, solution, moves);
    const hash = state.hashCode();
    if (!results.has(hash)) results.set(hash, { state, steps: [...start.steps, [...solution]] });
    return results.size >= keep;
  });
  if (results.size === 0) throw new Error('megaminx: no solution found');
  return [...results.values()];
}

/** The moves that solve a valid state. */
export function solveMgmCubie(cubie: MgmCubie): string {
  const { steps } = phases().reduce(solveMulti, [{ state: cubie, steps: [] }])[0]!;
  return `${faceTurnsText(steps.slice(0, -1).flat())} ${topTurnsText(steps.at(-1)!)}`;
}
