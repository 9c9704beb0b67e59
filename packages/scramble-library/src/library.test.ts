/*
 * Tests the library through its public calls, over all its keys. Fixed seeds pin some scrambles to
 * the letter, every key is checked for leftovers of unfilled text, and patterns check the notation
 * of chosen types. The tests share one library, so each seeds it before it relies on what is
 * drawn.
 */
import { expect, test } from 'vitest';
import { createWholeLibrary } from './whole-library.ts';

const library = createWholeLibrary();

test('one seed gives the same scrambles on every device', () => {
  const scrambles = ['333', '222so', 'pyrso', 'skbso', 'sqrs', 'clkwca', '777wca'].map((type) => {
    // Seeding before each type keeps the lines independent: adding or moving a type leaves the
    // others as they are. A change in the number or order of a type's draws does change its line.
    library.setSeed('a seed');
    return `${type}: ${library.getScramble(type, 20)}`;
  });
  expect(scrambles).toMatchInlineSnapshot(`
    [
      "333: R B2 R' D2 R B2 L D2 U2 R U2 F' D R' B U B' F' L' D ",
      "222so: R2 F R2 F2 U R' F U F U2",
      "pyrso: R U B R U' B R' B' U' r' b' u' ",
      "skbso: U' L' U' B' R B U' L'",
      "sqrs:  (-5,0)/ (-1,5)/ (4,-5)/ (5,-4)/ (-5,-2)/ (2,-3)/ (-3,0)/ (3,0)/ (1,0)/ (-1,0)/ (4,-4)/ (-2,0)/",
      "clkwca: UR1+ DR3- DL5- UL5+ U4+ R4+ D4+ L5- ALL4- y2 U0+ R3- D2+ L4+ ALL0+",
      "777wca: 3Uw' Rw2 3Lw' 3Uw R2 Bw2 Dw' R Uw' 3Dw' Dw' U' D Fw Lw2 L' R Dw F' Uw'",
    ]
  `);
});

test('every key answers, and a seed gives the same list in a new library as in a used one', () => {
  // Without an argument the default builds a new library; with one, the same steps run on a
  // library that has already drawn scrambles.
  const list = ({ setSeed, getScramble, getScrambleTypes } = createWholeLibrary()) => {
    setSeed(5);
    const types = getScrambleTypes();
    return types.map((type) => [type, getScramble(type, 4)] as const);
  };
  const first = list();
  // The noise of -1 may hold any character.
  const isUnfinished = (text: string) => !text.trim() || /undefined|NaN|[~`!?{]|\\n/.test(text);
  expect(first.filter(([type, text]) => type !== '-1' && isUnfinished(text))).toEqual([]);
  expect(list(library)).toEqual(first);
  // Whole-number keys come first in an object, whichever registrar added them; -1 is not among
  // these, as its sign makes it an ordinary string key.
  expect(first.slice(0, 3).map(([type]) => type)).toEqual(['111', '112', '133']);
  expect(first.at(-1)![0]).toBe('lol');
});

// Plain objects inherit `constructor` and `__proto__`, so a bare lookup by key would find
// something there. The other rows fail on the length of 0 or on case 99.
test.each([
  ['constructor', 'unknown scramble key: constructor'],
  ['__proto__', 'unknown scramble key: __proto__'],
  ['pll', 'no such case: 99'],
  ['ssq1t', 'a Super Square-1 scramble needs a length'],
  ['222tc', 'no such case: 99'],
  ['222eg', 'no such case: 99'],
  ['sq1pll', 'no such case: 99'],
  ['pyrl4e', 'no such case: 99'],
])('%s fails clearly', (type, message) => {
  expect(() => library.getScramble(type, 0, 99)).toThrow(message);
});

// What the length counts depends on the type: slashes for sq1t, groups of three to five turns for
// redim, and for cubennn a 7 gives seventy turns. In the pyrm pattern the lookahead counts ten
// moves, while the rest puts the tips last and in a fixed order. In bic, `(?!\2)` forbids turning
// the same face twice running.
test.each([
  ['blank', 0, /^N\/A$/],
  ['333o', 0, /^$/],
  ['sia113', 0, /^ z2 $/],
  ['cubennn', 7, /^(([URFDLB]|3?[urfdlb])[2']?( |$)){70}$/],
  ['666s', 30, /^(([URFDLB](&sup2;)?|[URF]&sup3;)[2']?( |$)){30}$/],
  ['5edge', 1, /^r R b B( [ud][2']?){1,2} \S+ [UD]\S? \S+( [ud][2']?){1,2} [UD]\S? B' b' R' /],
  ['r2345w', 0, /^2\) .+\n3\) .+\n4\) (\S+ ){39}\S+\n5\) (\S+ ){59}\S+$/],
  ['r3ni', 2, /^(\d\) ([URFDLB][2']? )+([RF]w\S? )?(Uw\S?)?(\n|$)){2}$/],
  ['redim', 8, /^(([RL]'?( |$)){3,5}(x |$)){8}$/],
  ['pyrm', 10, /^(?=(\S+ ){10}$)([ULRB]'? )+(u'? )?(l'? )?(r'? )?(b'? )?$/],
  ['mpyr', 10, /^(?=(\S+ ){10}$)([ULRB]w?'? )+([ulrb]'? )*$/],
  ['mgmc', 11, /^( ([+-]{2} ){4}[+-](\+ U|- U')\n){2}$/],
  ['giga', 10, /^ {2}([Rr][-+ ]{2} [Dd][-+ ]{2} ){5}y2?'?\n$/],
  ['clkwcab', 0, /^(\w+\d[+-] ){9}y2( \w+\d[+-]){5}( UR)?( DR)?( DL)?( UL)?$/],
  ['clk', 0, /^(([Ud]{2}( [ud][=+-]\d | {5})){10}[Ud]{2}(\n|$)){2}$/],
  ['15pat', 9, /^([￪￩￫￬][23]? )+$/],
  ['sq1t', 12, /^(( \(-?\d,-?\d\))?\/){12}$/],
  ['bsq', 12, /^(( \(-?\d,0\))?\/){12}$/],
  ['ssq1t', 5, /^(\((-?\d,){3}-?\d\)\/ ){5}$/],
  ['bic', 20, /^(([UFLR])[2']? (?!\2)){20}$/],
  ['heli2x2', 20, /^(([URF][2']?|\w\w|\w{3}'?)( |$)){20}$/],
  ['333noob', 2, /^Turn the \w+ face \w+ – turn the \w+ face \w+\.$/],
])('%s of length %i is written in its notation', (type, length, notation) => {
  library.setSeed(type);
  // One seed before the loop gives ten different draws that are the same in every run, so a rare
  // form that breaks the pattern has more chances to show.
  for (let i = 0; i < 10; i++) expect(library.getScramble(type, length)).toMatch(notation);
});
