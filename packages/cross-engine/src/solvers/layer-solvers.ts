/** The beginner's steps: daisy, first face, first layer. */
import { NOTHING, pieceSet, pieces, setKey } from '../core/coordinates.ts';
import { Y_FRAMES } from '../core/cube.ts';
import { DepthTable } from '../core/depth-table.ts';
import { LIGHT_SLOT_TABLES } from './cross-tables.ts';
import { OneStepSolver, StagedSolver, type Step, scrambleFaces } from './steps.ts';

const BOTTOM_EDGES = 'DR DF DL DB';
const BOTTOM_CORNERS = 'DFR DLF DBL DRB';
const FACE_EDGES = pieceSet(BOTTOM_EDGES);

/**
 * The goal has the four bottom edges in the U places, not at home. With NOTHING for columns, the
 * goal cell's column is 0.
 */
const daisyTable = new DepthTable(FACE_EDGES, NOTHING, {
  goals: ({ rows }) => [[rows.valueOfKey(setKey('UR UF UL UB')), 0]],
});

/**
 * Each table follows one kind of piece with its orientation and the other by place alone.
 */
const FACE_TABLES = [
  new DepthTable(pieceSet(BOTTOM_CORNERS), pieceSet(BOTTOM_EDGES, { oriented: false })),
  new DepthTable(FACE_EDGES, pieceSet(BOTTOM_CORNERS, { oriented: false })),
];
/** All corners with one edge, and all edges with one corner. */
const LAYER_TABLES = [new DepthTable(pieces(BOTTOM_CORNERS), pieces('DF')), LIGHT_SLOT_TABLES[0]];

/** The bundle is these tables' files, one after another. */
export const FIRST_LAYER_TABLES = [...FACE_TABLES, ...LAYER_TABLES];

const faceProbes = FACE_TABLES.map((table) => ({ table }));
/**
 * Asked through each y frame, the table built for DF bounds the other bottom edges too.
 */
const layerProbes = LAYER_TABLES.flatMap((table) => Y_FRAMES.map((frame) => ({ table, frame })));

const firstFace: Step = (view) => [{ probes: faceProbes, label: scrambleFaces(view, 'D') }];
/**
 * A solved layer includes a solved face, so the face tables still give valid lower bounds here.
 */
const firstLayer: Step = (view) => [{ probes: [...layerProbes, ...faceProbes], label: scrambleFaces(view, 'D') }];

export class DaisySolver extends OneStepSolver {
  constructor() {
    super(() => [{ probes: [{ table: daisyTable }], label: '' }]);
  }
}

export class FirstLayerSolver extends StagedSolver {
  constructor(opt_first_layer: Uint8Array) {
    super([firstFace, firstLayer]);
    let start = 0;
    // The order must be that in which the bundle was joined: each table starts where the one
    // before it ends. The last one is the shared LIGHT_SLOT_TABLES[0], so loading fills it for its
    // other users too.
    for (const table of FIRST_LAYER_TABLES) {
      table.load(opt_first_layer.subarray(start, start + table.fileBytes));
      start += table.fileBytes;
    }
  }
}
