import { expect, test } from 'vitest';
import { createScrambleLibrary } from './library.ts';

test('one seed gives the same scrambles on every device', () => {
  const library = createScrambleLibrary();
  const scrambles = ['333', '222so', 'pyrso', 'skbso', 'sqrs', 'clkwca', '777wca'].map((type) => {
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
