/*
 * Checks how type keys and scramble texts are matched to puzzle families, including the fallback
 * to the "-" record when no argument is given.
 */
import { expect, test } from 'vitest';
import { carrot2poch, getCurPuzzle, isCurTrainScramble, isPuzzle, puzzleType, scrambleType } from './scramble-types.ts';

test('keys belong to families', () => {
  // An inherited object name such as "constructor" must come back unchanged, like any unknown key.
  const keys = ['klmso', '222eg1', 'lsemu', 'RrUu', 'clk', 'constructor'];
  expect([...keys.map(puzzleType), getCurPuzzle()]).toEqual(['klm', '222', '333', '444', 'clk', 'constructor', '-']);
  expect([isCurTrainScramble(), isCurTrainScramble(['222tc']), isCurTrainScramble(['222tcn'])]).toEqual([
    false,
    false,
    true,
  ]);
});

// D rules out 222, and Lw fits only 555; empty text fails because each cube pattern needs at least
// one move.
test.each([
  ["R U R' U'", '222o'],
  ["R U D'", '333'],
  ['Rw U', '444'],
  ['Lw U', '555'],
  ['R3 U', '-'],
  ['', '-'],
])('the text "%s" is of type %s', (text, type) => {
  expect(scrambleType(text)).toBe(type);
});

// A type overrules the text: "R U" would fit 222, but the key 333 decides.
test.each([
  ['333', '333oh', '', true],
  ['222', '333', 'R U', false],
  ['333', '', 'R U', true],
  ['fto', '', "BL' U", true],
  ['skb', '', 'R2', false],
  ['constructor', '', '', false],
])('is it a %s, with the type "%s" and the text "%s"', (family, type, text, answer) => {
  expect(isPuzzle(family, [type, text])).toBe(answer);
});

// The last pair stays as it is because a pair is replaced only with the space after it.
test('sign pairs are spelled out', () => {
  expect(carrot2poch('++ -+ U~ --')).toBe('R++ D++ R-- D++ U~ --');
});
