// Makes the solver's served files when they are missing or older than their sources.
import { spawnSync } from 'node:child_process';
import { existsSync, readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';

const home = 'packages/cross-engine';
const maker = 'tools/cross-engine/make-files.ts';
const made = `${home}/wasm/served/cross_solver_bg.wasm`;
/**
 * Tests are left out, so editing one makes nothing anew; the maker script and the unpacked module
 * count as sources too.
 */
const sources = readdirSync(`${home}/src`, { recursive: true })
  .filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts'))
  .map((name) => join(home, 'src', name))
  .concat(maker, `${home}/wasm/cross_solver_bg.wasm`);

// Existence is asked first because statSync throws on a missing file. A maker ended by a signal
// has a null status, which becomes exit code 1.
if (!existsSync(made) || sources.some((file) => statSync(file).mtimeMs > statSync(made).mtimeMs)) {
  console.log('Making the solver tables …');
  const run = spawnSync(process.execPath, ['tools/run.mjs', maker], { stdio: 'inherit' });
  if (run.status !== 0) process.exit(run.status ?? 1);
}
