/*
 * Holds the seeded generators to their promise that a seed and an index give the same scramble
 * everywhere. Most tests go through `generateSeededScramble` with the seed `abc`; the others feed
 * a generator a random source directly, to control its draws. A snapshot pins the exact texts,
 * while patterns and replayed cubes check that the texts make sense. The last test swaps a module
 * for one that throws, and so loads the generators afresh.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { TIMER_EVENTS, type TimerEventId } from '../../catalogue/timer-events.ts';
import { faceletCubeFromScramble, toFaceletString } from '../../puzzles/cube/facelet-cube.ts';
import { scramble222TypeIds } from '../../records/settings/scramble-222-types.ts';
import type { SeededScrambleRequest } from '../scramble-sources.ts';
import { drawFacelets444, prepareSeeded444 } from './seeded-cube4x4x4.ts';
import { randomMove333, randomMoveSq1 } from './seeded-moves.ts';
import { fnv1a32, seededRandomSource } from './seeded-random.ts';
import { generateSeededScramble } from './seeded-scrambles.ts';
import { seededSkewbScramble } from './seeded-skewb.ts';

/**
 * Takes any string as event, so that a test can also ask for a name that is no event. `more` is
 * spread last and can replace every default.
 */
const ask = (event: string, more: Partial<SeededScrambleRequest> = {}, index = 0) =>
  generateSeededScramble({
    event: event as TimerEventId,
    ticket: { seed: 'abc', index, revision: 0 },
    drill: undefined,
    ...more,
  });

test('the source gives the known draws, and hashes whole UTF-16 units', () => {
  const random = seededRandomSource('abc', 0);
  // Each draw is a 32-bit whole number divided by 2 ** 32, so multiplying gives that number back
  // exactly.
  expect([random(), random(), random()].map((draw) => draw * 2 ** 32)).toEqual([0x430a2d4f, 0xd2da0dde, 0xff5109ae]);
  // The same hash in BigInt, where no product is rounded. The text has two characters but three
  // units, as the second is a surrogate pair.
  const exact = [0x9b54, 0xd83c, 0xdfb2].reduce(
    (hash, unit) => ((hash ^ BigInt(unit)) * 16777619n) % 2n ** 32n,
    2166136261n,
  );
  expect(fnv1a32('魔🎲')).toBe(Number(exact));
});

/** A change of this file means that people on two releases no longer solve the same scrambles. */
test('every event keeps its scramble, whatever was asked before', async () => {
  const requests: [name: string, event: string, more?: Partial<SeededScrambleRequest>][] = [
    ...TIMER_EVENTS.map(({ id }): [string, string] => [id, id]),
    ...scramble222TypeIds.map((type): (typeof requests)[number] => [`222 ${type}`, '222', { scramble222Type: type }]),
    ['222 wca', '222', { scramble222Mode: 'wca' }],
    ['cross six', 'cross', { cnMode: 'six' }],
  ];
  async function linesOf(list: typeof requests) {
    const lines: string[] = [];
    for (const [name, event, more] of list) lines.push(`${name}: ${JSON.stringify(await ask(event, more))}\n`);
    return lines;
  }
  const lines = await linesOf(requests);
  // Asking in reverse order shows whether anything kept between calls, such as tables or a
  // library's seed, leaks into the next scramble.
  expect(await linesOf(requests.toReversed())).toEqual(lines.toReversed());
  await expect(lines.join('')).toMatchFileSnapshot('./seeded-scrambles.snapshot.txt');
});

test.each([
  ['555', /^([UDLRFB]w?['2]?( |$)){60}$/],
  ['777', /^(([UDLRFB]w?|3[UDLRFB]w)['2]?( |$)){100}$/],
  ['333bld', /^([xyz]['2]? ){0,2}([UDLRFB]['2]?( |$)){20}$/],
  ['clock', /^([A-Z]+([0-6]\+|[1-5]-) ){9}y2( [A-Z]+([0-6]\+|[1-5]-)){5}$/],
  ['mega', /^((R(\+\+|--) D(\+\+|--) ){5}U'?(\n|$)){7}$/],
  ['sq1', /^\/? ?(\((-[1-5]|[0-6]),(-[1-5]|[0-6])\)(\/ |\/?$))+$/],
  ['skewb', /^([RULB]'?( |$)){1,11}$/],
])('%s has its form, and another scramble at each index', async (event, form) => {
  // A set drops equal texts, so a size of 8 at the end means that all eight indices differed.
  const texts = new Set<string>();
  for (let index = 0; index < 8; index++) texts.add((await ask(event, {}, index)).scramble);
  for (const text of texts) expect(text).toMatch(form);
  expect(texts.size).toBe(8);
});

test('random moves never undo each other', () => {
  const random = seededRandomSource('moves', 0);
  const faces = randomMove333(2000, random).map(([face]) => face);
  // No face may follow itself, and no three moves in a row may share an axis: U D is allowed, U D
  // U is not.
  expect(faces.join('')).not.toMatch(/(.)\1|[UD]{3}|[LR]{3}|[FB]{3}/);
  expect(randomMoveSq1(random)).toMatch(/^(\(-?[1-6],-?[1-6]\)( \/ |$)){12}$/);
});

test('a drill takes the place of the event; its case counts only in its own event', async () => {
  const drill = { type: 'pll', id: 'T' } as const;
  const { scramble, caseId } = await ask('pll', { drill });
  // One comparison for both halves: the case is named in `pll`, and `333` gives the same moves
  // without it.
  expect([caseId, await ask('333', { drill })]).toEqual(['T', { scramble }]);
  // A drill whose case is not known falls back to the scramble of the event itself.
  expect(await ask('333', { drill: { ...drill, id: 'unknown' } })).toEqual(await ask('333'));
});

test('options reach only the events that they are for', async () => {
  expect(await ask('r3', { scramble222Type: 'eg' })).toEqual(await ask('r3'));
  expect(await ask('333', { cnMode: 'six' })).toEqual(await ask('333'));
  expect((await ask('pll', { trainerCaseIds: ['T'] })).caseId).toBe('T');
  // Every plain object inherits a `constructor`, so a bare lookup by event name would find
  // something here instead of refusing.
  await expect(ask('constructor')).rejects.toThrow('Unsupported seeded event: constructor');
});

test('a skewb that the draws lead back to solved is drawn again', () => {
  // Thirty times R: each but the first is accepted at its 31st draw.
  const draws = Array<number>(2 + 29 * 32).fill(0);
  const random = seededRandomSource('abc', 0);
  // `??` keeps the zeros, which `||` would skip. Once the 930 zeros are used up the draws come
  // from `random`, so the result must equal that of a fresh source with the same seed.
  expect(seededSkewbScramble(() => draws.shift() ?? random())).toBe(seededSkewbScramble(seededRandomSource('abc', 0)));
});

test.each([0, 1, 2])('4x4x4 number %i leads to the drawn state, however the clock runs', (index) => {
  const scramble = prepareSeeded444()(seededRandomSource('cube', index));
  let now = 0;
  // Each look at the clock finds ten seconds gone, so a search with a time limit would stop early
  // and give other moves.
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => (now += 10_000));
  expect(prepareSeeded444()(seededRandomSource('cube', index))).toBe(scramble);
  clock.mockRestore();

  // Six ways to choose the upper face times four turns about it make the 24 positions of a whole
  // cube. The scramble need only reach the drawn state in one of them.
  const waysUp = ['', 'x', 'x2', "x'", 'z', "z'"].flatMap((up) => ['', 'y', 'y2', "y'"].map((y) => `${up} ${y}`));
  const reached = waysUp.map((rotation) => toFaceletString(faceletCubeFromScramble(4, `${scramble} ${rotation}`)));
  expect(reached).toContain(drawFacelets444(seededRandomSource('cube', index)));
  expect(scramble).not.toMatch(/[DLB]w/);
});

test('a 4x4x4 search that cannot start is told, and no other scramble given in its place', async () => {
  // Drops the modules loaded so far. Otherwise the import below could return the one that already
  // holds a working search and never meets the mock.
  vi.resetModules();
  vi.doMock('@tavrinel/puzzle-math/cube4x4x4/reduction-search.ts', () => ({
    ReductionSearch: class {
      constructor() {
        throw new Error('out of memory');
      }
    },
  }));
  // Registered before anything can fail, so the mock is removed however the test ends.
  onTestFinished(() => void vi.doUnmock('@tavrinel/puzzle-math/cube4x4x4/reduction-search.ts'));
  // Imported here and not at the top because `doMock` is not hoisted and reaches only later
  // imports.
  const { generateSeededScramble: generate } = await import('./seeded-scrambles.ts');
  const ticket = { seed: 'abc', index: 0, revision: 0 };
  await expect(generate({ event: '444', ticket, drill: undefined })).rejects.toThrow('out of memory');
});
