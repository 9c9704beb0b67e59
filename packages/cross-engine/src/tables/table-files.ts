/** Makes the file of each table that solvers are built from. The kernel must be loaded. */
import type { DepthTable } from '../core/depth-table.ts';
import {
  crossTable,
  eoCrossTable,
  pseudoCrossTable,
  readyCornerTable,
  readyPairTable,
  xcrossTable,
} from '../solvers/cross-tables.ts';
import { FIRST_LAYER_TABLES } from '../solvers/layer-solvers.ts';
import { CUBE_222, PYRAMINX, SKEWB } from '../solvers/small-puzzles.ts';
import type { TableName } from './catalogue.ts';

/**
 * Where a file holds several tables they lie one behind the other with nothing between them, so
 * their order here is part of the file's format.
 */
const CONTENTS: Record<TableName, readonly DepthTable[]> = {
  pt_cross: [crossTable],
  pt_cross_C4E0: [xcrossTable],
  pt_cross_ins_C4: [readyCornerTable],
  pt_pair_C4E0: [readyPairTable],
  pt_ep4eo12: [eoCrossTable],
  pt_pscross: [pseudoCrossTable],
  opt_222: [CUBE_222.table],
  opt_pyraminx: [PYRAMINX.table],
  opt_skewb: [SKEWB.table],
  opt_first_layer: FIRST_LAYER_TABLES,
};

export function makeTableFile(name: TableName): Uint8Array<ArrayBuffer> {
  // The size comes from `fileBytes` before any table is written out, so toFile() must keep to it.
  // Tables of 10 and 6 bytes would give a file of 16, with the second starting at 10.
  const file = new Uint8Array(CONTENTS[name].reduce((bytes, table) => bytes + table.fileBytes, 0));
  let start = 0;
  for (const table of CONTENTS[name]) {
    file.set(table.toFile(), start);
    start += table.fileBytes;
  }
  return file;
}
