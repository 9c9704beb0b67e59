/*
 * Checks the tile poses, lift offsets and notation of the two folding puzzles. A position counts
 * steps along the route, and a fraction lies partway through a fold, so the first block runs the
 * same checks for both kinds up to the route's own length. The last two tests pin worked numbers:
 * offsets halfway between two table rows, and the position that a line of notation leads to.
 */
import { describe, expect, test } from 'vitest';
import { formatMagicToken, parseMagicDirection, parseMagicNotation } from '../../puzzles/notation/magic-notation.ts';
import { applyMagicNotation, magicRouteLength, magicRoutePosition } from '../../puzzles/notation/magic-route.ts';
import { magicTileFaces } from './magic-artwork.ts';
import { magicPoses, magicStackOffsets } from './magic-poses.ts';

describe.each(['magic', 'mmagic'] as const)('%s', (kind) => {
  const end = magicRouteLength(kind);

  test('no tile jumps from one step to the next', () => {
    const numbers = (position: number) => magicPoses(kind, position).flatMap((pose) => Object.values(pose).flat());
    for (let step = 1; step <= end; step++) {
      // A millionth of a step before the boundary, the finished fold must agree with the start of
      // the next one to within 0.0005.
      expect(numbers(step), `step ${step}`).toEqual(numbers(step - 1e-6).map((value) => expect.closeTo(value, 3)));
    }
  });

  test('the route ends flat, each tile in a place of its own with its printed back up', () => {
    const poses = magicPoses(kind, end);
    // Doubling before rounding sorts centres into half-unit cells, so two tiles in one place give
    // the same string and shrink the set.
    const places = poses.map(({ position }) => position.map((value) => Math.round(2 * value)).join());
    expect(new Set(places).size).toBe(poses.length);
    for (const { position, normal } of poses)
      expect([position[2], normal[2]]).toEqual([0, -1].map((z) => expect.closeTo(z)));
    for (const { front, back } of magicTileFaces(kind)) {
      expect(Math.min(front.length, back.length)).toBeGreaterThanOrEqual(3);
      const reach = Math.max(...[...front, ...back].flatMap(({ polygons }) => polygons.flat(2)).map(Math.abs));
      expect(reach).toBeCloseTo(0.484, 9);
    }
  });

  test.each([-0.1, end + 0.1, Number.NaN])('%d is off the route', (position) => {
    expect(() => magicPoses(kind, position)).toThrow('Invalid Magic route position');
    expect(() => magicStackOffsets(kind, position)).toThrow(`progress must be finite and in [0, ${end}]`);
  });
});

test('tiles are lifted smoothly between two steps', () => {
  // Halfway between rows 6 and 7 of the table: the seventh tile goes from 1 to 2 and gives 1.5.
  expect(magicStackOffsets('magic', 6.5)).toEqual([0.5, 0.5, 0, -0.5, -0.5, 0.5, 1.5, 1]);
  expect(magicStackOffsets('magic', 12)).toEqual(Array(8).fill(0));
});

test('folds count along the route from the end that was chosen', () => {
  const text = 'F M  backward f F F′ F F';
  expect(parseMagicNotation(text, 'mmagic').map(formatMagicToken).join(' ')).toBe("F Backward F F F' F F");
  // The F before the direction leaves no trace: from the far end at 23, two folds, one undone and
  // two more give 23 - 2 + 1 - 2 = 20.
  expect(magicRoutePosition('mmagic', applyMagicNotation('mmagic', text))).toBe(20);
  expect(() => applyMagicNotation('magic', "F'")).toThrow('Fold is outside the documented Magic route');
  expect(() => applyMagicNotation('magic', 'M Forward')).toThrow('Invalid magic notation: M Forward');
  expect(() => parseMagicDirection('F', 'magic')).toThrow('Invalid magic practice direction');
});
