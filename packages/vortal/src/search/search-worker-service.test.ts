/*
 * Calls the search service directly in the test's own thread, with no messages between. Scrambles
 * are checked by notation and by how evenly they spread the pieces, solutions by applying them to
 * the scrambled puzzle. Most tests share one service that makes nothing ahead; the timing tests
 * build their own, as they depend on its level and its log.
 */
import { faceletsOf, stickerCube } from '@tavrinel/puzzle-math/sticker-fixtures.ts';
import { afterEach, describe, expect, test, vi } from 'vitest';
import { KPuzzle } from '../model/kpuzzle.ts';
import { experimental3x3x3KPuzzle } from '../puzzles/cube3x3x3.ts';
import { cube2x2x2JSON } from '../puzzles/definitions/cube2x2x2.ts';
import { enterWorker } from './inside-worker.ts';
import { patternToFaceletString } from './random-state-3x3x3.ts';
import { type PrefetchLevel, SearchWorkerService } from './search-worker-service.ts';

// `solve333` checks that it runs inside a worker, so this must come before the tests.
enterWorker();

function serviceWith(level: PrefetchLevel, logsPerf = false): SearchWorkerService {
  const service = new SearchWorkerService();
  service.setScramblePrefetchLevel(level);
  service.setDebugMeasurePerf(logsPerf);
  return service;
}

const service = serviceWith('none');
const scramblesOf = (event: string, count: number) =>
  Promise.all(Array.from({ length: count }, () => service.randomScrambleStringForEvent(event)));
const patternAfter = (moves: string) => experimental3x3x3KPuzzle.defaultPattern().applyAlg(moves);

/**
 * Each turn ends in a space, which is why the test adds one to the scramble. The inner group holds
 * alternatives such as `[URFDLB]|[URF]w` together, so that the suffix applies to both.
 */
const turns = (family: string, count: string) => `((${family})[2']? ){${count}}`;
const outer = turns('[URFDLB]', '12,21');
const reduction = turns('[URFDLB]|[URF]w', '30,52');
/**
 * Puts the hour pattern behind each pin name: `UR` then matches `UR3+` or `UR5-`, but not `UR6-`,
 * since six hours either way is the same turn and is written with a plus.
 */
const hours = (pins: string) => pins.replace(/\w+/g, '$&([0-6]\\+|[1-5]-)');

// Some rows check more than letters and counts. In `333fm` the middle part may not begin with F or
// B nor end with R or L, as those turns would merge with or cancel against the fixed `R' U' F` on
// either side. In `minx` the closing U of each line follows the last D: `D++` asks for `U`, `D--`
// for `U'`.
test.each([
  ['222', turns('[URF]', '9,11')],
  ['333', outer],
  ['333oh', outer],
  ['333bf', outer + turns('[RF]w', '0,1') + turns('Dw', '0,1')],
  ['333fm', `R' U' F (?![FB])${outer}(?<![RL]\\S? )R' U' F `],
  ['444', reduction],
  ['444bf', reduction + turns('[xz]', '0,1') + turns('y', '0,1')],
  ['555', turns('[URFDLB]w?', '60')],
  ['555bf', turns('[URFDLB]w?', '60') + turns('3[RF]w', '0,1') + turns('3Uw', '0,1')],
  ['666', turns('[URFDLB]w?|3[URF]w', '80')],
  ['777', turns('[URFDLB]w?|3[URFDLB]w', '100')],
  ['clock', `${hours('UR DR DL UL U R D L ALL')} y2 ${hours('U R D L ALL')} `],
  ['fto', "(([UFDBRL]|B[RL])'? ){18,36}"],
  ['baby_fto', "([URLF]'? ){7,10}"],
  ['kilominx', "(([UFDBRL]|[BFD][RL])2?'? ){15,45}"],
  ['master_tetraminx', "([ULRBulrb]'? ){10,28}"],
  ['redi_cube', "((U[RL]?|[FLBRD])'? ){8,23}"],
  ['minx', "((R(\\+\\+|--) D(\\+\\+|--) ){5}((?<=\\+ )U|(?<=- )U')[\n ]){7}"],
  ['pyram', "([ULRB]'? ){8,11}(l'? )?(r'? )?(b'? )?(u'? )?"],
  ['skewb', "([ULRB]'? ){8,11}"],
  ['sq1', '(/ )?(\\((-[1-5]|[0-6]), (-[1-5]|[0-6])\\) (/ |$)){6,16}'],
])('%s has the notation and the length of a competition scramble', async (event, notation) => {
  for (const scramble of await scramblesOf(event, 3)) expect(`${scramble} `).toMatch(new RegExp(`^${notation}$`));
});

test('3x3x3 scrambles bring every piece everywhere equally often', async () => {
  const cube = stickerCube(3);
  // An edge sticker has 12 × 2 places and a corner sticker 8 × 3, so 24 for both, while a centre
  // has one.
  const { ratio, choices } = cube.unevenness((await scramblesOf('333', 500)).map((scramble) => cube.after(scramble)));
  // Centres stay. Even draws come above this limit less than once in a million runs.
  expect(choices).toEqual([1, 24]);
  expect(ratio).toBeLessThan(1.45);
});

test('a pattern is solved however its centres are twisted, and an impossible one refused', async () => {
  const cube = stickerCube(3);
  // D turns just once here, as `D'`, so its centre ends a quarter turn round though the solver
  // must ignore that.
  const superflip = "U R2 F B R B2 R U2 L B2 R U' D' R2 F R' L B2 U2 F2";
  const moves = "R U2 F' D L2 B";
  expect(patternToFaceletString(patternAfter(moves))).toBe(faceletsOf(cube.after(moves)));
  const solution = await service.solve333ToString(patternAfter(superflip).patternData);
  expect(cube.after(`${superflip} ${solution}`)).toEqual(cube.solved);
  // The superflip is known to need 20 face turns, and the solver allows itself 21 at most.
  expect([20, 21]).toContain(solution.split(' ').length);

  const { patternData } = patternAfter('');
  const edges = patternData.EDGES!;
  // One flipped edge alone cannot arise from face turns, which keep the sum of edge flips even.
  // `with` copies the array, so the default pattern stays intact.
  const flipped = { ...patternData, EDGES: { ...edges, orientation: edges.orientation.with(0, 1) } };
  await expect(service.solve333ToString(flipped)).rejects.toThrow();
});

test('the general search solves with the moves it is given, or tells that they cannot', async () => {
  const puzzle = new KPuzzle(cube2x2x2JSON);
  const pattern = puzzle.defaultPattern().applyAlg("D R2 B' U");
  const solution = await service.solve222ToString(pattern.patternData);
  expect(solution).toMatch(/^([UFLR][2']? ?)+$/);
  expect(pattern.applyAlg(solution).isIdentical(puzzle.defaultPattern())).toBe(true);
  // U alone reaches four states, none of them this one, so the search must end with an error.
  await expect(
    service.solveZendroToString(puzzle.definition, pattern.patternData, { generatorMoves: ['U'] }),
  ).rejects.toThrow('These moves cannot solve the pattern.');
});

test('a derived scramble depends on seed and salts alone, and tells nothing of those that follow', async () => {
  const deriveThenDraw = async (salts: string[]) => [
    await service.deriveScrambleStringForEvent('seed', salts, '555'),
    await service.randomScrambleStringForEvent('555'),
  ];
  const texts = [await deriveThenDraw(['a']), await deriveThenDraw(['a']), await deriveThenDraw(['b'])].flat();
  // Each text is replaced by the place where it first occurs. Derived ones stand at 0, 2 and 4,
  // drawn ones at 1, 3 and 5. The 0 at place 2 shows that salt `a` repeats its scramble; every
  // other text is new, even those drawn after equal derivations.
  expect(texts.map((text) => texts.indexOf(text))).toEqual([0, 1, 0, 3, 4, 5]);
  await expect(deriveThenDraw(['a/b'])).rejects.toThrow('Derivation salts cannot contain slashes.');
});

test('an unknown event fails and holds up nothing', async () => {
  // Objects inherit `toString`, so it must not pass for an event.
  const failing = [service.randomScrambleForEvent('toString'), service.initialize('toString')];
  for (const call of failing) await expect(call).rejects.toThrow('unsupported event: toString');
  expect(await scramblesOf('333', 1)).toHaveLength(1);
});

describe('making the next scramble ahead', () => {
  afterEach(() => {
    vi.useRealTimers();
    vi.restoreAllMocks();
  });

  test.each([
    ['auto', 999, '666'],
    ['auto', 1000, '666 ahead'],
    ['immediate', 0, '666 ahead'],
    ['none', 5000, '666'],
  ] as const)('at level %s, %i ms after the last event', async (level, wait, answer) => {
    const log: string[] = [];
    vi.spyOn(console, 'warn').mockImplementation((line: string) => {
      // Cuts a log line down to the event and whether it was ready: one ending in `("666")
      // (prefetched): 3ms` becomes `666 ahead`. The measured time varies and is dropped.
      log.push(line.replace(/^\w+\("(\d+)"\)(.*): \d+ms$/, '$1$2').replace('(prefetched)', 'ahead'));
    });
    // Only these two timers are faked, so the wait is exact while other clocks run on.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const logging = serviceWith(level, true);
    await logging.randomScrambleForEvent('555');
    await logging.randomScrambleForEvent('666');
    // At level `auto` the next scramble is begun a full second after the last event: 999 ms is too
    // early, 1000 ms enough.
    await vi.advanceTimersByTimeAsync(wait);
    await logging.randomScrambleForEvent('666');
    expect(log).toEqual(['555', '666', answer]);
  });
});
