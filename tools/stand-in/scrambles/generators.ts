/**
 * The project's own scramblers and solvers, in a thread that starts when the first scramble is wanted: the server is up
 * without them, and answers on while they search. They are bundled first, for the reason that tools/run.mjs gives.
 */
import { once } from 'node:events';
import { fileURLToPath } from 'node:url';
import { Worker } from 'node:worker_threads';
import { HTTPException } from 'hono/http-exception';
import { build, type Rolldown } from 'vite';
import type { Jobs } from './generators.worker.ts';

async function startThread(): Promise<Worker> {
  const { output } = (await build({
    configFile: false,
    logLevel: 'warn',
    ssr: { noExternal: true },
    build: {
      ssr: fileURLToPath(new URL('./generators.worker.ts', import.meta.url)),
      write: false,
      target: 'node20',
      rolldownOptions: { output: { format: 'cjs', codeSplitting: false } },
    },
  })) as Rolldown.RolldownOutput;
  return new Worker(output[0].code, { eval: true });
}

export class Generators {
  #thread: Promise<Worker> | undefined;
  #isClosed = false;
  /** Settles with the job that was asked for last. */
  #queue: Promise<unknown> = Promise.resolve();

  run<Name extends keyof Jobs>(name: Name, input: string): Promise<Awaited<ReturnType<Jobs[Name]>>> {
    const job = this.#queue.then(() => this.#ask(name, input));
    this.#queue = job;
    // Those waiting behind a failed job fail with it, or each would bundle the same broken code again.
    job.catch(() => {
      if (this.#queue === job) this.#queue = Promise.resolve();
    });
    return job as Promise<Awaited<ReturnType<Jobs[Name]>>>;
  }

  async close(): Promise<void> {
    this.#isClosed = true;
    const thread = await this.#thread?.catch(() => undefined); // one that never started needs no stopping
    await thread?.terminate();
  }

  /** A job that fails ends the thread, and the next one starts another. */
  async #ask(name: string, input: string): Promise<unknown> {
    if (this.#isClosed) throw new HTTPException(503, { message: 'server stopped' });
    try {
      this.#thread ??= startThread();
      const thread = await this.#thread;
      thread.postMessage({ name, input });
      return (await once(thread, 'message'))[0];
    } catch (error) {
      this.#thread = undefined;
      throw error;
    }
  }
}
