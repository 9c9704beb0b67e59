/** Scrambles of a wanted difficulty as a source. This stands in the first load; the queue comes when one is wanted. */
import { late } from '../../base/late.ts';
import { type DifficultySpec, resolveGenDiffSpec } from '../../difficulty/generated-difficulty.ts';
import type { DifficultySource } from '../../scramble/scramble-sources.ts';

export function createDifficultySource(): DifficultySource {
  const supply = late(async () => (await import('./difficulty-supply.ts')).createDifficultySupply());
  let wanted: DifficultySpec | undefined;
  return {
    spec: resolveGenDiffSpec,
    prefetch(spec) {
      wanted = spec;
      supply.loaded?.prefetch(spec);
    },
    retry: (spec) => supply.loaded?.retry(spec),
    async next(spec, signal) {
      const loaded = await supply();
      // Nobody looks at the timer: the slot is taken up again when somebody does.
      return wanted && loaded.next(spec, signal);
    },
  };
}
