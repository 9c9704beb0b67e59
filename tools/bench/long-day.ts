/** What a long day leaves behind: 500 solves beside the 3D picture, and then the app left alone. */
import type { Page } from 'playwright';
import { startBuiltApp } from '../screens/built-app.ts';
import { openSettings } from '../screens/data-settings.ts';
import { handsOn, seePhase } from '../screens/hands.ts';
import { shownScramble } from '../screens/stored-solves.ts';
import type { Figure } from './bench.ts';

const IDLE_MS = 21_000;
/** The one thing to wake for: a look at whether results of online rooms wait, every 10 s. */
const OUTBOX_CHECKS = Math.ceil(IDLE_MS / 10_000);

/** Counts every frame and timer that the page is called back for. Waits of up to `hurry` ms end at once. */
const countWakings = `{
  window.wakings = 0;
  window.hurry = 0;
  const later = window.setTimeout;
  window.setTimeout = (callback, ms, ...rest) => later(callback, ms <= hurry ? 0 : ms, ...rest);
  for (const name of ['requestAnimationFrame', 'requestIdleCallback', 'setTimeout', 'setInterval']) {
    const schedule = window[name];
    window[name] = (callback, ...rest) => schedule((...args) => (wakings++, callback(...args)), ...rest);
  }
}`;

/** Puts the page's clock, and with it the stamps of events, ahead by `aheadMs`. */
const aheadClock = `{
  window.aheadMs = 0;
  const now = performance.now.bind(performance);
  performance.now = () => now() + aheadMs;
  const { get: stampOf } = Object.getOwnPropertyDescriptor(Event.prototype, 'timeStamp');
  Object.defineProperty(Event.prototype, 'timeStamp', { get() { return stampOf.call(this) + aheadMs; } });
}`;

async function switchOn3D(page: Page): Promise<void> {
  await openSettings(page, 'appearance', /Appearance/);
  await page.getByRole('switch', { name: '3D cube' }).click();
  await page.keyboard.press('Escape');
  await page.locator('[aria-label="Cube state after this scramble"] canvas').waitFor();
}

export async function longDayBench(): Promise<Figure[]> {
  const app = await startBuiltApp();
  try {
    const page = await app.open();
    await page.addInitScript(countWakings + aheadClock);
    await page.reload();
    await switchOn3D(page);
    const hands = await handsOn(page, 'keyboard');
    const session = await page.context().newCDPSession(page);

    const wakings = () => page.evaluate<number>('wakings');
    /** The last solves are stored and backed up, their toast is gone, and what is loaded in rests is there. */
    async function seeStillness() {
      await page.evaluate('hurry = 3000');
      let before: number;
      do {
        before = await wakings();
        await page.waitForTimeout(3000);
      } while ((await wakings()) > before);
      await page.evaluate('hurry = 0');
    }
    /** Timers come as they would in that time, one straight after the other. That no frame comes was seen before. */
    async function leaveAlone(ms: number) {
      const isOver = new Promise((resolve) => session.once('Emulation.virtualTimeBudgetExpired', resolve));
      await session.send('Emulation.setVirtualTimePolicy', { policy: 'advance', budget: ms });
      await isOver;
    }
    async function heldAfter(solves: number) {
      await page.evaluate('hurry = 1000'); // the rest after a stop
      for (let done = 0; done < solves; done++) {
        await shownScramble(page);
        // Begun a moment ago, so that the stop need not wait: right after the start it would be taken for a bounce.
        await Promise.all([hands.down(Date.now() - 1200), hands.up(Date.now() - 200)]);
        await seePhase(page, 'running');
        await hands.stop();
        // The next solve begins a moment ago as well, which must not lie before the end of the rest after this stop.
        await page.evaluate('aheadMs += 2000');
      }
      await seeStillness();
      await session.send('HeapProfiler.collectGarbage');
      const { usedSize, backingStorageSize } = await session.send('Runtime.getHeapUsage');
      const { nodes, jsEventListeners } = await session.send('Memory.getDOMCounters');
      return { kb: (usedSize + backingStorageSize) / 1024, nodes, jsEventListeners, workers: page.workers().length };
    }
    const early = await heldAfter(50);
    const late = await heldAfter(450);

    const before = await wakings();
    await leaveAlone(IDLE_MS);
    const idle = (await wakings()) - before;
    if (app.errors.length > 0) throw new Error(app.errors.join('\n'));

    return [
      // Code that is compiled as it grows hot adds about 1 MB, the 450 solves themselves 0.1.
      {
        what: 'heap after 500 solves in 3D',
        measured: late.kb,
        atMost: early.kb + 1536,
        unit: 'KB',
        yardstick: `after 50: ${early.kb.toFixed(0)} KB`,
      },
      { what: 'workers then, against after 50', measured: late.workers, atMost: early.workers, unit: '' },
      { what: 'DOM nodes then', measured: late.nodes, atMost: early.nodes, unit: '' },
      { what: 'listeners then', measured: late.jsEventListeners, atMost: early.jsEventListeners, unit: '' },
      { what: `frames and timers in ${IDLE_MS / 1000} s left alone`, measured: idle, atMost: OUTBOX_CHECKS, unit: '' },
    ];
  } finally {
    await app.close();
  }
}
