/*
 * Checks lengths by event: in sq1, three turns and two slashes make 5, while a text without
 * countable moves gives an empty list, not a zero.
 */
import { expect, test } from 'vitest';
import { countQtm, scrambleLengths } from './scramble-lengths.ts';

test.each([
  ['sq1', '(1, 0) / (-3,2)/ ( 0, -1 )', [5]],
  ['sq1', '/ /', []],
  ['minx', "R++ D-- R-- D++ U'", [5]],
  ['minx', 'F L', []],
  ['333mbf', "R U F'\n\n L2 D ", [3, 2]],
  ['333', '  ', []],
  ['444', "Rw U2 F'", [3]],
])('%s: %j', (event, scramble, lengths) => expect(scrambleLengths(event, scramble)).toEqual(lengths));

test('half turns count twice, rotations not at all', () => expect(countQtm("R U2 x' F' y2")).toBe(4));
