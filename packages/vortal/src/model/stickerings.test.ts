/*
 * Checks which pieces each stickering picks, which names each puzzle offers, and how a single
 * facelet is read from a mask. Masks are boiled down to strings with one letter a piece, so that
 * an expected result fits on one line. The FTO stages run on a cube whose turns carry the FTO's
 * names, which lets the same string form serve both. Unsupported names are recognised by the
 * warning they cause.
 */
import { expect, it, vi } from 'vitest';
import { cube3x3x3Definition, experimental3x3x3KPuzzle } from '../puzzles/cube3x3x3.ts';
import { cubeLikeStickeringMask, megaminxStickeringMask } from './cube-like-stickerings.ts';
import {
  cubeLikeStickeringList,
  experimentalStickerings,
  ftoStickeringList,
  megaminxStickeringList,
} from './experimental-stickerings.ts';
import { ftoStickeringMask } from './fto-stickerings.ts';
import { KPuzzle } from './kpuzzle.ts';
import { type FaceletKind, faceletStickering, type StickeringMask, stickeringMaskPreset } from './stickering-mask.ts';

const cube = { id: '3x3x3', kpuzzle: async () => experimental3x3x3KPuzzle };

/**
 * Presets without a letter here come out as `?`, as does a piece that holds no shared preset
 * record.
 */
const letters = {
  R: 'Regular',
  i: 'Ignored',
  d: 'Dim',
  p: 'IgnoreNonPrimary',
  m: 'PermuteNonPrimary',
  g: 'Ignoriented',
  o: 'OrientationWithoutPermutation',
  e: 'ExperimentalOrientationWithoutPermutation2',
} as const;

/** One letter a piece: edges UF UR UB UL DF DR DB DL FR FL BR BL, corners UFR URB UBL ULF DRF DFL DLB DBR, U L F R B D. */
function lettersOf(mask: StickeringMask): string {
  // Compares by identity, which works because `stickeringMaskPreset` returns the same record for
  // every piece with a preset. An equal copy would not be recognised.
  const letterOf = (piece: unknown) =>
    Object.entries(letters).find(([, preset]) => stickeringMaskPreset(preset) === piece)?.[0] ?? '?';
  return ['EDGES', 'CORNERS', 'CENTERS'].map((orbit) => mask.orbits[orbit]!.pieces.map(letterOf).join('')).join(' ');
}

// In the OLL row, the four U edges and the four U corners read `p`, the U centre is regular and
// everything else is dim.
it.each([
  ['full', 'RRRRRRRRRRRR RRRRRRRR RRRRRR'],
  ['OLL', 'ppppdddddddd ppppdddd Rddddd'],
  ['PLL', 'mmmmdddddddd mmmmdddd dddddd'],
  ['CLS', 'ggggdddddddd ppppRddd dddddd'],
  ['ELS', 'ppppddddRddd iiiiiddd Rddddd'],
  ['CMLL', 'iiiiididdddd RRRRdddd ididii'],
  ['L6EO', 'eeeeededdddd dddddddd edidie'],
  ['G1', 'eeeeeeeeoooo eeeeeeee eioioe'],
  ['2x2x3', 'iiiiRiddiRid iiiiiRdi ddRddd'],
  ['EODF', 'ooooRdddoddd iiiiiddd RdRddd'],
  ['Daisy', 'ppppiiiiiiii iiiiiiii dddddR'],
  ['FirstBlock', 'iiiiiiiRiRiR iiiiiRRi iRidii'],
])('colours the pieces for %s', async (name, expected) => {
  expect(lettersOf(await cubeLikeStickeringMask(cube, name))).toBe(expected);
});

it('dims everything, with a warning, for a name without a stickering', async () => {
  // Silences the console and, more to the point, lets the loop tell from the call count whether a
  // name was supported.
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const dimmed = 'dddddddddddd dddddddd dddddd';
  const undefinedNames: string[] = [];
  for (const { name } of experimentalStickerings) {
    // Without this, a warning for one name would make every later name look unsupported.
    warn.mockClear();
    const mask = await cubeLikeStickeringMask(cube, name);
    if (warn.mock.calls.length === 0) continue;
    undefinedNames.push(name);
    expect(lettersOf(mask)).toBe(dimmed);
  }
  // Eleven names are expected, five for centres and six for the FTO. Filtering the table keeps its
  // order, which `toEqual` also compares.
  expect(undefinedNames).toEqual(
    experimentalStickerings.map(({ name }) => name).filter((name) => /^experimental-(centers|fto)/.test(name)),
  );
  // The first name is one that objects inherit. The next two are valid for the 3x3x3 but not for
  // the puzzle they are asked of, so support has to be decided for each puzzle.
  expect(lettersOf(await cubeLikeStickeringMask(cube, 'constructor'))).toBe(dimmed);
  expect(lettersOf(await ftoStickeringMask(cubeAsFto, 'OLL'))).toBe(dimmed);
  expect(lettersOf(await megaminxStickeringMask({ ...cube, id: 'megaminx' }, 'Cross'))).toBe(dimmed);
  // Looks at the last warning only, so the megaminx request has to remain the final one before
  // this.
  expect(warn).toHaveBeenLastCalledWith('Unsupported stickering for megaminx: Cross. Setting all pieces to dim.');
  warn.mockRestore();
});

/** The cube's left and right turns under the names that the FTO's stages ask for. */
const { U, F, L, R } = cube3x3x3Definition.moves;
/**
 * `moves` is replaced as a whole, with L standing in for BL and R for BR. Opposite faces share no
 * piece, so the pair BL and BR excludes nothing here.
 */
const ftoLike = new KPuzzle({ ...cube3x3x3Definition, moves: { U: U!, F: F!, BL: L!, BR: R! } });
const cubeAsFto = { id: 'fto', kpuzzle: async () => ftoLike };

// For `f2t`, UB is moved by U alone and was solved in the first stage, so it is dim. UR and UL are
// moved by U but not by F, so they are regular. UF is moved by both and is ignored. For `l3t`,
// only the pieces that F shares with L or R stay regular: two edges and four corners.
it.each([
  ['full', 'RRRRRRRRRRRR RRRRRRRR RRRRRR'],
  ['experimental-fto-fc', 'iiRiiiiiiiii iiiiiiii Riiiii'],
  ['experimental-fto-f2t', 'iRdRiiiiiiii iRRiiiii diiiii'],
  ['experimental-fto-l3t', 'ddddddddRRdd RddRRRdd dddddd'],
])('colours the stages of an FTO: %s', async (name, expected) => {
  expect(lettersOf(await ftoStickeringMask(cubeAsFto, name))).toBe(expected);
});

it('offers each puzzle its own names, then those of the 3x3x3', () => {
  const names = cubeLikeStickeringList('3x3x3');
  expect(experimentalStickerings).toHaveLength(55);
  expect([names.length, names[0], names.at(-1)]).toEqual([40, 'full', 'centers-only']);
  // The two names of the 4x4x4 come first, and the 40 of the 3x3x3 follow in their usual order.
  expect(cubeLikeStickeringList('4x4x4', { use3x3x3Fallbacks: true })).toEqual(['L2C', 'opposite-centers', ...names]);
  expect(cubeLikeStickeringList('constructor')).toEqual([]);
  // Holds only while the rows shared with the megaminx stay ahead of those for the 3x3x3 alone.
  expect(megaminxStickeringList()).toEqual(names.slice(0, 20));
  expect(ftoStickeringList()).toHaveLength(7);
});

it('reads single facelets, and takes what a mask leaves out as regular', () => {
  // Covers the forms a facelet can take: a plain kind, a mask with its own hint, a mask without
  // one, and null.
  const facelets = ['dim', { mask: 'ignored', hintMask: 'invisible' }, { mask: 'oriented' }, null] as const;
  const mask: StickeringMask = { orbits: { EDGES: { pieces: [{ facelets }, null] } } };
  const read = (facelet: number, hint: boolean, piece = 0, orbit = 'EDGES'): FaceletKind =>
    faceletStickering(mask, orbit, piece, facelet, hint);
  // The last read asks for the hint of a mask that has none and gets its `mask` instead.
  expect([read(0, true), read(1, false), read(1, true), read(2, true)]).toEqual([
    'dim',
    'ignored',
    'invisible',
    'oriented',
  ]);
  // In turn: a null facelet, a facelet past the end, a null piece, a piece past the end, and an
  // orbit name found only on the prototype.
  expect([read(3, false), read(5, false), read(0, false, 1), read(0, false, 9), read(0, false, 0, 'toString')]).toEqual(
    Array(5).fill('regular'),
  );
});
