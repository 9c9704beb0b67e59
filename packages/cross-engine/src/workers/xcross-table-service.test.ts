/*
 * Plays two worker starts against one faked cache that, like a real one, throws for a key that
 * isn't HTTP or HTTPS. The first start has to keep what it downloads for the second to find it;
 * with a key made from the page's own address, both would download.
 */
import { expect, test, vi } from 'vitest';
import { serveXCrossTable, type TableReply } from './xcross-table-service.ts';

// The three bytes served below are no real table, so the check lets them through; the module's
// other exports stay real.
vi.mock(import('../tables/table-bytes.ts'), async (original) => ({
  ...(await original()),
  verified: async (_name, bytes) => bytes,
}));

test('the table is kept also where the page has no web address, as on an iPhone', async () => {
  const kept = new Map<string, Response>();
  const webOnly = (key: string) => {
    if (!/^https?:/.test(key)) throw new TypeError('Request url is not HTTP/HTTPS');
    return key;
  };
  vi.stubGlobal('caches', {
    open: async () => ({
      match: async (key: string) => kept.get(webOnly(key)),
      put: async (key: string, table: Response) => void kept.set(webOnly(key), table),
    }),
  });
  vi.stubGlobal('fetch', async () => new Response(new Uint8Array(3)));
  const location = { href: 'capacitor://localhost/tools/solver/cross-engine/xcross-table-worker.js' };

  async function sourceAtStart(): Promise<string | undefined> {
    const replies: TableReply[] = [];
    const scope = { location, postMessage: (reply: TableReply) => replies.push(reply), close() {} };
    // Each start needs a new service, because one answers only its first start.
    const handle = serveXCrossTable(scope);
    await handle({ type: 'start', mode: 'download', tableUrl: 'https://host.test/t.gz', glueUrl: '', moduleUrl: '' });
    await handle({ type: 'persist' });
    return replies.find((reply) => reply.type === 'ready')?.source;
  }
  expect([await sourceAtStart(), await sourceAtStart()]).toEqual(['download', 'cache']);
  vi.unstubAllGlobals();
});
