/**
 * The workers of one pool and the jobs that wait for them.
 *
 * Workers start one at a time and only while jobs wait, since each loads its own copy of the tables. A solve is one
 * call that cannot be interrupted, so the only way to cancel it is to end its worker.
 */
import { bundledTablesUrl, engineFileUrl, XCROSS_TABLE_QUERY } from '@tavrinel/cross-engine/tables/addresses.ts';
import type { SolverNeed } from '@tavrinel/cross-engine/tables/catalogue.ts';
import { acquireXCrossTable } from '@tavrinel/cross-engine/tables/cross-engine-tables.ts';
import type {
  Answer,
  Interim,
  SolveRequest,
  SolverReply,
  SolverRequest,
} from '@tavrinel/cross-engine/workers/solver-protocol.ts';

export type FinalReply = Answer & { ms: number };

interface Job {
  readonly request: SolveRequest;
  readonly onInterim: ((interim: Interim) => void) | undefined;
  readonly fulfil: (reply: FinalReply) => void;
  readonly reject: (failure: unknown) => void;
}

interface Entry {
  readonly worker: Worker;
  /** A dead worker counts against the capacity, so that a job that crashes workers is not retried for ever. */
  life: 'starting' | 'ready' | 'dead';
  /** "at-start": it reports ready only once it has the table. */
  xcross: 'none' | 'at-start' | 'coming' | 'attached';
  job?: Job | undefined;
  attaching?: Promise<void> | undefined;
  /** Called when it has the table, or has died. */
  wake?: () => void;
}

const aborted = () => new Error('aborted');

/** Empty for a worker that could not be loaded: the browser doesn't say why. */
const crashText = ({ message, filename }: ErrorEvent, { life }: Entry): string =>
  message ||
  (filename && `load failed: ${filename}`) ||
  (life === 'starting' ? '' : 'worker crashed (可能内存不足 / out of memory)');

export class SolverWorkers {
  /** Settles with the first worker that is ready, or when all have failed before. */
  readonly ready: Promise<void>;
  isReady = false;
  private settleReady!: { fulfil: () => void; reject: (failure: unknown) => void };
  private entries: Entry[] = [];
  private queue: Job[] = [];
  private wantsXCross = false;
  private isTerminated = false;
  private cancellation = new AbortController();
  private lastId = 0;

  constructor(
    private readonly capacity: number,
    private readonly need: SolverNeed,
  ) {
    this.ready = new Promise((fulfil, reject) => {
      this.settleReady = { fulfil, reject };
    });
    // Nobody need wait for it: the jobs hear of a failure too.
    this.ready.catch(() => {});
    this.startWorker();
  }

  async run(request: Omit<SolveRequest, 'id'>, onInterim?: Job['onInterim']): Promise<FinalReply> {
    const { signal } = this.cancellation;
    if ((request.variant ?? 0) >= 1 && !this.hasXCross()) await this.ensureXCross();
    if (signal.aborted || this.isTerminated) throw aborted();
    return new Promise((fulfil, reject) => {
      this.queue.push({ request: { ...request, id: ++this.lastId }, onInterim, fulfil, reject });
      this.handOut();
    });
  }

  /** A worker that is still starting with the table gets no job before it has it, so it holds nobody up. */
  hasXCross(): boolean {
    const states = this.live.map(({ xcross }) => xcross);
    const isCovered = states.every((state) => state === 'attached' || state === 'at-start');
    return this.need !== 'cross' || (isCovered && states.includes('attached'));
  }

  /** Not for workers that join those with the table: these may be at long searches by then. */
  get isGettingXCross(): boolean {
    return !this.hasXCross() && this.live.some(({ xcross }) => xcross === 'coming' || xcross === 'at-start');
  }

  async ensureXCross(): Promise<void> {
    if (this.hasXCross()) return;
    if (this.isTerminated) throw aborted();
    const { signal } = this.cancellation;
    this.wantsXCross = true;
    if (this.live.length === 0) this.startWorker();
    await Promise.all(this.live.map((entry) => this.attach(entry))).catch((failure) => {
      throw signal.aborted ? aborted() : failure;
    });
  }

  clearQueue(failure: unknown = new Error('cancelled')): void {
    for (const job of this.queue.splice(0)) job.reject(failure);
  }

  /** Idle workers live on with their tables. */
  abort(): void {
    this.cancellation.abort();
    this.cancellation = new AbortController();
    for (const entry of this.live) {
      const isIdle = entry.life === 'ready' && !entry.job && entry.xcross !== 'coming';
      if (!isIdle || this.isTerminated) this.end(entry)?.reject(aborted());
    }
    this.forgetTheDead();
    this.clearQueue(aborted());
  }

  terminate(): void {
    this.isTerminated = true;
    this.abort();
    this.settleReady.reject(aborted());
  }

  private get live(): Entry[] {
    return this.entries.filter(({ life }) => life !== 'dead');
  }

  private startWorker(): void {
    const xcross = this.wantsXCross || this.need === 'variant';
    let worker: Worker;
    try {
      worker = new Worker(engineFileUrl('cross-solver-worker.js'), { type: 'module' });
    } catch (refusal) {
      // Workers that are there already do the jobs without it.
      if (this.live.length === 0) this.giveUp(refusal);
      return;
    }
    const entry: Entry = { worker, life: 'starting', xcross: xcross ? 'at-start' : 'none' };
    this.entries.push(entry);
    worker.addEventListener('message', ({ data }: MessageEvent<SolverReply>) => this.hear(entry, data));
    worker.addEventListener('error', (event) => this.fail(entry, new Error(crashText(event, entry))));
    const init = {
      type: 'init',
      glueUrl: engineFileUrl('cross_solver.js'),
      moduleUrl: engineFileUrl('cross_solver_bg.wasm'),
      tablesBase: bundledTablesUrl(),
      tableQuery: XCROSS_TABLE_QUERY,
      need: this.need,
      xcross,
    } as const;
    if (!xcross) this.post(entry, init);
    else {
      acquireXCrossTable(this.cancellation.signal)
        .then((xcrossBytes) => this.post(entry, { ...init, xcrossBytes }))
        .catch((failure) => this.fail(entry, failure));
    }
  }

  private post({ worker, life }: Entry, request: SolverRequest): void {
    if (life !== 'dead') worker.postMessage(request);
  }

  private attach(entry: Entry): Promise<void> {
    entry.attaching ??= this.bringTable(entry).finally(() => {
      entry.attaching = undefined;
      if (entry.xcross === 'coming') entry.xcross = 'none';
    });
    return entry.attaching;
  }

  private async bringTable(entry: Entry): Promise<void> {
    if (entry.xcross === 'attached') return;
    const woken = new Promise<void>((wake) => {
      entry.wake = wake;
    });
    if (entry.xcross === 'none') {
      entry.xcross = 'coming';
      const xcrossBytes = await acquireXCrossTable(this.cancellation.signal);
      this.post(entry, { type: 'ensure_xcross', id: ++this.lastId, xcrossBytes });
    }
    await woken;
    if (entry.life === 'dead') throw new Error('XCross worker unavailable');
  }

  private hear(entry: Entry, reply: SolverReply): void {
    if (entry.life === 'dead') return;
    const { job } = entry;
    if (reply.type === 'ready' || reply.type === 'xcross_ready') {
      if (reply.type === 'xcross_ready' || entry.xcross === 'at-start') {
        entry.xcross = 'attached';
        entry.wake?.();
      }
      entry.life = 'ready';
      this.isReady = true;
      this.settleReady.fulfil();
    } else if ('error' in reply) {
      if (reply.operation === 'ensure_xcross') this.fail(entry, new Error(reply.error || 'XCross attach failed'));
      else if (!job) this.fail(entry, new Error(reply.error || 'init failed'));
      else job.reject(new Error(reply.error));
      entry.job = undefined;
    } else if ('m' in reply || 'face' in reply) job?.onInterim?.(reply);
    else {
      job?.fulfil(reply as FinalReply);
      entry.job = undefined;
    }
    this.handOut();
  }

  private handOut(): void {
    for (const entry of this.entries) {
      if (entry.life !== 'ready' || entry.job) continue;
      entry.job = this.queue.shift();
      if (entry.job) this.post(entry, entry.job.request);
    }
    const mayGrow = this.entries.length < this.capacity && !this.entries.some(({ life }) => life === 'starting');
    if (this.queue.length > 0 && mayGrow) this.startWorker();
  }

  /** Answers the job that the worker was running. */
  private end(entry: Entry): Job | undefined {
    entry.life = 'dead';
    entry.worker.terminate();
    entry.wake?.();
    return entry.job;
  }

  private fail(entry: Entry, failure: unknown): void {
    if (entry.life === 'dead') return;
    const job = this.end(entry);
    if (job) this.queue.unshift(job);
    if (this.live.length > 0) this.handOut();
    else this.giveUp(failure);
  }

  private giveUp(failure: unknown): void {
    this.settleReady.reject(failure);
    this.clearQueue(failure);
    this.forgetTheDead();
  }

  /** With no table left, a plain cross must not wait for one that was called off or cannot be had. */
  private forgetTheDead(): void {
    this.entries = this.live;
    this.wantsXCross = this.entries.some(({ xcross }) => xcross === 'attached');
  }
}
