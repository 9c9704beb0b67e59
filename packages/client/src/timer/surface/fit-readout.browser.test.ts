/*
 * Runs `fitReadout` on forty columns from 250 to 289 pixels wide and checks that the factor it
 * writes settles. Each character's box is rounded to a whole pixel, so the readout's width moves
 * in jumps of about ten pixels and can't meet every column exactly.
 */
import { expect, test } from 'vitest';
import { fitReadout } from './fit-readout.ts';

const frames = async (count: number) => {
  for (let i = 0; i < count; i++) await new Promise(requestAnimationFrame);
};

test('a readout whose digits take whole pixels comes to rest within its column, whatever the width', async ({
  onTestFinished,
}) => {
  const page = document.body.appendChild(document.createElement('div'));
  page.style.font = '132px/1 monospace';
  onTestFinished(() => page.remove());
  const readouts = Array.from({ length: 40 }, (_, i) => {
    const core = page.appendChild(document.createElement('div'));
    core.style.width = `${250 + i}px`;
    const value = core.appendChild(document.createElement('div'));
    value.style.cssText = 'width: max-content; font-size: calc(1em * var(--timer-readout-fit, 1))';
    for (const digit of '1:23:45.67') {
      const box = value.appendChild(document.createElement('span'));
      box.textContent = digit;
      box.style.cssText = 'display: inline-block; width: round(0.6em, 1px)';
    }
    onTestFinished(fitReadout(core, core, value, false));
    return { core, value };
  });
  const fits = () => readouts.map(({ value }) => value.style.getPropertyValue('--timer-readout-fit'));
  await frames(60);
  const atRest = fits();
  await frames(5);
  expect(fits()).toEqual(atRest);
  // At 250px the room is 248px: ten boxes of 25px are too wide, and ten of 24px make 240px, still
  // above the bound of 237.5px.
  for (const { core, value } of readouts) {
    expect(value.offsetWidth).toBeLessThan(core.offsetWidth);
    expect(value.offsetWidth).toBeGreaterThan(0.95 * core.offsetWidth);
  }
});
