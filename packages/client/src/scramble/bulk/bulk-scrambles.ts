/** A numbered list of random scrambles of one event. */
import { getTimerEvent } from '../../catalogue/timer-events.ts';
import type { PrefetchingScrambleSource } from '../random/scramble-generator.ts';
import type { ScrambleRequest } from '../scramble-providers.ts';

export const BULK_COUNT = Object.freeze({ min: 1, max: 100, usual: 12 });

export const isBulkEvent = (event: string): boolean =>
  event !== 'custom' && !['ll', 'cfop'].includes(getTimerEvent(event).group);

/** Nothing for a text that is no number. */
export function readBulkCount(text: string): number | undefined {
  const count = Number(text);
  return Number.isFinite(count) ? Math.min(BULK_COUNT.max, Math.max(BULK_COUNT.min, Math.round(count))) : undefined;
}

export const bulkListText = (scrambles: readonly string[]): string =>
  scrambles.map((scramble, place) => `${place + 1}) ${scramble}`).join('\n');

export const bulkFileName = (event: string, count: number): string => `tavrinel-scrambles-${event}-${count}.txt`;

export interface BulkRun {
  request: ScrambleRequest;
  count: number;
  signal: AbortSignal;
  onProgress: (done: number) => void;
}

/** All of them, or nothing when one failed or the run was stopped. The source's worker lasts for the run, no longer. */
export async function generateBulk(
  source: PrefetchingScrambleSource,
  { request, count, signal, onProgress }: BulkRun,
): Promise<string[] | undefined> {
  const scrambles: string[] = [];
  try {
    while (scrambles.length < count) {
      const result = await source.next(request, signal);
      if (signal.aborted || !result.ok || result.kind !== 'generated') return undefined;
      onProgress(scrambles.push(result.scramble));
    }
    return scrambles;
  } finally {
    source.reset();
  }
}
