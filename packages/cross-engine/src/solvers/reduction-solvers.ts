/**
 * Steps that end in a smaller group: oriented edges, domino reduction (DR), half turns only (HTR), floppy, solved.
 * From DR on, a step keeps to the turns of the group it starts in, and has no goal for a cube outside that group.
 */
import { FLIPS, NOTHING, pieceSet, placesOf, TWISTS } from '../core/coordinates.ts';
import { CORNERS, EDGES, readTurns, Y_FRAMES } from '../core/cube.ts';
import { cellsReachedBy, DepthTable, stepsOf } from '../core/depth-table.ts';
import { setOfMoves } from '../core/moves.ts';
import { turnsInView } from '../core/search.ts';
import { OneStepSolver, StagedSolver, type Step, scrambleFaces, scrambleName } from './steps.ts';

const FLOPPY_TURNS = readTurns('L2 R2 F2 B2');
export const HALF_TURNS = [...readTurns('U2 D2'), ...FLOPPY_TURNS];
export const DOMINO_TURNS = [...readTurns("U U' D D'"), ...HALF_TURNS];

const EQUATOR = pieceSet('FR FL BL BR', { oriented: false });
const ALL_CORNERS = CORNERS.places.join(' ');
const HALF_TURN_CORNERS = placesOf(ALL_CORNERS, HALF_TURNS);
const HALF_TURN_EDGES = placesOf(EDGES.places.join(' '), HALF_TURNS);

export const eoTable = new DepthTable(FLIPS, NOTHING);
const eoLineTable = new DepthTable(FLIPS, placesOf('DF DB'));
const twistsAndFlips = new DepthTable(TWISTS, FLIPS);
const twistsAndEquator = new DepthTable(TWISTS, EQUATOR);
const flipsAndEquator = new DepthTable(FLIPS, EQUATOR);
export const htrTable = new DepthTable(
  placesOf(ALL_CORNERS, DOMINO_TURNS),
  pieceSet('UF UB DF DB', { oriented: false, turns: DOMINO_TURNS }),
  { goals: cellsReachedBy(HALF_TURNS), steps: stepsOf(DOMINO_TURNS) },
);
export const finishTable = new DepthTable(HALF_TURN_CORNERS, HALF_TURN_EDGES, { steps: stepsOf(HALF_TURNS) });
const floppyTable = new DepthTable(HALF_TURN_CORNERS, HALF_TURN_EDGES, {
  goals: cellsReachedBy(FLOPPY_TURNS),
  steps: stepsOf(HALF_TURNS),
});

/** Solutions are written with the oriented axis facing the solver. */
const onUprightAxes =
  (table: DepthTable, label: (bottom: string, axis: string) => string): Step =>
  (view) =>
    ['', 'y'].map((regrip, quarters) => ({
      probes: [{ table, frame: Y_FRAMES[quarters]! }],
      regrip,
      label: label(scrambleFaces(view, 'D'), scrambleName(view, 'FB', Y_FRAMES[quarters])),
    }));

/** In DR the edges are oriented on both upright axes, so the tables of flips are asked from two sides. */
export const DOMINO_PROBES = [
  { table: twistsAndFlips },
  { table: twistsAndFlips, frame: Y_FRAMES[1]! },
  { table: twistsAndEquator },
  { table: flipsAndEquator },
];

const fromDomino =
  (table: DepthTable): Step =>
  (view, scramble) => {
    const turns = turnsInView(scramble, view);
    const inDomino = [FLIPS, TWISTS, EQUATOR].every((seen) => seen.keyAfter(turns) === seen.solvedKey);
    if (!inDomino || table.cellAfter(turns).includes(-1)) return [];
    return [{ probes: [{ table }], label: scrambleName(view, 'UD') }];
  };

export class EoDrSolver extends StagedSolver {
  constructor() {
    super([
      onUprightAxes(eoTable, (_, axis) => axis),
      onUprightAxes(eoLineTable, (bottom, axis) => `${bottom}(${axis})`),
      (view) => [{ probes: DOMINO_PROBES, label: scrambleName(view, 'UD') }],
    ]);
  }
}

export class HtrSolver extends OneStepSolver {
  constructor() {
    super(fromDomino(htrTable), { moves: setOfMoves(DOMINO_TURNS) });
  }
}

export class HtrPhase2Solver extends OneStepSolver {
  constructor() {
    super(fromDomino(finishTable), { moves: setOfMoves(HALF_TURNS) });
  }
}

export class FrSolver extends OneStepSolver {
  constructor() {
    super(fromDomino(floppyTable), { moves: setOfMoves(HALF_TURNS) });
  }
}
