/** What the set-up built, for tests. */
import { readFileSync } from 'node:fs';
import { gunzipSync } from 'node:zlib';
import type { TableName } from './tables/catalogue.ts';

/**
 * Reads served files by paths resolved against this module, whatever the working directory.
 */
export const builtFile = (path: string) =>
  new Uint8Array(readFileSync(new URL(`../wasm/served/${path}`, import.meta.url)));
/**
 * `DepthTable.load` accepts only unzipped bytes of the exact length.
 */
export const builtTable = (name: TableName) => new Uint8Array(gunzipSync(builtFile(`tables/${name}.bin.gz`)));
