import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { build, type Plugin, preview } from 'vite';

export interface ScriptPage {
  address: string;
  /** A folder for the browser's profile: without one on the disk, it would keep its databases in memory. */
  profile: string;
  /** A folder that goes when the page is closed. */
  scratch: string;
  close(): Promise<void>;
}

/** Builds one script of this project as the app is built, and serves it on an empty page. */
export async function serveScript(file: string, plugins: Plugin[] = []): Promise<ScriptPage> {
  const root = mkdtempSync(join(tmpdir(), 'tavrinel-'));
  const script = resolve(file);
  writeFileSync(join(root, 'index.html'), `<!doctype html><script type="module" src="/@fs${script}"></script>`);
  const page = { name: 'script-page', resolveId: (id: string) => (id === `/@fs${script}` ? script : null) };
  await build({ root, configFile: false, logLevel: 'error', plugins: [page], worker: { format: 'es' } });
  const server = await preview({ root, configFile: false, logLevel: 'error', plugins, preview: { port: 0 } });
  return {
    address: server.resolvedUrls?.local[0] ?? '',
    profile: join(root, 'profile'),
    scratch: root,
    async close() {
      await server.close();
      rmSync(root, { recursive: true, force: true, maxRetries: 5 });
    },
  };
}
