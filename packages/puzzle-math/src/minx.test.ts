/*
 * Applies turns to a list in which each sticker starts as its own index, so an entry tells where
 * its sticker came from.
 */
import { expect, test } from 'vitest';
import { minx } from './minx.ts';

function after(...turns: (readonly [face: number, pow: number, wide: number])[]): number[] {
  const stickers = Array.from({ length: 132 }, (_, i) => i);
  for (const turn of turns) minx.doMove(stickers, ...turn);
  return stickers;
}

test('U carries the stickers of BR to R', () => {
  const stickers = after([0, 1, 0]);
  expect([stickers[1], stickers[19]]).toEqual([0, 63]);
});

test('about every face, the layer and the rest make up a rotation that keeps the faces whole', () => {
  for (let face = 0; face < 12; face++) {
    const moved = [0, 1, 2].map((wide) => after([face, 1, wide]).filter((sticker, i) => sticker !== i).length);
    // The layer moves 5 × 5 stickers and the rest 5 × 21; of all 132, the two centres on the axis
    // stay put.
    expect(moved).toEqual([25, 130, 105]);
    const rotated = after([face, -1, 1]);
    expect(rotated).toEqual(after([face, 4, 0], [face, 9, 2]));
    const colours = rotated.map((sticker) => Math.floor(sticker / 11));
    expect(colours).toEqual(colours.map((_, i) => colours[i - (i % 11)]));
  }
});
