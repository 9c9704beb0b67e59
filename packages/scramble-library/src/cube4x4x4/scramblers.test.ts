/*
 * Checks the 4x4x4 scramblers against a separate sticker model of the cube. One library returns
 * the drawn letters in place of a scramble, which shows the pieces that each type sets free; a
 * second one with the solver gets the same seed, so that its scramble can be applied and compared
 * with the first drawn state. Further tests cover recolouring, errors, and the pictures and
 * scrambles of the last-layer cases.
 */
import { fromFacelet, solvedPieces, toFacelet } from '@tavrinel/puzzle-math/cube4x4x4/facelets.ts';
import { ReductionSearch } from '@tavrinel/puzzle-math/cube4x4x4/reduction-search.ts';
import { scrambleToState } from '@tavrinel/puzzle-math/cube4x4x4/scramble-to-state.ts';
import { stickerCube } from '@tavrinel/puzzle-math/sticker-fixtures.ts';
import { expect, test } from 'vitest';
import { SVG } from '../drawing.ts';
import { createScrambleLibrary } from '../library.ts';
import type { CaseImage } from '../registry.ts';
import type { CasePicture } from '../trainer-cases.ts';
import { createWholeLibrary } from '../whole-library.ts';
import { register as registerLastLayer } from './last-layer.ts';
import { partialSolvedState } from './partial-state.ts';
import { genFacelet } from './solver.ts';

const cube = stickerCube(4);
const digits = (letters: string) => [...letters].map((letter) => 'URFDLB'.indexOf(letter));
const solvedLetters = cube.solved.map((place) => 'URFDLB'[place >> 4]).join('');

/** A library that gives the drawn states themselves. */
const states = createScrambleLibrary({ genFacelet444: (facelets) => facelets });

/** A sticker's piece by its kind and the faces that it touches. */
const pieceNames = cube.stickers.map(({ piece }) => {
  // Axis y comes first, so a name starts with U or D where the piece touches one. Only coordinates
  // of 3 or -3 give a letter, so the length tells the kind: one for a centre, two for a wing,
  // three for a corner.
  const faces = [1, 2, 0].map((axis) =>
    Math.abs(piece[axis]!) === 3 ? ['LR', 'DU', 'BF'][axis]![Number(piece[axis]! > 0)] : '',
  );
  return faces.join('');
});

test.each([
  ['444wca', /./],
  ['4edge', /../],
  ['444edo', /^..$/],
  ['444cto', /^.$/],
  ['444ll', /^D./],
  ['444ell', /^D.$/],
  ['444ctud', /..|[^UD]/],
  ['444ctrl', /..|[^RL]/],
  ['444l8e', /...|^[^U]./],
  ['444ud3c', /..|[^UD]/],
  ['444rlda', /..|[DFB]/],
  ['444rlca', /...|^[^U].|^[DFB]/],
])('%s moves the pieces %s, and its scramble leads to the state drawn', (type, free) => {
  states.setSeed(type);
  const drawn = Array.from({ length: 40 }, () => states.getScramble(type));
  // A place counts as free if any of the 40 draws changes it. One draw would not do: a shuffle may
  // leave a piece at home, and 444ud3c frees a different top edge from draw to draw.
  const changed = cube.solved.filter((place) => drawn.some((letters) => letters[place] !== solvedLetters[place]));
  expect(changed).toEqual(cube.solved.filter((place) => free.test(pieceNames[place]!)));

  const library = createWholeLibrary();
  // The same seed makes the first state here equal to drawn[0].
  library.setSeed(type);
  const scramble = library.getScramble(type);
  expect(scramble).toMatch(/^(([URFDLB]|[URF]w)[2']? (?!\2[2']? ))+$/);
  expect(cube.looks(cube.colours(cube.after(scramble)))).toBe(cube.looks(digits(drawn[0]!)));
});

test.each([
  [1, 4],
  [2, 8],
  [3, 1],
  [6, 24],
])('colour neutrality %i recolours in %i ways, none of them mirrored', (neut, ways) => {
  const { random } = states.context;
  states.setSeed('colours');
  // With nothing free each call uses up its hundred tries and returns a solved cube, so the
  // strings differ by the colour map alone. The map for 3 has no entry in waysToHold and falls
  // back to one way.
  const found = new Set(Array.from({ length: 150 }, () => partialSolvedState(random, [0, 0, 0], neut)));
  expect(found.size).toBe(ways);
  for (const letters of found) expect([fromFacelet(digits(letters)).code, genFacelet(letters)]).toEqual([0, '']);
});

test('what cannot be solved is an error, not half a scramble', () => {
  // A single twist makes the sum of co 1, which is no multiple of 3, so no moves reach this state.
  const twisted = toFacelet({ ...solvedPieces(), co: [1, 0, 0, 0, 0, 0, 0, 0] }).map((colour) => 'URFDLB'[colour]);
  expect(() => genFacelet(twisted.join(''))).toThrow('State Check Error! 2');
  const search = new ReductionSearch({ axisOrder: [1, 0, 2], openGoalsFrom: 5 });
  expect(() => scrambleToState(solvedLetters, search, () => 'Error 7')).toThrow('no 3x3x3 solution: Error 7');
  expect(() => createScrambleLibrary().getScramble('444bld')).toThrow('made without the 4x4x4 solver');
});

const row = (from: number, length: number) => Array.from({ length }, (_, i) => from + i);
/**
 * Places in the order of a picture's letters: the top, then the upper rows of F, R, B and L.
 */
const topView = [...row(0, 16), ...row(32, 4), ...row(16, 4), ...row(80, 4), ...row(64, 4)];

test.each([
  ['444ppll', 32 + 4],
  ['444poll', 32],
])('the first case of %s is drawn with %i stickers and arrows', (type, polygons) => {
  const { context } = createScrambleLibrary();
  registerLastLayer(context);
  const target = new SVG(100, 100);
  (context.scrMgr.getExtra(type, 2) as CaseImage)(0, target);
  expect(target.render().match(/<polygon/g)).toHaveLength(polygons);
});

test.each([
  ['444ppll', 43, [0, 4, 9, 16, 33]],
  ['444poll', 54, [0, 9, 28, 53]],
])('%s has %i cases; a scramble leaves one on top of a solved cube, as in its picture', (type, count, indices) => {
  const { context, getScramble, setSeed } = createScrambleLibrary();
  registerLastLayer(context);
  setSeed(type);
  // 43 is 22 cases with parity and 21 without; 54 is twice 6 * 4 + 2 + 1, the labels of the corner
  // patterns.
  expect(new Set(context.scrMgr.getExtra(type, 0) as string[]).size).toBe(count);
  // Replaces each entry by the index of its first equal, so only the pattern counts: B F B and 5 2
  // 5 both give 0,1,0.
  const alike = (list: readonly unknown[]) => list.map((entry) => list.indexOf(entry)).join();
  for (const index of indices) {
    const [picture, , name] = (context.scrMgr.getExtra(type, 2) as CaseImage)(index) as CasePicture;
    const scramble = getScramble(type, 0, index);
    // The scramble leaves U turned at random, so the picture has to match just one of the four
    // views.
    const views = ['', 'U', 'U2', "U'"].map((turn) => cube.colours(cube.after(`${scramble} ${turn}`)));
    const colours = views[0]!;
    // Below the top layer every sticker must equal sticker 5 of its face, which is a centre.
    expect(
      colours.filter((colour, place) => !topView.includes(place) && colour !== colours[(place & ~15) + 5]),
    ).toEqual([]);
    const seen = (view: number[]) => topView.map((place) => (type === '444poll' ? view[place] === 0 : view[place]));
    expect(
      views.map((view) => alike(seen(view))),
      name,
    ).toContain(alike([...picture]));
  }
});
