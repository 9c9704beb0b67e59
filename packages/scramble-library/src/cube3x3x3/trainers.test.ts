/*
 * Checks scrambles by playing them on a sticker model. A state gives, for each place, the number
 * of the sticker now there, so state[place] === place means home. From this the tests read what
 * stays solved or oriented, whether a case looks like its picture, and how many turns a cross
 * needs. The same seed is set before each test, so none depends on the draws of another.
 */
import { faceletsOf, type StickerState, stickerCube } from '@tavrinel/puzzle-math/sticker-fixtures.ts';
import { beforeEach, expect, test } from 'vitest';
import { SVG } from '../drawing.ts';
import { createScrambleLibrary } from '../library.ts';
import type { CaseImage } from '../registry.ts';
import type { CasePicture } from '../trainer-cases.ts';
import { crossesWithin, solve } from './cross.ts';

const { getScramble, setSeed, context } = createScrambleLibrary();
const cube = stickerCube(3);
beforeEach(() => setSeed('trainers'));

/** Each sticker's piece, named by its faces in alphabetical order. */
const sorted = (name: string) => [...name].sort().join('');
/**
 * A coordinate of 0 names no face, so centres get one letter, edges two and corners three; sorting
 * makes the written order of the letters irrelevant.
 */
const pieceNames = cube.stickers.map(({ piece }) =>
  sorted(piece.map((at, axis) => (at ? ['LR', 'DU', 'BF'][axis]![Number(at > 0)] : '')).join('')),
);
const stickersOf = (pieces: string) =>
  cube.solved.filter((place) => pieces.split(' ').map(sorted).includes(pieceNames[place]!));
const atHome = (state: StickerState, places: readonly number[]) => places.every((place) => state[place] === place);

/** A piece is oriented while its sticker of U or D, or failing that of F or B, lies on such a place. */
const leading = cube.solved.filter((place) => {
  // Centres are left out. For FR the F sticker leads, since the piece has neither U nor D; for DFR
  // it is the D sticker.
  const name = pieceNames[place]!;
  return name.length > 1 && (/[UD]/.test(name) ? 'UD' : 'FB').includes('URFDLB'[Math.floor(place / 9)]!);
});
const orientedKinds = (states: StickerState[]) =>
  ['edges', 'corners'].filter((_, kind) =>
    leading.every(
      (place) => pieceNames[place]!.length !== kind + 2 || states.every((state) => leading.includes(state[place]!)),
    ),
  );

const bottomCross = 'DF DR DB DL';
const threeSlots = `${bottomCross} FL BL BR DLF DBL DRB`;
const twoLayers = `${threeSlots} FR DFR`;
const leftBlock = 'DL FL BL DLF DBL';
const blocks = `${leftBlock} DR FR BR DFR DRB`;
const topCorners = 'URF UFL ULB UBR';
const belt = 'DF DL DB DLF DBL FR FL BL BR';

// In each row stand the type, the pieces that stay home and the kinds that stay oriented. For the
// move subsets, from half to 2genl and for RrU and roux, the pieces are those that none of the
// moves touch.
test.each([
  ['f2l', bottomCross, ''],
  ['ll', twoLayers, ''],
  ['ell', `${twoLayers} ${topCorners}`, 'corners'],
  ['2gll', twoLayers, 'edges'],
  ['zzll', twoLayers, 'edges'],
  ['lse', blocks, 'corners'],
  ['sbrx', leftBlock, ''],
  ['eoline', 'DF DB', 'edges'],
  ['eocross', bottomCross, 'edges'],
  ['mt3qb', 'DF DL DB DLF DBL', ''],
  ['mteole', 'DF DL DB DLF DBL', ''],
  ['mttdr', belt, 'edges'],
  ['mt6cp', belt, 'edges corners'],
  ['mtl5ep', `${belt} DFR DRB ${topCorners}`, 'edges corners'],
  ['mtcdrll', `${belt} DFR DRB`, 'edges'],
  ['zbls', threeSlots, ''],
  ['eols', threeSlots, 'edges'],
  ['wvls', threeSlots, 'edges'],
  ['vls', threeSlots, ''],
  ['zbll', twoLayers, 'edges'],
  ['ttll', `${threeSlots} FR`, 'edges corners'],
  ['coll', twoLayers, 'edges'],
  ['cll', twoLayers, ''],
  ['cmll', blocks, ''],
  ['pll', twoLayers, 'edges corners'],
  ['oll', twoLayers, ''],
  ['half', '', 'edges corners'],
  ['333drud', '', 'edges corners'],
  ['3gen_F', 'DL DB BL DBL', ''],
  ['3gen_L', 'DF DB', 'edges'],
  ['2gen', `${leftBlock} DF DB`, 'edges'],
  ['2genl', 'DR FR BR DFR DRB DF DB', 'edges'],
  ['RrU', leftBlock, ''],
  ['roux', blocks, 'corners'],
  ['easyc', 'UF UR UB UL', ''],
])('%s leaves exactly "%s" solved and "%s" oriented', (type, solved, oriented) => {
  // Writes a slice without M: three L turns undo one, so this is Lw L'. The suffix carries over,
  // and M2 gives Lw2 L2 L2 L2.
  const withSlices = (text: string) => text.replace(/M(\S?)/g, 'Lw$1 L$1 L$1 L$1');
  // Twelve draws tell a piece that is held from one that is home by chance in a single scramble.
  const states = Array.from({ length: 12 }, () => cube.after(withSlices(getScramble(type, 0))));
  const isPiece = (place: number) => pieceNames[place]!.length > 1;
  const still = cube.solved.filter((place) => isPiece(place) && states.every((state) => state[place] === place));
  expect(still).toEqual(stickersOf(solved));
  expect(orientedKinds(states).join(' ')).toBe(oriented);
});

// The bounds 12 and 20 are those that inOwnMoves passes to its solver.
test.each([
  ['half', /^([URFDLB]2( |$)){12,20}$/],
  ['2gen', /^([UR][2']?( |$)){12,20}$/],
  ['roux', /^([MU][2']?( |$)){12,20}$/],
])('%s is written in its own moves', (type, moves) => expect(getScramble(type)).toMatch(moves));

test('the belt of mteole lacks one edge, whichever way it is turned', () => {
  for (let i = 0; i < 12; i++) {
    // The closing rotation would carry the belt edges along, while a D turn alone leaves them
    // home. Three are then certain, and the fourth may be home by chance.
    const state = cube.after(getScramble('mteole').replace(/y\S?$/, ''));
    expect(['FR', 'FL', 'BL', 'BR'].filter((edge) => atHome(state, stickersOf(edge))).length).toBeGreaterThan(2);
  }
});

const turnsOfU = ['', 'U', 'U2', "U'"];
const row = (from: number, length: number) => Array.from({ length }, (_, i) => from + i);
/**
 * The nine stickers on top, then the upper rows of F, R, B and L: the order of the 21 letters in a
 * picture.
 */
const topView = [...row(0, 9), ...row(18, 3), ...row(9, 3), ...row(45, 3), ...row(36, 3)];

/** The letters of a picture name colours in a scheme of their own: one letter is one colour, and D is that of the top. */
function shows(picture: string, colours: string): boolean {
  const shown = [...picture].flatMap((letter, i) => (letter === 'G' ? [] : [letter + colours[i]]));
  // DU pins the colour of the top. Equal counts of pairs, letters and colours prove a one-to-one
  // match; D seen on both U and F would make two pairs but one letter.
  const pairs = new Set(['DU', ...shown]);
  return [0, 1].every((side) => new Set([...pairs].map((pair) => pair[side])).size === pairs.size);
}

test.each([
  ['pll', 21, 71, 1],
  ['oll', 58, 216, 1],
  ['coll', 43, 162, 1],
  ['zbll', 493, 7772, 7],
  ['ttll', 72, 72, 1],
])('%s has %i cases of weight %i, and each looks like its picture', (type, count, weight, step) => {
  const [names, weights, image] = [0, 1, 2].map((at) => context.scrMgr.getExtra(type, at)) as [
    string[],
    number[],
    CaseImage,
  ];
  expect([new Set(names).size, weights.reduce((sum, each) => sum + each)]).toEqual([count, weight]);
  const unlike = names.filter((_, index) => {
    if (index % step) return false;
    const [picture] = image(index) as CasePicture;
    const scramble = getScramble(type, 0, index);
    // The scramble may leave the top layer turned against the picture, so one match in four is
    // enough.
    return !turnsOfU.some((turn) => {
      const facelets = faceletsOf(cube.after(`${scramble} ${turn}`));
      return shows(picture, topView.map((place) => facelets[place]).join(''));
    });
  });
  expect(unlike).toEqual([]);
});

test('the cases of ZBLL are named by twists, corners and edges', () => {
  const [names, weights] = [0, 1].map((at) => context.scrMgr.getExtra('zbll', at)) as [string[], number[]];
  expect(names.slice(0, 5)).toEqual(['O1-1', 'O1-2', 'O1-3', 'O1-4', 'O2-1']);
  expect(weights.slice(2, 4)).toEqual([8, 4]);
  expect(names.filter((name) => !/^(O|U|T|L|aS|S|Pi|H)[1-6]-\d+$/.test(name))).toEqual([]);
});

test('every case of the last slot puts its pair where its picture has it', () => {
  const image = context.scrMgr.getExtra('zbls', 2) as CaseImage;
  const pair = stickersOf('FR DFR');
  const lettered = { D: 'U', R: 'R', F: 'B' } as Record<string, string>;
  for (let index = 0; index < 42; index++) {
    const [picture, , name] = image(index) as CasePicture;
    const scramble = getScramble('zbls', 0, index);
    const views = turnsOfU.map((turn) => {
      const state = cube.after(`${scramble} ${turn}`);
      const letter = (place: number) =>
        pair.includes(state[place]!) ? lettered[faceletsOf(state)[place]!] : undefined;
      // Places 0 to 26 are the U, R and F faces in order, so the index of a letter is the sticker
      // place itself. Stickers of the pair on other faces stay unseen.
      return [...'GGGGDGGGGGGGGRRGRRGGGBBGBBG'].map((plain, place) => letter(place) ?? plain).join('');
    });
    expect(views, name).toContain(picture);
  }
});

test.each([
  ['wvls', 13, "R U' R'"],
  ['vls', 215, "U R U' R'"],
])('%s case %i has its pair ready to go in with %s', (type, index, insertion) => {
  // The insertion must complete both lower layers; the top layer is not checked.
  const state = cube.after(`${getScramble(type, 0, index)} ${insertion}`);
  expect(atHome(state, stickersOf(twoLayers))).toBe(true);
});

test.each([
  ['pll', 21 + 4],
  ['zbls', 27],
  ['vls', 21],
])('the first case of %s is drawn with %i stickers and arrows', (type, polygons) => {
  // Given a target, the picture callback draws on it. Stickers and arrows are polygons alike,
  // hence 21 + 4 for the first PLL.
  const target = new SVG(100, 100);
  (context.scrMgr.getExtra(type, 2) as CaseImage)(0, target);
  expect(target.render().match(/<polygon/g)).toHaveLength(polygons);
});

test('so many crosses lie within each number of moves', () => {
  // The counts are cumulative. The solved cross and three turns of each of the five faces that
  // touch it make 16; all 12 x 11 x 10 x 9 places times 16 flips make 190080, reached within 8
  // moves.
  const counts = row(0, 9).map((moves) => crossesWithin(0, moves).length);
  expect(counts).toEqual([1, 16, 174, 1568, 11377, 57758, 155012, 189978, 190080]);
});

const faceTurns = [...'URFDLB'].flatMap((face) => ['', '2', "'"].map((suffix) => cube.after(face + suffix)));

/** Whether so many turns bring home the stickers of one of the goals, by trying them all. */
function reaches(state: StickerState, goals: number[][], moves: number): boolean {
  // This also accepts solutions shorter than asked for, so a test must try both two and three
  // turns to show that three are needed.
  if (goals.some((goal) => atHome(state, goal))) return true;
  return (
    moves > 0 &&
    faceTurns.some((turn) =>
      reaches(
        turn.map((from) => state[from]!),
        goals,
        moves - 1,
      ),
    )
  );
}

test.each([
  ['easyc', ['']],
  ['easyxc', ['FR URF', 'FL UFL', 'BL ULB', 'BR UBR']],
])('%s of length 33 needs three moves', (type, pairs) => {
  // An empty pair adds no stickers, as no piece has an empty name. For easyxc one of the four
  // pairs is enough.
  const goals = pairs.map((pair) => stickersOf(`UF UR UB UL ${pair}`));
  for (let i = 0; i < 6; i++) {
    const state = cube.after(getScramble(type, 33));
    expect([reaches(state, goals, 2), reaches(state, goals, 3)]).toEqual([false, true]);
  }
});

test('the cross of each face is solved as the cube is held for it', () => {
  // Each letter becomes its index in FRUBLD, a 1, and 1 to 3 quarter turns in rotation, so the
  // scramble starts with R, U2, F'.
  const moves = [...'RUFDLBRFU'].map((face, i) => ['FRUBLD'.indexOf(face), 1, 1 + (i % 3)] as const);
  const scramble = moves.map(([face, , quarters]) => 'FRUBLD'[face]! + " 2'"[quarters - 1]).join(' ');
  solve(moves).forEach((solution, i) => {
    // The holds bring D, U, L, R, F and B to the bottom, in the order of the solutions. Each
    // solution is written for the cube as held, so the hold goes before it.
    const hold = ['', 'z2', "z'", 'z', "x'", 'x'][i]!;
    const [held, state] = [cube.after(hold), cube.after(`${scramble} ${hold} ${solution.join(' ')}`)];
    expect(stickersOf(bottomCross).filter((place) => state[place] !== held[place])).toEqual([]);
  });
});

test('the trainers of the app give one scramble for one seed on every device', () => {
  // The six scrambles are drawn in this order from one seed, so an extra random draw in one also
  // changes those after it.
  expect(['f2l', 'll', 'ell', '2gll', 'zzll', 'zbls'].map((type) => getScramble(type, 0))).toMatchInlineSnapshot(`
    [
      "L2 B2 L' B2 U2 R U2 R2 U2 F2 R F' L2 U F2 D2 B D2 U2 ",
      "L' F R U R' U' F D2 R2 B' R2 D2 F L2 F L' ",
      "U' R2 U B2 F2 D B2 F2 U B F' L U2 L B' F ",
      "L' U' L2 U L2 U L2 U2 L2 U2 L ",
      "R' F2 R2 D R2 U' B2 D' U F2 R U2 R' D B2 D' R ",
      "F L2 U' B2 D' B2 U L2 F2 U F2 R' F' U2 R U2 R ",
    ]
  `);
});
