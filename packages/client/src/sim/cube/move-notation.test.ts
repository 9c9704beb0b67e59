/*
 * Expands move texts to flat sequences and compares their normalised spelling, then checks that
 * oversized or too deeply nested texts throw.
 */
import { expect, test } from 'vitest';
import { MoveTree } from './move-notation.ts';

const expanded = (text: string) =>
  new MoveTree(text)
    .parse()
    .map(({ value }) => value)
    .join(' ');

test.each([
  ["RUR'U'", "R U R' U'"],
  ["(R U)2'", "U' R' U' R'"],
  ["[R, U]'", "U R U' R'"],
  ['[F: [R, U]2]', "F R U R' U' R U R' U' F'"],
  ["R2' R'2' R’ X2 rw 3RW 2-3r", "R2' R2 R' x2 Rw 3Rw 2-3r"],
  ['R // first\nU // last', 'R U'],
  ['R\n3Rw\t2U', 'R 3Rw 2U'],
  ['R 12 , U .3 # *', 'R U .3 # *'],
  ['[R U] [R|U]', 'R'],
  ['', ''],
])('%j is %j', (text, moves) => expect(expanded(text)).toBe(moves));

// The limits act while the tree is built, before any expansion. An empty group still costs one
// step a round, so `()999999` exceeds 200,000; each nested commutator more than doubles the cost.
test.each([
  ['(R U)999999999', 'Too many repeated moves'],
  ['(()999999)999999', 'Too many repeated moves'],
  [`${'[R,'.repeat(40)}U${']'.repeat(40)}`, 'Too many repeated moves'],
  [`${'('.repeat(2000)}R${')'.repeat(2000)}`, 'Algorithm nesting is too deep'],
])('a text that would never end is refused (%#)', (text, message) => expect(() => expanded(text)).toThrow(message));
