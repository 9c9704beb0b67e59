/**
 * Solves the kilominx in three phases: the corners of one face, five more at the back, the last ten with U, R and F.
 *
 * A table over all of a phase's corners would be far too large. One over three or four of them is read in several
 * rotated views of the state instead. Each phase takes the first of its shortest solutions in the order of frames,
 * faces and powers: that order decides what a seed gives; the views only decide how soon it is found.
 */

import { blockDistances } from '@tavrinel/puzzle-math/block-distances.ts';
import { lazy } from '@tavrinel/puzzle-math/lazy.ts';
import type { Step } from '@tavrinel/puzzle-math/pruning-search.ts';
import type { TrackedPieces } from '@tavrinel/puzzle-math/tracked-pieces.ts';
import { CCombCoord, type CombCoord } from './coordinates.ts';
import type { MgmCubie } from './cubie.ts';
import { afterSteps, conjugate, faceTurnsText, skipMasks, symMulM, symMult } from './moves.ts';

interface PhasePlan {
  /** The corners still in play, the tracked ones first. */
  readonly corners: readonly number[];
  readonly tracked: number;
  readonly faces: number;
  /** The rotations in which the tracked corners are, together, those that the phase solves. */
  readonly views: readonly number[];
  /** The rotations by which the puzzle may be held for this phase. */
  readonly frames: readonly number[];
}

// biome-ignore format: one phase in two rows
const plans: readonly PhasePlan[] = [
  { corners: [5, 6, 7, 8, 9, 0, 1, 2, 3, 4, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19], tracked: 3, faces: 12,
    views: [0, 2, 4, 1, 3], frames: [0, 5, 10, 15, 20, 25, 30, 35, 40, 45, 50, 55] },
  { corners: [13, 15, 16, 0, 1, 2, 3, 4, 10, 11, 12, 14, 17, 18, 19], tracked: 3, faces: 6,
    views: [0, 1], frames: [0, 1, 2, 3, 4] },
  { corners: [0, 1, 2, 3, 4, 10, 11, 14, 17, 18], tracked: 4, faces: 3,
    views: [0, 6, 29], frames: [0] },
];

/** Beyond what any phase needs: a limit only for states that cannot be solved. */
const longest = 16;

class Phase {
  private readonly coordinate: CombCoord;
  private readonly pieces: TrackedPieces;
  private readonly distances: Uint8Array;
  private readonly viewCount: number;
  /** By move × views + view: the move as that view sees it. */
  private readonly seenMoves: Uint8Array;
  /** By moves left × views + view: where the search stands. */
  private readonly combinations: Int32Array;
  private readonly arrangements: Int32Array;
  /** The moves found, the last first. */
  private steps: Step[] = [];

  constructor(readonly plan: PhasePlan) {
    const { corners, tracked, faces, views } = plan;
    this.coordinate = CCombCoord(corners, tracked, faces);
    this.pieces = this.coordinate.pieces;
    this.distances = blockDistances(this.pieces, [0]);
    this.viewCount = views.length;
    const seenMoves = Array.from({ length: 4 * faces }, (_, move) =>
      views.map((view) => 4 * symMulM()[view]![move >> 2]! + (move & 3)),
    );
    this.seenMoves = Uint8Array.from(seenMoves.flat());
    this.combinations = new Int32Array((longest + 1) * views.length);
    this.arrangements = new Int32Array((longest + 1) * views.length);
  }

  /** The shortest solution of any of these states, and which state it solves. */
  solve(states: readonly MgmCubie[]): [solution: Step[], startIndex: number] {
    const { width } = this.pieces;
    const starts = states.map((state) => this.plan.views.map((view) => this.coordinate.get(conjugate(state, view))));
    this.steps = [];
    for (let length = 0; length <= longest; length++) {
      for (const [index, values] of starts.entries()) {
        if (values.some((value) => this.distances[value]! > length)) continue;
        values.forEach((value, view) => {
          this.combinations[length * this.viewCount + view] = Math.floor(value / width);
          this.arrangements[length * this.viewCount + view] = value % width;
        });
        if (this.search(length, 0)) return [this.steps.reverse(), index];
      }
    }
    throw new Error('kilominx: no solution found');
  }

  private search(left: number, skipped: number): boolean {
    if (left === 0) return true;
    const { viewCount, seenMoves, combinations, arrangements, distances } = this;
    const { combinationMoves, arrangementMoves, moves, width } = this.pieces;
    const here = left * viewCount;
    const next = here - viewCount;
    for (let face = 0; 4 * face < moves; face++) {
      if ((skipped >> face) & 1) continue;
      for (let move = 4 * face; move < 4 * face + 4; move++) {
        let distance = 0;
        for (let view = 0; view < viewCount && distance < left; view++) {
          const entry = combinations[here + view]! * moves + seenMoves[move * viewCount + view]!;
          const combination = combinationMoves[entry]!;
          const arrangement = arrangementMoves[entry]![arrangements[here + view]!]!;
          distance = distances[combination * width + arrangement]!;
          combinations[next + view] = combination;
          arrangements[next + view] = arrangement;
        }
        // The other turns of this face are one move from here: they cannot be near enough either.
        if (distance > left) break;
        if (distance === left || !this.search(left - 1, skipMasks[face]!)) continue;
        this.steps.push([face, move & 3]);
        return true;
      }
    }
    return false;
  }
}

export const kilominxPhases = lazy(() => plans.map((plan) => new Phase(plan)));

/** The moves that solve the corners of a valid state. Trying all frames makes them fewer. */
export function solveKlmCubie(cubie: MgmCubie, allFrames: boolean): string {
  const solution: Step[] = [];
  let state = cubie;
  let held = 0;
  for (const phase of kilominxPhases()) {
    const frames = allFrames ? phase.plan.frames : [0];
    const starts = frames.map((frame) => conjugate(state, frame));
    const [steps, start] = phase.solve(starts);
    state = afterSteps(starts[start]!, steps);
    held = symMult()[held]![frames[start]!]!;
    for (const [face, power] of steps) solution.push([symMulM()[held]!.indexOf(face), power]);
  }
  return faceTurnsText(solution);
}
