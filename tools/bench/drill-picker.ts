/** The drill picker in the built app, from the press on its menu row to the first frame with its pictures. */
import { type Figure, median } from './bench.ts';
import { timeToShow } from './history.ts';
import { withLongHistory } from './long-history.ts';

export const drillPickerBench = (): Promise<Figure[]> =>
  withLongHistory(async (page) => {
    async function open(): Promise<number> {
      await page.getByRole('button', { name: /^More/ }).click();
      const press = () => page.getByRole('menuitem', { name: 'Drill mode' }).click();
      const ms = await timeToShow(page, 'click', press, '.case-tile');
      await page.keyboard.press('Escape');
      return ms;
    }
    const [first, again]: [number[], number[]] = [[], []];
    for (let run = 0; run < 5; run++) {
      await page.reload();
      await page.locator('.scramble-text').waitFor();
      first.push(await open());
      again.push(await open());
    }
    return [
      { what: 'opening the drill picker of 57 cases, with its code', measured: median(first), atMost: 100 },
      { what: 'opening it again', measured: median(again), atMost: 100 },
    ];
  });
