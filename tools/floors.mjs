// Holds the client to its floors: a folder imports only from folders that stand before it, types included.
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, normalize, sep } from 'node:path';
import { fileURLToPath } from 'node:url';

/** From the ground up. */
const floors = [
  ...['base', 'ui', 'puzzles', 'catalogue', 'records', 'settings', 'server', 'store', 'timer', 'sim', 'pictures'],
  ...['account', 'difficulty', 'trainers', 'solvers', 'recon', 'devices', 'stats', 'history', 'transfer'],
  ...['scramble', 'battle', 'shell'],
];

const client = fileURLToPath(new URL('../packages/client/src', import.meta.url));
/** Imports and exports, also lazy ones, workers' addresses and style sheets: every relative path in quotes. */
const relativePath = /['"](\.\.?\/[^'"\n]+)['"]/g;
const floorOf = (file) => file.split(sep)[0];

function faultsOf(file) {
  const own = floorOf(file);
  if (!floors.includes(own)) return [`${file}: "${own}" is not one of the client's floors`];
  return [...readFileSync(join(client, file), 'utf8').matchAll(relativePath)]
    .map(([, path]) => floorOf(normalize(join(dirname(file), path))))
    .filter((other) => floors.indexOf(other) > floors.indexOf(own))
    .map((other) => `${file}: "${own}" imports from "${other}", which stands above it`);
}

const faults = readdirSync(client, { recursive: true })
  .filter((file) => /\.(tsx?|css)$/.test(file))
  .flatMap(faultsOf);
if (faults.length > 0) {
  console.error(faults.join('\n'));
  console.error(`\nThe rule of floors (tools/floors.mjs): a folder of the client imports only from those before it in
${floors.join(', ')}.
Move the thing down if it is more basic than its place, or let the shell hand it in.`);
  process.exit(1);
}
