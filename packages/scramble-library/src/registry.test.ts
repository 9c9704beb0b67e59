/*
 * Pins down case choice, random moves, templates and markup removal. Each call of `seeded` builds
 * a new source and registry from one seed, so no test depends on draws made by another.
 */
import { createRandomSource } from '@tavrinel/puzzle-math/library-random.ts';
import { expect, test } from 'vitest';
import { createRegistry, MillerShuffle, toTxt } from './registry.ts';

function seeded() {
  const random = createRandomSource();
  random.setSeed(256, 'abc');
  return createRegistry(random);
}

test('templates call keys with their arguments, once, and draw random moves', () => {
  const { reg, formatScramble } = seeded();
  reg(['444', 'plain'], (type, length) => `\${${type}:${length}}`);
  const mark = (content: string) => `\${${content}}`;
  // The inserted `${plain:undefined}` stays as text, because replacement makes a single pass and
  // does not expand its own results.
  expect(formatScramble(`2) ${mark('plain')} ${mark('[444,40]')} #{[["U"]],["2"],1}`)).toBe(
    `2) ${mark('plain:undefined')} ${mark('444:40')} U2`,
  );
  expect(() => formatScramble(mark('[444,'))).toThrow(SyntaxError);
});

test('random moves never return to a layer before another axis has turned', () => {
  const axes = ['UD', 'RL', 'FB'].map((axis) => [...axis]);
  // The seed's draws for axis, layer and suffix: .367 .695 .881, then .158 .876 .470.
  expect(seeded().mega(axes, ['', '2', "'"], 2)).toBe("L' D2");
  // Suffixes of 0 leave bare letters, which the patterns below rely on; two layers to an axis
  // allow at most two moves before it changes.
  const moves = seeded().mega(axes, 0, 3000);
  expect(moves).toMatch(/U D/);
  expect(moves).not.toMatch(/(\w) \1|[UD] [UD] [UD]|[RL] [RL] [RL]|[FB] [FB] [FB]/);
});

test('cases are picked by weight, evenly, or each once a round', () => {
  const { fixCase, rndState, setEqPr } = seeded();
  const picks = (pick: () => unknown) => [...new Set(Array.from({ length: 60 }, pick))].sort();
  const both = () => [picks(() => fixCase(undefined, [1, 0, 9])), picks(() => rndState([0, 1, 1], [1, 0, 9]))];
  expect(both()).toEqual([[0, 2], [2]]);
  // 2.5 is cut to mode 2, where 60 consecutive counts hold whole rounds of three cases or two.
  for (const mode of ['1', 2.5]) {
    setEqPr(mode);
    expect(both().map(String)).toEqual(['0,1,2', '1,2']);
  }
  // Case 0 counts as given, and a first weight of 0 returns the flags undrawn.
  expect([fixCase(0, [0, 1]), rndState([1, 0], [0, 0]), rndState([1], undefined)]).toEqual([0, [1, 0], undefined]);

  for (const length of [1, 5, 48, 493]) {
    const round = Array.from({ length }, (_, i) => MillerShuffle(i, 13107, length));
    expect(round.sort((a, b) => a - b)).toEqual([...Array(length).keys()]);
  }
});

test('markup is taken off', () => {
  expect(toTxt('<SPAN class="a">R</span>`U`~~\\n`/` F')).toBe('R U\n/ F');
});
