/** What the search worker offers: scrambles, one after another and the next one ahead of time, and solutions. */
import { KPattern, KPuzzle } from '../model/kpuzzle.ts';
import type { KPatternData, KPuzzleDefinition } from '../model/puzzle-definition.ts';
import type { Alg } from '../notation/alg.ts';
import { experimental3x3x3KPuzzle } from '../puzzles/cube3x3x3.ts';
import { initialize444, scramblerFor } from './event-scramblers.ts';
import type { GeneralSearchOptions } from './general-search.ts';
import { mustBeInsideWorker } from './inside-worker.ts';
import { initialize333, solve333 } from './random-state-3x3x3.ts';

/** When the next scramble is made: a while after the last one, at once, or on demand. */
export type PrefetchLevel = 'auto' | 'immediate' | 'none';

/**
 * Nothing is loaded until a call first needs the engine. Later calls of `import()` get the module
 * that is already there.
 */
const loadEngine = () => import('./scramble-engine.ts');
const loadChainSolvers = () => import('./chains/chain-solvers.ts');

export class SearchWorkerService {
  #logsPerf = true;
  /**
   * Read at each request and again when the timer is set, so a change counts from then on; a timer
   * that is already running keeps its delay.
   */
  #prefetchLevel: PrefetchLevel = 'auto';
  /**
   * Holds promises, not finished scrambles: a request that comes while its prefetch is still being
   * made waits for that one instead of starting another.
   */
  readonly #prefetched = new Map<string, Promise<Alg>>();
  /**
   * One timer serves all events. A prefetch that has not begun is given up when another one is
   * scheduled, so only the event asked for last is prepared.
   */
  #prefetchTimer: ReturnType<typeof setTimeout> | undefined;
  /** Settles with the generation that was queued last. */
  #queue: Promise<unknown> = Promise.resolve();

  async initialize(eventId: string): Promise<void> {
    // The argument is awaited before `#timed` is entered, so the time that is logged leaves out
    // the loading of the module.
    if (eventId === '222') return this.#timed('preInitialize222', (await loadChainSolvers()).preInitialize222);
    if (['333', '333oh', '333ft'].includes(eventId)) return this.#timed('initialize333', initialize333);
    if (eventId === '444') return this.#timed('initialize444', initialize444);
    throw new Error(`unsupported event: ${eventId}`);
  }

  setScramblePrefetchLevel(level: PrefetchLevel): void {
    this.#prefetchLevel = level;
  }

  async randomScrambleForEvent(eventId: string): Promise<Alg> {
    const generation = this.#prefetched.get(eventId) ?? this.#generate(eventId, false);
    // Taken out before the first `await`, so that two calls in a row cannot get the same scramble.
    // A prefetch that failed goes too: its error reaches this caller, and the next call generates
    // anew.
    this.#prefetched.delete(eventId);
    if (this.#prefetchLevel === 'none') return generation;
    // The next scramble is scheduled only once this one is there. If it fails, the error goes to
    // the caller and no prefetch follows.
    const scramble = await generation;
    this.#schedulePrefetch(eventId);
    return scramble;
  }

  async randomScrambleStringForEvent(eventId: string): Promise<string> {
    return (await this.randomScrambleForEvent(eventId)).toString();
  }

  async deriveScrambleStringForEvent(seed: string, salts: readonly string[], eventId: string): Promise<string> {
    const { zendroDeriveScrambleForEvent } = await loadEngine();
    // Wrapped in a function so that the work starts inside `#timed`. It does not pass through
    // `#queue`, so it does not wait for generations of random scrambles.
    const derive = () => zendroDeriveScrambleForEvent(seed, salts, eventId);
    return (await this.#timed(`deriveScrambleForEvent(…, "${eventId}")`, derive)).toString();
  }

  async solve333ToString(patternData: KPatternData): Promise<string> {
    return (await solve333(new KPattern(experimental3x3x3KPuzzle, patternData))).toString();
  }

  async solve222ToString(patternData: KPatternData): Promise<string> {
    mustBeInsideWorker();
    const { cube2x2x2JSON } = await import('../puzzles/definitions/cube2x2x2.ts');
    return this.solveZendroToString(cube2x2x2JSON, patternData, { generatorMoves: ['U', 'F', 'L', 'R'] });
  }

  async solveSkewbToString(patternData: KPatternData): Promise<string> {
    return (await (await loadChainSolvers()).solveSkewb(patternData)).toString();
  }

  async solvePyraminxToString(patternData: KPatternData): Promise<string> {
    return (await (await loadChainSolvers()).solvePyraminx(patternData)).toString();
  }

  async solveMegaminxToString(patternData: KPatternData): Promise<string> {
    return (await (await loadChainSolvers()).solveMegaminx(patternData)).toString();
  }

  setDebugMeasurePerf(logsPerf: boolean): void {
    this.#logsPerf = logsPerf;
  }

  async solveZendroToString(
    definition: KPuzzleDefinition,
    patternData: KPatternData,
    options: GeneralSearchOptions,
  ): Promise<string> {
    const { zendroSolve } = await loadEngine();
    return (await zendroSolve(definition, new KPattern(new KPuzzle(definition), patternData), options)).toString();
  }

  /**
   * Generations run one after another: each is chained to the one queued before it, prefetched or
   * not. `scramblerFor` is called inside the chain, so an error that it throws becomes a rejection
   * of the promise returned here.
   */
  #generate(eventId: string, isPrefetch: boolean): Promise<Alg> {
    const generation = this.#queue.then(() => {
      const { generate, label, marksPrefetch } = scramblerFor(eventId);
      return this.#timed(isPrefetch && marksPrefetch ? `${label} (prefetched)` : label, generate);
    });
    // Whoever asked hears of a failure; the next generation only waits.
    this.#queue = generation.catch(() => {});
    return generation;
  }

  #schedulePrefetch(eventId: string): void {
    clearTimeout(this.#prefetchTimer);
    const delay = this.#prefetchLevel === 'immediate' ? 0 : 1000;
    // The generation is queued when the timer fires, not now. Even a delay of 0 lets the caller
    // that is waiting have its scramble first, because promise callbacks run before timers.
    this.#prefetchTimer = setTimeout(() => this.#prefetched.set(eventId, this.#generate(eventId, true)), delay);
  }

  /**
   * The clock starts when `run` is called, so a wait in the queue is not counted. If `run` fails,
   * the error passes through and no time is logged.
   */
  async #timed<T>(label: string, run: () => Promise<T>): Promise<T> {
    if (!this.#logsPerf) return run();
    const start = performance.now();
    const result = await run();
    console.warn(`${label}: ${Math.round(performance.now() - start)}ms`);
    return result;
  }
}

/** As its callers see it from outside the worker. */
export type SearchWorkerApi = Pick<SearchWorkerService, keyof SearchWorkerService>;
