/** What the app takes away again by itself is seen here however late a busy machine lets a test look. */
import type { Page } from 'playwright';

/** For a notice of a few seconds: the page looks out for it itself, from before the act that brings it. */
export async function seeNotice(page: Page, notice: string, act: () => Promise<unknown>): Promise<void> {
  const isShown = (text: string) =>
    [...document.querySelectorAll('.toast, button')].some((place) =>
      (place.ariaLabel ?? place.textContent).includes(text),
    );
  await Promise.all([page.waitForFunction(isShown, notice), act()]);
}

/** For an offer that is to be taken up: the page's clock stands still, and the offer with it, until `clock.resume`. */
export async function stopClock({ clock }: Page): Promise<void> {
  const now = Date.now();
  await clock.install({ time: now });
  await clock.pauseAt(now + 60_000); // only a moment ahead can be named
}
