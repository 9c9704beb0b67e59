import { type Browser, type BrowserContext, chromium, type Page } from 'playwright';
import { type Plugin, type PreviewServer, preview } from 'vite';
import { chromium as installed, LEAN_WINDOWS } from '../chromium.ts';
import { standInOf, standInServer } from '../stand-in/plugin.ts';
import type { StandIn } from '../stand-in/stand-in.ts';
import { Switches } from '../stand-in/switches.ts';

/** The built app in a browser, as a person meets it: its own files and the stand-in answer, every other request fails. */
export interface BuiltApp {
  /** In English on a phone, unless the options say otherwise: a wide screen loads twice as much, 3D and solvers included. */
  open(options?: Parameters<Browser['newPage']>[0]): Promise<Page>;
  /**
   * An empty page at the app's address, where solves, damaged data or a simulated phone can be put before the app's
   * first start. That start is the page's next reload; `storeSolves`, `signIn` and `SimulatedPhone.under` make it.
   */
  openEmpty(options?: Parameters<Browser['newPage']>[0]): Promise<Page>;
  /** Closes the page and opens a new one on what it stored. */
  reopen(page: Page): Promise<Page>;
  /** What went wrong on any page so far. */
  errors: string[];
  standIn: StandIn;
  /** Make the stand-in's routes slow, fail, stall or answer out of order. */
  switches: Switches;
  closePages(): Promise<void>;
  close(): Promise<void>;
}

const NO_OTHER_HOSTS = '--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE localhost';

/** To compress each file for each visit would cost more than it saves on the way to the next process. */
const uncompressed: Plugin = {
  name: 'uncompressed',
  configurePreviewServer({ middlewares }) {
    middlewares.use((request, _response, next) => {
      delete request.headers['accept-encoding'];
      next();
    });
  },
};

/** `args`: Chromium's own, such as those that give it a microphone or Bluetooth. */
export const launchBrowser = (args: string[] = []): Promise<Browser> =>
  chromium.launch({
    executablePath: installed() ?? 'chromium',
    args: [LEAN_WINDOWS, NO_OTHER_HOSTS, ...args],
  });

/** In a browser of its own, unless one is lent, which then stays open. */
export async function startBuiltApp(args?: string[], lent?: Browser): Promise<BuiltApp> {
  // The build doesn't change meanwhile, so a page that starts again need not ask whether its fifty files did.
  const headers = { 'Cache-Control': 'max-age=3600' };
  const server: PreviewServer = await preview({
    // What is built needs none of the build's settings.
    configFile: false,
    root: 'apps/mobile',
    preview: { port: 0, headers },
    plugins: [uncompressed, standInServer()],
  });
  const browser = lent ?? (await launchBrowser(args));
  const address = server.resolvedUrls?.local[0] ?? '';
  const errors: string[] = [];
  const standIn = standInOf(server);
  const newContext = (options: Parameters<Browser['newContext']>[0]) =>
    browser.newContext({ viewport: { width: 390, height: 844 }, locale: 'en-GB', ...options });
  async function visit(context: BrowserContext, isEmpty = false): Promise<Page> {
    const page = await context.newPage();
    page.on('pageerror', (error) => errors.push(error.message));
    if (isEmpty) await page.route(address, (route) => route.fulfill({ contentType: 'text/html' }), { times: 1 });
    await page.goto(address);
    return page;
  }
  return {
    errors,
    standIn,
    switches: new Switches(standIn),
    open: async (options) => visit(await newContext(options)),
    openEmpty: async (options) => visit(await newContext(options), true),
    async reopen(page) {
      await page.close();
      return visit(page.context());
    },
    async closePages() {
      await Promise.all(browser.contexts().map((context) => context.close()));
    },
    async close() {
      if (!lent) await browser.close();
      await server.close();
    },
  };
}
