/** 100,000 solves out of the built app and into it again, through real downloads and the file chooser. */
import type { Page } from 'playwright';
import { chooseFile, download, openDataSettings } from '../screens/data-settings.ts';
import { signIn } from '../screens/phone-bridge.ts';
import { type Figure, median } from './bench.ts';
import { withLongHistory } from './long-history.ts';

/** How long the action takes, and the longest task of the UI thread meanwhile; the browser tells of none under 50 ms. */
async function timed(page: Page, act: () => Promise<unknown>): Promise<{ ms: number; heldMs: number }> {
  const tasks = await page.evaluateHandle(() => {
    const lengths = [0];
    new PerformanceObserver((seen) => lengths.push(...seen.getEntries().map(({ duration }) => duration))).observe({
      type: 'longtask',
    });
    return lengths;
  });
  const start = performance.now();
  await act();
  const ms = performance.now() - start;
  return { ms, heldMs: Math.max(...(await tasks.jsonValue())) };
}

/** The page looks at every frame. A locator looks ever less often, which would add up to half a second. */
const seeText = (page: Page, text: string) =>
  page.waitForFunction((wanted) => document.body.textContent.includes(wanted), text);

export const transferBench = (): Promise<Figure[]> =>
  withLongHistory(async (page) => {
    page.on('dialog', (dialog) => dialog.accept());
    await openDataSettings(page);
    const figures: Figure[] = [];
    async function measure(what: string, atMost: number, act: () => Promise<unknown>): Promise<void> {
      const runs = [];
      for (let run = 0; run < 3; run++) runs.push(await timed(page, act));
      figures.push(
        { what: `100,000 solves ${what}`, measured: median(runs.map(({ ms }) => ms)), atMost },
        { what: '  the UI thread held meanwhile', measured: median(runs.map(({ heldMs }) => heldMs)), atMost: 100 },
      );
    }
    const importing = (path: string, status: string) => async () => {
      await chooseFile(page, path);
      await seeText(page, status);
    };
    for (const kind of ['Tavrinel JSON', 'Quarnel JSON', 'CSV']) {
      await measure(`exported as ${kind}`, 1000, () => download(page, kind));
    }
    const backup = await (await download(page, 'Tavrinel JSON')).path();
    const foreign = await (await download(page, 'Quarnel JSON')).path();
    await measure('imported from a backup, over as many', 3000, importing(backup, 'Import complete'));
    await measure('imported from Quarnel, beside the others', 3000, importing(foreign, 'and 100000 solves.'));

    await chooseFile(page, backup);
    await seeText(page, 'Import complete');
    await signIn(page);
    await openDataSettings(page);
    const pressing = (name: string, status: string) => async () => {
      await page.getByRole('button', { name }).click();
      await seeText(page, status);
    };
    await measure('uploaded to the stand-in', 3000, pressing('Upload to cloud', 'Uploaded to cloud'));
    await measure('restored from the stand-in', 3000, pressing('Restore from cloud', 'Restored from cloud'));
    return figures;
  });
