/**
 * Gets the xcross table for the page: from the cache, the static host or the generator, whichever is first. Each
 * route runs in a worker of its own, since only ending a worker stops the loser at once.
 */
import type { TableProgress, TableReply, TableRequest, TableSource } from '../workers/xcross-table-service.ts';
import { engineFileUrl, XCROSS_TABLE_QUERY, xcrossTablesBaseUrl } from './addresses.ts';
import { type Bytes, tableUrl } from './table-bytes.ts';

type Route = 'download' | 'generate';
type RouteState = 'waiting' | 'running' | 'verifying' | 'failed';

export interface XCrossTableStatus {
  phase: 'cache' | 'racing' | 'ready';
  loaded: number;
  total: number;
  download: RouteState;
  generation: RouteState;
  source?: TableSource;
}

/**
 * The download's head start, cut short by a cache miss or a failed download.
 */
const GENERATE_AFTER_MS = 200;
/**
 * How long the winner has to store the table before its worker is ended without word of it.
 */
const CLEAN_UP_AFTER_MS = 5000;

const listeners = new Set<(status: XCrossTableStatus) => void>();
/**
 * The race that callers share. It stays here after a win until the clean-up, so callers in that
 * time get the same bytes.
 */
let current: XCrossTableAcquisition | undefined;

const cancellation = () => new DOMException('XCross table acquisition cancelled', 'AbortError');

class XCrossTableAcquisition {
  readonly bytes: Promise<Bytes>;
  status: XCrossTableStatus = { phase: 'cache', loaded: 0, total: 0, generation: 'waiting', download: 'waiting' };
  consumers = 0;
  #fulfil!: (bytes: Bytes) => void;
  #reject!: (reason: unknown) => void;
  /**
   * Set once, by a win or a failure, and never taken back: from then on no worker starts and no
   * route can fail.
   */
  #settled = false;
  readonly #workers = new Map<Route, Worker>();
  /**
   * Texts in the order of failure; two entries mean that both routes are lost.
   */
  readonly #failures = new Map<Route, string>();
  /** Starts the generator while the race is on, and cleans up once it is won. */
  #timer = setTimeout(() => this.#startGeneration(), GENERATE_AFTER_MS);

  constructor() {
    this.bytes = new Promise((fulfil, reject) => {
      this.#fulfil = fulfil;
      this.#reject = reject;
    });
    // Put off until acquireXCrossTable has set `current` and counted its consumer. A race that
    // failed inside the constructor would be stored in `current` after its clean-up and stay
    // there.
    queueMicrotask(() => this.#start('download'));
  }

  publish(change: Partial<XCrossTableStatus> | TableProgress): void {
    // A new object each time, so a status that a listener has kept does not change under it.
    this.status = { ...this.status, ...change };
    // The copy fixes who is told in this round: a listener added meanwhile has already been called
    // by its subscription and is not called twice.
    for (const listener of [...listeners]) listener(this.status);
  }

  /**
   * After a win this does nothing. Otherwise `current` is free before the callers hear of the
   * failure, so one who tries again gets a new race.
   */
  fail(reason: unknown): void {
    if (this.#settled) return;
    this.#settled = true;
    this.#cleanUp();
    this.#reject(reason);
  }

  /**
   * The timer, a cache miss and a failed route all lead here; the check for 'waiting' lets the
   * first of them through and keeps a failed generator from starting again.
   */
  #startGeneration(): void {
    if (this.#settled || this.status.generation !== 'waiting') return;
    clearTimeout(this.#timer);
    // Published before the start, since a worker that cannot be created sets 'failed' at once, and
    // 'running' must not overwrite that.
    this.publish({ phase: 'racing', generation: 'running' });
    this.#start('generate');
  }

  #start(route: Route): void {
    // The last consumer may have left before the microtask ran.
    if (this.#settled) return;
    try {
      const worker = new Worker(engineFileUrl('xcross-table-worker.js'), { type: 'module' });
      this.#workers.set(route, worker);
      worker.onerror = (event) => this.#routeFailed(route, event.message || `${route} worker failed`);
      worker.onmessageerror = () => this.#routeFailed(route, `${route} message failed`);
      worker.onmessage = (event: MessageEvent<TableReply>) => this.#hear(route, event.data);
      worker.postMessage({
        type: 'start',
        mode: route,
        tableUrl: tableUrl(xcrossTablesBaseUrl(), 'pt_cross_C4E0', XCROSS_TABLE_QUERY),
        glueUrl: engineFileUrl('cross_solver.js'),
        moduleUrl: engineFileUrl('cross_solver_bg.wasm'),
      } satisfies TableRequest);
    } catch (error) {
      this.#routeFailed(route, String(error));
    }
  }

  #hear(route: Route, reply: TableReply): void {
    if (this.#settled) {
      // The winner has stored its table, so its worker can end before the timer does it.
      if (reply.type === 'stored') this.#cleanUp();
    } else if (reply.type === 'cache_miss') this.#startGeneration();
    else if (reply.type === 'error') this.#routeFailed(route, reply.error);
    else if (reply.type === 'progress') this.publish({ phase: 'racing', ...reply.progress });
    else if (reply.type === 'ready') this.#win(route, reply.bytes, reply.source);
  }

  /**
   * The loser is ended at once, but the winner's worker stays in the map, as it still has to store
   * the table. The timer, no longer needed for the generator, now limits that wait.
   */
  #win(route: Route, bytes: Bytes, source: TableSource): void {
    this.#settled = true;
    clearTimeout(this.#timer);
    this.#end(route === 'download' ? 'generate' : 'download');
    this.publish({ phase: 'ready', source });
    this.#fulfil(bytes);
    this.#timer = setTimeout(() => this.#cleanUp(), CLEAN_UP_AFTER_MS);
    this.#workers.get(route)?.postMessage({ type: 'persist' } satisfies TableRequest);
  }

  #routeFailed(route: Route, text: string): void {
    if (this.#settled || this.#failures.has(route)) return;
    this.#failures.set(route, text);
    this.#end(route);
    this.publish(route === 'download' ? { download: 'failed' } : { generation: 'failed' });
    this.#startGeneration();
    // If the generator's worker could not even be created, the nested call has already failed the
    // race and this one changes nothing.
    if (this.#failures.size === 2) this.fail(new Error(`XCross: ${[...this.#failures.values()].join('; ')}`));
  }

  #end(route: Route): void {
    this.#workers.get(route)?.terminate();
    this.#workers.delete(route);
  }

  /**
   * May run more than once: ending a route that has no worker does nothing.
   */
  #cleanUp(): void {
    clearTimeout(this.#timer);
    this.#end('download');
    this.#end('generate');
    if (current === this) current = undefined;
  }
}

export function subscribeXCrossTableStatus(listener: (status: XCrossTableStatus) => void): () => void {
  listeners.add(listener);
  // Without a race the listener hears nothing until one begins.
  if (current) listener(current.status);
  return () => void listeners.delete(listener);
}

/** Callers share one race and one buffer. The race is called off when the last of them has gone. */
export function acquireXCrossTable(signal: AbortSignal): Promise<Bytes> {
  if (signal.aborted) return Promise.reject(cancellation());
  const isNew = !current;
  current ??= new XCrossTableAcquisition();
  const acquisition = current;
  acquisition.consumers++;
  return new Promise((fulfil, reject) => {
    // Rejects this caller alone; the shared promise is touched only when the count reaches 0.
    const leave = () => {
      reject(cancellation());
      if (--acquisition.consumers === 0) acquisition.fail(cancellation());
    };
    signal.addEventListener('abort', leave, { once: true });
    // Once the race is settled the abort listener goes, so a later abort does not lower the count.
    void acquisition.bytes.then(fulfil, reject).finally(() => signal.removeEventListener('abort', leave));
    // Gives listeners who were there before the race its first status, unchanged by the empty
    // object.
    if (isNew) acquisition.publish({});
  });
}
