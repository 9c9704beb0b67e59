/*
 * Solves with the metronome switched on and takes the Web Audio oscillators that are started as
 * proof that it clicks. The switch is set once; the second run happens in the page that the app
 * reopens, so the setting has to outlast the restart.
 */
import type { Page } from 'playwright';
import { test } from 'vitest';
import { openSettings } from '../../../tools/screens/data-settings.ts';
import { handsOn } from '../../../tools/screens/hands.ts';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

/**
 * The built-in method is still called with the same oscillator and time, so counting does not
 * change what is heard.
 */
const countTones = `{
  window.tones = 0;
  const { start } = OscillatorNode.prototype;
  OscillatorNode.prototype.start = function (at) { window.tones++; start.call(this, at); };
}`;

async function solveToClicks(page: Page): Promise<void> {
  const hands = await handsOn(page, 'keyboard');
  // A reopened page has a window of its own, so the counter is put in for each run, before the
  // solve that has to raise it.
  await page.evaluate(countTones);
  await hands.start();
  await page.waitForFunction('window.tones >= 3');
  await hands.stop();
}

test('the metronome clicks through a solve once it is switched on, and again after a restart', async () => {
  const page = await app.open();
  await openSettings(page, 'sound', /^Sound/);
  await page.getByRole('switch', { name: /metronome/i }).click();
  await page.keyboard.press('Escape');
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await solveToClicks(page);
  await solveToClicks(await app.reopen(page));
});
