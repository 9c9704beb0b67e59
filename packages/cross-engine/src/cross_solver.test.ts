/*
 * Checks the solvers against a cube of stickers on which their moves are replayed. The kernel is
 * loaded first, then one set of solvers is built from table files and shared by the tests; the
 * xcross file generated here serves two of them. Each row of STEPS pairs a solver call with a goal
 * on the cube, and two tests run over it: one replays the listed solutions, the other compares
 * lengths with a plain search. The remaining tests cover table counts, slot choices, masks,
 * restricted moves, labels, chains and the small puzzles.
 */
import { describe, expect, test } from 'vitest';
import { builtFile, builtTable } from './built-file-fixtures.ts';
import { NONE } from './core/lengths.ts';
import type { Solutions } from './core/search.ts';
import loadKernel, * as engine from './cross_solver.ts';
import { CORNER_PLACES, EDGE_PLACES, StickerCube } from './sticker-cube-fixtures.ts';
import { verified } from './tables/table-bytes.ts';

// The kernel must be in place before the next line, because the xcross table is walked inside it.
await loadKernel(builtFile('cross_solver_bg.wasm'));
const xcrossFile = engine.generate_xcross_table();
const cross = new engine.CrossSolver(builtTable('pt_cross'));
cross.attach_xcross(xcrossFile);
const variants = new engine.VariantSolver(
  xcrossFile,
  builtTable('pt_cross_ins_C4'),
  builtTable('pt_pair_C4E0'),
  builtTable('pt_cross'),
  builtTable('pt_ep4eo12'),
  builtTable('pt_pscross'),
);
const f2leo = new engine.F2leoSolver(builtTable('pt_cross'));
const layer = new engine.FirstLayerSolver(builtTable('opt_first_layer'));
const blocks = new engine.Roux223Solver();
const eoDr = new engine.EoDrSolver();
const restricted = new engine.XCrossRestrictSolver();

const SCRAMBLES_A_STEP = 6;
/**
 * Indexed by face number: each rotation brings its face to the bottom, in the order D, U, L, R, F,
 * B. Face 3 is z, which turns R down.
 */
const VIEWS = ['', 'z2', "z'", 'z', "x'", 'x'];
const turnsOf = (faces: string) => [...faces].flatMap((face) => [face, `${face}2`, `${face}'`]);
const TURNS = turnsOf('UDLRFB');
const HALF_TURNS = TURNS.filter((turn) => turn.endsWith('2'));
const DOMINO_TURNS = [...HALF_TURNS, 'U', "U'", 'D', "D'"];

/**
 * Repeatable, so a failing seed can be run again. Seed 0 starts from state 1 and steps to 48271;
 * 48271 >> 8 is 188, which modulo 18 picks entry 8, L'. The state stays below 2^31, so the shift
 * never yields a negative index. Neighbouring turns may share a face.
 */
function scrambleOf(seed: number, length: number, turns = TURNS): string {
  let state = seed * 7919 + 1;
  return Array.from({ length }, () => {
    state = (state * 48271) % 2147483647;
    return turns[(state >> 8) % turns.length];
  }).join(' ');
}

const listOf = (json: string) => JSON.parse(json) as Solutions;
const solvedCube = new StickerCube();

type Reached = (cube: StickerCube) => boolean;
const SLOTS = ['FR', 'FL', 'BL', 'BR'];
const solvedSlots = (cube: StickerCube) => SLOTS.filter((slot) => cube.hasSolved(`${slot} D${slot}`));
const withPairs =
  (count: number): Reached =>
  (cube) =>
    cube.hasSolved('DR DF DL DB') && solvedSlots(cube).length >= count;
const anyOf =
  (moves: string[], reached: Reached): Reached =>
  (cube) =>
    moves.some((move) => reached(cube.after(move)));
/**
 * One D turn has to bring the cross and the pairs home together, so it is tried on the whole goal.
 */
const pseudo = (reached: Reached) => anyOf(['', ...turnsOf('D')], reached);
const facingAnyWay = (reached: Reached) => anyOf(['', ...turnsOf('y')], reached);
const block = (...choices: string[]) => facingAnyWay((cube) => choices.some((places) => cube.hasSolved(places)));
const allOriented: Reached = (cube) => EDGE_PLACES.every((place) => cube.isOriented(place));
/**
 * Edges with a U or D colour are let through, which leaves the four slot edges to be oriented,
 * wherever they lie.
 */
const slotEdgesOriented: Reached = (cube) =>
  EDGE_PLACES.every((place) => cube.isOriented(place) || [...place].some((face) => cube.shows(place, face, 'UD')));
const INSERTS = ['', ...turnsOf('U')].flatMap((turn) =>
  ['', "R U R'", "R U' R'", "F' U F", "F' U' F"].map((insert) => `${turn} ${insert}`),
);
/**
 * The slot to be filled is turned to FR and left out of the count. Otherwise a pair already solved
 * there would serve twice: as a solved pair and, through the empty insert, as the ready one.
 */
const withReadyPair =
  (count: number): Reached =>
  (cube) =>
    withPairs(count)(cube) &&
    facingAnyWay(
      (held) =>
        solvedSlots(held).filter((slot) => slot !== 'FR').length >= count &&
        anyOf(INSERTS, (inserted) => inserted.hasSolved('FR DFR'))(held),
    )(cube);
const ALL_PLACES = [...EDGE_PLACES, ...CORNER_PLACES];
const bottomAnd = (places: string[]) => places.filter((place) => place.startsWith('D'));
/**
 * Oriented edges are not enough: the U and D layers must also show U or D colours, which keeps the
 * other four edges in the middle layer.
 */
const inDomino: Reached = (cube) =>
  allOriented(cube) && ALL_PLACES.every((place) => !/^[UD]/.test(place) || cube.shows(place, place[0]!, 'UD'));

type Row = [name: string, list: (scramble: string, face: number) => string, reached: Reached, oriented?: Reached];
const upTo = (last: number, row: (stage: number) => Row[]) =>
  Array.from({ length: last + 1 }, (_, stage) => row(stage)).flat();

const STEPS: Row[] = [
  ...upTo(3, (k) => [[`cross + ${k}`, (s, f) => cross.solve_moves(s, k, f, 1, 4, ''), withPairs(k)]]),
  ...upTo(2, (k) => [
    [`pair + ${k}`, (s, f) => variants.solve_moves(s, 0, f, k, 1, 4, '', -1), withReadyPair(k)],
    [`eo + ${k}`, (s, f) => variants.solve_moves(s, 1, f, k, 1, 4, '', -1), withPairs(k), allOriented],
    [`pseudo + ${k}`, (s, f) => variants.solve_moves(s, 2, f, k, 1, 4, '', -1), pseudo(withPairs(k))],
    [`pseudo pair + ${k}`, (s, f) => variants.solve_moves(s, 3, f, k, 1, 4, '', -1), pseudo(withReadyPair(k))],
    [`f2leo + ${k}`, (s, f) => f2leo.solve_moves(s, false, f, k, 1, 4, ''), withPairs(k), slotEdgesOriented],
    [
      `pseudo f2leo + ${k}`,
      (s, f) => f2leo.solve_moves(s, true, f, k, 1, 4, ''),
      pseudo(withPairs(k)),
      slotEdgesOriented,
    ],
  ]),
  [
    'daisy',
    (s, f) => new engine.DaisySolver().solve_moves(s, f, 1, 4),
    (cube) => ['UR', 'UF', 'UL', 'UB'].every((place) => cube.shows(place, 'U', 'D')),
  ],
  [
    'first face',
    (s, f) => layer.solve_moves(s, 0, f, 1, 4),
    (cube) => bottomAnd(ALL_PLACES).every((place) => cube.shows(place, 'D', 'D')),
  ],
  [
    'first layer',
    (s, f) => layer.solve_moves(s, 1, f, 1, 4),
    (cube) => cube.hasSolved(bottomAnd(ALL_PLACES).join(' ')),
  ],
  ['1x2x2', (s, f) => blocks.solve_moves(s, 0, f, 1, 4), block('DL BL DBL', 'DL FL DFL')],
  ['1x2x3', (s, f) => blocks.solve_moves(s, 1, f, 1, 4), block('DL BL DBL FL DFL')],
  ['2x2x2', (s, f) => new engine.Block222Solver().solve_moves(s, f, 1, 4), block('DL BL DB DBL')],
  ['2x2x3', (s, f) => blocks.solve_moves(s, 3, f, 1, 4), block('DL BL DBL FL DFL DF DB')],
  ['both blocks', (s, f) => blocks.solve_moves(s, 4, f, 0, 1), block('DL BL DBL FL DFL DR BR DBR FR DFR')],
  ['EO', (s, f) => eoDr.solve_moves(s, 0, f, 1, 4), allOriented],
  ['EOLine', (s, f) => eoDr.solve_moves(s, 1, f, 1, 4), (cube) => cube.hasSolved('DF DB'), allOriented],
  ['DR', (s, f) => eoDr.solve_moves(s, 2, f, 1, 4), inDomino],
];

/** Tries every sequence of up to two turns; 3 stands for more. */
function plainLength(cube: StickerCube, reached: Reached, turns = TURNS): number {
  if (reached(cube)) return 0;
  const next = turns.map((turn) => cube.after(turn));
  if (next.some(reached)) return 1;
  return next.some(anyOf(turns, reached)) ? 2 : 3;
}

describe.each(STEPS)('%s', (_name, list, reached, oriented = () => true) => {
  const goal: Reached = (cube) => reached(cube) && oriented(cube);

  test('every listed solution reaches the goal on its view', () => {
    for (let seed = 0; seed < SCRAMBLES_A_STEP; seed++) {
      const scramble = scrambleOf(seed, 40);
      const { len, sols } = listOf(list(scramble, seed % 6));
      expect(sols[0]!.m.match(/[UDLRFB]/g)).toHaveLength(len);
      for (const { m } of sols) {
        const cube = solvedCube.after(`${scramble} ${m}`);
        // The solution holds the rotation itself, so the bottom centre must be the face asked for:
        // seed 4 expects F. The moves stand on both sides to name the solution that failed.
        expect([m, cube.colourAt('D', 'D'), goal(cube)]).toEqual([m, 'DULRFB'[seed % 6], true]);
      }
    }
  });

  test('short solutions are as short as a plain search finds them', () => {
    for (const [face, scramble] of [
      [0, "F R' D"],
      [4, "L U' B2 R"],
    ] as const) {
      const cube = solvedCube.after(`${scramble} ${VIEWS[face]}`);
      // Lengths are cut at 3, where the plain search stops telling them apart. The y lets a goal
      // that depends on the axis be met on either one, at no cost in moves.
      expect(Math.min(3, listOf(list(scramble, face)).len)).toBe(plainLength(cube, anyOf(['', 'y'], goal)));
    }
  });
});

/**
 * Each byte after the first 16 holds two depths of four bits: 0x21 adds one state at depth 1 and
 * one at depth 2. The value 15 marks cells that were not reached and is left out. Empty depths are
 * dropped, so positions equal depths only while no gap lies between.
 */
function countsByDepth(file: Uint8Array): number[] {
  const counts = new Uint32Array(16);
  for (let at = 16; at < file.length; at++) {
    counts[file[at]! & 15]!++;
    counts[file[at]! >> 4]!++;
  }
  return [...counts.subarray(0, 15)].filter(Boolean);
}

// Each list starts with the single solved state and adds up to the whole space, 190,080 for the
// cross. A state at a wrong depth changes two entries even when the sum holds.
test.each([
  ['pt_cross', [1, 15, 158, 1394, 9809, 46381, 97254, 34966, 102]],
  ['opt_222', [1, 9, 54, 321, 1847, 9992, 50136, 227536, 870072, 1887748, 623800, 2644]],
  ['opt_pyraminx', [1, 8, 48, 288, 1728, 9896, 51808, 220111, 480467, 166276, 2457, 32]],
  ['opt_skewb', [1, 8, 48, 288, 1728, 10248, 59304, 315198, 1225483, 1455856, 81028, 90]],
] as const)('%s has the known number of states at each depth', (name, counts) => {
  expect(countsByDepth(builtTable(name))).toEqual(counts);
});

test('the generated xcross table is the catalogued one and reaches every state', async () => {
  await verified('pt_cross_C4E0', xcrossFile);
  const counts = countsByDepth(xcrossFile);
  // Eleven counts mean depths 0 to 10. The sum is 72,990,720: the crosses times 24 corner codes
  // times the 16 edge codes that four placed cross edges leave free.
  expect(counts).toHaveLength(11);
  expect(counts.reduce((sum, count) => sum + count)).toBe(190_080 * 24 * 16);
});

test('all four pairs are solved, and lengths come stage by stage', () => {
  const scramble = "R U F' L2 D B R' U2 F";
  expect(
    withPairs(4)(solvedCube.after(`${scramble} ${listOf(cross.solve_moves(scramble, 4, 2, 0, 1, '')).sols[0]!.m}`)),
  ).toBe(true);
  // Six lengths for the cross, then six with one pair. R leaves the cross on L and its slots
  // alone, hence the 0 in third place of both groups.
  expect([...cross.solve_cumulative('R', 1)]).toEqual([1, 1, 0, 1, 1, 1, 1, 1, 0, 1, 1, 1]);
});

test('the shortcuts of four pairs with EO neither lose a solution nor repeat one', () => {
  for (let seed = 0; seed < 12; seed++) {
    const scramble = scrambleOf(seed, 12);
    const { len, sols } = listOf(variants.solve_moves(scramble, 1, 0, 4, 0, 50, '', -1));
    // Undoing the 12 scramble turns solves everything, so a longer answer would mean that a
    // solution was lost.
    expect(len, scramble).toBeLessThanOrEqual(12);
    expect(new Set(sols.map(({ m }) => m)).size, scramble).toBe(sols.length);
  }
});

test('four pairs with EO are listed once, not once for each axis', () => {
  const scramble = "R U F' L2 D B R' U2 F";
  const { len, sols } = listOf(variants.solve_moves(scramble, 1, 2, 4, 1, 9, '', -1));
  expect(len).toBeLessThanOrEqual(9);
  expect(sols.length).toBeGreaterThan(0);
  for (const { m } of sols) {
    const cube = solvedCube.after(`${scramble} ${m}`);
    // With the cross and all pairs in place, the remaining edges lie in the top layer, where a y
    // rotation does not change their orientation. A second list under y would only repeat the
    // first.
    expect([m.includes('y'), withPairs(4)(cube), allOriented(cube)], m).toEqual([false, true, true]);
  }
  expect([...variants.solve_stage_progress("F R U R' U' F'", 1, 4)][0]).toBe(6);
});

test.each([...['BL', 'BR', 'FR', 'FL'].entries()])('combo %i fixes the slot %s', (slot, name) => {
  const scramble = scrambleOf(slot, 40);
  const { sols, combo } = listOf(cross.solve_moves(scramble, 1, 3, 0, 1, `${slot}`));
  expect([combo, sols[0]!.c]).toEqual([`${slot}`, name]);
  expect(solvedSlots(solvedCube.after(`${scramble} ${sols[0]!.m}`))).toContain(name);
  // The second slot must differ from the first; after slot 3 the number wraps to 0. The label
  // names the slot passed as the last argument first.
  const free = (slot + 1) % 4;
  expect(listOf(variants.solve_moves(scramble, 0, 3, 1, 0, 1, `${free}`, slot)).sols[0]!.c).toMatch(
    new RegExp(`^${name} ..$`),
  );
});

test('lists hold no solution that merely adds idle moves to another', () => {
  // A U turn before R' leaves the displaced edge where R' can fetch it, so these are ways of their
  // own. R' U is absent because the cross is already solved when its U begins.
  expect(listOf(cross.solve_moves('R', 0, 0, 1, 99, '')).sols.map(({ m }) => m)).toEqual([
    "R'",
    "U R'",
    "U2 R'",
    "U' R'",
  ]);
  expect(listOf(cross.solve_moves('U', 0, 0, 2, 99, ''))).toEqual({ len: 0, sols: [], combo: '' });
});

test('a mask speaks of the moves as they are written', () => {
  const scramble = scrambleOf(1, 40);
  // Three bits a face in the order U, D, L, R, F, B: the lowest 15 cover U to F, and B would need
  // bits 15 to 17.
  const withoutB = 2 ** 15 - 1;
  for (const json of [
    cross.solve_moves_masked(scramble, 1, 4, 1, 9, '', withoutB),
    variants.solve_moves_masked(scramble, 1, 4, 0, 1, 9, '', -1, withoutB),
    f2leo.solve_moves_masked(scramble, false, 4, 0, 1, 9, '', withoutB),
  ]) {
    for (const { m } of listOf(json).sols)
      expect([m.includes('B'), withPairs(0)(solvedCube.after(`${scramble} ${m}`))]).toEqual([false, true]);
  }
  // The masks allow nothing, then all but F and B, then F alone. U, D, L and R cannot restore the
  // edge orientation that F changed, and a lone F would have to be turned three times running.
  expect([0, 2 ** 12 - 1, 1 << 12].map((mask) => cross.solve_face_masked('F', 0, 0, mask))).toEqual([NONE, NONE, NONE]);
});

test.each(['UDLRFBudlrfbMESxyz', 'URrMx', 'UDRFy', 'URFfl'])(
  'with %s alone the cross ends solved and on the bottom',
  (letters) => {
    // Eighteen letters of three bits take 54 bits, too many for 32-bit operations, hence the
    // BigInt. The letter y, at index 16, gets bits 48 to 50, which are 16 to 18 of the high word.
    const set = [...letters].reduce(
      (bits, letter) => bits | (7n << BigInt(3 * 'UDLRFBudlrfbMESxyz'.indexOf(letter))),
      0n,
    );
    const limits = [Number(set & 0xffffffffn), Number(set >> 32n), 2] as const;
    const scramble = letters === 'URrMx' ? "R U L' U2 R2 L" : scrambleOf(3, 40);
    const { sols } = listOf(restricted.solve_xcross_restricted_moves(scramble, 0, ...limits, 1, 20, 0, ''));
    expect(sols.length).toBeGreaterThan(0);
    for (const { m } of sols) {
      const cube = solvedCube.after(`${scramble} ${m}`);
      expect(m).toMatch(new RegExp(`^[${letters}2' ]+$`));
      expect([cube.colourAt('D', 'D'), withPairs(0)(cube)]).toEqual(['D', true]);
    }
    const goal: Reached = (cube) => cube.colourAt('D', 'D') === 'D' && withPairs(0)(cube);
    for (const short of ["R L'", 'R2 L2 U2', "F U D'"]) {
      const text = new engine.CrossRestrictSolver().solve_cross_restricted(short, 0, ...limits);
      // A rotation counts as a move on both sides here, unlike in the tests above. An empty answer
      // is taken as 3, like anything longer than two.
      expect(Math.min(3, text ? text.split(' ').length : 3)).toBe(
        plainLength(solvedCube.after(short), goal, turnsOf(letters)),
      );
    }
  },
);

test('labels name the faces of the scramble', () => {
  expect(listOf(eoDr.solve_moves('R', 2, 4, 0, 1)).sols[0]!.c).toBe('FB');
  for (let face = 0; face < 6; face++) {
    const scramble = scrambleOf(face, 40);
    const { m, c } = listOf(blocks.solve_moves(scramble, 2, face, 0, 1)).sols[0]!;
    // Labels use the faces of the scramble, so the view is undone first. A label DBL is cut into
    // the edges BL and DB, and all three places must be solved.
    const back = ['', 'z2', 'z', "z'", 'x', "x'"][face];
    expect(solvedCube.after(`${scramble} ${m} ${back}`).hasSolved(`${c} ${c.slice(1)} ${c.slice(0, 2)}`)).toBe(true);
  }
});

test('the steps after DR apply only inside their group, and lead to a solved cube', () => {
  const [htr, finish, floppy] = [new engine.HtrSolver(), new engine.HtrPhase2Solver(), new engine.FrSolver()];
  // A quarter turn of R lies inside the group only when L or R is at the bottom, so the other four
  // views answer NONE.
  expect([...htr.solve('R')]).toEqual([NONE, NONE, 1, 1, NONE, NONE]);
  expect(listOf(finish.solve_moves('U', 0, 0, 1))).toEqual({ len: NONE, sols: [] });
  expect([...floppy.solve('R2 F2 L2 B2 R2')].slice(0, 2)).toEqual([0, 0]);
  expect([...floppy.solve('R2 F2 U2')].slice(0, 2)).toEqual([1, 1]);
  for (let seed = 0; seed < SCRAMBLES_A_STEP; seed++) {
    let moves = scrambleOf(seed, 40, DOMINO_TURNS);
    // The order matters: each solver starts from the scramble plus the moves found so far. A step
    // that is already done lists nothing and adds nothing.
    for (const solver of [htr, floppy, finish])
      moves += ` ${listOf(solver.solve_moves(moves, 0, 0, 1)).sols[0]?.m ?? ''}`;
    expect(solvedCube.after(moves).hasSolved(ALL_PLACES.join(' '))).toBe(true);
  }
});

test('chains solve the whole cube', () => {
  const scramble = scrambleOf(2, 40);
  const solver = new engine.ChainSolver();
  const { chains } = JSON.parse(solver.solve_chain(scramble, '{"width":2,"cap":3}')) as {
    chains: { steps: { m: string }[] }[];
  };
  expect(chains).toHaveLength(3);
  for (const { steps } of chains) {
    expect(solvedCube.after([scramble, ...steps.map(({ m }) => m)].join(' ')).hasSolved(ALL_PLACES.join(' '))).toBe(
      true,
    );
  }
  expect(solver.solve_chain('R Q', '{}')).toBe('{"chains":[]}');
});

test('a 2x2x2 scrambled on all six faces ends with one colour a face', () => {
  for (let seed = 0; seed < SCRAMBLES_A_STEP; seed++) {
    const scramble = scrambleOf(seed, 40);
    const cube = solvedCube.after(`${scramble} ${listOf(new engine.Cube222Solver().solve_moves(scramble)).sols[0]!.m}`);
    const colours = CORNER_PLACES.flatMap((place) => [...place].map((face) => face + cube.colourAt(place, face)));
    // The 24 stickers, each joined to its face, collapse to six entries only if every face shows
    // one colour. Which colour that is stays open, as a 2x2x2 has no centres.
    expect(new Set(colours).size).toBe(6);
  }
});

test('the pyraminx turns its tips last, and both puzzles refuse moves that they lack', () => {
  // The lower-case tips come after the larger turns. Here b b equals b', so a single b undoes it.
  expect(listOf(new engine.PyraminxSolver().solve_moves("u R L' b b")).sols[0]!.m).toBe("L R' u' b");
  expect(listOf(new engine.SkewbSolver().solve_moves("R U' B")).sols[0]!.m).toBe("B' U R'");
  expect(() => new engine.PyraminxSolver().solve('F')).toThrow('invalid move: F');
  expect(() => new engine.SkewbSolver().solve('u')).toThrow('invalid move: u');
});
