/*
 * Checks the hints mostly by playing them: the hinted moves are added to the scramble, and a model
 * of the puzzle's stickers must then show the promised result. Fixed tables cover short and solved
 * scrambles, and the rest pins down which texts are accepted and which are refused.
 */
import { expect, test } from 'vitest';
import { faceletCubeFromScramble } from '../../puzzles/cube/facelet-cube.ts';
import { skewbFacelets } from '../../puzzles/small/skewb-solver.ts';
import { computeSmallPuzzleHints } from './small-puzzle-hints.ts';

test.each(["R U R'", "F2 U' R F' U2 R' F U R2 F' U", "U R2 F' R U' F2 R' U2 F"])(
  '2x2x2 hints for %s hold',
  (scramble) => {
    const { full, faces } = computeSmallPuzzleHints('222', scramble)!;
    // Lists the colours of the faces that show one colour after the scramble and the given moves.
    const solidAfter = (moves: string[]) =>
      Object.values(faceletCubeFromScramble(2, `${scramble} ${moves.join(' ')}`))
        .filter((stickers) => new Set(stickers).size === 1)
        .map(([color]) => color);
    // Six faces of one colour each mean a solved cube.
    expect(solidAfter(full.moves)).toHaveLength(6);
    expect(faces.map(({ face }) => face).join('')).toBe('URFDLB');
    for (const { face, moves } of faces) expect(solidAfter(moves)).toContain(face);
  },
);

test.each(["R U' B L' U R' B' L U", "L B' R U L' R' B U' R L B"])('skewb hints for %s hold', (scramble) => {
  const { full, faces } = computeSmallPuzzleHints('skewb', scramble)!;
  const after = (moves: string[]) => skewbFacelets(`${scramble} ${moves.join(' ')}`);
  expect(after(full.moves)).toBe(skewbFacelets(''));
  // The whole solver's stickers are named a quarter turn about U away from those of the layers.
  const colorOf = (face: string) => 'UFLDBR'.charAt('URFDLB'.indexOf(face));
  // The sticker string is cut into faces of five, one of which must be solid. For face F,
  // `colorOf` gives L, so LLLLL must be among them.
  for (const { face, moves } of faces) expect(after(moves).match(/.{5}/g)).toContain(colorOf(face).repeat(5));
});

// A tip turned twice needs one more turn the same way, but the face hints ignore tips and stay
// empty. Names in the face hints are padded to two characters, hence 'R ' beside 'R'.
test.each([
  ['222', '', [], []],
  ['skewb', '', [], []],
  ['skewb', 'R', ["R'"], ["R'"]],
  ['skewb', 'R2', ['R'], ['R ']],
  ['pyra', 'u u', ['u '], []],
  ['pyra', 'u2 // U', ['u '], []],
])('%s after "%s"', (event, scramble, moves, eachFace) => {
  const { full, faces } = computeSmallPuzzleHints(event, scramble)!;
  expect(full).toEqual({ moves, length: moves.length });
  for (const face of faces) expect(face.moves).toEqual(eachFace);
});

test('other events have no hints, and other turns are no 2x2x2 scramble', () => {
  expect(computeSmallPuzzleHints('333', 'R')).toBeUndefined();
  expect(() => computeSmallPuzzleHints('222', 'R U D')).toThrow('cube222-timer-hints: expected a U/R/F scramble');
});

test.each(['222', 'pyra', 'skewb'])('%s: the whole text is solved, or nothing', (event) => {
  const hints = (text: string) => computeSmallPuzzleHints(event, text);
  // Commas, brackets, numbering, a label and a trailing note must not change the result.
  for (const text of ["R, U', R', U", "1. (R U' R') U // easy", "Scramble 3: R U' R' U"])
    expect(hints(text), text).toEqual(hints("R U' R' U"));
  // One unreadable part makes the whole text fail, rather than the readable moves being solved
  // alone.
  for (const text of ['hello world', '// R U', 'R U easy', 'R U? R', '[R, U]', "[R U'] R", 'R U)2 R', 'R x U'])
    expect(() => hints(text), text).toThrow();
});
