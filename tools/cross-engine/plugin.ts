/** Puts the solver's files, which the set-up made, at their fixed address: in the build and while developing. */
import { readdirSync, readFileSync, statSync } from 'node:fs';
import { extname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Plugin } from 'vite';
import { CROSS_ENGINE_PATH } from '../../packages/cross-engine/src/tables/addresses.ts';

const served = fileURLToPath(new URL('../../packages/cross-engine/wasm/served', import.meta.url));
const TYPES: Record<string, string> = { '.js': 'text/javascript', '.wasm': 'application/wasm' };

/**
 * The directory is read at each call, so files made anew are found without a restart. Backslashes
 * become slashes because the names are compared with URLs and used in them.
 */
const servedFiles = () =>
  readdirSync(served, { recursive: true, encoding: 'utf8' })
    .filter((file) => statSync(join(served, file)).isFile())
    .map((file) => file.replaceAll('\\', '/'));

export const crossEngineFiles: Plugin = {
  name: 'cross-engine-files',
  configureServer(server) {
    server.middlewares.use(CROSS_ENGINE_PATH, (request, response) => {
      // The server has already cut the mount path off the URL, so "/tables/a.bin.gz?x" is matched
      // as "/tables/a.bin.gz". Looking the name up in the list means that only files of this
      // directory are answered.
      const file = servedFiles().find((name) => `/${name}` === request.url?.split('?')[0]);
      if (!file) return void response.writeHead(404).end();
      response.writeHead(200, { 'Content-Type': TYPES[extname(file)] ?? 'application/octet-stream' });
      response.end(readFileSync(join(served, file)));
    });
  },
  generateBundle() {
    for (const file of servedFiles()) {
      // Asset names must be relative, so the leading slash goes; fileName, unlike name, keeps the
      // address free of a hash.
      const fileName = `${CROSS_ENGINE_PATH.slice(1)}/${file}`;
      this.emitFile({ type: 'asset', fileName, source: readFileSync(join(served, file)) });
    }
  },
};
