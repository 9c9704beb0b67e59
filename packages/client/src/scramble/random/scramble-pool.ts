/**
 * Keeps a few scrambles of each kind ready, so that the next one is there when it is wanted.
 *
 * Callers never hear of a failure: they get the empty text, and `onError` gets the reason. Nothing is tried
 * again until somebody asks again.
 */

export const SCRAMBLE_POOL_TARGET_SIZE = 3;
export const SCRAMBLE_POOL_REQUEST_TIMEOUT_MS = 30_000;

/** Why a reset aborts the calls in flight; it is never reported. */
export class PoolResetError extends Error {
  override readonly name = 'PoolResetError';

  constructor() {
    super('timer async scramble pool reset');
  }
}

export interface AsyncScramblePoolOptions<Key> {
  /** How many scrambles of a key are ready or on their way. */
  targetSize?: number;
  requestTimeoutMs?: number;
  generate: (key: Key, signal: AbortSignal) => string | Promise<string>;
  describeKey?: (key: Key) => string;
  onError?: (error: unknown, key: Key) => void;
}

export interface AsyncScramblePool<Key> {
  /** A ready scramble, or the empty text. */
  take(key: Key): string;
  prefetch(key: Key): void;
  /** The next scramble to be ready; the empty text when none is to come or the signal aborts. */
  next(key: Key, signal?: AbortSignal): Promise<string>;
  reset(): void;
  dispose(): void;
}

interface Shelf {
  readonly ready: string[];
  readonly calls: Set<AbortController>;
  /** Oldest first; a waiter leaves when it is served. */
  readonly waiters: Set<(scramble: string) => void>;
}

export function createAsyncScramblePool<Key>(options: AsyncScramblePoolOptions<Key>): AsyncScramblePool<Key> {
  const { targetSize = SCRAMBLE_POOL_TARGET_SIZE, requestTimeoutMs = SCRAMBLE_POOL_REQUEST_TIMEOUT_MS } = options;
  const { generate, describeKey = String, onError } = options;
  if (!Number.isInteger(targetSize) || targetSize <= 0)
    throw new Error('timer async scramble pool targetSize must be a positive integer');
  if (!Number.isFinite(requestTimeoutMs) || requestTimeoutMs <= 0)
    throw new Error('timer async scramble pool requestTimeoutMs must be positive');
  const shelves = new Map<Key, Shelf>();
  let disposed = false;

  function shelfOf(key: Key): Shelf {
    const shelf = shelves.get(key) ?? { ready: [], calls: new Set(), waiters: new Set() };
    shelves.set(key, shelf);
    return shelf;
  }

  async function generateInTime(key: Key, call: AbortController): Promise<string> {
    const { signal } = call;
    const timeOut = () => call.abort(new Error(`timer async scramble request timed out: ${describeKey(key)}`));
    const timer = setTimeout(timeOut, requestTimeoutMs);
    try {
      const answer = await new Promise<string>((resolve, reject) => {
        signal.addEventListener('abort', () => reject(signal.reason));
        Promise.resolve(generate(key, signal)).then(resolve, reject);
      });
      if (!answer.trim()) throw new Error(`timer async scramble provider returned empty: ${describeKey(key)}`);
      return answer.trim();
    } finally {
      clearTimeout(timer);
    }
  }

  /** After a reset the shelf is no longer the pool's, and what arrives on it is lost with it. */
  async function stock(key: Key, { ready, calls, waiters }: Shelf): Promise<void> {
    const call = new AbortController();
    calls.add(call);
    try {
      const scramble = await generateInTime(key, call);
      const [oldest] = waiters;
      if (oldest) oldest(scramble);
      else ready.push(scramble);
    } catch (error) {
      if (!(error instanceof PoolResetError)) onError?.(error, key);
    } finally {
      calls.delete(call);
      if (calls.size === 0) for (const serve of waiters) serve('');
    }
  }

  function prefetch(key: Key): void {
    const shelf = shelfOf(key);
    while (!disposed && shelf.ready.length + shelf.calls.size < targetSize) void stock(key, shelf);
  }

  function take(key: Key): string {
    const scramble = shelfOf(key).ready.shift() ?? '';
    prefetch(key);
    return scramble;
  }

  async function next(key: Key, signal?: AbortSignal): Promise<string> {
    if (disposed || signal?.aborted) return '';
    const { waiters } = shelfOf(key);
    return (
      take(key) ||
      new Promise((resolve) => {
        const giveUp = () => serve('');
        const serve = (scramble: string) => {
          waiters.delete(serve);
          signal?.removeEventListener('abort', giveUp);
          resolve(scramble);
        };
        waiters.add(serve);
        signal?.addEventListener('abort', giveUp);
      })
    );
  }

  function reset(): void {
    const dropped = [...shelves.values()];
    shelves.clear();
    for (const { waiters, calls } of dropped) {
      for (const serve of waiters) serve('');
      for (const call of calls) call.abort(new PoolResetError());
    }
  }

  function dispose(): void {
    disposed = true;
    reset();
  }

  return { take, prefetch, next, reset, dispose };
}
