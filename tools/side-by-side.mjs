// Runs scripts of package.json at once: node tools/side-by-side.mjs NAME… Each one's output is printed whole at its end.
import { spawn } from 'node:child_process';
import { readFileSync } from 'node:fs';

const { scripts } = JSON.parse(readFileSync('package.json', 'utf8'));

const failed = [];
for (const name of process.argv.slice(2)) {
  const child = spawn(scripts[name], { shell: true, stdio: ['ignore', 'pipe', 'pipe'] });
  const output = [];
  for (const stream of [child.stdout, child.stderr]) stream.on('data', (part) => output.push(part));
  child.on('close', (code) => {
    process.stdout.write(Buffer.concat(output));
    if (code !== 0) failed.push(name);
  });
}
process.on('exit', () => {
  if (failed.length === 0) return;
  console.error(`Failed: ${failed.join(', ')}`);
  process.exitCode = 1;
});
