/*
 * Runs both workers as real module workers and compares their replies to posted messages. Each
 * test starts its own worker, which is terminated when the test ends.
 */
import { expect, onTestFinished, test } from 'vitest';

/** Sends one message at a time; fails when the worker does. */
function talkTo(worker: Worker): (message: unknown) => Promise<unknown> {
  onTestFinished(() => worker.terminate());
  // Each call replaces the handlers of the one before, so a reply must be awaited before the next
  // message is sent; otherwise the earlier promise would never settle.
  return (message) =>
    new Promise((resolve, reject) => {
      worker.onmessage = ({ data }) => resolve(data);
      worker.onerror = (event) => {
        // Keeps the browser from also reporting the worker's error as uncaught on the page.
        event.preventDefault();
        reject(new Error(event.message));
      };
      worker.postMessage(message);
    });
}

const scramble = expect.stringMatching(/^([URFDLB][2']? *){10,}$/);

test('the scrambler worker answers with a scramble, a Square-1 solution or an error', async () => {
  const ask = talkTo(new Worker(new URL('./scrambler.worker.ts', import.meta.url), { type: 'module' }));
  expect(await ask({ id: 1, key: '333' })).toEqual({ id: 1, result: scramble });
  expect(await ask({ id: 2, op: 'solve', key: 'sqrs', scramble: '(2,0)' })).toEqual({ id: 2, result: '(-2,0)' });
  expect(await ask({ id: 3, key: '__proto__' })).toEqual({ id: 3, error: 'unknown scramble key: __proto__' });
});

test('the library worker reports a failed command and goes on answering', async () => {
  const ask = talkTo(new Worker(new URL('./library.worker.ts', import.meta.url), { type: 'module' }));
  // The command throws inside the worker, so no reply is posted and the promise rejects through
  // `onerror`.
  await expect(ask([1, 'scramble', ['constructor']])).rejects.toThrow('unknown scramble key: constructor');
  expect(await ask([2, 'scramble', ['333']])).toEqual([2, 'scramble', scramble]);
});
