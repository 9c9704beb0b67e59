/*
 * Drives the client against a fake `Worker` built on a `MessageChannel`, so that starts, greetings
 * and calls can be watched in order. One end of the channel answers as the worker's service, the
 * other is what the client takes for its worker. Both tests read the order from `heard`.
 */
import { expose } from 'comlink';
import { afterEach, expect, test, vi } from 'vitest';
import { WORKER_READY } from './worker-ready.ts';

/** A new client whose workers greet with these messages in turn; `heard` lists their starts and the calls to them. */
async function clientWith(greetings: readonly string[]) {
  const heard: string[] = [];
  const note = (name: string) => (value: unknown) => {
    heard.push(`${name} ${value}`);
    return 'R U';
  };
  let starts = 0;
  // A plain function, since `new` refuses arrow functions; the object it returns replaces `this`.
  vi.stubGlobal('Worker', function Worker() {
    heard.push('start');
    const { port1, port2 } = new MessageChannel();
    const api = {
      setDebugMeasurePerf: note('log'),
      setScramblePrefetchLevel: note('ahead'),
      randomScrambleStringForEvent: note('scramble'),
    };
    expose(api, port2);
    port2.postMessage(greetings[starts++]);
    return Object.assign(port1, { terminate: () => port1.close() });
  });
  // The client keeps its started worker in a module variable, so each test needs a fresh import.
  vi.resetModules();
  return { heard, ...(await import('./search-client.ts')) };
}

afterEach(() => vi.unstubAllGlobals());

test('early calls share one worker, which is set up first; a wrong greeting costs another start', async () => {
  const { heard, randomScrambleForEvent } = await clientWith(['hello', WORKER_READY]);
  const scrambles = await Promise.all([randomScrambleForEvent('333'), randomScrambleForEvent('444')]);
  expect(scrambles.map(String)).toEqual(['R U', 'R U']);
  // 'hello' spoils the first start; the second sends both settings before either scramble.
  expect(heard).toEqual(['start', 'start', 'log true', 'ahead auto', 'scramble 333', 'scramble 444']);
});

test('three failed starts fail the calls that waited; the next call starts anew', async () => {
  const { heard, randomScrambleForEvent } = await clientWith(['a', 'b', 'c', WORKER_READY]);
  const failure = 'Module worker instantiation failed. There are no more fallbacks available.';
  await Promise.all(['333', '444'].map((event) => expect(randomScrambleForEvent(event)).rejects.toThrow(failure)));
  // Both waiting calls share the same three attempts, hence three starts and not six.
  expect(heard).toEqual(['start', 'start', 'start']);
  expect(String(await randomScrambleForEvent('333'))).toBe('R U');
});
