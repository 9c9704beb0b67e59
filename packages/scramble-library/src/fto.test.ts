/*
 * Plays each scramble on a solved octahedron and looks at which stickers end up off their face. A
 * scramble type passes if the strays lie within the stickers it is meant to mix. One context
 * serves all tests, so each scramble is seeded afresh.
 */
import { FtoMult } from '@tavrinel/puzzle-math/fto/fto-cubie.ts';
import { moveCube, moveNames, symCube } from '@tavrinel/puzzle-math/fto/moves.ts';
import { expect, test } from 'vitest';
import { createContext } from './context.ts';
import { register } from './fto.ts';

const context = createContext();
register(context);

function scrambleOf(key: string, seed: string): string {
  context.random.setSeed(256, seed);
  return context.scrMgr.scramble(key);
}

/**
 * Nine stickers make a face, so the remainder by 9 is the place within it: 10 is place 1 of the
 * second face.
 */
const stickers = (...onEachFace: number[]) =>
  Array.from({ length: 72 }, (_, sticker) => sticker).filter((sticker) => onEachFace.includes(sticker % 9));
const topCorners = [0, 54, 9, 63, 4, 53, 22, 62, 8, 67, 35, 49];

test.each([
  ['ftoedge', stickers(1, 3, 6)],
  ['ftocent', stickers(2, 5, 7)],
  ['ftocorn', stickers(0, 4, 8)],
  ['ftol3t', [...topCorners, 2, 5, 7, 11, 23, 34]],
  ['ftol4t', [...topCorners, 27, 36, 18, 45, 2, 5, 7, 11, 20, 23, 29, 34]],
  ['ftotcp', [...topCorners, 5, 7, 11, 23, 34]],
])('%s mixes its own stickers and no others', (key, own) => {
  for (const seed of ['a', 'b']) {
    // Scrambles hold names from `moveNames`; the index of a name is also its index in `moveCube`.
    const turns = scrambleOf(key, seed)
      .split(' ')
      .map((name) => moveCube[moveNames.indexOf(name)]!);
    // The solved puzzle may have been held any way.
    const colourings = symCube.map((rotation) => FtoMult(rotation, ...turns).toFaceCube());
    const wrong = colourings.map((colours) => [...colours.keys()].filter((i) => colours[i] !== Math.floor(i / 9)));
    // One way of holding the puzzle is enough. An empty list has to be refused, because `every`
    // would accept it and a scramble that does nothing would pass.
    expect(wrong.some((places) => places.length > 0 && places.every((place) => own.includes(place)))).toBe(true);
  }
});

test('a seed gives the same scramble in every release', () => {
  expect(scrambleOf('ftoso', 'seed')).toMatchInlineSnapshot(
    `"B R' L' B' R D L D' BL L B' BL D BL D L B BL L BL' B BR' D F L' F BL'"`,
  );
});
