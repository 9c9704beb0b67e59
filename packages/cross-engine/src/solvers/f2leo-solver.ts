/** The cross family with the four edges of the F2L slots oriented, wherever those that are not yet solved lie. */
import { pieceSet } from '../core/coordinates.ts';
import { range } from '../core/cube.ts';
import { type Cell, DepthTable } from '../core/depth-table.ts';
import { allStages, checkedIndex, type Goal, LENGTH_ONLY, type OnFace, sixViews } from '../core/search.ts';
import { crossTable, LIGHT_SLOT_TABLES, LINE, pseudoCrossTable, xcrossTable } from './cross-tables.ts';
import { onEitherAxis, slotGoal, slotProbes, slotSets, solveSlots } from './slots.ts';

const STAGES = 4;
/**
 * Every odd bit up to 23 is set, so a key passes when none of its codes is odd.
 */
const FLIPPED_CODES = 0xaaaaaa;

/**
 * There are many goals instead of one: the line in its solved place, combined with every
 * arrangement of the four slot edges that has no flipped code. Depths measure the way to the
 * nearest of them.
 */
const orientedSlotEdges = new DepthTable(LINE, pieceSet('FR FL BL BR'), {
  goals: ({ rows, columns: { keys } }) =>
    range(keys.length)
      .filter((value) => (keys[value]! & FLIPPED_CODES) === 0)
      .map((value): Cell => [rows.valueAfter([]), value]),
});

function goalsOf(pseudo: boolean, stage: number, combo = ''): Goal[] {
  // A pseudo goal may be one D turn short of solved, which the slot tables would count as a move,
  // so their bounds are relaxed by one. The pseudo cross table needs no slack, having the D turns
  // among its own goals.
  const slack = pseudo ? 1 : 0;
  // With three pairs the seconds spent on making the large table are won back within one scramble.
  const tables = stage === 3 ? [xcrossTable] : LIGHT_SLOT_TABLES;
  return slotSets(checkedIndex('stage', stage, STAGES), combo).flatMap((slots) => {
    const solved = [{ table: pseudo ? pseudoCrossTable : crossTable }, ...slotProbes(slots, tables, slack)];
    // Orientation depends on the axis, so the goals of each slot set are made for either one.
    return onEitherAxis(slotGoal(slots, solved), orientedSlotEdges, slack);
  });
}

export class F2leoSolver {
  constructor(pt_cross: Uint8Array) {
    crossTable.load(pt_cross);
  }

  /**
   * Four stages of six faces give 24 lengths, from the cross alone to three pairs.
   */
  solve_f2leo(scramble: string): Uint32Array {
    return allStages(STAGES, (stage) => this.solve_f2leo_stage_progress(scramble, false, stage));
  }

  solve_pseudo_f2leo(scramble: string): Uint32Array {
    return allStages(STAGES, (stage) => this.solve_f2leo_stage_progress(scramble, true, stage));
  }

  solve_f2leo_stage_progress(scramble: string, pseudo: boolean, stage: number, onFace?: OnFace): Uint32Array {
    return sixViews((face) => solveSlots(scramble, face, goalsOf(pseudo, stage), LENGTH_ONLY).len, onFace);
  }

  /**
   * The mask goes to the search, while the tables keep their depths for all turns. Those remain
   * valid lower bounds, because allowing fewer turns never makes a solution shorter.
   */
  solve_f2leo_stage_masked(scramble: string, pseudo: boolean, stage: number, mask: number): Uint32Array {
    return sixViews((face) => solveSlots(scramble, face, goalsOf(pseudo, stage), LENGTH_ONLY, mask).len);
  }

  solve_moves(
    scramble: string,
    pseudo: boolean,
    face: number,
    stage: number,
    extra: number,
    cap: number,
    combo: string,
  ): string {
    return JSON.stringify(solveSlots(scramble, face, goalsOf(pseudo, stage, combo), { extra, cap }));
  }

  solve_moves_masked(
    scramble: string,
    pseudo: boolean,
    face: number,
    stage: number,
    extra: number,
    cap: number,
    combo: string,
    mask: number,
  ): string {
    return JSON.stringify(solveSlots(scramble, face, goalsOf(pseudo, stage, combo), { extra, cap }, mask));
  }
}
