/** Keeps three optimal scrambles ready for one kind of base state at a time. */
import { createRetryPolicy } from '../retry-policy.ts';
import type { DifficultyOutcome, OptimalBaseSource } from '../scramble-sources.ts';
import { StalledStreamError } from './server-solve.ts';

const TARGET_LENGTH = 3;

/** A silent server is given minutes, and one at work as long as it needs. Nobody has to sit through either. */
const PATIENCE_MS = 2000;

type Optimize = (scramble: string, signal: AbortSignal) => Promise<string>;

interface Run {
  base: OptimalBaseSource;
  readonly ready: DifficultyOutcome[];
  readonly handle: AbortController;
  /** It stays until somebody tries again. */
  failure?: { readonly outcome: DifficultyOutcome } | { readonly error: unknown } | undefined;
  /** Ends when one more scramble is made, or has failed. */
  step?: Promise<void> | undefined;
  /** The server is not waited for until it has delivered again. */
  isLate?: boolean;
  onLate?: () => void;
}

export class OptimalQueue {
  private run: Run | undefined;

  constructor(private readonly optimize: Optimize) {}

  /** Works ahead for this base; without one it rests. */
  prefetch(base: OptimalBaseSource | undefined): void {
    if (this.run?.base.key !== base?.key) {
      this.run?.handle.abort();
      this.run = base && { base, ready: [], handle: new AbortController() };
    }
    if (!this.run || !base) return;
    this.run.base = base;
    this.fillOptimalScrambleQueue(this.run);
  }

  retry(): void {
    if (this.run) this.run.failure = undefined;
  }

  /** Fails when the server did or is late; nothing when the queue came to rest or the wait was given up. */
  async next(base: OptimalBaseSource, signal: AbortSignal): Promise<DifficultyOutcome | undefined> {
    if (signal.aborted) return undefined;
    this.prefetch(base);
    const run = this.run!;
    const lateness = new Promise<void>((resolve) => {
      run.onLate = resolve;
    });
    while (run.ready.length === 0 && run.step && !run.isLate) await Promise.race([run.step, lateness]);
    if (signal.aborted || run !== this.run) return undefined;
    const outcome = run.ready.shift();
    this.fillOptimalScrambleQueue(run);
    if (outcome) return outcome;
    if (!run.failure) throw new Error('server is late');
    if ('error' in run.failure) throw run.failure.error;
    return run.failure.outcome;
  }

  private fillOptimalScrambleQueue(run: Run): void {
    if (run !== this.run || run.step || run.failure || run.ready.length >= TARGET_LENGTH) return;
    run.step = this.makeOne(run)
      .catch((error) => {
        run.failure = { error };
      })
      .then(() => {
        run.step = undefined;
        this.fillOptimalScrambleQueue(run);
      });
  }

  private async makeOne(run: Run): Promise<void> {
    const { signal } = run.handle;
    const outcome = await run.base.generateBase(signal);
    if (outcome.kind === 'unavailable') {
      run.failure = { outcome };
      return;
    }
    if (!outcome.scramble.trim()) throw new Error('empty base scramble');
    const patience = setTimeout(() => {
      run.isLate = true;
      run.onLate?.();
    }, PATIENCE_MS);
    const scramble = await this.optimizeThroughStalls(outcome.scramble.trim(), signal).finally(() =>
      clearTimeout(patience),
    );
    if (!scramble) throw new Error('empty optimal scramble');
    run.isLate = false;
    run.ready.push({ ...outcome, scramble });
  }

  /** Only silence is tried again unasked: a refusal would be the same the next time. */
  private async optimizeThroughStalls(base: string, signal: AbortSignal): Promise<string> {
    signal.throwIfAborted();
    const policy = createRetryPolicy(async () => {
      const [value] = await Promise.allSettled([this.optimize(base, signal)]);
      const hasStalled = value.status === 'rejected' && value.reason instanceof StalledStreamError;
      return hasStalled ? { kind: 'transient-error' } : { kind: 'ready', value };
    });
    signal.addEventListener('abort', policy.cancel);
    const outcome = await policy.result;
    signal.removeEventListener('abort', policy.cancel);
    if (outcome.kind !== 'ready') throw new Error(signal.aborted ? 'optimal 3x3 generation aborted' : 'stream stalled');
    if (outcome.value.status === 'rejected') throw outcome.value.reason;
    return outcome.value.value;
  }
}
