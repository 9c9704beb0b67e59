/*
 * Checks the puzzle catalogue through its public table, loading the real models and applying algs
 * to them. Most tests state a fact that can be worked out by hand, such as the order of a move,
 * two algs with the same effect or the exact pieces after a turn, so that a wrong definition shows
 * up without a second model. The rest cover what surrounds the models: solved tests, key maps,
 * mirrors, custom puzzles and the lazy loading that entries are built on.
 */
import { describe, expect, it, vi } from 'vitest';
import { Alg, QuantumMove } from '../notation/alg.ts';
import { puzzles } from './catalogue.ts';
import { eventInfo } from './event-info.ts';
import { customPuzzleFromDescription } from './geometry-loaders.ts';
import { lazyFromFunction } from './lazy-value.ts';
import { mirrorAlg } from './mirror-rules.ts';
import { simplifyOptionsForLoader } from './puzzle-loader.ts';

/**
 * Loads the model of an entry and gives its start pattern after the alg.
 */
const after = async (id: string, alg: string) => (await puzzles[id]!.kpuzzle()).defaultPattern().applyAlg(alg);

it('holds each entry under its id, and nothing under other names', () => {
  for (const [id, entry] of Object.entries(puzzles)) expect(entry.id).toBe(id);
  // On an ordinary object this name would find the inherited constructor.
  expect(puzzles.constructor).toBeUndefined();
});

it('has the puzzle of every official event', () => {
  // Compares a list with an empty one, so that a failure names the events that lack a puzzle.
  expect(Object.values(eventInfo).filter(({ puzzleID }) => !puzzles[puzzleID])).toEqual([]);
});

it('builds a model once', async () => {
  // Both calls are made before either has finished, so it is the pending work that must be shared
  // and not just its result.
  const [first, second] = await Promise.all([puzzles['4x4x4'].kpuzzle(), puzzles['4x4x4'].kpuzzle()]);
  expect(first).toBe(second);
  expect([first.name(), (await puzzles.kilominx.kpuzzle()).name()]).toEqual(['4x4x4', 'description: d f 0.56']);
});

describe('the stored definitions', () => {
  it.each([
    ['2x2x2', 4, 'U L F R B D x y z'],
    ['2x2x2', 6, '[R,U]'],
    ['clock', 12, 'UR1+ ALL1- BULw1+ BMDL1+'],
    ['clock', 2, 'y2 x2'],
    ['physical2x2x2x2', 4, 'Rx Ry Rz Lx Ly Lz Mx My Mz Ox Oy Oz x'],
    ['physical2x2x2x2', 2, 'U2 D2 F2 B2 y2 z2'],
    ['square1', 12, '(1,0) (0,1)'],
    ['square1', 2, '/'],
    ['tri_quad', 4, 'U'],
    ['tri_quad', 3, 'R'],
    ['loopover', 5, 'U 5U R 3R 2L D'],
  ])('on %s these have order %i: %s', async (id, order, algs) => {
    const kpuzzle = await puzzles[id]!.kpuzzle();
    // Algs are split at blanks, so each one in the table has to be written without any, as in
    // [R,U] or (1,0). The order is the number of repeats after which the puzzle is back where it
    // began.
    for (const alg of algs.split(' ')) expect(kpuzzle.algToTransformation(alg).repetitionOrder(), alg).toBe(order);
  });

  it.each([
    ['loopover', 'E M L', "3U' 3R' 5R'"],
    ['clock', 'UR DR DL UL', ''],
    ['clock', 'BU1+', 'y2 U1- y2'],
    ['physical2x2x2x2', 'Mx Ox', 'x'],
  ])('on %s, %s leaves the same as %j', async (id, one, other) => {
    expect((await after(id, one)).isIdentical(await after(id, other))).toBe(true);
  });

  it('shifts the loopover left and up, and the Square-1 one wedge on', async () => {
    // U turns the top row 0 1 2 3 4 into 1 2 3 4 0; R then moves the right column up, so that 9
    // from the second row takes the place of 0.
    expect((await after('loopover', 'U R')).patternData.SQUARES!.pieces.slice(0, 5)).toEqual([1, 2, 3, 4, 9]);
    const { WEDGES, EQUATOR } = (await after('square1', '(1, 0) /')).patternData;
    // The turn by one puts 11 in front: 11 0 1 2 up to 10. The slash then exchanges places 6 to 11
    // with places 12 to 17, which brings 12 to 17 forward and puts 5 at place 12.
    expect(WEDGES!.pieces.slice(0, 13)).toEqual([11, 0, 1, 2, 3, 4, 12, 13, 14, 15, 16, 17, 5]);
    expect(EQUATOR!.orientation).toEqual([0, 3]);
  });
});

it.each([
  ['2x2x2', "R L'", true],
  ['2x2x2', 'R', false],
  // These leave only centres of one face exchanged or twisted.
  ['4x4x4', "(R U R' U)5 x", true],
  ['5x5x5', "(R U R' U)5 z y'", true],
  ['4x4x4', '2R', false],
  ['5x5x5', "M E M' E'", false],
])('a %s after %s, held any way, is solved: %s', async (id, alg, solved) => {
  // The rotations at the end of some algs leave the cube held another way, so these cases pass
  // only if it is brought home before the comparison.
  expect((await after(id, alg)).experimentalIsSolved({ ignorePuzzleOrientation: true })).toBe(solved);
});

it('never twists the centres of the baby FTO', async () => {
  // The set shrinks all centre twists to their distinct values, so one nonzero twist would add a
  // second member.
  expect(new Set((await after('baby_fto', "U R BL' F")).patternData.CENTERS!.orientation)).toEqual(new Set([0]));
});

it('simplifies by the order that a move has on its puzzle', async () => {
  // Each link may be missing, and the chain then ends in undefined, as it does for the clock.
  const orderOfR = async (id: string) =>
    (await simplifyOptionsForLoader(puzzles[id]!)).puzzleLoader?.puzzleSpecificSimplifyOptions?.quantumMoveOrder?.(
      new QuantumMove('R'),
    );
  expect(await Promise.all(['3x3x3', 'megaminx', 'pyraminx', 'clock'].map(orderOfR))).toEqual([4, 5, 3, undefined]);
});

it.each(['3x3x3', '4x4x4', 'fto', 'megaminx'])('has a move of the %s on each mapped key', async (id) => {
  const [kpuzzle, keys] = await Promise.all([puzzles[id]!.kpuzzle(), puzzles[id]!.keyMapping!()]);
  const refused = Object.values(keys).filter((node) => {
    try {
      // A transformation is an object, so the negation is false and the key is dropped from the
      // list; only keys whose move throws remain.
      return !kpuzzle.algToTransformation(new Alg([node]));
    } catch {
      return true;
    }
  });
  expect(refused.map(String)).toEqual([]);
});

it.each([
  ['3x3x3', '↔ Mirror (M)', "[R: (U 2-3r')2] . M x // left", "[L': (U' 2-3l)2] . M x // left"],
  ['fto', '↔ Mirror (x)', '[BR, blw] BLv', "[BL', blw'] BRv'"],
  ['pyraminx', '↔ Mirror (x)', "R l' U", "L' r U'"],
])('mirrors on the %s', (id, label, alg, mirrored) => {
  // M and x keep their direction because their axis is at right angles to the mirror, while U
  // changes its direction and R becomes L'. Comments pass through unchanged.
  expect(mirrorAlg(new Alg(alg), puzzles[id]!.algTransformData![label]!).toString()).toBe(mirrored);
});

it('numbers custom puzzles, and reports a bad description when the model is asked for', async () => {
  // The second description is nonsense, yet making the puzzle doesn't throw; it even takes a
  // number. The numbers 1 and 2 hold only while no test above makes a custom puzzle.
  const [good, bad] = [customPuzzleFromDescription('c f 0'), customPuzzleFromDescription('round')];
  expect([good.id, bad.fullName]).toEqual(['custom-1', 'Custom Puzzle (instance #2)']);
  expect((await good.kpuzzle()).name()).toBe('description: c f 0');
  await expect(bad.kpuzzle()).rejects.toThrow('Could not parse the puzzle description');
});

it('starts a lazy value at the first wait, and only then', async () => {
  const work = vi.fn(() => 7);
  const value = lazyFromFunction(work);
  // Gives queued callbacks a chance to run, so that work started too early would be noticed.
  await Promise.resolve();
  expect(work).not.toHaveBeenCalled();
  // The elements are evaluated in order, so the calls are counted after both waits.
  expect([await value, await value, work.mock.calls.length]).toEqual([7, 7, 1]);
});
