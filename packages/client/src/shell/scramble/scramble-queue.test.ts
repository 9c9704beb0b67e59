/*
 * Runs the scramble queue with a real supply and root store, while sources and generators are
 * simple functions. The start helper builds these and makes the first slot; a test then changes
 * settings or steps through the queue, and compares the text shown, its identity and whether the
 * timer may start. Slots are mostly filled asynchronously, so pending work has to finish before a
 * result is read.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import type { TimerSettings } from '../../records/settings/timer-settings.ts';
import { defaultTimerSettings } from '../../records/settings/timer-settings-record.ts';
import type { ScrambleSourceKind, TimerData } from '../../records/timer-records.ts';
import type { ScrambleRequest, ScrambleResult } from '../../scramble/scramble-providers.ts';
import type { ScrambleSources } from '../../scramble/scramble-sources.ts';
import { ScrambleSupply } from '../../scramble/scramble-supply.ts';
import { settingsOf } from '../core/root-selectors.ts';
import { createRootStore } from '../core/root-store.ts';
import { ScrambleQueue } from './scramble-queue.ts';

/**
 * By the time setImmediate fires, chains of already resolved promises have run through. Fake
 * timers replace setImmediate as well, so a test that uses them can't wait on this.
 */
const settled = () => new Promise((resolve) => setImmediate(resolve));

const nothing = () => undefined;
/**
 * Rejects, so that a source asked by mistake can't supply a scramble unnoticed.
 */
const refuse = () => Promise.reject(new Error('scramble source unavailable'));

/** Sources that no setting asks for. */
const idle: ScrambleSources = {
  // Solo is the default because optimal and difficulty scrambles are passed over otherwise; one
  // row of the table below turns it off to show that.
  isSolo: () => true,
  seeded: { ticket: nothing, next: refuse },
  optimal: { account: nothing, prefetch: nothing, retry: nothing, next: refuse },
  drills: { active: nothing, generate: refuse },
  difficulty: { spec: nothing, prefetch: nothing, retry: nothing, next: refuse },
  official: {
    isAvailable: false,
    identity: (event: string) => event,
    isCompetitionUnindexed: () => false,
    take: nothing,
    cancelSource: nothing,
    next: refuse,
  },
  bySteps: { request: nothing, next: refuse },
};

function start(source: ScrambleSourceKind, first: Partial<TimerSettings> = {}, sources: Partial<ScrambleSources> = {}) {
  const root = createRootStore('en', 800);
  // One count for all events and for both next and generate, so a number such as #53 tells how
  // many scrambles the queue has asked for in all.
  let count = 0;
  const next = async ({ event }: ScrambleRequest): Promise<ScrambleResult> => {
    const metadata = { caseId: 'T', solutionAlg: '' };
    return { ok: true, event, kind: 'generated', provider: 'vortal', scramble: `${event} #${++count}`, metadata };
  };
  const supply = new ScrambleSupply(
    () => settingsOf(root.getState()),
    { ...idle, ...sources },
    { take: () => undefined, next, generate: next, reset: () => {} },
    {
      // Only the eg set has a scramble at hand. Another one, such as cll, gets empty text here and
      // then a promise that never settles, which the test of the 12 seconds relies on.
      take: (type) => (type === 'eg' ? 'set eg' : ''),
      nextSpecial222Scramble: () => new Promise(() => {}),
    },
  );
  const queue = new ScrambleQueue(root, supply);
  // Patches add up, as each is laid over the settings now in the store. Nothing here subscribes to
  // the store, so follow() has to be called by hand.
  function change(patch: Partial<TimerSettings>) {
    root.setState({ timerData: { settings: { ...settingsOf(root.getState()), ...patch } } as TimerData });
    queue.follow();
  }
  // Set before change(), whose follow() makes the first slot; the other way round that slot would
  // be made for the store's initial source.
  root.setState({ scrambleSource: source });
  change({ ...defaultTimerSettings('en'), ...first });
  // A notice goes before the scramble, so expecting a scramble also proves that there is no
  // notice.
  const shown = async () => settled().then(() => queue.notice?.message.en ?? queue.current?.scramble);
  return { root, queue, change, shown };
}

/**
 * The expected identity writes this as std/cross|WY|best|4.6: the colors in a fixed order,
 * whichever way they are given, and the range from lo to hi as 4.6.
 */
const spec = { variant: 'std', stage: 'cross', colors: 'YW', slot: 'best', lo: 4, hi: 6 } as const;
const record = {
  competitionId: 'A',
  competitionName: 'A',
  eventId: '333',
  roundTypeId: 'f',
  groupId: '',
  isExtra: false,
  scrambleNumber: 1,
  scramble: 'official',
};
/**
 * Each source answers at once with a text of its own, so the scramble shown tells which of them
 * was used.
 */
const all = {
  seeded: { ticket: () => ({ seed: 's', index: 4, revision: 1 }), next: async () => ({ scramble: 'seeded' }) },
  optimal: {
    ...idle.optimal,
    account: () => ({ pending: false, key: 'u7' }),
    next: async () => ({ kind: 'ready', scramble: 'optimal' }),
  },
  drills: { active: () => ({ type: 'pll', id: 'T' }), generate: async () => 'drill' },
  difficulty: { ...idle.difficulty, spec: () => spec, next: async () => ({ kind: 'ready', scramble: 'hard' }) },
  official: { ...idle.official, next: async () => ({ slotId: 'slot', record }) },
  bySteps: { request: () => ({ event: '222', metric: 'face', lo: 3, hi: 4 }), next: async () => 'steps' },
} satisfies Partial<ScrambleSources>;
const { seeded, optimal, drills, difficulty, official, bySteps } = all;

// The sources in a row beyond the expected one are there to be passed over. With the wca kind,
// official goes before seeded for 333; for ivy the seeded one is used, and without it the
// generated "ivy #1".
describe('the first source that applies fills the slot', () => {
  test.each<[string, ScrambleSourceKind, Partial<TimerSettings>, Partial<ScrambleSources>, string | RegExp]>([
    ['mine', 'manual', { manualScrambles: 'mine' }, all, /^manual\|333\|.+\|0$/],
    [
      'seeded',
      'random',
      {},
      all,
      '["seed","random","333","s",1,"none","optimal","full",null,null,{"type":"pll","id":"T"}]',
    ],
    ['optimal', 'random', {}, { optimal, drills, difficulty }, 'random|333|optimal|drill:pll:T'],
    ['drill', 'wca', {}, { drills, official }, 'drill|333|pll:T'],
    [
      'hard',
      'random',
      { wcaUseOptimal: false },
      { optimal, difficulty },
      'random|333|difficulty:std/cross|WY|best|4.6',
    ],
    ['official', 'wca', {}, { seeded, optimal, difficulty, official }, 'slot'],
    ['seeded', 'wca', { event: 'ivy' }, { seeded, official }, /^\["seed","wca","ivy"/],
    ['ivy #1', 'wca', { event: 'ivy' }, { official }, 'wca|ivy'],
    [
      'steps',
      'random',
      { event: '222', genByStepsOn: true },
      { bySteps },
      'random|222|optimal|full|byst|222|face|3.4|optimal',
    ],
    ['set eg', 'random', { event: '222', scramble222Type: 'eg' }, { bySteps }, /^random\|222\|optimal\|eg\|$/],
    ['oll #1', 'random', { event: 'oll', ollSubset: ['1'], cnMode: 'six' }, {}, 'random|oll|["1"]|cn:six'],
    ['333 #1', 'random', {}, { optimal, difficulty, isSolo: () => false }, /^random\|333\|$/],
    ['333 #1', 'random', { syncSeed: 's', genDiffOn: true }, {}, /^random\|333\|$/],
  ])('%s, from the %s source with %j', async (scramble, source, settings, sources, identity) => {
    const { queue, shown } = start(source, settings, sources);
    // Array elements are evaluated in order, so canStartTimer is read only after shown() has
    // waited.
    expect([await shown(), queue.canStartTimer]).toEqual([scramble, true]);
    // A string needs only to be contained in the identity. Rows for a plain scramble therefore use
    // an expression ending in $, since "random|333|" is also found in "random|333|optimal".
    expect(queue.current?.sourceSnapshot.identity).toMatch(identity);
  });
});

test.each<[string, Partial<TimerSettings>, Partial<ScrambleSources>]>([
  ['case sets', { scramble222Type: 'cll' }, {}],
  ['steps', { genByStepsOn: true }, { bySteps: { ...bySteps, next: () => new Promise(() => {}) } }],
])('a 2x2x2 slot waits 12 seconds for a silent worker of %s', async (_, settings, sources) => {
  // The fake clock has to be in place before start(), which fills the first slot and so begins the
  // wait. The real one comes back even when an expectation fails.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { queue } = start('random', { event: '222', ...settings }, sources);
  // One millisecond short of 12,000 there must be no failure yet; the next one brings it. The
  // async form also lets promise callbacks run between timers.
  await vi.advanceTimersByTimeAsync(11_999);
  expect(queue.current?.failure).toBeUndefined();
  await vi.advanceTimersByTimeAsync(1);
  expect(queue.current?.failure).toMatchObject({ code: 'generation-failed', retryable: true });
});

test.each([
  ['pll', 'T'],
  ['ll', undefined],
] as const)('a slot of %s remembers the case %s', async (event, caseId) => {
  // The generator reports case T for both events, so the undefined for ll shows that the case is
  // kept only where it applies.
  const { queue, shown } = start('random', { event });
  expect([await shown(), queue.current?.caseId]).toEqual([`${event} #1`, caseId]);
});

const fail = () => Promise.reject(new Error('down'));

test.each<[string, string, Partial<ScrambleSources>]>([
  ['333 #1', 'random|333|', {}],
  ['drill', 'drill|333|pll:T', { drills }],
  ['hard', 'random|333|difficulty:std/cross|WY|best|4.6', { difficulty }],
])(
  '"%s" stands in for an optimal scramble that fails, and is recorded as what it is',
  async (plain, identity, more) => {
    // Only the first request fails. The next slot gets the usual answer, which is why advancing
    // shows "optimal" and no mark.
    const next = vi.fn<ScrambleSources['optimal']['next']>(optimal.next).mockImplementationOnce(fail);
    const { queue, shown } = start('random', {}, { ...more, optimal: { ...optimal, next } });
    expect([await shown(), queue.canStartTimer]).toEqual([plain, true]);
    // Here the identity is compared in full, so a plain scramble must not carry the optimal part
    // that its slot asked for.
    expect(queue.current).toMatchObject({ nonOptimal: true, sourceSnapshot: { identity } });
    queue.advanceScramble();
    expect([await shown(), queue.current?.nonOptimal]).toEqual(['optimal', undefined]);
  },
);

// The flag is whether another try is offered. Getting nothing isn't judged alike: a drill without
// a scramble is final, while an empty date range or an empty answer by steps may be tried again.
// For official scrambles, finding none and failing to load have different messages.
test.each<[string, boolean, ScrambleSourceKind, Partial<ScrambleSources>]>([
  ['Generating optimal scramble', false, 'random', { optimal: { ...optimal, account: () => ({ pending: true }) } }],
  ['Could not generate a scramble.', false, 'random', { drills: { ...drills, generate: async () => undefined } }],
  [
    'This difficulty is too rare to find quickly.',
    true,
    'random',
    { difficulty: { ...difficulty, next: async () => ({ kind: 'unavailable', reason: 'rare' }) } },
  ],
  ['No WCA scrambles in this date range', true, 'wca', { official: { ...official, next: async () => undefined } }],
  ['Could not load real competition scrambles.', true, 'wca', { official: { ...official, next: fail } }],
  ['Could not generate a move-count scramble.', true, 'random', { bySteps: { ...bySteps, next: async () => '' } }],
])('without a scramble the timer cannot start: "%s"', async (message, retryable, source, sources) => {
  const { queue, shown } = start(source, {}, sources);
  expect([await shown(), queue.notice?.retryable, queue.canStartTimer]).toEqual([message, retryable, false]);
});

test('a session that comes or goes leaves the shown scramble; a change of the setting does not', async () => {
  let session: ReturnType<ScrambleSources['optimal']['account']>;
  const { root, queue, change, shown } = start('random', {}, { optimal: { ...optimal, account: () => session } });
  // Waits first, because only a ready slot is carried over. The account is copied, as the queue
  // tells a new session by the object and not by its contents.
  async function shownAfter(next: typeof session) {
    await settled();
    session = next;
    root.setState(({ account }) => ({ account: { ...account } }));
    queue.follow();
    return [await shown(), queue.canStartTimer, queue.current?.nonOptimal, queue.current?.sourceSnapshot.identity];
  }
  // The plain scramble came before the session, so it stays but is now marked as not optimal.
  expect(await shownAfter(optimal.account())).toEqual(['333 #1', true, true, 'random|333|']);
  queue.advanceScramble();
  // Pending, gone and back again: the optimal scramble stays through all three, and the mark stays
  // false.
  for (const next of [{ pending: true } as const, undefined, optimal.account()]) {
    expect(await shownAfter(next)).toEqual(['optimal', true, false, 'random|333|optimal']);
  }
  change({ wcaUseOptimal: false });
  // The account is the same object this time, so the slot is replaced. The number is 2 because the
  // optimal scramble wasn't counted.
  expect(await shown()).toBe('333 #2');
});

test('another try asks for the same seeded scramble', async () => {
  let index = 0;
  const next = vi.fn<ScrambleSources['seeded']['next']>(async ({ ticket }) => ({ scramble: `number ${ticket.index}` }));
  next.mockRejectedValueOnce(new Error('late'));
  const { queue, shown } = start('random', {}, { seeded: { ticket: () => ({ seed: 's', index, revision: 0 }), next } });
  await settled();
  // The ticket on offer moves on, but the failed slot keeps the one it asked with, so the refill
  // still gives number 0 and only the next slot takes number 1.
  index = 1;
  queue.refill();
  expect(await shown()).toBe('number 0');
  queue.advanceScramble();
  expect(await shown()).toBe('number 1');
});

test('a failed seeded scramble that the next slot has shown does not come twice', async () => {
  let index = 0;
  const next = vi.fn<ScrambleSources['seeded']['next']>(async ({ ticket }) => {
    // Moves on only when a scramble is delivered; the rejected first call never gets here, so the
    // index stays 0.
    index = ticket.index + 1;
    return { scramble: `number ${ticket.index}` };
  });
  next.mockRejectedValueOnce(new Error('down'));
  const { queue, shown } = start('random', {}, { seeded: { ticket: () => ({ seed: 's', index, revision: 0 }), next } });
  await settled();
  queue.advanceScramble();
  expect(await shown()).toBe('number 0');
  queue.previous();
  // Ticket 0 was shown by the second slot meanwhile, so the first one gives up its own and asks
  // anew, which brings number 1.
  queue.refill();
  expect(await shown()).toBe('number 1');
});

test('the history holds the last fifty, until a change that concerns the scrambles', async () => {
  const { root, queue, change, shown } = start('random');
  // The first slot and 50 advances make 51, one more than is kept, so #1 drops out.
  for (let i = 1; i <= 50; i++) await settled().then(() => queue.advanceScramble());
  change({ theme: 'dark', scramble222Mode: 'wca' });
  // More steps than there are slots: the surplus ones do nothing and leave #2, the oldest.
  for (let i = 0; i < 60; i++) queue.previous();
  expect(await shown()).toBe('333 #2');
  queue.replay(' R U ');
  expect([await shown(), queue.current?.sourceSnapshot.kind, queue.canStartTimer]).toEqual(['R U', 'manual', true]);
  // This slot takes #52 though it is never looked at, so the first of 444 is #53. The length of 1
  // shows that the history began anew.
  queue.advanceScramble();
  change({ event: '444' });
  expect([await shown(), root.getState().scrambleHistory.list.length]).toEqual(['444 #53', 1]);
});

test('the manual list goes round, starts anew when edited, and may be empty', () => {
  const { queue, change } = start('manual', { manualScrambles: 'a\n\n b \r\nc' });
  // Reads the scramble before advancing and throws the second element away. Blank lines and outer
  // spaces don't count, so the three entries repeat as a, b, c, a, b.
  const lines = Array.from({ length: 5 }, () => [queue.current?.scramble, queue.advanceScramble()][0]);
  // The queue stands at c by now; the edited list begins at its first line again.
  change({ manualScrambles: 'a\nb\nd' });
  expect([...lines, queue.current?.scramble]).toEqual(['a', 'b', 'c', 'a', 'b', 'a']);
  change({ manualScrambles: '' });
  // With the manual source a missing text doesn't keep the timer from starting.
  expect([queue.current?.scramble, queue.canStartTimer]).toEqual(['', true]);
});
