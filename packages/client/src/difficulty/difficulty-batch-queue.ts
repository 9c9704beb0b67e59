/** Keeps a few scrambles ready for one difficulty at a time, and tells why there are none: no such state, too rare, failed. */
import { isText, isWholeNumberIn } from '../base/value-checks.ts';
import { type DifficultySpec, difficultySpecKey } from './generated-difficulty.ts';
import type { DifficultyBatch, DifficultyBatchItem } from './trainer-requests.ts';

/**
 * `fill` stops once this many scrambles are in stock. A batch may bring as many again, so the
 * stock can go past it.
 */
const READY_AHEAD = 3;
const BATCH_BUDGET_MS = 3000;
/**
 * Counts batches in a row without an item. At 3000 ms each, a spec is called rare after about 12
 * seconds of drawing.
 */
const FRUITLESS_BATCHES_UNTIL_RARE = 4;

export type DifficultyQueueStatus = 'idle' | 'working' | 'ready' | 'empty' | 'rare' | 'error';

export type GenerateBatch = (
  spec: DifficultySpec,
  count: number,
  budgetMs: number,
  signal: AbortSignal,
) => Promise<DifficultyBatch>;

export interface DifficultyBatchQueue {
  status(spec: DifficultySpec): DifficultyQueueStatus;
  /** This and the next two make the spec the current one, and end the work for any other. */
  prefetch(spec: DifficultySpec): void;
  /** Takes the next scramble, if one is ready. */
  peek(spec: DifficultySpec): DifficultyBatchItem | undefined;
  /** The first status other than "working". */
  wait(spec: DifficultySpec): Promise<Exclude<DifficultyQueueStatus, 'working'>>;
  /** Tries again after "rare" and "error". */
  retry(spec: DifficultySpec): void;
  release(): void;
}

interface Stock {
  readonly spec: DifficultySpec;
  readonly items: DifficultyBatchItem[];
  readonly released: AbortController;
  /**
   * Resolvers of the promises that `wait` sleeps on. `wake` empties the list.
   */
  readonly waiting: (() => void)[];
  isFilling: boolean;
  failure?: 'empty' | 'rare' | 'error' | undefined;
}

/**
 * A batch with one misfit is refused whole. The key comparison ignores the order of colours, and
 * the last line compares only the lengths of the four lists, not their contents.
 */
const fits = (spec: DifficultySpec, { scramble, depth, state, spec: own }: DifficultyBatchItem): boolean =>
  isText(scramble) &&
  scramble.trim() !== '' &&
  difficultySpecKey(own) === difficultySpecKey(spec) &&
  isWholeNumberIn(depth, spec.lo, spec.hi) &&
  [state.cp, state.co, state.ep, state.eo].map((list) => list.length).join() === '8,8,12,12';

/**
 * `splice(0)` empties the list first, so each resolver runs once. A waiter that still sees
 * "working" adds a new one.
 */
function wake(stock: Stock): void {
  for (const goOn of stock.waiting.splice(0)) goOn();
}

/**
 * Order matters: a released stock is idle whatever it holds, and scrambles in stock are served
 * before a failure is told.
 */
function statusOf({ released, items, failure }: Stock): DifficultyQueueStatus {
  if (released.signal.aborted) return 'idle';
  return items.length > 0 ? 'ready' : (failure ?? 'working');
}

export function createDifficultyBatchQueue(generate: GenerateBatch): DifficultyBatchQueue {
  let current: Stock | undefined;
  // Without a current stock the key is empty, which no real spec's key can be.
  const stockOf = (spec: DifficultySpec) =>
    difficultySpecKey(current?.spec) === difficultySpecKey(spec) ? current : undefined;

  async function fill(stock: Stock): Promise<void> {
    // One loop per stock. A `peek` during a batch needs no second one, since the loop checks the
    // length again afterwards.
    if (stock.isFilling) return;
    stock.isFilling = true;
    const { spec, items, released } = stock;
    try {
      // `wake` runs after each batch, even a fruitless one, and before the condition is tested
      // again.
      for (let fruitless = 0; !released.signal.aborted && !stock.failure && items.length < READY_AHEAD; wake(stock)) {
        // Whoever waits for one scramble should not wait for three.
        const batch = await generate(spec, items.length === 0 ? 1 : READY_AHEAD, BATCH_BUDGET_MS, released.signal);
        if (!['ready', 'empty', 'budget'].includes(batch.verdict) || !batch.items.every((item) => fits(spec, item)))
          throw new Error('invalid random difficulty batch');
        items.push(...batch.items);
        if (batch.items.length > 0) fruitless = 0;
        else if (batch.verdict === 'empty') stock.failure = 'empty';
        else if (++fruitless === FRUITLESS_BATCHES_UNTIL_RARE) stock.failure = 'rare';
      }
    } catch (error) {
      if (!released.signal.aborted) console.warn('[timer] difficulty scramble failed:', error);
      stock.failure = 'error';
      wake(stock);
    }
    // Nothing is awaited between the loop's end and this line, so a woken caller finds the flag
    // cleared and can start a new fill.
    stock.isFilling = false;
  }

  function release(): void {
    if (!current) return;
    // Aborting comes before waking, so that waiters read "idle" and return.
    current.released.abort();
    wake(current);
    current = undefined;
  }

  function prefetch(spec: DifficultySpec): Stock {
    if (!stockOf(spec)) release();
    current ??= { spec, items: [], released: new AbortController(), waiting: [], isFilling: false };
    void fill(current);
    return current;
  }

  return {
    prefetch,
    release,
    status(spec) {
      const stock = stockOf(spec);
      return stock ? statusOf(stock) : 'idle';
    },
    peek(spec) {
      // Taken before the refill is started: three in stock become two, and the next batch asks for
      // three more, which makes up to five.
      const item = stockOf(spec)?.items.shift();
      prefetch(spec);
      return item;
    },
    async wait(spec) {
      const stock = prefetch(spec);
      for (;;) {
        const status = statusOf(stock);
        if (status !== 'working') return status;
        await new Promise<void>((goOn) => stock.waiting.push(goOn));
      }
    },
    retry(spec) {
      const stock = stockOf(spec);
      // "empty" is final, because no state fits the spec however long one draws.
      if (!stock || stock.failure === 'empty') return;
      stock.failure = undefined;
      void fill(stock);
    },
  };
}
