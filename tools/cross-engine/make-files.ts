/**
 * Writes what the app serves in the solver's directory: the two workers, the module and the small tables.
 * The xcross table is left to the device: packed, it would still add 21 MB to the app.
 */
import { copyFileSync, mkdirSync, readFileSync } from 'node:fs';
import { writeFile } from 'node:fs/promises';
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';
import loadKernel from '@tavrinel/cross-engine/cross_solver.ts';
import { TABLE_NAMES } from '@tavrinel/cross-engine/tables/catalogue.ts';
import { verified } from '@tavrinel/cross-engine/tables/table-bytes.ts';
import { makeTableFile } from '@tavrinel/cross-engine/tables/table-files.ts';
import { build } from 'vite';

const home = 'packages/cross-engine';
const served = `${home}/wasm/served`;
const binary = `${home}/wasm/cross_solver_bg.wasm`;

mkdirSync(`${served}/tables`, { recursive: true });
await loadKernel(readFileSync(binary));
const names = TABLE_NAMES.filter((table) => table !== 'pt_cross_C4E0');
await Promise.all(
  names.map(async (name) => {
    const table = await verified(name, makeTableFile(name));
    await writeFile(`${served}/tables/${name}.bin.gz`, await promisify(gzip)(table));
  }),
);
for (const entry of ['cross_solver', 'workers/cross-solver-worker', 'workers/xcross-table-worker']) {
  await build({
    configFile: false,
    logLevel: 'warn',
    build: {
      outDir: served,
      emptyOutDir: false,
      lib: { entry: `${home}/src/${entry}.ts`, formats: ['es'], fileName: () => `${entry.split('/').at(-1)}.js` },
    },
  });
}
// Last, since its date tells the set-up that everything here is fresh.
copyFileSync(binary, `${served}/cross_solver_bg.wasm`);
