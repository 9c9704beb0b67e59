/*
 * Checks movesOfNote together with rewriteRotationFree: what the first leaves standing around the
 * moves makes the second return undefined.
 */
import { expect, test } from 'vitest';
import { rewriteRotationFree } from '../../puzzles/notation/rotation-free.ts';
import { movesOfNote } from './noted-scramble.ts';

const read = (text: string) => rewriteRotationFree(movesOfNote(text));

test.each([
  ...['12. ', '3) ', '(3) ', '#3: ', '1、 ', '– ', '1. 14.23   ', 'Scramble 3: ', '打乱: ', '3x3: '].map(
    (head) => `${head}R U' F2`,
  ),
  ...[' (3f)', ' 14.23', ' # easy B', ' // easy'].map((end) => `R U' F2${end}`),
  "R, U', F2",
  "1. (R U') F2",
])('the moves of %j are found', (text) => {
  expect(read(text)).toBe("R U' F2");
});

// In "打乱:R U" no blank follows the colon, so the heading is not cut off and the whole text is
// refused.
test.each([
  "[R U R' U'] F",
  '[R, U] F',
  '[R: U]',
  'R U)2 F',
  'R U? F',
  "R U' 2 F",
  '1. R++ D--',
  '打乱:R U',
  'R U easy B',
  'hello world',
])('%j may mean another cube, and is not read', (text) => {
  expect(read(text)).toBeUndefined();
});
