/**
 * Official scrambles kept ready: a queue for each source, loaded anew when it runs low.
 *
 * A source that has no scrambles at all is told apart from one that failed just now, so that the timer can say the
 * one and try again at the other.
 */
import { toWcaEventId } from '../../../catalogue/wca-event-ids.ts';
import { type AttemptResult, createRetryPolicy } from '../../retry-policy.ts';
import { isStepVariant } from '../official-difficulty.ts';
import type { WcaPoolRow } from '../official-rows.ts';
import { type WcaPoolProgress, WcaPoolProgressTracker } from './pool-progress.ts';
import { competitionRows, exampleRows, needsIndex, type RowLoad, type RowOrigins, sampleRows } from './pool-rows.ts';
import { type WcaPoolSource, wcaPoolKey } from './pool-source.ts';
import { type PoolQueues, PoolStorage, type SmallStore } from './pool-storage.ts';

const LOW_WATER = 8;
const EXAMPLES_LOW_WATER = 2;
const SAMPLES_WITH_EXAMPLES = 3;
const SAMPLES_WITHOUT_EXAMPLES = 30;

export interface WcaPoolOptions extends RowOrigins {
  loadExamples(signal: AbortSignal): Promise<unknown>;
  /** Those that have the source's case type or move count. */
  filterRows(source: WcaPoolSource, rows: WcaPoolRow[], signal: AbortSignal): Promise<WcaPoolRow[]>;
  storage(): SmallStore | undefined;
  storageKey: string;
  restoreSource?(source: WcaPoolSource): WcaPoolRow[];
  requestTimeoutMs?: number;
}

/** A closed source has no rows but those that it has shown. */
type WcaBatchResult =
  { kind: 'ready'; rows: WcaPoolRow[]; closed: boolean } | { kind: 'confirmed-empty' | 'transient-error' };

interface SourceState {
  readonly key: string;
  readonly wcaEvent: string;
  readonly queue: WcaPoolRow[];
  /** The slot of the row taken last. */
  lastServed?: string;
  isEmpty: boolean;
  /** Every row of a competition, or of a date source that has less than a batch. */
  all?: WcaPoolRow[];
  examples?: WcaPoolRow[];
  load?: { readonly done: Promise<void>; readonly handle: AbortController } | undefined;
}

const lastSlotOf = ({ queue, lastServed }: SourceState) => queue.at(-1)?.slot ?? lastServed;

function cancelLoad(state: SourceState): void {
  state.load?.handle.abort();
  state.load = undefined;
}

const rotated = (rows: readonly WcaPoolRow[], start: number) => [...rows.slice(start), ...rows.slice(0, start)];

/** Never so that a slot follows itself. */
function append(state: SourceState, rows: readonly WcaPoolRow[]): void {
  state.queue.push(...rotated(rows, rows[0]?.slot === lastSlotOf(state) ? 1 : 0));
}

/** A small set repeats only after each of its rows has been queued. */
function appendRound(state: SourceState, set: readonly WcaPoolRow[]): void {
  const queued = new Set(state.queue.map(({ slot }) => slot));
  const missing = set.filter(({ slot }) => !queued.has(slot));
  const round = missing.length > 0 ? missing : [...set];
  for (let last = round.length - 1; last > 0; last--) {
    const other = Math.floor(Math.random() * (last + 1));
    [round[last], round[other]] = [round[other]!, round[last]!];
  }
  append(state, round);
}

export class WcaScramblePool {
  private readonly states = new Map<string, SourceState>();
  private readonly progress = new WcaPoolProgressTracker();
  private readonly storage: PoolStorage;
  private readonly queues: PoolQueues;

  constructor(private readonly options: WcaPoolOptions) {
    this.storage = new PoolStorage(options.storage, options.storageKey);
    this.queues = this.storage.restore();
  }

  /** Loads more when few rows are at hand. */
  prefetchWca(source: WcaPoolSource): void {
    const state = this.stateOf(source);
    if (state && state.queue.length < LOW_WATER) void this.load(source, state);
  }

  /** What is queued after one more load; nothing is taken. The signal ends the load itself. */
  async loadBatch(source: WcaPoolSource, signal: AbortSignal): Promise<WcaBatchResult> {
    const state = this.stateOf(source);
    if (!state || signal.aborted) return { kind: 'transient-error' };
    const cancel = () => cancelLoad(state);
    signal.addEventListener('abort', cancel);
    await this.load(source, state);
    signal.removeEventListener('abort', cancel);
    if (signal.aborted) return { kind: 'transient-error' };
    if (state.queue.length === 0) return { kind: state.isEmpty ? 'confirmed-empty' : 'transient-error' };
    return { kind: 'ready', rows: [...state.queue], closed: source.mode === 'date' && state.all !== undefined };
  }

  /** Takes the first row, if one is at hand, and loads more when few are left. */
  peekWcaRow(source: WcaPoolSource): WcaPoolRow | undefined {
    const state = this.stateOf(source);
    if (!state) return undefined;
    const row = state.queue.shift();
    if (row) {
      state.lastServed = row.slot;
      this.progress.noteServed(state.key, row.slot);
      this.storage.saveSoon(this.queues);
    }
    this.prefetchWca(source);
    return row;
  }

  /** Waits for one load at most. */
  async nextWcaRow(source: WcaPoolSource, signal: AbortSignal): Promise<WcaPoolRow | undefined> {
    const state = this.stateOf(source);
    if (state?.queue.length === 0 && !signal.aborted) await this.load(source, state);
    return state?.queue.length && !signal.aborted ? this.peekWcaRow(source) : undefined;
  }

  /** The next row, through passing failures. A source that was empty is asked again: one answer is not for ever. */
  startNext(source: WcaPoolSource, delaysMs?: readonly number[]) {
    const state = this.stateOf(source);
    if (state) state.isEmpty = false;
    const waiting = new AbortController();
    const policy = createRetryPolicy(async (): Promise<AttemptResult<WcaPoolRow>> => {
      const value = await this.nextWcaRow(source, waiting.signal);
      if (value) return { kind: 'ready', value };
      return { kind: state?.isEmpty === false ? 'transient-error' : 'confirmed-empty' };
    }, delaysMs);
    const cancel = () => {
      waiting.abort();
      policy.cancel();
    };
    return { result: policy.result, cancel };
  }

  isWcaCompUnindexed({ mode, comp, event, diff }: WcaPoolSource): boolean {
    const coverage = this.options.difficulty.getCompetitionCoverage(comp, toWcaEventId(event) ?? '');
    return mode === 'comp' && diff?.variant !== 'length' && coverage === false;
  }

  wcaPoolProgress(source: WcaPoolSource): WcaPoolProgress | undefined {
    return this.progress.get(wcaPoolKey(source) ?? '');
  }

  /** Ends the loads under way; what is queued stays. */
  cancelSource(): void {
    for (const state of this.states.values()) cancelLoad(state);
  }

  dispose(): void {
    this.cancelSource();
    this.storage.dispose();
  }

  private stateOf(source: WcaPoolSource): SourceState | undefined {
    const key = wcaPoolKey(source);
    const wcaEvent = toWcaEventId(source.event);
    if (!key || !wcaEvent) return undefined;
    if (!this.states.has(key)) {
      const queues = this.queues[source.mode];
      const saved = queues.get(key);
      const queue = saved?.length
        ? saved
        : this.storage.takeOver(key, () => this.options.restoreSource?.(source) ?? []);
      queues.set(key, queue);
      this.states.set(key, { key, wcaEvent, queue, isEmpty: false });
    }
    return this.states.get(key);
  }

  /** One at a time for a source, and it never fails: it has then added nothing, and whoever waits tries again. */
  private load(source: WcaPoolSource, state: SourceState): Promise<void> | undefined {
    if (state.isEmpty || state.load) return state.load?.done;
    const handle = new AbortController();
    const { signal } = handle;
    const timer = setTimeout(() => handle.abort(), this.options.requestTimeoutMs ?? 15_000);
    const cancelled = new Promise<never>((_, reject) => {
      signal.addEventListener('abort', () => reject(new Error('WCA request cancelled')));
    });
    const load = { source, wcaEvent: state.wcaEvent, signal };
    const work = source.mode === 'comp' ? this.loadCompetition(load, state) : this.loadDates(load, state);
    const done = Promise.race([work, cancelled])
      .catch((error) => console.debug('[timer] official scrambles not loaded:', error))
      .finally(() => {
        clearTimeout(timer);
        if (state.load?.handle === handle) state.load = undefined;
        this.storage.saveSoon(this.queues);
      });
    state.load = { done, handle };
    return done;
  }

  private async fitting({ source, signal }: RowLoad, rows: WcaPoolRow[]): Promise<WcaPoolRow[]> {
    const needsFilter = rows.length > 0 && (source.stepFilter || source.typeFilter);
    const kept = needsFilter ? await this.options.filterRows(source, rows, signal) : rows;
    signal.throwIfAborted();
    return kept;
  }

  private async loadDates(load: RowLoad, state: SourceState): Promise<void> {
    if (state.all) return appendRound(state, state.all);
    const { stepFilter, typeFilter, from, to } = load.source;
    const isFiltered = Boolean(stepFilter || typeFilter);
    const isAllTime = !from && !to;
    if (isFiltered && isAllTime && !state.examples) {
      // Random samples may do without the file, which is asked for again at the next load.
      const file = await this.options.loadExamples(load.signal).catch(() => undefined);
      if (file) state.examples = await this.fitting(load, exampleRows(file, load));
    }
    const { examples = [], queue } = state;
    const hasExamples = examples.length > 0;
    if (queue.length <= EXAMPLES_LOW_WATER) appendRound(state, examples);

    const filteredTries = hasExamples ? SAMPLES_WITH_EXAMPLES : SAMPLES_WITHOUT_EXAMPLES;
    for (let tries = isFiltered ? filteredTries : 1; tries > 0; tries--) {
      const sample = await sampleRows(this.options, load);
      state.isEmpty = !sample && !hasExamples;
      if (!sample) return;
      const rows = await this.fitting(load, sample.rows);
      if (rows.length === 0) continue;
      if (hasExamples) {
        const beside = [state.lastServed, queue[0]?.slot];
        queue.unshift(...rows.filter(({ slot }) => !beside.includes(slot)));
      } else append(state, rows);
      if (sample.isAll && isAllTime && !isFiltered) {
        state.all = rows;
        this.progress.registerClosedSet(
          state.key,
          rows.map(({ slot }) => slot),
        );
      }
      return;
    }
  }

  private async loadCompetition(load: RowLoad, state: SourceState): Promise<void> {
    const all = state.all ?? (await this.listCompetition(load));
    state.isEmpty = all.length === 0;
    if (state.isEmpty) return;
    state.all = all;
    const last = lastSlotOf(state);
    state.queue.push(...rotated(all, all.findIndex(({ slot }) => slot === last) + 1));
  }

  /** A competition that the index of stages has not got to is served unfiltered. */
  private async listCompetition(load: RowLoad): Promise<WcaPoolRow[]> {
    const { source, wcaEvent } = load;
    const probe = () => this.options.difficulty.probeCompetitionCoverage(source.comp, source.compName, wcaEvent);
    const dropsFilter = source.diff && isStepVariant(source.diff.variant) && (await probe()) === false;
    const served = dropsFilter ? { ...source, diff: undefined } : source;
    const rows = await competitionRows(this.options, { ...load, source: served });
    // The status text tells an empty choice from a missing index.
    if (rows.length === 0 && needsIndex(served)) await probe();
    return this.fitting(load, rows);
  }
}

export const createWcaScramblePool = (options: WcaPoolOptions) => new WcaScramblePool(options);
