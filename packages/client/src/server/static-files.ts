/** Files of the static host: they do not change while the app runs, so each is fetched once. */
import { statsUrl } from './addresses.ts';
import { type Fetcher, platformFetcher, requestJson } from './request.ts';

/** Raised when the statistics change their form, so that no cache on the way answers with the old one. */
const STATISTICS_VERSION = '20260821-222-types';

/** These files have megabytes. */
export const STATIC_FILE_TIMEOUT_MS = 60_000;

const loadedFiles = new WeakMap<Fetcher, Map<string, unknown>>();

/** Only what has arrived is shared: one caller's abort must not fail another's load. */
export async function loadCachedStaticJson(
  { fetcher = platformFetcher, url }: { fetcher?: Fetcher | undefined; url: string },
  signal?: AbortSignal,
): Promise<unknown> {
  const files = loadedFiles.get(fetcher) ?? new Map<string, unknown>();
  loadedFiles.set(fetcher, files);
  if (!files.has(url)) {
    const address = `${url}${url.includes('?') ? '&' : '?'}v=${STATISTICS_VERSION}`;
    files.set(url, await requestJson(fetcher, address, (body) => body, { signal, timeoutMs: STATIC_FILE_TIMEOUT_MS }));
  }
  return files.get(url);
}

export const loadPuzzleExamples = (fetcher?: Fetcher, signal?: AbortSignal): Promise<unknown> =>
  loadCachedStaticJson({ fetcher, url: statsUrl('/stats/scramble/puzzle_examples.json') }, signal);

/** One load for all callers; a success is kept, and after a failure the next call loads again. */
export function sharedLoad<Value>(load: () => Promise<Value>): () => Promise<Value> {
  let shared: Promise<Value> | undefined;
  return () =>
    (shared ??= load().catch((error) => {
      shared = undefined;
      throw error;
    }));
}
