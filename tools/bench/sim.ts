/** Puzzles in 3D, in the browser: building one, a frame of a turn, and setting a scramble up. */
import { launchBrowser } from '../screens/built-app.ts';
import { serveScript } from '../script-page.ts';
import type { Bench } from './bench.ts';

/**
 * Serves a script to a real browser and calls its measuring functions from outside, collecting the
 * numbers they return. Everything runs in one tab and one call at a time, so no measurement
 * competes with another. Each puzzle is built once, while the frame and the setups are medians
 * taken inside the page.
 */
export const simBench: Bench = async () => {
  const page = await serveScript('tools/bench/sim-page.ts');
  const browser = await launchBrowser();
  try {
    const tab = await browser.newPage();
    await tab.goto(page.address);
    // The script assigns all its functions to the window together, so seeing one means the others
    // can be called too.
    await tab.waitForFunction('window.measureFrame');
    // The string is evaluated in the page, and a promise it yields is awaited before the number
    // comes back.
    const measure = (call: string) => tab.evaluate<number>(call);
    const builds = [];
    for (const kind of [
      'skewb',
      'pyraminx',
      'pyraminx_duo',
      'megaminx',
      'fto',
      'sq1',
      'clock',
      'dino',
      'redi',
      'rex',
      'ivy',
      'sq2',
      'sq4',
      ...['heli', 'gear', 'ghost', 'magic', 'mmagic', 'kilominx', 'mpyram'],
      // The generated puzzles with the most stickers.
      ...['masterbrilic', 'radiocrystal', 'circoradiolarian'],
    ]) {
      builds.push({
        what: `3D: building the ${kind}`,
        measured: await measure(`measureBuild('${kind}')`),
        atMost: 300,
      });
    }
    return [
      ...builds,
      { what: '3D: script for a frame of a turning 3x3x3', measured: await measure('measureFrame()'), atMost: 1 },
      { what: '3D: setting up a scramble of a 7x7x7', measured: await measure('measureSetup(7)'), atMost: 5 },
      { what: '3D: setting up a scramble of order 50', measured: await measure('measureSetup(50)'), atMost: 100 },
    ];
  } finally {
    await browser.close();
    await page.close();
  }
};
