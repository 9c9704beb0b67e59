/** The queue of drawn scrambles, as the scramble supply asks of it. */
import { createDifficultyBatchQueue, type GenerateBatch } from '../../difficulty/difficulty-batch-queue.ts';
import { fitDifficultySpec } from '../../difficulty/difficulty-steps.ts';
import type { DifficultySpec } from '../../difficulty/generated-difficulty.ts';
import { requestDifficultyBatch } from '../../difficulty/trainer-clients.ts';
import type { DifficultySource } from '../../scramble/scramble-sources.ts';

/** A wish that cannot be fitted goes as it is, and the worker answers that no state has it. */
const fitted = (wish: DifficultySpec): DifficultySpec => fitDifficultySpec(wish)?.spec ?? wish;

export function createDifficultySupply(
  generate: GenerateBatch = requestDifficultyBatch,
): Omit<DifficultySource, 'spec'> {
  const queue = createDifficultyBatchQueue(generate);
  return {
    prefetch: (wish) => (wish ? queue.prefetch(fitted(wish)) : queue.release()),
    retry: (wish) => queue.retry(fitted(wish)),
    async next(wish, signal) {
      const spec = fitted(wish);
      const aborted = new Promise<'idle'>((resolve) => signal.addEventListener('abort', () => resolve('idle')));
      while (!signal.aborted) {
        const status = await Promise.race([queue.wait(spec), aborted]);
        if (status === 'idle' || signal.aborted) break;
        if (status !== 'ready') return { kind: 'unavailable', reason: status };
        const item = queue.peek(spec);
        if (!item) continue;
        const { scramble, ...context } = item;
        return { kind: 'ready', scramble, context };
      }
      return undefined;
    },
  };
}
