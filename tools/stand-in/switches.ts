/**
 * Makes routes of a stand-in misbehave. Only tests import this, and nothing reaches it over the network.
 *
 * Each switch is for the requests whose path begins with the given one, and holds until `reset`. A late answer is made
 * at once and delivered late, as on a bad network: what was asked for has happened.
 */
import { setTimeout as delay } from 'node:timers/promises';
import type { Answer, StandIn } from './stand-in.ts';

type Fault = (answer: () => ReturnType<Answer>) => ReturnType<Answer>;

export class Switches {
  #faults: { path: string; fault: Fault; times: number }[] = [];
  #releases: (() => void)[] = [];

  constructor(standIn: StandIn) {
    standIn.answerApi = this.#around(standIn.answerApi);
    standIn.answerSite = this.#around(standIn.answerSite);
  }

  slow(path: string, milliseconds: number, times = Infinity): void {
    this.#add(path, times, async (answer) => (await Promise.all([answer(), delay(milliseconds)]))[0]);
  }

  /** The route does not hear of the request. */
  fail(path: string, status: number, times = Infinity): void {
    this.#add(path, times, () => Response.json({ error: 'switched to fail' }, { status }));
  }

  /** The headers and the first byte arrive, the rest only at `reset`. */
  stall(path: string, times = Infinity): void {
    this.#add(path, times, async (answer) => {
      const { released } = this.#gate();
      const response = await answer();
      const bytes = new Uint8Array(await response.arrayBuffer());
      const { readable, writable } = new TransformStream<Uint8Array, Uint8Array>();
      const writer = writable.getWriter();
      const send = async () => {
        await writer.write(bytes.subarray(0, 1));
        await released;
        await writer.write(bytes.subarray(1));
        await writer.close();
      };
      send().catch(() => {}); // the caller has given up, as it should
      return new Response(readable, response);
    });
  }

  /** Keeps the next answer back, so that later ones overtake it. `made` settles once it is ready to go. */
  hold(path: string): { made: Promise<void>; release(): void } {
    const { released, release } = this.#gate();
    const made = new Promise<void>((resolve) => {
      this.#add(path, 1, async (answer) => {
        const response = await answer();
        resolve();
        await released;
        return response;
      });
    });
    return { made, release };
  }

  /** All is well again, and what was kept back goes out. */
  reset(): void {
    this.#faults = [];
    for (const release of this.#releases.splice(0)) release();
  }

  #add(path: string, times: number, fault: Fault): void {
    this.#faults.push({ path, fault, times });
  }

  #gate() {
    const released = new Promise<void>((resolve) => this.#releases.push(resolve));
    return { released, release: this.#releases.at(-1)! };
  }

  #around(answer: Answer): Answer {
    return (request) => {
      const { pathname } = new URL(request.url);
      const due = this.#faults.find(({ path, times }) => times > 0 && pathname.startsWith(path));
      if (!due || request.method === 'OPTIONS') return answer(request);
      due.times--;
      return due.fault(() => answer(request));
    };
  }
}
