/** Blocks on the view's bottom. The tables have theirs at DL; the larger blocks are two 1x2x3 blocks at once. */
import { pieces } from '../core/coordinates.ts';
import { followedBy, frameOf, Y_FRAMES } from '../core/cube.ts';
import { DepthTable } from '../core/depth-table.ts';
import { OneStepSolver, StagedSolver, type Step, scrambleFaces, scrambleName } from './steps.ts';

const BACK_CORNER = pieces('DBL');
const backSquare = new DepthTable(pieces('DL BL'), BACK_CORNER);
const frontSquare = new DepthTable(pieces('DL FL'), pieces('DLF'));
const block222 = new DepthTable(pieces('DL DB BL'), BACK_CORNER);
const block123 = new DepthTable(pieces('DL FL BL'), pieces('DLF DBL'));

/** Swaps D and L: the 1x2x3 block that lies flat along DL then stands. */
const STAND_UP = frameOf('z x2');

/**
 * Eight goals: four frames, each with the square behind DL and the one in front, since no rotation
 * about y maps one onto the other.
 */
const square: Step = (view) =>
  Y_FRAMES.flatMap((frame) =>
    Object.entries({ DBL: backSquare, DFL: frontSquare }).map(([corner, table]) => ({
      probes: [{ table, frame }],
      label: `${scrambleName(view, corner, frame)}-${scrambleFaces(view, 'L', frame)}`,
    })),
  );

const firstBlock: Step = (view) =>
  Y_FRAMES.map((frame) => ({ probes: [{ table: block123, frame }], label: scrambleFaces(view, 'DL', frame) }));

const cornerBlock: Step = (view) =>
  Y_FRAMES.map((frame) => ({ probes: [{ table: block222, frame }], label: scrambleName(view, 'DBL', frame) }));

/**
 * Each probe sees only part of the block: lying flat it covers DL, FL, BL and their corners, stood
 * up it adds DF and DB. Both must be solved by the same moves.
 */
const edgeBlock: Step = (view) =>
  Y_FRAMES.map((frame) => ({
    probes: [frame, followedBy(frame, STAND_UP)].map((side) => ({ table: block123, frame: side })),
    label: scrambleName(view, 'DL', frame),
  }));

/**
 * Sides two quarters apart face each other: 0 with 2, then 1 with 3. Starting at 2 or 3 would only
 * list the same pairs again.
 */
const bothBlocks: Step = (view) =>
  [0, 1].map((quarters) => ({
    probes: [quarters, quarters + 2].map((side) => ({ table: block123, frame: Y_FRAMES[side]! })),
    label: `${scrambleFaces(view, 'D')}(${scrambleName(view, 'LR', Y_FRAMES[quarters])})`,
  }));

export class Block222Solver extends OneStepSolver {
  constructor() {
    super(cornerBlock);
  }
}

/**
 * The order of the list is what callers rely on: their stage number is a position in it, from 0
 * for the square to 4 for both blocks.
 */
export class Roux223Solver extends StagedSolver {
  constructor() {
    super([square, firstBlock, cornerBlock, edgeBlock, bothBlocks]);
  }
}
