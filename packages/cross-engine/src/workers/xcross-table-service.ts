/** One route to the xcross table: the cache and then the static host, or the generator. */
import { TABLES_PATH } from '../tables/addresses.ts';
import { tableDigest } from '../tables/catalogue.ts';
import { type Bytes, unpacked, verified } from '../tables/table-bytes.ts';
import { loadEngine } from './load-engine.ts';

type Start = { type: 'start'; mode: string; tableUrl: string; glueUrl: string; moduleUrl: string };
export type TableRequest = Start | { type: 'persist' };
export type TableSource = 'cache' | 'download' | 'generated';
export type TableProgress =
  { download: 'running' | 'verifying'; loaded: number; total: number } | { generation: 'verifying' };
export type TableReply =
  | { type: 'cache_miss' | 'stored' }
  | { type: 'progress'; progress: TableProgress }
  | { type: 'ready'; bytes: Bytes; source: TableSource }
  | { type: 'error'; error: string };

export interface TableScope {
  postMessage(reply: TableReply, options?: StructuredSerializeOptions): void;
  close(): void;
}

const TABLE = 'pt_cross_C4E0';
const CACHE = 'tavrinel-solver-tables-v1';
/** No address that answers: the page's own begins with "capacitor:" on an iPhone, and caches refuse such keys. */
const KEY = `https://localhost${TABLES_PATH}/${TABLE}.bin?sha256=${tableDigest(TABLE)}`;
const CACHE_PATIENCE_MS = 200;
const PROGRESS_EVERY_MS = 80;

/**
 * The handler returned here serves one worker for its whole life. The first start gets the table
 * and posts it; persist then stores the copy held in `entry` and closes the worker, so it has to
 * come after `ready`.
 */
export function serveXCrossTable(scope: TableScope): (request: TableRequest) => Promise<void> {
  const report = (progress: TableProgress) => scope.postMessage({ type: 'progress', progress });
  let started = false;
  let entry: Response | undefined;

  async function cached(): Promise<Bytes | undefined> {
    try {
      const cache = await caches.open(CACHE);
      // The key carries the table's digest, so an entry kept under another digest is not found.
      const found = await cache.match(KEY);
      if (!found) return undefined;
      // A kept table that fails its check is deleted and counts as a miss, so the next start
      // doesn't read it again.
      const bytes = await verified(TABLE, new Uint8Array(await found.arrayBuffer())).catch(() => undefined);
      if (!bytes) await cache.delete(KEY);
      return bytes;
    } catch {
      // No storage, or none that works, is a miss like any other.
      return undefined;
    }
  }

  async function download(url: string): Promise<Bytes> {
    const response = await fetch(url);
    if (!response.ok || !response.body) throw new Error(`XCross download: ${response.status}`);
    // A missing or unreadable length becomes 0, which stands for an unknown total until the last
    // report puts the loaded count there.
    const total = Number(response.headers.get('Content-Length')) || 0;
    let loaded = 0;
    let reportedAt = performance.now();
    report({ download: 'running', loaded, total });
    const counter = new TransformStream<Bytes, Bytes>({
      transform(chunk, output) {
        loaded += chunk.length;
        // With chunks at 30, 60 and 90 ms, only the third is reported, and the clock starts again
        // from there.
        if (performance.now() - reportedAt > PROGRESS_EVERY_MS) {
          reportedAt = performance.now();
          report({ download: 'running', loaded, total });
        }
        output.enqueue(chunk);
      },
    });
    const body = await new Response(response.body.pipeThrough(counter)).arrayBuffer();
    report({ download: 'verifying', loaded, total: total || loaded });
    return verified(TABLE, await unpacked(new Uint8Array(body)));
  }

  async function fetchRoute({ tableUrl }: Start): Promise<[Bytes, TableSource]> {
    // Not awaited here, so the lookup goes on behind the download. It turns its own failures into
    // undefined and therefore can't reject unheard.
    const lookup = cached();
    const impatience = new Promise<undefined>((giveUp) => setTimeout(giveUp, CACHE_PATIENCE_MS));
    // Undefined means either a miss, which ends the race at once, or 200 ms without an answer.
    // After `cache_miss` the table can thus still come from the cache.
    const quick = await Promise.race([lookup, impatience]);
    if (quick) return [quick, 'cache'];
    scope.postMessage({ type: 'cache_miss' });
    try {
      return [await download(tableUrl), 'download'];
    } catch (error) {
      // A phone needs longer than its patience to check 55 MB. Offline it would otherwise generate at every start.
      const late = await lookup;
      if (late) return [late, 'cache'];
      throw error;
    }
  }

  async function generateRoute({ glueUrl, moduleUrl }: Start): Promise<[Bytes, TableSource]> {
    const bytes = (await loadEngine(glueUrl, moduleUrl)).generate_xcross_table();
    report({ generation: 'verifying' });
    return [await verified(TABLE, bytes), 'generated'];
  }

  return async (request) => {
    if (request.type === 'persist') {
      // A table that cannot be kept is only got again next time.
      if (entry)
        await caches
          .open(CACHE)
          .then((cache) => cache.put(KEY, entry!))
          .catch(() => {});
      // Sent also when there was nothing to keep or storing failed. Closing waits for the write,
      // which it could otherwise cut short.
      scope.postMessage({ type: 'stored' });
      scope.close();
    } else if (request.type === 'start' && !started) {
      // Set before the first await, so a second start that arrives meanwhile is ignored.
      started = true;
      try {
        const [bytes, source] = await (request.mode === 'download' ? fetchRoute : generateRoute)(request);
        // The response takes its own copy of the bytes, and must do so before the transfer below
        // empties their buffer. A table from the cache is not stored again.
        if (source !== 'cache' && 'caches' in globalThis) entry = new Response(bytes);
        scope.postMessage({ type: 'ready', bytes, source }, { transfer: [bytes.buffer] });
      } catch (error) {
        // After a failure the worker is closed, so trying again takes a new one.
        scope.postMessage({ type: 'error', error: String(error) });
        scope.close();
      }
    }
  };
}
