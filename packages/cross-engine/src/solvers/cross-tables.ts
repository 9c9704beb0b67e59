/** The tables of the cross family. All of them have the cross on D and their slot at FR. */
import { Coordinate, FLIPS, pieces, placesOf } from '../core/coordinates.ts';
import { CORNERS, EDGES, range, readTurns } from '../core/cube.ts';
import { cellsReachedBy, DepthTable, type Step } from '../core/depth-table.ts';
import { kernel } from '../core/kernel.ts';

const CROSS = pieces('DR DF DL DB');
export const LINE = pieces('DF DB');
const OTHER_LINE = pieces('DR DL');
const CORNER = pieces('DFR');
const EDGE = pieces('FR');

/** Its values are its keys, corner code × 24 + edge code, as the kernel's walk over bits needs them. */
const PAIR = new Coordinate(
  CORNER.solvedKey * 24 + EDGE.solvedKey,
  (key, turn) => CORNERS.turns[turn * 24 + Math.floor(key / 24)]! * 24 + EDGES.turns[turn * 24 + (key % 24)]!,
  { seeds: range(576) },
);

class XCrossTable extends DepthTable {
  onLayer: ((depth: number) => void) | undefined;

  protected override walk(address: number): void {
    kernel().startPairs(CROSS.turnTable, CROSS.keys.length, PAIR.turnTable, PAIR.solvedKey);
    for (let depth = 1; kernel().fillPairLayer(address, depth); depth++) this.onLayer?.(depth);
  }
}

/** A pair is ready when it is solved, or when a turn of U and one three-move insert solve it. */
const READY_PAIRS = ['', "R U R'", "R U' R'", "F' U F", "F' U' F"].flatMap((takeOut) =>
  ['', 'U', 'U2', "U'"].map((turn) => `${takeOut} ${turn}`),
);
const READY_PSEUDO_PAIRS = READY_PAIRS.flatMap((ready) => ['', 'D', 'D2', "D'"].map((turn) => `${ready} ${turn}`));

const after = (sequences: readonly string[]) => (table: DepthTable) =>
  sequences.map((sequence) => table.cellAfter(readTurns(sequence)));

/** As two pairs of edges: the cross alone then needs no table of 190,080 × 18 turns. */
export const newCrossTable = () => new DepthTable(LINE, OTHER_LINE);

export const crossTable = newCrossTable();
export const pseudoCrossTable = new DepthTable(LINE, OTHER_LINE, { goals: cellsReachedBy(readTurns('D')) });
export const xcrossTable = new XCrossTable(CROSS, PAIR);
export const readyCornerTable = new DepthTable(CROSS, CORNER, { goals: after(READY_PAIRS) });
export const readyEdgeTable = new DepthTable(CROSS, EDGE, { goals: after(READY_PAIRS) });
export const readyPairTable = new DepthTable(CORNER, EDGE, { goals: after(READY_PAIRS) });
export const readyPseudoPairTable = new DepthTable(CORNER, EDGE, { goals: after(READY_PSEUDO_PAIRS) });
export const eoCrossTable = new DepthTable(placesOf('DR DF DL DB'), FLIPS);

/** The cross with the corner, and with the edge: a twelfth of the xcross table, for solvers that are not given it. */
export const lightSlotTables = (options: { steps?: readonly Step[] } = {}) =>
  [new DepthTable(CROSS, CORNER, options), new DepthTable(CROSS, EDGE, options)] as const;

export const LIGHT_SLOT_TABLES = lightSlotTables();

export function generate_xcross_table(onLayer?: (depth: number) => void): Uint8Array<ArrayBuffer> {
  xcrossTable.onLayer = onLayer;
  return xcrossTable.toFile();
}
