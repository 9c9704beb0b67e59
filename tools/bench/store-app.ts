/** The stop of a solve in the built app, with 100,000 others stored: when it shows, and how long the page is busy. */
import type { Page } from 'playwright';
import { handsOn, seeRestOver } from '../screens/hands.ts';
import { type Figure, median } from './bench.ts';
import { withLongHistory } from './long-history.ts';

/** From the next press of a key until the figures of the session have changed. */
const watchFigures = (page: Page) =>
  page.locator('.shell-stat-rail').evaluateHandle((rail) => {
    const shown = new Promise<number>((resolve) => {
      const pressed = ({ timeStamp }: Event) =>
        new MutationObserver((_changes, observer) => {
          observer.disconnect();
          resolve(performance.now() - timeStamp);
        }).observe(rail, { characterData: true, childList: true, subtree: true });
      addEventListener('keydown', pressed, { once: true, capture: true });
    });
    return { shown };
  });

export const stopInAppFigures = (): Promise<Figure[]> =>
  withLongHistory(async (page) => {
    const hands = await handsOn(page, 'keyboard');
    const session = await page.context().newCDPSession(page);
    // The thread's own time: what other programs take of the machine does not count.
    await session.send('Performance.enable', { timeDomain: 'threadTicks' });
    const busyMs = async () => {
      const { metrics } = await session.send('Performance.getMetrics');
      return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? Number.NaN) * 1000;
    };
    const [clock, busy]: [number[], number[]] = [[], []];
    for (let run = 0; run < 9; run++) {
      await hands.start();
      const watch = await watchFigures(page);
      const before = await busyMs();
      await hands.down();
      await hands.up();
      clock.push(await watch.evaluate(({ shown }) => shown));
      busy.push((await busyMs()) - before);
      await seeRestOver(page);
    }
    return [
      { what: 'from the stop to the statistics of 100,000', measured: median(clock), atMost: 50 },
      { what: 'the same: UI thread busy', measured: median(busy), atMost: 16 },
    ];
  });
