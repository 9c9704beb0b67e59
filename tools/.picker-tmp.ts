/*
 * Serves a folder with Vite, opens its page in Chromium under several viewports, colour schemes
 * and locales, and saves a picture of the opened event picker for each to `/tmp`. The page's
 * console lines and errors are printed in the terminal. Setup `e` goes on to open a menu inside
 * the menu, and `a` adds a second picture after scrolling.
 */
import { chromium } from 'playwright';
import { createServer } from 'vite';
import { chromium as installed } from '/work/main/tools/chromium.ts';
/**
 * Port 0 lets the system choose a free port, so the address is known only after `listen` and is
 * read from `resolvedUrls`.
 */
const server = await createServer({ root: 'node_modules/.cache/picker-page', configFile: false, cacheDir: '/tmp/picker-vite', server: { port: 0, hmr: false, fs: { strict: false } }, logLevel: 'error' });
await server.listen();
const b = await chromium.launch({ executablePath: installed() ?? 'chromium' });
for (const [n, viewport, colorScheme, locale] of [['a', { width: 390, height: 844 }, 'light', 'en-GB'], ['b', { width: 844, height: 390 }, 'dark', 'zh-CN'], ['c', { width: 1280, height: 800 }, 'light', 'en-GB'], ['e', { width: 390, height: 844 }, 'light', 'en-GB'], ['d', { width: 320, height: 568 }, 'dark', 'en-GB']] as const) {
  const p = await b.newPage({ viewport, colorScheme, locale, deviceScaleFactor: n === 'c' ? 1 : 2 });
  // The listeners are set before `goto`, so that messages from loading the page are heard too.
  p.on('console', (m) => console.log(m.text())); p.on('pageerror', (e) => console.log(e.message)); await p.goto(server.resolvedUrls!.local[0]! + (n === 'e' ? '#nested' : ''));
  await p.locator('.event-picker-trigger').click({ timeout: 8000 }); if (n === 'e') await p.locator('[aria-haspopup=menu][role=menuitem]').click();
  await p.waitForTimeout(300);
  await p.screenshot({ path: `/tmp/picker-${n}.png` });
  if (n === 'a') { await p.locator('.menu').evaluate((m) => m.scrollTo(0, 380)); await p.screenshot({ path: `/tmp/picker-a2.png` }); }
}
await b.close(); await server.close(); process.exit(0);
