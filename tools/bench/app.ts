/** The built app in a browser: how soon it can be used, and what it costs while the timer runs. */
import { gzipSync } from 'node:zlib';
import react from '@vitejs/plugin-react';
import type { Browser, BrowserContext, Page } from 'playwright';
import { build, type PreviewServer, preview } from 'vite';
import { launchBrowser } from '../screens/built-app.ts';
import { type Figure, median } from './bench.ts';

/**
 * Both the build and the preview server use this root: Vite writes to `dist` below it and serves
 * the page from there.
 */
const emptyRoot = 'node_modules/.cache/empty-page';

/** A React page that shows one word: what no app on this machine can undercut. */
async function buildEmptyPage(): Promise<void> {
  // No such file exists. The small plugin below claims this id and hands over `code` as its
  // content, so only `index.html` has to be written to disk.
  const entry = 'virtual:empty-page';
  const code = `import { createRoot } from 'react-dom/client'; import { createElement } from 'react';
    createRoot(document.getElementById('root')).render(createElement('main', { className: 'usable' }, 'ready'));`;
  const page = `<!doctype html><div id="root"></div><script type="module">import '${entry}'</script>`;
  const { mkdirSync, writeFileSync } = await import('node:fs');
  mkdirSync(emptyRoot, { recursive: true });
  writeFileSync(`${emptyRoot}/index.html`, page);
  await build({
    root: emptyRoot,
    configFile: false,
    logLevel: 'error',
    plugins: [
      react(),
      { name: 'empty-page', resolveId: (id) => (id === entry ? id : null), load: (id) => (id === entry ? code : null) },
    ],
  });
}

const address = (server: PreviewServer) => server.resolvedUrls?.local[0] ?? '';

/**
 * Each use gets a context of its own, without cache or storage from earlier runs, so every start
 * is a cold one. It is closed even when `use` throws.
 */
async function inFreshContext<Result>(browser: Browser, use: (page: Page, context: BrowserContext) => Promise<Result>) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  try {
    return await use(await context.newPage(), context);
  } finally {
    await context.close();
  }
}

/** When the element is there, by the page's own clock. The page looks at every frame; locators look ever less often. */
async function shownAt(page: Page, selector: string): Promise<number> {
  // Runs inside the page. It gives `null` until the element exists and then the milliseconds since
  // the navigation began, a truthy number that ends the wait.
  const look = (wanted: string) => document.querySelector(wanted) && performance.now();
  const seen = await page.waitForFunction(look, selector, { polling: 'raf' });
  return (await seen.jsonValue()) as number;
}

/** From the start of the navigation until the element is there. */
const startTime = (browser: Browser, url: string, usable: string): Promise<number> =>
  inFreshContext(browser, async (page) => {
    // `commit` returns as soon as the page's answer has arrived. Waiting for the load event would
    // start the looking too late, and an element that was there earlier would get a later time.
    await page.goto(url, { waitUntil: 'commit' });
    return shownAt(page, usable);
  });

/**
 * Needs a timer that is already running, and a Chromium browser, since the figures come over its
 * DevTools protocol. It divides the script time of about a second by the frames drawn in it: 30 ms
 * over 60 frames is 0.5 ms a frame.
 */
export async function scriptPerFrame(page: Page): Promise<number> {
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable');
  const scriptMs = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    // `ScriptDuration` is a running total in seconds, hence the factor 1000 and the difference
    // between two readings.
    return (metrics.find(({ name }) => name === 'ScriptDuration')?.value ?? 0) * 1000;
  };
  const before = await scriptMs();
  const frames = await page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        let count = 0;
        const start = performance.now();
        // `++count` is never 0 here, so it only counts and the clock alone decides. The frame that
        // reaches 1000 ms is counted as well.
        const next = () => (++count && performance.now() - start < 1000 ? requestAnimationFrame(next) : resolve(count));
        requestAnimationFrame(next);
      }),
  );
  return ((await scriptMs()) - before) / frames;
}

export async function appBench(): Promise<Figure[]> {
  await buildEmptyPage();
  // Serves the app as it was last built; unlike the empty page, it is not built here, so a build
  // must exist beforehand.
  const app = await preview({ root: 'apps/mobile', preview: { port: 0 } });
  const empty = await preview({ root: emptyRoot, configFile: false, preview: { port: 0 } });
  const browser = await launchBrowser();
  try {
    // In turns, so that a busy spell of the machine slows both.
    const emptyStarts: number[] = [];
    const appStarts: number[] = [];
    // An odd number of runs has a true middle: the median of 11 is the sixth by size.
    for (let run = 0; run < 11; run++) {
      emptyStarts.push(await startTime(browser, address(empty), '.usable'));
      appStarts.push(await startTime(browser, address(app), '.timing-surface'));
    }
    // The app's limit is twice this, so it moves with the machine: an empty page at 150 ms allows
    // the app 300 ms.
    const emptyStart = median(emptyStarts);
    const firstScrambles: number[] = [];
    const perFrame: number[] = [];
    // Overwritten in each run, so the figure reported is that of the last run, not a median.
    let bytes = 0;
    for (let run = 0; run < 5; run++) {
      await inFreshContext(browser, async (page) => {
        // By address: a chunk that the page and a worker share comes over the network once.
        const bodies = new Map<string, Promise<Buffer>>();
        // Set before `goto`, so that the first scripts are counted. The bodies are asked for at
        // once and awaited together later.
        page.on('response', (response) => {
          if (response.request().resourceType() === 'script') bodies.set(response.url(), response.body());
        });
        await page.goto(address(app), { waitUntil: 'commit' });
        const usable = await shownAt(page, '.timing-surface');
        // Both times are from the same page's clock, so the difference is the wait for a scramble
        // after the timer became usable.
        firstScrambles.push((await shownAt(page, '.scramble-text')) - usable);
        // Waits for the cube's picture before adding up, so that the scripts needed to draw it are
        // in the sum.
        await shownAt(page, '[aria-label="Cube state after this scramble"] svg');
        // Each script is compressed here, so the sum does not depend on whether the preview server
        // compresses what it sends.
        bytes = (await Promise.all(bodies.values())).reduce((sum, body) => sum + gzipSync(body).length, 0);
        await page.keyboard.down('Space');
        await page.locator('.timer-display.ready').waitFor();
        // The timer starts on release, once the display was ready, and it must still be running
        // while the frames are counted.
        await page.keyboard.up('Space');
        perFrame.push(await scriptPerFrame(page));
      });
    }
    return [
      {
        what: 'cold start to a usable timer',
        measured: median(appStarts),
        atMost: 2 * emptyStart,
        yardstick: `empty React page ${emptyStart.toFixed(0)} ms`,
      },
      { what: 'first 3x3x3 scramble after that', measured: median(firstScrambles), atMost: 300 },
      { what: 'script a frame while the timer runs', measured: median(perFrame), atMost: 0.5 },
      { what: 'script before the first solve, compressed', measured: bytes / 1024, atMost: 220, unit: 'KB' },
    ];
  } finally {
    await browser.close();
    await app.close();
    await empty.close();
  }
}
