/** The history of 100,000 solves in the built app: opening it, scrolling through it, searching in it. */
import type { Page } from 'playwright';
import { type Figure, median } from './bench.ts';
import { withLongHistory } from './long-history.ts';

/** From the event that the action sends until the frame that first shows the answer has been drawn. */
export async function timeToShow(page: Page, event: string, act: () => Promise<void>, answer: string): Promise<number> {
  const watch = await page.evaluateHandle(
    ([type, selector]) => {
      const text = () => document.querySelector(selector)?.textContent;
      const before = text();
      const shown = new Promise<number>((resolve) => {
        const look = (start: number) =>
          requestAnimationFrame(() =>
            text() === before ? look(start) : setTimeout(() => resolve(performance.now() - start)),
          );
        addEventListener(type, ({ timeStamp }) => look(timeStamp), { once: true, capture: true });
      });
      return { shown };
    },
    [event, answer] as const,
  );
  await act();
  return watch.evaluate(({ shown }) => shown);
}

/** How many of 200 frames come late while the list flies by, three rows a frame. */
const lateFrames = (page: Page): Promise<number> =>
  page.locator('.history-list').evaluate(async (list) => {
    let [late, last] = [0, await new Promise(requestAnimationFrame)];
    for (let frame = 0; frame < 200; frame++) {
      list.scrollTop += 132;
      const now = await new Promise(requestAnimationFrame);
      if (now - last > 25) late++;
      last = now;
    }
    return late;
  });

export const historyBench = (): Promise<Figure[]> =>
  withLongHistory(async (page) => {
    const open = () => timeToShow(page, 'click', () => page.locator('.shell-stat-rail').click(), '.history-row');
    const [first, again, letters, late]: [number[], number[], number[], number[]] = [[], [], [], []];
    for (let run = 0; run < 5; run++) {
      await page.reload();
      await page.locator('.scramble-text').waitFor();
      first.push(await open());
      await page.locator('.app-titlebar-close').click();
      again.push(await open());
      if (run < 3) late.push(await lateFrames(page));
      await page.getByRole('searchbox').focus();
      // Each of these letters changes the number of matches.
      for (const letter of "l'z")
        letters.push(await timeToShow(page, 'keydown', () => page.keyboard.press(letter), '.history-status'));
    }
    return [
      { what: 'opening a history of 100,000 solves, with its code', measured: median(first), atMost: 100 },
      { what: 'opening it again', measured: median(again), atMost: 100 },
      { what: 'a letter of a search in it', measured: median(letters), atMost: 50 },
      { what: 'late frames of 200 while it scrolls', measured: median(late), atMost: 0, unit: 'frames' },
    ];
  });
