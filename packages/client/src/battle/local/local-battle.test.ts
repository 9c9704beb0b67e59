/*
 * Runs whole local battles against a fake clock and an in-memory store, then compares what the
 * view shows with what the store holds. `open` starts a battle and returns helpers that press,
 * wait and release, so tests speak of solves instead of single events. Opening again over the same
 * store plays the part of a reload or a second window. Handlers get their moments as arguments, so
 * a test can report an event later than it happened. The tests at the end check the table and the
 * key and settings loaders, mostly without a battle.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { scrambleToFacelets } from '../../puzzles/training/packed-cubie.ts';
import { BattleHands } from './battle-hands.ts';
import { assignBattleKey, createLocalBattleKeyStore, DEFAULT_LOCAL_BATTLE_KEYS } from './battle-keys.ts';
import { buildLocalBattleCsv, localBattlePlayerStats, parseLocalBattleRounds } from './battle-rounds.ts';
import type { LocalBattleScrambleProvider } from './battle-scrambles.ts';
import { loadBattleSettings } from './battle-settings.ts';
import { activeBattlePlayers, type BattlePenalty } from './battle-state.ts';
import { LocalBattle } from './local-battle.ts';

const ROUNDS = 'tavrinel_local_battle_rounds_v1';

/**
 * `room` limits the length of each single value, not the total. Entries given to the constructor
 * and direct calls of `set` bypass it, so a test can plant a text that `setItem` would refuse.
 */
class SmallStore extends Map<string, string> {
  room = Infinity;
  getItem = (key: string) => this.get(key) ?? null;
  removeItem = (key: string) => void this.delete(key);
  setItem = (key: string, value: string) => {
    // Thrown before the write, so the former value stays, as with a full browser storage.
    if (value.length > this.room) throw new Error('quota');
    this.set(key, value);
  };
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => vi.useRealTimers());

/**
 * Even `pass()` with 0 ms lets pending promises settle, which stores and scrambles need before a
 * test looks at them.
 */
const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms);

async function open(count = 2, storage = new SmallStore(), provider?: LocalBattleScrambleProvider) {
  let served = 0;
  const battle = new LocalBattle(storage);
  // Each scramble tells its place in the sequence: the first is 'R U', the second 'R U U'. A test
  // can thus see which request a solve belongs to.
  battle.play(count, provider ?? (async () => ({ scramble: `R${' U'.repeat(++served)}` })));
  await pass();
  const hands = new BattleHands(battle);
  const view = battle.view.getState;
  const players = () => activeBattlePlayers(view().battle);
  // The player's id serves as the finger's id too. Down and up share one moment, so a tap can stop
  // a run but is too short to ready a timer.
  const tap = (id: number, atMs = performance.now()) => {
    hands.down(id, id, atMs);
    hands.up(id, atMs);
  };
  async function start(id: number) {
    hands.down(id, id, performance.now());
    // The battle's hold timer has to fire before the finger lifts, or the release would not start
    // the run.
    await pass(300);
    hands.up(id, performance.now());
  }
  async function solve(id: number, ms: number) {
    await start(id);
    await pass(ms);
    tap(id);
    // Outlasts the time in which a new press counts as a bounce, and lets the next scramble arrive
    // if this solve ended the round.
    await pass(300);
  }
  // Players solve one after another in order of id, so the round ends with the last time given.
  async function race(...times: number[]) {
    for (const [id, ms] of times.entries()) await solve(id, ms);
  }
  const phases = () => players().map(({ timer }) => timer.phase);
  // The parser refuses a list with an unsound round, so a test that reads through here also proves
  // the stored text sound as a whole.
  const stored = () => parseLocalBattleRounds(JSON.parse(storage.get(ROUNDS) ?? '[]'))!;
  const storedTimes = () => stored().map(({ attempts }) => attempts.map(({ solve }) => solve.timeMs));
  return { battle, storage, hands, view, players, tap, start, solve, race, phases, stored, storedTimes };
}

// In the first case 9000 + 2000 ties with both 11000s, so all three win. In the third, 10000 +
// 2000 = 12000 beats 12001. Where everybody has a dnf, nobody wins.
test.each<[number[], BattlePenalty[], number[]]>([
  [
    [9000, 11000, 11000],
    ['+2', 'ok', 'ok'],
    [0, 1, 2],
  ],
  [[10000, 9000], ['ok', 'dnf'], [0]],
  [[10000, 12001], ['+2', 'ok'], [0]],
  [[5000, 6000], ['dnf', 'dnf'], []],
])('%j with %j is stored once, on the scramble solved, and won by %j', async (times, penalties, winners) => {
  const { battle, race, stored, players } = await open(times.length);
  await race(...times);
  // The round is complete and stored by now, so each change has to replace it under its id instead
  // of adding another.
  for (const [playerId, penalty] of penalties.entries()) battle.dispatch({ type: 'set-penalty', playerId, penalty });
  await pass();
  expect(stored()).toMatchObject([
    { winners, attempts: times.map((timeMs) => ({ solve: { timeMs, scramble: 'R U' } })) },
  ]);
  // The next scramble is already shown while the old result stays, which is why the stored solve
  // must keep the scramble it was done on.
  expect(players()[0]).toMatchObject({ scramble: 'R U U', result: { timeMs: times[0] } });
});

test('a bouncing finger neither stops a run just begun nor wipes a round just ended', async () => {
  const { hands, tap, start, solve, phases } = await open();
  await solve(0, 5000);
  await start(1);
  const startMs = performance.now();
  // Only 100 ms into the run, so the tap is taken for a bounce and player 1 runs on.
  tap(1, startMs + 100);
  expect(phases()).toEqual(['stopped', 'running']);
  // Fingers 7 and 8 both belong to player 1, and their downs and ups overlap.
  hands.down(7, 1, startMs + 101);
  await pass(1000);
  hands.down(8, 1, startMs + 1101);
  hands.up(7, startMs + 1200);
  hands.up(8, startMs + 1200);
  await pass(1000);
  // 299 ms after the last lift at 1200, though the clock already stands at 2000: the moment of the
  // press decides, not the moment it is heard.
  tap(1, startMs + 1499);
  expect(phases(), 'a bounce heard after the rest').toEqual(['stopped', 'stopped']);
  // 300 ms after the lift at 1499, so this press counts. It opens a new round, which is why player
  // 0 goes back to idle.
  hands.down(7, 1, startMs + 1799);
  expect(phases(), 'a hold after the rest, whose stop was heard late').toEqual(['idle', 'holding']);
});

test('starting together waits for all, and the first release starts all at its moment', async () => {
  const { battle, hands, phases, players } = await open();
  battle.changeSettings({ syncStart: true });
  hands.down(0, 0, 0);
  await pass(1000);
  hands.down(1, 1, 1000);
  await pass(200);
  // Player 1 lets go after 200 ms, too soon to be ready. Player 0 goes on holding and must not
  // start alone.
  hands.up(1, 1200);
  await pass(1000);
  expect(phases()).toEqual(['holding', 'idle']);
  hands.down(1, 1, 2200);
  await pass(300);
  // Both are ready by now. The release at 2600 starts both, and the one at 2700 changes nothing.
  hands.up(0, 2600);
  hands.up(1, 2700);
  expect(players().map(({ timer }) => timer.startedAtMs)).toEqual([2600, 2600]);
});

test('switched on in the middle of a round, it does not wait for those who have finished', async () => {
  const { battle, solve, storedTimes } = await open();
  await solve(0, 5000);
  battle.changeSettings({ syncStart: true });
  // Player 0 has a result and holds nothing; waiting for that player would keep this run from ever
  // starting.
  await solve(1, 6000);
  expect(storedTimes()).toEqual([[5000, 6000]]);
});

test('a smart cube arms, starts and stops its holder, and goes on to the next who has no result', async () => {
  const { battle, view, phases, solve } = await open(3);
  await solve(2, 5000);
  battle.passCubeTo(1);
  // The first turn reaches the scrambled state and arms the timer; the second leaves it and starts
  // the run.
  battle.cubeTurned(performance.now(), scrambleToFacelets('R U'));
  battle.cubeTurned(performance.now(), scrambleToFacelets('R'));
  await pass(4000);
  battle.cubeSolved(performance.now());
  // After player 1 the search skips player 2, who has a result, and wraps round to player 0.
  expect([phases(), view().cubeHolder]).toEqual([['idle', 'stopped', 'stopped'], 0]);
});

test('a scramble that stalls fails and can be asked for again; a late one is dropped', async () => {
  // Collects the resolvers, so no request is answered until the test does it.
  const answers: ((answer: { scramble: string }) => void)[] = [];
  const { battle, view, players, start, phases } = await open(
    2,
    undefined,
    () => new Promise((give) => answers.push(give)),
  );
  // Without a scramble the hold has no effect, so both timers are still idle below.
  await start(0);
  await pass(12_000);
  expect([view().scrambleFailed, phases()]).toEqual([true, ['idle', 'idle']]);
  battle.retryScramble();
  battle.chooseEvent('222');
  await pass();
  // Answers 0, 1 and 2 belong to the first request, the retry and the new event. All arrive, and
  // only the last may be shown.
  for (const [index, give] of answers.entries()) give({ scramble: `answer ${index}` });
  await pass();
  expect(players()[1]).toMatchObject({ event: '222', scramble: 'answer 2' });
  expect(view().scrambleFailed).toBe(false);
});

test('a round that a reload interrupts goes on, and is stored once', async () => {
  const first = await open(3);
  await first.race(1000, 2000, 3000);
  await first.solve(1, 5000);
  first.battle.dispatch({ type: 'set-penalty', playerId: 1, penalty: '+2' });
  // This window's own source would begin again at 'R U'; the 'R U U' expected below can only come
  // from the resumed round.
  const second = await open(3, first.storage);
  await second.solve(0, 8000);
  await second.solve(2, 6000);
  // Player 1 has 5000 + 2000 = 7000, so the 6000 of player 2 wins.
  expect(second.stored()[1]).toMatchObject({
    winners: [2],
    attempts: [8000, 5000, 6000].map((timeMs) => ({ solve: { timeMs, scramble: 'R U U' } })),
  });
  // The finished round is no longer kept as an open one, so a third opening starts afresh.
  expect((await open(3, first.storage)).phases()).toEqual(['idle', 'idle', 'idle']);
  expect(localBattlePlayerStats(second.stored(), 3)[1]).toEqual({ playerId: 1, attempts: 2, bestMs: 2000, wins: 0 });
});

test('two windows that finish the same open round neither replace nor repeat each other’s times', async () => {
  const first = await open();
  await first.solve(0, 1000);
  const second = await open(2, first.storage);
  await first.solve(1, 2000);
  // The store already has [1000, 2000] from the other window. The 1000 resumed here is the same
  // solve, so player 0 is cleared and the 3000 waits for a new partner.
  await second.solve(1, 3000);
  expect([second.storedTimes().flat(), second.phases()]).toEqual([
    [1000, 2000],
    ['idle', 'stopped'],
  ]);
  // A third opening resumes the 3000 alone, and 4000 completes it as a round of its own.
  await (await open(2, first.storage)).solve(0, 4000);
  expect(first.storedTimes().flat()).toEqual([1000, 2000, 4000, 3000]);
});

test('a round that finds no room is reported, and goes with the next write beside those of another window', async () => {
  const { battle, storage, race, view, storedTimes } = await open();
  storage.room = 10;
  await race(1000, 2000);
  // The round is in the list on the screen but not in the store.
  expect([view().warning, battle.history.rounds.getState().length, storedTimes()]).toEqual([true, 1, []]);
  storage.room = Infinity;
  await (await open(2, storage)).race(3000, 4000);
  await race(5000, 6000);
  // Sorted because the round kept back is written behind the one the other window stored
  // meanwhile.
  expect([view().warning, storedTimes().flat().sort()]).toEqual([false, [1000, 2000, 3000, 4000, 5000, 6000]]);
});

test('a picture that finds no room leaves every setting as it was', async () => {
  const { battle, storage, view } = await open();
  battle.changeSettings({ bgColors: ['#ABCDEF', '', '', ''] });
  const before = new Map(storage);
  storage.room = 20;
  // Giving up the colour needs no room, but the picture's 26 characters exceed 20. Changes left
  // half done would show as a missing colour.
  battle.changeSettings({ bgColors: ['', '', '', ''], bgImages: ['data:image/png;base64,AAAA', '', '', ''] });
  expect([new Map(storage), view().warning, view().settings.bgColors[0]]).toEqual([before, true, '#ABCDEF']);
});

// The number counts the rounds left after one more race: one sound round and the new one, two
// rounds without their doubles and the new one, or the new one alone where the text is no JSON.
test.each<[string, (text: string) => string, number]>([
  ['an invalid round', (text) => text.replace('"timeMs":1000', '"timeMs":-1'), 2],
  ['a repeated round', (text) => `[${text.slice(1, -1)},${text.slice(1)}`, 3],
  ['a cut text', (text) => text.slice(0, -9), 1],
])('a history with %s is copied aside, and its sound rounds stay', async (_, spoil, count) => {
  const first = await open();
  await first.race(1000, 2000);
  await first.race(3000, 4000);
  const spoiled = spoil(first.storage.get(ROUNDS)!);
  // The first name for a copy is taken by another text, so the spoiled one has to go to the
  // second.
  first.storage.set(ROUNDS, spoiled).set(`${ROUNDS}_unreadable_1`, 'an earlier one');
  const { race, stored, storage } = await open(2, first.storage);
  await race(5000, 6000);
  expect(stored()).toHaveLength(count);
  expect([1, 2].map((copy) => storage.get(`${ROUNDS}_unreadable_${copy}`))).toEqual(['an earlier one', spoiled]);
});

test('where a spoiled history has no room for its copy, the spoiled round alone is put aside', async () => {
  const { storage, race, storedTimes } = await open();
  await race(1000, 2000);
  const spoiled = { id: 'spoiled', note: 'x'.repeat(1000) };
  storage.set(ROUNDS, JSON.stringify([spoiled, ...JSON.parse(storage.get(ROUNDS)!)]));
  // One character short of the whole text. The spoiled entry alone still fits, and so does the
  // list once that entry has left it.
  storage.room = storage.get(ROUNDS)!.length - 1;
  await race(3000, 4000);
  expect(storedTimes().flat()).toEqual([1000, 2000, 3000, 4000]);
  expect(JSON.parse(storage.get(`${ROUNDS}_unreadable_1`)!)).toEqual([spoiled]);
});

test('only deleting the round on the screen clears the screen', async () => {
  const { battle, race, stored, phases } = await open();
  await race(1000, 2000);
  await race(3000, 4000);
  // The older round goes first; the screen shows the later one and stays.
  await battle.deleteRound(stored()[0]!.id);
  expect(phases()).toEqual(['stopped', 'stopped']);
  await battle.deleteRound(stored()[0]!.id);
  expect([phases(), stored()]).toEqual([['idle', 'idle'], []]);
});

test('the table has a column group for each player, and quotes what needs it', () => {
  const solve = { id: 'a:0', event: 'sq1', timeMs: 12345.5, penalty: '+2', scramble: '(1,0)/', ts: 0 } as const;
  const attempts = [0, 1].map((playerId) => ({ playerId, solve }));
  // Two attempts in a table for three players: the third group stays empty but keeps its four
  // columns. The row ends with a line break, hence the empty `end`.
  const [head, row, end] = buildLocalBattleCsv([{ id: 'a', ts: 0, attempts, winners: [] }], 3).split('\r\n');
  expect(head).toMatch(/^\uFEFF#,Round ID,P1 Event,Player1\(ms\),P1 Penalty,P1 Scramble,.*,P3 Scramble,Date$/);
  expect([row, end]).toEqual(['1,a,sq1,12345.5,+2,"(1,0)/",sq1,12345.5,+2,"(1,0)/",,,,,1970-01-01T00:00:00.000Z', '']);
});

test('keys swap rather than repeat, and what is stored wrongly gives way to the defaults', async () => {
  expect(assignBattleKey(DEFAULT_LOCAL_BATTLE_KEYS, 3, 'Q')).toEqual([' ', 'Enter', 'p', 'Q']);
  expect(assignBattleKey(DEFAULT_LOCAL_BATTLE_KEYS, 3, 'Shift')).toEqual(DEFAULT_LOCAL_BATTLE_KEYS);
  // Each entry is one the loaders refuse, such as two keys that differ only in case, so the result
  // must equal that of an empty store.
  const storage = new SmallStore([
    ['tavrinel_local_battle_keys_v1', '["a","A","b","c"]'],
    ['battle_timerPrecision', '5'],
    ['battle_inspectionTime', '10'],
    ['battle_startDelay', '1500'],
    ['battle_bg_color_0', 'red'],
    ['battle_bg_img_0', 'https://example.com/a.png'],
  ]);
  expect(await createLocalBattleKeyStore(storage).load()).toEqual(DEFAULT_LOCAL_BATTLE_KEYS);
  expect(loadBattleSettings(storage)).toEqual(loadBattleSettings(new SmallStore()));
});
