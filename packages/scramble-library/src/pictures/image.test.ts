/*
 * Tests the pictures through their SVG text: the size in the first tag, the fills in drawing
 * order, or equality with the picture of another scramble. Equal pictures stand for equal
 * positions, so different spellings of a move can be compared without reading coordinates. Most
 * tests share one library; the one that sets properties creates its own, so that its colours and
 * pre-scramble don't reach the others. Where a scramble is drawn at random, the seed is set just
 * before.
 */
import { SchreierSims } from '@tavrinel/puzzle-math/groups/schreier-sims.ts';
import { expect, test } from 'vitest';
import { createScrambleLibrary } from '../library.ts';
import { solveScramble as solveMasterPyraminx } from '../master-pyraminx/scramblers.ts';
import { solveScramble as solveSquare1 } from '../square1/solve.ts';
import { gearStep } from './gear-cube.ts';

const library = createScrambleLibrary();
const { getImage, getScramble, image } = library;

/**
 * Text elements are passed over. A picture that is `false` gives an empty list.
 */
const fillsOf = (svg: string | false) =>
  [...String(svg).matchAll(/<(?:polygon|circle)[^>]*fill:(#\w+)/g)].map(([, fill]) => fill!);
const faceLetters: Record<string, string> = {
  '#ff0': 'D',
  '#fa0': 'L',
  '#00f': 'B',
  '#fff': 'U',
  '#f00': 'R',
  '#0d0': 'F',
};
const lettersOf = (svg: string | false) =>
  fillsOf(svg)
    .map((fill) => faceLetters[fill] ?? '-')
    .join('');

// The sizes follow from the layout: for `111111` the width is 30 · (39 · 11 / 9 + 0.2) = 1436. The
// last relay has five parts, the ` D--` line belonging to `mgm`, and so takes 3 rows of 2 cells,
// 480 by 450.
test.each([
  [undefined, '', '396', '296'],
  ['111111', '', '1436', '1069.333'],
  ['input', 'Rw U', '526', '392.667'],
  ['mrbl', '', '486', '366'],
  ['gearso', '', '396', '296'],
  ['skbso', '', '346.41', '300'],
  ['clkwca', '', '375', '180'],
  ['8prp', '', '160', '160'],
  ['r3', '1) R\n2) U', '240', '300'],
  ['rmngf', '2) R\n3oh) U\nsq1) (1,0)/\nmgm) R++\n D--\nclk) U1+', '480', '450'],
])('%s with %j is %s by %s', (type, scramble, width, height) => {
  expect(getImage(scramble, type)).toMatch(`<svg width="${width}" height="${height}"`);
  expect(getImage(scramble, type)).not.toMatch(/NaN|undefined/);
});

// A relay fails as a whole: `12)` names no puzzle, so the good part before it isn't shown either.
// `cubennn` fails here for want of a size.
test.each([
  ['kilominx', ''],
  ['constructor', ''],
  ['cubennn', ''],
  ['input', 'R3'],
  ['r3', ''],
  ['rmngf', '2) R\n12) U'],
])('%s with %j has no picture', (type, scramble) => {
  expect(getImage(scramble, type)).toBe(false);
});

test('a cube shows the stickers of a real one, face by face: D L B U R F', () => {
  expect(lettersOf(getImage('R U')).match(/.{9}/g)).toEqual([
    'DDBDDBDDB',
    'FFDLLLLLL',
    'LLLUBBUBB',
    'UUUUUUFFF',
    'UBBRRRRRR',
    'RRRFFDFFD',
  ]);
  // The upper rows come in the order F, R, B, L after the nine letters of U, hence RRR, UBB, LLL,
  // FFD.
  expect(lettersOf(image.llImage.draw(3, 'R U').render())).toBe('UUUUUUFFFRRRUBBLLLFFD');
});

// Each pair spells one position in two ways. On the gear cube twelve steps come to nothing, so
// `R5'` is seven steps, `R6 R`. On the clock the second amount in brackets turns the far side but
// is read from the front, so `2-` there equals `2+` after `y2`.
test.each([
  ['333', 'x\nM2', "R L' M"],
  ['555', '2-3Rw y 3d', "3Rw R' Uw"],
  ['666s', "R&sup3; 3r'", ''],
  ['pyrso', "[u] U'", '[u] U U'],
  ['mgmc', " +- U'\n", "R++ D-- U'"],
  ['gear', "U6 R5'", 'U3 U3 R6 R'],
  ['sq2', '(1,0)/ (0,0)/ (-1,12)', ''],
  ['15pat', '￬2 ￫ ￪9', 'D D R U U'],
  ['clkwca', 'U(1+,2-) all3+', 'U1+ y2 D2+ ALL3- y2'],
])('%s: %j looks as %j does', (type, scramble, other) => {
  expect(getImage(scramble, type)).toBe(getImage(other, type));
});

test('the pre-scramble and the colours are those set last', () => {
  const { setGlobal, getImage: getOwnImage } = createScrambleLibrary();
  setGlobal('preScr', 'z2');
  expect(getOwnImage('R')).toBe(getImage('z2 R'));
  // Drawn once with the old colours, so that a palette kept from the first drawing would show up
  // below.
  getOwnImage('', 'pyrso');
  setGlobal('colpyr', '#111#222#333#444');
  expect([...new Set(fillsOf(getOwnImage('', 'pyrso')))]).toEqual(['#444444', '#222222', '#333333', '#111111']);
});

test('the gear cube has its 41,472 positions', () => {
  expect(new SchreierSims([...'URF'].map(gearStep)).size()).toBe(41_472);
});

// The solvers know nothing of the geometry: both must mean the same by every move.
test.each([
  ['mpyrso', solveMasterPyraminx],
  ['sqrs', solveSquare1],
])('a %s scramble and its solution show a solved puzzle', (type, solve) => {
  library.setSeed('pictures');
  const scramble = getScramble(type);
  // Without this, a picture that ignored its scramble would pass the next check.
  expect(getImage(scramble, type)).not.toBe(getImage('', type));
  expect(getImage(`${scramble} ${solve(scramble)}`, type)).toBe(getImage('', type));
});

// For `mgmll` the bound is five corners of three stickers and five edges of two, 25 in all.
test.each([
  ['mgmll', 25],
  ['pyrl4e', 14 + 9],
  ['ftol3t', 27],
])('%s disturbs at most %i stickers', (type, most) => {
  library.setSeed('pictures');
  const solved = fillsOf(getImage('', type));
  // Comparing by index works because these nets draw their stickers in one fixed order, whatever
  // the scramble.
  const disturbed = fillsOf(getImage(getScramble(type), type)).filter((fill, i) => fill !== solved[i]);
  expect(disturbed.length).toBeGreaterThan(0);
  expect(disturbed.length).toBeLessThanOrEqual(most);
});

test('a clock shows the side that was turned last on the left, its corners backwards on the right', () => {
  const svg = String(getImage('y2 UR3+ DL', 'clkwca'));
  // The first point of a hand is its tip, so a tip straight above or below the centre counts as
  // unmoved. `UR3+` brings four hands to 3 o'clock; the corner seen from behind shows 12 − 3 = 9
  // and points left.
  const hands = [...svg.matchAll(/cx="(\d+)" cy="(\d+)" r="27"[^>]*><polygon points="([\d.]+)/g)];
  const moved = hands
    .filter(([, x, , tip]) => tip !== x)
    .map(([, x, y, tip]) => `${x},${y}${Number(tip) > Number(x) ? '→' : '←'}`);
  expect(moved).toEqual(['90,30→', '90,90→', '150,30→', '150,90→', '225,30←']);
  // The eight pins are drawn last. Only `DL` is raised, since `UR3+` has an amount and leaves no
  // pin up; the right side shows the opposite of each.
  expect(
    fillsOf(svg)
      .slice(-8)
      .map((fill) => Number(fill === '#ff0')),
  ).toEqual([0, 1, 0, 0, 1, 1, 1, 0]);
});
