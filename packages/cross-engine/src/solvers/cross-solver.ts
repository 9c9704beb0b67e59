/** The cross, alone or with one to four pairs. */
import { ALL_TURNS } from '../core/cube.ts';
import { FAR, stepsOf } from '../core/depth-table.ts';
import { NONE } from '../core/lengths.ts';
import {
  allStages,
  checkedIndex,
  LENGTH_ONLY,
  type Listing,
  type OnSolution,
  type Solutions,
  sixViews,
  turnsInView,
} from '../core/search.ts';
import { crossTable, newCrossTable, xcrossTable } from './cross-tables.ts';
import { slotGoal, slotProbes, slotSets, solveSlots } from './slots.ts';

export class CrossSolver {
  #hasXCross = false;
  /** The cross under the latest mask: a sharp bound, and the quick way to see that a mask leaves no solution. */
  readonly #maskedTable = newCrossTable();
  #tableMask: number | undefined;

  /**
   * Loads the cross table that is shared with other solvers, not one that belongs to this
   * instance.
   */
  constructor(pt_cross: Uint8Array) {
    crossTable.load(pt_cross);
  }

  /**
   * Only the first call loads; later ones return at once and ignore their argument.
   */
  attach_xcross(pt_cross_C4E0: Uint8Array): void {
    if (this.#hasXCross) return;
    xcrossTable.load(pt_cross_C4E0);
    this.#hasXCross = true;
  }

  has_xcross(): boolean {
    return this.#hasXCross;
  }

  solve(scramble: string, variant: number): Uint32Array {
    return sixViews((face) => this.solve_face(scramble, variant, face));
  }

  /**
   * Six lengths for each stage from 0 up to and including the variant, so variant 1 gives twelve.
   */
  solve_cumulative(scramble: string, variant: number): Uint32Array {
    return allStages(checkedIndex('variant', variant, 5) + 1, (stage) => this.solve(scramble, stage));
  }

  solve_face(scramble: string, variant: number, face: number): number {
    return this.#find(scramble, variant, face, '', LENGTH_ONLY).len;
  }

  solve_face_masked(scramble: string, variant: number, face: number, mask: number): number {
    return this.#find(scramble, variant, face, '', LENGTH_ONLY, mask).len;
  }

  solve_moves(
    scramble: string,
    variant: number,
    face: number,
    extra: number,
    cap: number,
    combo: string,
    onSolution?: OnSolution,
  ): string {
    return JSON.stringify(this.#find(scramble, variant, face, combo, { extra, cap, onSolution }));
  }

  solve_moves_masked(
    scramble: string,
    variant: number,
    face: number,
    extra: number,
    cap: number,
    combo: string,
    mask: number,
    onSolution?: OnSolution,
  ): string {
    return JSON.stringify(this.#find(scramble, variant, face, combo, { extra, cap, onSolution }, mask));
  }

  /**
   * The public solves all end here. The plain cross runs without the xcross table, while any
   * variant above 0 needs it.
   */
  #find(scramble: string, variant: number, face: number, combo: string, listing: Listing, mask?: number): Solutions {
    if (checkedIndex('variant', variant, 5) > 0 && !this.#hasXCross) throw new Error('xcross table not attached');
    // A mask of 0 still counts as a mask, one that allows no turn, hence the test for undefined.
    const table = mask === undefined ? crossTable : this.#tableUnder(mask);
    // A cell that the masked turns do not reach has no solution at any length, so no search is
    // started.
    if (table.depthAt(table.cellAfter(turnsInView(scramble, face))) === FAR) return { len: NONE, sols: [], combo: '' };
    // The small table comes first: what it rules out costs no cache miss in the large one.
    const goals = slotSets(variant, combo).map((slots) =>
      slotGoal(slots, [{ table }, ...slotProbes(slots, [xcrossTable])]),
    );
    return solveSlots(scramble, face, goals, listing, mask);
  }

  #tableUnder(mask: number) {
    // The table is kept until a different mask comes, so six faces under one mask fill it once.
    if (this.#tableMask !== mask) {
      const allowed = (turn: number) => (mask >> turn) & 1;
      // The table grows outward from the solved cross while solutions run towards it, so a turn is
      // admitted when it or its inverse is allowed. The formula swaps a face's quarter turns and
      // keeps its half turn: 12 becomes 14, 13 stays. Admitting more turns can only lower a depth,
      // so the bound never exceeds the true length.
      this.#maskedTable.fill(stepsOf(ALL_TURNS.filter((turn) => allowed(turn) || allowed(turn + 2 - 2 * (turn % 3)))));
      this.#tableMask = mask;
    }
    return this.#maskedTable;
  }
}
