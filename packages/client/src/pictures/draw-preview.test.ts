/*
 * Draws previews through drawPreview and compares the fill colours found in the SVG, in document
 * order. Equal lists mean that two scrambles look the same, so the tests need no stored pictures.
 * Scrambles that can't be applied must come back as a failure, not as an exception.
 */
import { expect, test } from 'vitest';
import type { NativePuzzleId } from '../catalogue/native-puzzle-aspects.ts';
import { generateNativePuzzleScramble, NATIVE_PUZZLES } from '../catalogue/native-puzzles.ts';
import { drawPreview } from './draw-preview.ts';
import { previewGridEntry } from './preview-grid.ts';

const draw = (key: string, scramble: string) => drawPreview({ entry: previewGridEntry(key)!, scramble });

async function fillsAfter(key: string, scramble: string): Promise<string[]> {
  const { svg = '', failure } = await draw(key, scramble);
  // Without this check, two failed drawings would both give an empty list and pass as equal.
  expect(failure).toBeUndefined();
  return Array.from(svg.matchAll(/fill(?:="|: )([^"]*)"/g), ([, fill]) => fill!);
}

test.each(Object.keys(NATIVE_PUZZLES) as NativePuzzleId[])('%s has the moves of its scrambles', async (id) => {
  let draws = 0;
  // A counter in place of chance gives the same scramble in every run; the first two values are
  // about 0.414 and 0.657.
  const scramble = generateNativePuzzleScramble(id, () => (++draws * Math.SQRT2 * draws) % 1);
  const solved = await fillsAfter(id, '');
  const scrambled = await fillsAfter(id, scramble);
  expect(scrambled).not.toEqual(solved);
  expect(scrambled.toSorted()).toEqual(solved.toSorted());
  // Both ends of every axis exist, and a full circle changes nothing.
  const { axes, order, axisOrders } = NATIVE_PUZZLES[id];
  // The order of the single axis comes first, then that of the puzzle, then 4 for the first three
  // axes and 3 for later ones.
  const circles = axes.flatMap((ends, k) =>
    ends.map((end) => `(${end})${axisOrders?.[k] ?? (order || (k < 3 ? 4 : 3))}`),
  );
  expect(await fillsAfter(id, circles.join(' '))).toEqual(solved);
  // Turned as a whole, it still has one colour to a face: twisted pieces show the right one of their stickers.
  const { svg = '' } = await draw(id, axes.map(([end]) => `${end}v`).join(' '));
  // A face with two colours would add a second pair of fill and face, and the count would exceed
  // the number of colours.
  expect(new Set(svg.match(/fill="[^"]*" data-face="\w+"/g)).size).toBe(new Set(solved).size);
});

test.each([
  ['redi', "R x L'", "F x UL' F F'"],
  ['kilominx', 'DR DBL2', 'FR DBL DBL'],
])('%s reads %s as the scramble library means it', async (key, scramble, same) => {
  expect(await fillsAfter(key, scramble)).toEqual(await fillsAfter(key, same));
});

test.each([
  ['333', 'R Q'],
  ['superz', 'F Q'],
  ['pyraminx_duo', 'U2'],
  ['magic', 'F'],
])('%s cannot be drawn after %s', async (key, scramble) => {
  expect(await draw(key, scramble)).toEqual({ failure: { step: 'draw', message: expect.any(String) } });
});
