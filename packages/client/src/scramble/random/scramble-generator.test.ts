/*
 * Drives the generator with a search that lasts a set time on a fake clock, and with workers whose
 * replies are sent by hand. The tests follow what a change of event drops or lets finish, and
 * which workers outlive a scramble. The search lane belongs to the module, so all the generators
 * made here share it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { FakeWorker } from '../../base/workers/worker-fixtures.ts';
import { createScrambleGenerator } from './scramble-generator.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(async () => {
  // Lets pending searches finish while the clock is still fake, or they would hold the shared lane
  // in the next test.
  await vi.runAllTimersAsync();
  vi.useRealTimers();
});
const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms);

function start(searchMs = 1000) {
  const workers: FakeWorker[] = [];
  const searched: string[] = [];
  const generator = createScrambleGenerator({
    createWorker: () => workers[workers.push(new FakeWorker()) - 1]!,
    // The number is taken when the search starts, not when it ends, so #2 is the second one begun.
    generateVortalScramble: (id) =>
      new Promise((resolve) => setTimeout(resolve, searchMs, `${id} #${searched.push(id)}`)),
  });
  const answer = (worker: FakeWorker, scramble: string) =>
    worker.reply({ id: worker.sent.at(-1)?.id, ok: true, value: { scramble } });
  return { generator, workers, searched, answer };
}

test('flicking through events leaves one search ahead of the wanted one, and the next is kept ready', async () => {
  const { generator, searched } = start();
  // These requests take 500 ms in all, so the first search is still running when 333 is asked for.
  // The 2500 ms below cover its last 500 and two searches of 1000.
  for (let i = 0; i < 100; i++) {
    void generator.next({ event: i % 2 ? '555' : '444' });
    await pass(5);
  }
  const wanted = generator.next({ event: '333' });
  await pass(2500);
  expect([await wanted, generator.take({ event: '333' })]).toMatchObject([
    { scramble: '333 #2' },
    { scramble: '333 #3' },
  ]);
  expect(searched).toEqual(['444', '333', '333']);
});

test('the time of a request counts from when it is sent', async () => {
  const { generator } = start(50_000);
  void generator.next({ event: '444' });
  await pass();
  const wanted = generator.next({ event: '333' });
  // The wanted search waits 50 s for the lane and then runs for 50 s, which would break the
  // provider's limit of 60 s if waiting counted.
  await pass(100_000);
  expect(await wanted).toMatchObject({ scramble: '333 #2' });
});

test('another event keeps the worker and its tables; a crash brings a new one', async () => {
  const { generator, workers, answer } = start();
  const left = generator.next({ event: '222' });
  await pass();
  const wanted = generator.next({ event: 'ivy' });
  answer(workers[0]!, 'of the 2x2');
  await pass();
  expect(workers[0]).toMatchObject({
    isEnded: false,
    sent: [{ request: { event: '222' } }, { request: { event: 'ivy' } }],
  });
  // The crash fails the first ivy call; the second, kept back until then, goes to a new worker and
  // serves the same waiter.
  workers[0]!.dispatchEvent(new Event('error'));
  await pass();
  answer(workers[1]!, 'of the ivy');
  expect([await left, await wanted]).toMatchObject([{ code: 'generation-failed' }, { scramble: 'of the ivy' }]);
});

test('a single scramble leaves no worker behind, and events without a generator start none', async () => {
  const { generator, workers, answer } = start();
  expect(generator.take({ event: 'custom' })).toMatchObject({ kind: 'manual' });
  const single = generator.generate({ event: '222' });
  await pass();
  answer(workers[0]!, 'R U');
  expect([await single, workers]).toMatchObject([{ scramble: 'R U' }, [{ isEnded: true }]]);
});
