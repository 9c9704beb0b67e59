/*
 * Plays scrambles on a separate, simple puzzle. `after` turns a scramble's text into a string of
 * the kind the model's `toString` gives, so that the two can be compared or matched. Seeds fix
 * what is drawn. The shape tables and the search are also tried directly.
 */
import { expect, test } from 'vitest';
import { createScrambleLibrary } from '../library.ts';
import { FullCube_randomCube, SqCubie, shapeTables } from './model.ts';
import { Search_solution } from './search.ts';

const { getScramble, setSeed, context } = createScrambleLibrary();

/** A Square-1 as two rings of letters; a slice through a corner is refused. */
function after(scramble: string): string {
  let [top, bottom, flipped] = ['011233455677', '998bbaddcffe', false];
  const turned = (ring: string, slots: string) => ring.slice(Number(slots) % 12) + ring.slice(0, Number(slots) % 12);
  // A slice matches with both groups undefined. The text '0' is truthy, so (0,3) still counts as a
  // turn.
  for (const [, up, down] of scramble.matchAll(/\((-?\d),(-?\d)\)|\//g)) {
    if (up && down) {
      [top, bottom] = [turned(top, up), turned(bottom, down)];
      continue;
    }
    for (const ring of [top, bottom]) if (ring[5] === ring[6] || ring[11] === ring[0]) throw new Error('blocked');
    [top, bottom, flipped] = [top.slice(0, 6) + bottom.slice(0, 6), top.slice(6) + bottom.slice(6), !flipped];
  }
  return top + (flipped ? '/' : '|') + bottom;
}

test('a scramble leads a real puzzle to the state that was drawn', () => {
  for (let seed = 0; seed < 100; seed++) {
    setSeed(seed);
    const drawn = FullCube_randomCube(context.random);
    // The same seed must give the same cube again, so 'sqrs' may draw nothing before it.
    setSeed(seed);
    expect(after(getScramble('sqrs'))).toBe(drawn.toString());
  }
});

test('there are 3,678 shapes, none farther than 18 moves', () => {
  const { Shape_ShapeIdx, ShapePrun } = shapeTables();
  expect([Shape_ShapeIdx.length, Math.min(...ShapePrun), Math.max(...ShapePrun)]).toEqual([3678, 0, 18]);
});

test('near states get their short way, and one that cannot be sliced none, whatever was solved before', () => {
  // A 0 slices, a positive number turns the top, a negative one the bottom. After [2], corner 1
  // lies in slots 11 and 0, across the cut.
  const solutions = [[], [0], [1], [-3, 0, 3], [2]].map((moves) => {
    const state = new SqCubie();
    for (const move of moves) state.doMove(move);
    return Search_solution(state)?.replaceAll('`', '');
  });
  expect(solutions).toEqual(['', '/', ' (1,0) ', ' (0,3)/ (3,0) ', undefined]);
});

test('cases keep what they promise', () => {
  setSeed('cases');
  // Corners are odd digits that fill two slots, edges even ones that fill one.
  const square = /^((([13579bdf])\3[02468ace]){4}|([02468ace]([13579bdf])\5){4})$/;
  for (let i = 0; i < 10; i++) {
    for (const ring of after(getScramble('sqrcsp', 0, 12)).split(/[/|]/)) expect(ring).toMatch(square);
    expect(after(getScramble('sq1pll'))).toMatch(/^[0-7]{12}.998bbaddcffe$/);
  }
});
