/** A solver's hands on the built app, through the browser's own input, so that events carry real time stamps. */
import { MIN_SOLVE_MS } from '@tavrinel/client/base/timer-phase.ts';
import type { Page } from 'playwright';

export type InputKind = 'keyboard' | 'mouse' | 'touch';

export const readout = (page: Page) => page.locator('.timer-display');
export const scramble = (page: Page) => page.locator('.scramble-text');
export const rail = (page: Page) => page.locator('.shell-stat-rail');

/** The page looks at every frame. A locator looks ever less often, which would add half a second to each solve. */
const see = (page: Page, selector: string) =>
  page.waitForFunction((wanted) => document.querySelector(wanted) !== null, selector);

export const seePhase = (page: Page, phase: string) => see(page, `.timer-display.${phase}`);

/** A run old enough for the next press to stop it: one that comes sooner is taken for a bounce. */
export async function seeStoppable(page: Page): Promise<void> {
  const seenAtMs = await page.waitForFunction(
    () => document.querySelector('.timer-display.running') && performance.now(),
  );
  await page.waitForFunction(([seen, least]) => performance.now() - seen! > least, [seenAtMs, MIN_SOLVE_MS] as const);
}

/** Shortcuts, slides and controls rest for a moment after a stop. */
export const seeRestOver = (page: Page) => see(page, 'html:not([data-stop-guard])');

export async function handsOn(page: Page, kind: InputKind) {
  const session = await page.context().newCDPSession(page);
  const { width, height } = page.viewportSize()!;
  const point = { x: width / 2, y: height * 0.75 };

  /** `atMs`: the moment that the press stands for, however late the page hears of it. */
  function send(isDown: boolean, atMs: number) {
    const timestamp = atMs / 1000;
    if (kind === 'keyboard') {
      const space = { code: 'Space', key: ' ', windowsVirtualKeyCode: 32, timestamp };
      return session.send('Input.dispatchKeyEvent', { type: isDown ? 'keyDown' : 'keyUp', ...space });
    }
    if (kind === 'mouse') {
      const button = { button: 'left', clickCount: 1, timestamp, ...point } as const;
      return session.send('Input.dispatchMouseEvent', { type: isDown ? 'mousePressed' : 'mouseReleased', ...button });
    }
    const touchPoints = isDown ? [point] : [];
    return session.send('Input.dispatchTouchEvent', {
      type: isDown ? 'touchStart' : 'touchEnd',
      touchPoints,
      timestamp,
    });
  }

  const down = (atMs = Date.now()) => send(true, atMs);
  const up = (atMs = Date.now()) => send(false, atMs);

  async function start(): Promise<void> {
    await scramble(page).waitFor();
    await down();
    await seePhase(page, 'ready');
    await up();
    await seeStoppable(page);
  }

  async function stop(): Promise<void> {
    await down();
    await up();
    await seeRestOver(page);
  }

  /** A finger drawn from where it pressed, far enough to choose an action. */
  async function slide(dx: number, dy: number, meanwhile?: () => Promise<unknown>): Promise<void> {
    // Unless something is to happen first, the move is on its way with the press, so the hold can't end between them.
    const pressed = down();
    if (meanwhile) await pressed.then(meanwhile);
    const touchPoints = [{ x: point.x + dx, y: point.y + dy }];
    await Promise.all([pressed, session.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints })]);
    await up();
  }

  return { down, up, start, stop, slide };
}
