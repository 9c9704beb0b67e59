/** The tables of the cross family. All of them have the cross on D and their slot at FR. */
import { Coordinate, FLIPS, pieces, placesOf } from '../core/coordinates.ts';
import { CORNERS, EDGES, range, readTurns } from '../core/cube.ts';
import { cellsReachedBy, DepthTable, type Step } from '../core/depth-table.ts';
import { bytesAt, kernel } from '../core/kernel.ts';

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

/** The four edges of the cross leave eight places to the pair's. */
const FREE_EDGE_CODES = 16;

/** Walked straight into its file, so that whoever only makes it never holds it twice. */
class XCrossTable extends DepthTable {
  onLayer: ((depth: number) => void) | undefined;

  protected override walk(address: number): void {
    this.#walkInto(() => bytesAt(address, (CROSS.keys.length * PAIR.keys.length) / 2));
  }

  protected override writeCells(cells: Uint8Array): void {
    this.#walkInto(() => cells);
  }

  /** The cells are asked for once the kernel's memory has grown. */
  #walkInto(target: () => Uint8Array): void {
    kernel().startPairs(CROSS.turnTable, CROSS.keys.length, PAIR.turnTable, PAIR.solvedKey, FREE_EDGE_CODES);
    const cells = target().fill(0xff);
    for (let depth = 0; settleLayer(cells, depth); depth++) {
      this.onLayer?.(depth);
      kernel().reachPairs(depth + 1);
    }
  }
}

/** Writes the cells that the kernel has just reached, and answers whether there were any. */
function settleLayer(cells: Uint8Array, depth: number): boolean {
  const rowBytes = PAIR.keys.length / 2;
  const passage = bytesAt(kernel().PAIR_CELLS.value, kernel().ROWS_AT_ONCE.value * rowBytes);
  let grew = false;
  for (let at = 0; at < cells.length; at += passage.length) {
    const rows = cells.subarray(at, at + passage.length);
    passage.set(rows);
    if (!kernel().settlePairs(at / rowBytes, rows.length / rowBytes, depth)) continue;
    rows.set(passage.subarray(0, rows.length));
    grew = true;
  }
  return grew;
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
