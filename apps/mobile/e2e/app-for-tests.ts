import { afterAll, afterEach, beforeAll, expect } from 'vitest';
import { type BuiltApp, startBuiltApp } from '../../../tools/screens/built-app.ts';

/**
 * One built app for all tests of a file. After each, its pages are closed, as they would go on drawing beside the next
 * test's, the stand-in answers as it should again, and no page may have met an error.
 */
export function appForTests(args?: string[]): BuiltApp {
  const app = {} as BuiltApp;
  beforeAll(async () => {
    Object.assign(app, await startBuiltApp(args));
  });
  afterEach(async () => {
    app.switches.reset();
    await app.closePages();
    expect(app.errors.splice(0)).toEqual([]);
  });
  afterAll(() => app.close());
  return app;
}
