/** Tries again after passing failures, with growing pauses: seven attempts in 25 seconds of waiting. */

export const RETRY_DELAYS_MS: readonly number[] = Object.freeze([1000, 2500, 4000, 5500, 6000, 6000]);

/**
 * Of the three answers, only 'transient-error' leads to another attempt; 'confirmed-empty' is as
 * final as a value.
 */
export type AttemptResult<Value> =
  { kind: 'ready'; value: Value } | { kind: 'confirmed-empty' } | { kind: 'transient-error' };

export type RetryOutcome<Value> =
  | { kind: 'ready'; value: Value; attemptIndex: number }
  | { kind: 'confirmed-empty' | 'exhausted'; attemptIndex: number }
  | { kind: 'cancelled' };

export function createRetryPolicy<Value>(
  attempt: (index: number) => Promise<AttemptResult<Value>>,
  delaysMs = RETRY_DELAYS_MS,
) {
  // A promise runs its executor at once, so `cancel` is assigned, and the first attempt started,
  // before this function returns.
  let cancel!: () => void;
  const result = new Promise<RetryOutcome<Value>>((finish) => {
    let pause: ReturnType<typeof setTimeout> | undefined;
    let isCancelled = false;
    async function run(attemptIndex: number): Promise<void> {
      // A rejected attempt counts as a passing failure, and its error is dropped.
      const answer = await attempt(attemptIndex).catch(() => ({ kind: 'transient-error' }) as const);
      // The pause after attempt n is entry n. Past the end there is none, so two delays allow
      // three attempts, the last with index 2.
      const delay = delaysMs[attemptIndex];
      if (answer.kind !== 'transient-error') finish({ ...answer, attemptIndex });
      else if (delay === undefined) finish({ kind: 'exhausted', attemptIndex });
      else if (!isCancelled) pause = setTimeout(run, delay, attemptIndex + 1);
    }
    // The first `finish` settles the promise, so an attempt still running cannot replace
    // 'cancelled'. The flag keeps that attempt from setting a new timer.
    cancel = () => {
      isCancelled = true;
      clearTimeout(pause);
      finish({ kind: 'cancelled' });
    };
    void run(0);
  });
  return { result, cancel };
}
