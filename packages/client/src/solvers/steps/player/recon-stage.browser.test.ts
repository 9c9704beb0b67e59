/*
 * Draws puzzles in a real browser page and checks the colour of single points on their canvas. The
 * checks poll, because the picture may not be there yet when the mounting call returns.
 */
import { expect, test } from 'vitest';
import { loadStillPuzzle } from '../../../sim/view/still-puzzle.ts';
import { mountReconStage } from './recon-stage.ts';

/**
 * An empty `div` has no height of its own, so the host gets a fixed size.
 */
function newHost(): HTMLElement {
  const host = document.body.appendChild(document.createElement('div'));
  host.style.cssText = 'width: 100px; height: 100px';
  return host;
}

/** Red, green, blue and opacity, at parts of the picture's width and height. */
function colorAt(host: HTMLElement, x: number, y: number): number[] {
  const canvas = host.querySelector('canvas')!;
  // The one pixel is copied to a 2D canvas, since a WebGL canvas has no `getImageData`.
  const context = new OffscreenCanvas(1, 1).getContext('2d')!;
  context.drawImage(canvas, canvas.width * x, canvas.height * y, 1, 1, 0, 0, 1, 1);
  return [...context.getImageData(0, 0, 1, 1).data];
}

test('the far stickers float beside a solid cube', async () => {
  const host = newHost();
  const look = { order: 3, mirror: false, backView: false, anchorAtEnd: false, transparent: false, masks: [] };
  const stage = mountReconStage(host, look);
  // An opacity of 255 here, left of the middle, means that something solid is drawn there.
  await expect.poll(() => colorAt(host, 0.17, 0.4)[3]).toBe(255);
  stage.dispose();
});

test('mirror blocks are gold', async () => {
  const host = newHost();
  const puzzle = (await loadStillPuzzle('mirror'))(host, () => {});
  const isGold = () => {
    const [red = 0, green = 0, blue = 0] = colorAt(host, 0.4, 0.55);
    return red > green && green > 2 * blue;
  };
  await expect.poll(isGold).toBe(true);
  puzzle.dispose();
});
