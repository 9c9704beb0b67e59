/*
 * Feeds the browser a sound file in place of a microphone and checks that the timer heard in it
 * decides which solves are stored. The file plays once from start to end and does not wait for the
 * test, so the watchers inside the page are set up before the device is chosen.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import {
  repeated,
  runningTo,
  solveReadings,
  stackmatSound,
} from '@tavrinel/client/devices/stackmat/simulated-stackmat.ts';
import { expect, onTestFinished, test } from 'vitest';
import { startBuiltApp } from '../../../tools/screens/built-app.ts';
import { chooseDevice } from '../../../tools/screens/device-screens.ts';
import { handsOn, readout, seeRestOver } from '../../../tools/screens/hands.ts';
import { seeNotice } from '../../../tools/screens/passing.ts';
import { shownScramble, storedSolves } from '../../../tools/screens/stored-solves.ts';

/** 16 bits, one channel, 44,100 Hz. */
function soundFile(sound: Float32Array): string {
  // Scales samples between -1 and 1 to whole numbers: 0.5 becomes 16,383. Anything beyond that
  // range would wrap round to the other sign.
  const samples = Buffer.from(Int16Array.from(sound, (sample) => sample * 32_767).buffer);
  const words = (...values: number[]) => Buffer.from(Uint32Array.from(values).buffer);
  // Two of the words hold a pair of 16-bit fields each, the lower half first: PCM with one
  // channel, and 2 bytes a sample with 16 bits. 88,200 is 44,100 samples of 2 bytes.
  const format = words(16, 0x1_0001, 44_100, 88_200, 0x10_0002);
  // The 36 bytes are the header after its first size field: 8 for the names, 20 for the format, 8
  // for the head of the data.
  const parts = ['RIFF', words(36 + samples.length), 'WAVEfmt ', format, 'data', words(samples.length), samples];
  const folder = mkdtempSync(join(tmpdir(), 'stackmat-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  writeFileSync(join(folder, 'line.wav'), Buffer.concat(parts.map((part) => Buffer.from(part))));
  return join(folder, 'line.wav');
}

test('a Stackmat at the microphone leaves its own time; a cable pulled during a solve leaves none', async () => {
  // A full solve of 1.873 seconds comes first; then a second run breaks off as the sound ends,
  // which stands for the pulled cable.
  const line = [...repeated(12, ['I', 0]), ...solveReadings(1873), ...repeated(4, ['I', 0]), ...runningTo(900, 'S')];
  const app = await startBuiltApp([
    '--use-fake-device-for-media-stream',
    '--use-fake-ui-for-media-stream',
    `--use-file-for-fake-audio-capture=${soundFile(stackmatSound(line, { level: -0.4 }))}%noloop`,
  ]);
  onTestFinished(app.close);
  const page = await app.open();
  const first = await shownScramble(page);
  // The sound goes on however late we look: what it brings the page sees itself, and presses a key during the run.
  const connected = page.waitForFunction(() => document.querySelector('.stackmat-health[data-health="ok"]'));
  const pressed = page.waitForFunction(() => {
    if (!document.querySelector('.timer-display.running')) return false;
    const space = { code: 'Space', key: ' ', bubbles: true };
    for (const type of ['keydown', 'keyup']) document.body.dispatchEvent(new KeyboardEvent(type, space));
    return true;
  });
  await seeNotice(page, 'The connection to the timer was lost. This solve was not saved.', async () => {
    await chooseDevice(page, /Stackmat microphone/);
    await connected;
    await page.keyboard.press('Escape');
    await pressed;
  });
  expect(await readout(page).getAttribute('class')).not.toContain('running');
  expect(await shownScramble(page)).not.toBe(first);

  // With no timer to be heard, the screen times again.
  await seeRestOver(page);
  const hands = await handsOn(page, 'touch');
  await hands.start();

  // The lists must be equally long, so neither the key press, the lost run nor the run just begun
  // by touch may have left a solve.
  expect(await storedSolves(await app.reopen(page))).toMatchObject([{ timeMs: 1873, scramble: first }]);
  expect(app.errors).toEqual([]);
});
