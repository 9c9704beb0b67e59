/** The puzzles in 3D, held against the flat pictures, which are made from models of their own. */
import { puzzles } from '@tavrinel/vortal/puzzles/catalogue.ts';
import { Mesh, Vector3 } from 'three';
import { expect, test } from 'vitest';
import type { NativePuzzleId } from '../catalogue/native-puzzle-aspects.ts';
import { generateNativePuzzleScramble, NATIVE_PUZZLES } from '../catalogue/native-puzzles.ts';
import { sq1StateFromAlg } from '../puzzles/others/square1-state.ts';
import { ClockModel } from '../sim/clock/clock-model.ts';
import { sharedTweener } from '../sim/motion/tweener.ts';
import type { SimModel } from '../sim/sim-model.ts';
import { SkewbModel } from '../sim/skewb/skewb-model.ts';
import { Square1Model } from '../sim/square1/square1-model.ts';
import { centroidOf } from '../sim/toolbox/plane-solids.ts';
import { buildModel, loadPuzzleKind, type PuzzleKind } from '../sim/world/puzzle-kinds.ts';
import { drawPreview } from './draw-preview.ts';
import { previewGridEntry } from './preview-grid.ts';
import { solidKindFor } from './use-solid-puzzle.ts';

async function modelFor(key: string): Promise<SimModel> {
  // A preview key may differ from its model's kind, as "mega" does from "megaminx"; a key with no
  // mapping is taken as the kind itself.
  const kind = solidKindFor(key, '') ?? (key as PuzzleKind);
  await loadPuzzleKind(kind);
  return buildModel(kind);
}

/**
 * Gives the centre of each sticker in world coordinates with its present colour. The list follows
 * the order of traversal, which the test of backwards play relies on when it compares by index.
 */
function stickersOf(model: SimModel) {
  const stickers: { at: Vector3; color: string }[] = [];
  model.updateMatrixWorld();
  model.traverse((node) => {
    if (!(node instanceof Mesh) || node.userData.simRole !== 'sticker') return;
    const positions = node.geometry.getAttribute('position');
    const vertices = Array.from({ length: positions.count }, (_, k) => new Vector3().fromBufferAttribute(positions, k));
    const at = node.localToWorld(centroidOf(vertices));
    stickers.push({ at, color: [node.material].flat()[0].color.getHexString() });
  });
  return stickers;
}

/**
 * The places stay fixed while the stickers move, so each place takes the colour of the sticker now
 * nearest to it. Exact equality would fail on the rounding that turns leave behind.
 */
function colorsAt(places: readonly { at: Vector3 }[], model: SimModel): string[] {
  const stickers = stickersOf(model);
  return places.map(({ at }) => stickers.reduce((a, b) => (b.at.distanceTo(at) < a.at.distanceTo(at) ? b : a)).color);
}

/** For each place, which of the scrambles show the same colour there: that depends on neither layout nor palette. */
function colorHistories(colorsByScramble: string[][]): string[] {
  // Each colour is replaced by the index of the scramble that first showed it there: red, blue,
  // red becomes "0,1,0", and so does any other palette with the same pattern.
  return colorsByScramble[0]!.map((_, place) => {
    const colors = colorsByScramble.map((colors) => colors[place]);
    return colors.map((color) => colors.indexOf(color)).join();
  });
}

/**
 * Fixed, so that a run can be repeated. The state is shared by the whole file, and the native rows
 * below draw from it while the table is built, so adding or moving rows changes later scrambles.
 */
let seed = 1;
function nextSeed(): number {
  // The product stays under 2^53 and is therefore exact. The modulus is prime, so the seed never
  // reaches 0, where it would stick.
  seed = (seed * 48271) % 2147483647;
  return seed;
}

function scrambleOf(moves: string): string {
  const words = moves.split(' ');
  return Array.from({ length: 25 }, () => words[nextSeed() % words.length]).join(' ');
}

// Each row holds a key, the number of stickers and the words that random scrambles are drawn from.
// For native puzzles, the words of one generated scramble are the pool.
test.each([
  ['skewb', 30, "R L U B R' L' U' B' F D UL UR' x y' z2"],
  ['pyra', 36, "R L U B R' L' U' B' r l' u b' y"],
  ['pyraminx_duo', 16, "R L U B R' L' U' B'"],
  ['mega', 132, "R++ R-- D++ D-- U U'"],
  ['fto', 72, "U F L R B BL BR D U' F' BL' D'"],
  ['redi', 48, "F UL U UR D L B R F' UR' D' B' R2 x y' z2"],
  ['redi', 48, "R L R' L' x"],
  ['kilominx', 60, "U R2 F' L2' BL BR' DR DL2 DBL' DBR x2 y"],
  ['mpyram', 64, "U L' R B' Uw' Lw Rw' Bw u l' r b"],
  ['heli', 48, 'UF UR UB UL FR BR BL FL DF DR DB DL'],
  ...Object.entries(NATIVE_PUZZLES).map(([id, { visibleFacelets }]): [string, number, string] => [
    id,
    visibleFacelets,
    generateNativePuzzleScramble(id as NativePuzzleId, () => nextSeed() / 2147483647),
  ]),
])('%s shows the colours of its flat picture', async (key, stickerCount, moves) => {
  // The Helicopter Skewb has the same stickers, and the same turns about its edges.
  const entry = previewGridEntry(key === 'heli' ? 'heliskewb' : key)!;
  const model = await modelFor(key);
  // Measured once on the solved model; later scrambles are read at these same places.
  const places = stickersOf(model);
  expect(places).toHaveLength(stickerCount);
  const [solid, flat]: [string[][], string[][]] = [[], []];
  // The empty scramble comes first, so index 0 in a history stands for the solved colour.
  for (const scramble of ['', ...Array.from({ length: 15 }, () => scrambleOf(moves))]) {
    model.showScramble(scramble);
    solid.push(colorsAt(places, model));
    const { svg = '' } = await drawPreview({ entry, scramble });
    // Takes every fill in document order, so the nth one must mean the same place in all 16
    // pictures.
    flat.push(Array.from(svg.matchAll(/(?:fill(?:="|: ?)|stop-color=")([^";]*)/g), ([, fill]) => fill!));
  }
  // The flat picture may have more fills than the model has stickers, so only presence is
  // required. Equal histories aren't counted, which is why the number of stickers is checked
  // separately.
  expect(colorHistories(flat)).toEqual(expect.arrayContaining(colorHistories(solid)));
});

test.each(['(1,0)/(-3,3)/(2,-1)/(-2,1)', '(-1,1)', 'x2 (0,1)/(3,0) y2 / z2 (3,-3)/'])(
  'the Square-1 turned by %s stands as its slots say',
  (scramble) => {
    const [turned, placed] = [new Square1Model(), new Square1Model()];
    turned.twister.setup(scramble);
    placed.applyStateInstant(sq1StateFromAlg(scramble));
    // A Square-1 changes shape, so the places come from the model set by slots and not from a
    // solved one.
    const expected = stickersOf(placed);
    expect(colorsAt(expected, turned)).toEqual(expected.map(({ color }) => color));
  },
);

test('the clock shows the hours of its flat picture', async () => {
  const clock = new ClockModel();
  const scramble = 'UR5- DR3+ DL1+ UL2- U4+ R6+ D1- L2+ ALL2+ y2 U4- R1+ D3+ L5- UL1+ ALL1+';
  clock.twister.setup(scramble);
  const pattern = (await puzzles.clock!.kpuzzle()).defaultPattern().applyAlg(scramble);
  // The scramble has a single y2, so the clock ends with its other side up.
  expect(clock.state).toEqual({ posit: pattern.patternData.DIALS!.orientation, rightSideUp: false });
});

// The inverses are written out by hand: the order is reversed and each turn inverted. A commutator
// swaps its parts, [U, DL] becoming [DL, U], and the edge turns of "heli" are their own inverses.
test.each([
  ['skewb', "R y U' F", "F' U y' R'"],
  ['pyra', "R z u Lw B'", "B Lw' u' z' R'"],
  ['pyraminx_duo', "R U' B", "B' U R'"],
  ['mega', "R++ D-- U BF'", "BF U' D++ R--"],
  ['fto', "R BL' U", "U' BL R'"],
  ['sq1', '(1,0) / x2 (3,-3) /', '/ (-3,3) x2 / (-1,0)'],
  ['kilominx', "R2 DBL' x2 [U, DL]", "[DL, U] x2 DBL R2'"],
  ['lattice', "DRF 3UBLw' 2ULF", "2ULF' 3UBLw DRF'"],
  ['heli', 'UF BL UR FR', 'FR UR BL UF'],
  ['gear', "R y U4' F x2 L6", "L6' x2 F' U4 y' R'"],
  ['ghost', 'U119° D55°’ R M2 x Fw', "Fw' x' M2 R' D55° U119°'"],
  ['clock', 'UL+DR3+ y2 R2- y2', 'y2 R2+ y2 UL+DR3-'],
])('%s is solved again when %s is played backwards', async (key, moves, inverse) => {
  const model = await modelFor(key);
  const solved = stickersOf(model);
  model.twister.setup(moves);
  expect(model.complete).toBe(false);
  model.twister.push(inverse);
  // Pushed moves are animated, so the shared tweener is run until it reports nothing left to move.
  while (sharedTweener.update(7));
  expect(model.complete).toBe(true);
  // Compares each sticker with its own former place, so two stickers of one colour that had
  // changed places would fail.
  expect(stickersOf(model).every(({ at }, k) => at.distanceTo(solved[k]!.at) < 1e-6)).toBe(true);
});

// Some texts are refused for their spelling, others only for the state they meet: R' is a valid
// Ghost move, but not after U29°.
test.each([
  ['pyraminx_duo', 'R', 'U u', 'Invalid Pyraminx Duo move: u'],
  ['kilominx', 'R', 'U Q', 'Could not split Q into face names.'],
  ['mpyram', 'Rw', 'U uw', 'Invalid Master Pyraminx move: uw'],
  ['superz', 'R', '(R U)999999', 'Algorithm expansion is too large'],
  ['ghost', 'U', 'U Uw30°', 'Invalid Ghost token: Uw30°'],
  ['ghost', 'U', 'U360°', 'Invalid Ghost token: U360°'],
  ['ghost', 'U', "U29° R'", "Ghost layers are not aligned for R'"],
  ['magic', 'F', "F F' F'", 'Fold is outside the documented Magic route'],
  ['magic', 'F', 'M Forward', 'Invalid magic notation: M Forward'],
  ['clock', 'U1+ UR DR', 'U1+ UL+X1+', 'bad clock token: UL+X1+'],
  ['clock', 'U1+', 'UR DR1+', 'bad clock token after final pins: DR1+'],
])('%s set up with %s stays so when it refuses %s', async (key, good, bad, error) => {
  const model = await modelFor(key);
  model.twister.setup(good);
  expect(() => model.twister.setup(bad)).toThrow(error);
  // Both the position and the recorded setup must still be those of the good text.
  expect([model.complete, model.history]).toMatchObject([false, { init: good }]);
});

test.each([
  ['clock', 'UUdd UR1+ y2 ALL2- UR DL'],
  ['sq1', '(1,0) / (-3,3) // two moves'],
])('%s shows a scramble with more than its moves', async (key, scramble) => {
  const model = await modelFor(key);
  model.showScramble(scramble);
  // A model that passed over the whole text would still be solved.
  expect(model.complete).toBe(false);
});

test('undo lands the moves under way before it takes one back, and a skipped word is told', () => {
  const { twister, history } = new SkewbModel();
  twister.push("R U F'");
  sharedTweener.update(40);
  twister.undo();
  twister.undo();
  twister.redo();
  // The first undo takes back F' and the second U; the redo then restores U, leaving F' to be
  // redone.
  expect(history).toMatchObject({ moves: ['R', 'U'], redoStack: ["F'"] });
  expect(twister.skippedWord('R U2 F')).toBe('U2');
});

test('a slice that a corner blocks is refused', () => {
  const { twister } = new Square1Model();
  const slicesAfter = (turn: string) => {
    twister.setup(turn);
    return twister.twist({ kind: 'slice' }, true, false);
  };
  // After two steps of the top layer a corner lies across the cut; after one step the cut is free.
  expect(['(2,0)', '(1,0)'].map(slicesAfter)).toEqual([false, true]);
});
