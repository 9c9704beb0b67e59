/** Vitest calls this before browser tests: a machine without a browser gets one, and nobody is asked anything. */
import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { chromium } from './chromium.ts';

const hasApt = existsSync('/usr/bin/apt-get');
const asRoot = process.getuid?.() === 0 ? '' : 'sudo -n ';
const install = 'DEBIAN_FRONTEND=noninteractive apt-get -qq install --no-install-recommends';
/** Where apt brings no browser that runs, it still brings the libraries that Playwright's own needs. */
const libraries = hasApt ? `$(${asRoot}true 2>/dev/null && echo --with-deps)` : '';
const roads = {
  ...(hasApt && {
    'apt-get': `${asRoot}sh -c '(apt-get -qq update; ${install} chromium-headless-shell || ${install} chromium) >/dev/null'`,
  }),
  // Not the headless shell alone: Playwright tells nobody where it keeps that.
  Playwright: `npx playwright install ${libraries} --no-shell chromium`,
};

/** What a command said if it failed. */
function faultOf(command: string, output: 'inherit' | 'ignore'): string | undefined {
  const { status, stderr } = spawnSync(command, { shell: true, stdio: ['ignore', output, 'pipe'], encoding: 'utf8' });
  // Downloads are tried several times, each with its trace.
  const said = new Set(stderr.match(/^[^\s}].*/gm));
  return status === 0 ? undefined : [...said].join('\n');
}

export default function setup(): void {
  if (chromium()) return;
  const faults: string[] = [];
  for (const [name, command] of process.env.CHROMIUM ? [] : Object.entries(roads)) {
    console.log(`Browser tests need Chromium or Chrome; installing Chromium by ${name} …`);
    // A package may be a mere pointer, and a download may lack libraries: what counts is a browser that runs.
    const fault = faultOf(command, 'inherit') ?? faultOf(`"${chromium()}" --version`, 'ignore');
    if (fault === undefined) return;
    faults.push(`${name}: ${fault}\n`);
  }
  throw new Error(`Browser tests need Chromium or Chrome; ${process.env.CHROMIUM ? '$CHROMIUM cannot be run' : 'none was found'}.
${faults.join('')}Install it (Debian: sudo apt-get install chromium) or set CHROMIUM to its path. Without a browser: npm run test:node`);
}
