import type { Browser, Page } from 'playwright';
import { afterAll, afterEach, beforeAll, expect } from 'vitest';
import { type BuiltApp, launchBrowser, startBuiltApp } from '../../../tools/screens/built-app.ts';

/** The files that a process takes in turn share a browser for each set of switches. It closes with the process. */
const browsers = new Map<string | undefined, Promise<Browser>>();

function browserWith(args?: string[]): Promise<Browser> {
  const key = args?.join();
  const browser = browsers.get(key) ?? launchBrowser(args);
  browsers.set(key, browser);
  return browser;
}

/**
 * One built app for all tests of a file. After each, its pages are closed, as they would go on drawing beside the next
 * test's, the stand-in answers as it should again, and no page may have met an error.
 */
export function appForTests(args?: string[]): BuiltApp {
  const app = {} as BuiltApp;
  beforeAll(async () => {
    Object.assign(app, await startBuiltApp(args, await browserWith(args)));
  });
  afterEach(async () => {
    app.switches.reset();
    await app.closePages();
    expect(app.errors.splice(0)).toEqual([]);
  });
  afterAll(() => app.close());
  return app;
}

/** These files arrive only when the returned function is called. */
export async function holdBack(visit: Pick<Page, 'route'>, files: string | RegExp): Promise<() => void> {
  let arrive = () => {};
  const arrival = new Promise<void>((resolve) => {
    arrive = resolve;
  });
  await visit.route(files, (route) => arrival.then(() => route.continue()));
  return arrive;
}
