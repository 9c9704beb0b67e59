/*
 * Draws a real cube in the browser at three sizes, copies each canvas into a picture and counts
 * stray pixels. Each round mounts, shows, waits, reads and disposes, in that order.
 */
import { expect, test } from 'vitest';
import { loadStillPuzzle } from './still-puzzle.ts';

/** Pixels that stand out from an even surface all round them. */
function countSpecks({ data, width, height }: ImageData): number {
  const differs = (a: number, b: number) => [0, 1, 2].some((k) => Math.abs(data[4 * a + k]! - data[4 * b + k]!) > 25);
  const around = [-width - 1, -width, -width + 1, -1, 1, width - 1, width, width + 1];
  let count = 0;
  // The bounds keep all eight neighbours inside the picture data.
  for (let at = width + 1; at < width * (height - 1) - 1; at++) {
    // The left neighbour stands for the surface: the pixel must differ from it, and everything
    // around must match it. A pixel on an edge or a line doesn't count.
    if (differs(at, at - 1) && around.every((step) => !differs(at + step, at - 1))) count++;
  }
  return count;
}

test('the stickers of a 7x7x7 have no specks', async () => {
  const host = document.body.appendChild(document.createElement('div'));
  const mount = await loadStillPuzzle(7);
  const specks = [];
  for (const side of [300, 370, 440]) {
    host.style.cssText = `width: ${side}px; height: ${side}px`;
    const puzzle = mount(host, () => {});
    puzzle.show('');
    const picture = new OffscreenCanvas(side, side).getContext('2d')!;
    // Gives the world time to draw before its canvas is copied.
    await new Promise(requestAnimationFrame);
    await new Promise(requestAnimationFrame);
    picture.drawImage(host.querySelector('canvas')!, 0, 0, side, side);
    specks.push(countSpecks(picture.getImageData(0, 0, side, side)));
    puzzle.dispose();
  }
  host.remove();
  expect(specks).toEqual([0, 0, 0]);
});
