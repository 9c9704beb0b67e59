/*
 * Walks one WebKit session through the built app, served by Vite's preview on a port the system
 * picks. The steps build on each other: the solve timed with the space bar must still be counted
 * after the reload, and the solver and the puzzle switch then use that same page. Page errors are
 * gathered after the reload and compared at the end.
 */
import { preview } from 'vite';
import { expect, onTestFinished, test } from 'vitest';
import { hasWebKit, startWebKit } from './webkit.ts';

/**
 * An XPath that starts with `//`, so it can also be put behind another path to search only inside
 * that, as for the dialog's button below.
 */
const named = (name: string) => `//button[normalize-space(.)="${name}" or @aria-label="${name}"]`;

/** The share of the canvas that is drawn on. */
const DRAWN_SHARE = `
  const copy = document.createElement('canvas').getContext('2d');
  copy.drawImage(document.querySelector(arguments[0]), 0, 0, 50, 50);
  return copy.getImageData(0, 0, 50, 50).data.filter((value, at) => at % 4 === 3 && value > 0).length / 2500;`;

// `.ci/run` installs WebKit; elsewhere it may be missing.
test.runIf(hasWebKit || process.env.CI)(
  'in WebKit: a solve outlasts a reload, a cross is solved and drawn in 3D, a 4x4x4 gets its scramble',
  async () => {
    const server = await preview({ root: 'apps/mobile', preview: { port: 0 } });
    onTestFinished(() => server.close());
    const page = await startWebKit();
    onTestFinished(page.close);

    await page.resize(450, 900);
    await page.visit(server.resolvedUrls!.local[0]!);
    await page.see('.scramble-text', /R/);
    await page.space('keyDown');
    await page.see('.timer-display.ready');
    await page.space('keyUp');
    await page.see('.timer-display.running', /^(0\.[2-9]|[1-9])/); // a press at once would be taken for a bounce
    await page.space('keyDown');
    await page.space('keyUp');
    await page.see('.shell-stat-rail', /1\/1/);

    await page.reload();
    // Set after the reload, which throws away the page's globals.
    await page.run('window.errors = []; addEventListener("error", ({ message }) => errors.push(message))');
    await page.see('.shell-stat-rail', /1\/1/);

    await page.click(named('Solve'));
    await page.see('.stage-view b', /^[0-8]$/);
    await page.see('.stage-solver canvas');
    await expect.poll(() => page.run(DRAWN_SHARE, '.stage-solver canvas')).toBeGreaterThan(0.1);
    await page.click(`//*[@role="dialog" or self::dialog]${named('Close')}`);

    await page.click('//*[contains(@class, "event-picker-trigger")]');
    await page.click(named('4×4'));
    // A 3x3x3 scramble has no wide turns, so a `w` shows that the new puzzle's has arrived.
    await page.see('.scramble-text', /w/);
    expect(await page.run('return errors')).toEqual([]);
  },
  120_000,
);
