/**
 * Mounts the stand-in in Vite's dev and preview servers.
 *
 * Its API and its files answer beside the app. Its web site has a port of its own, so that the app's checks of origins
 * meet a real second one; the page is told which.
 */
import { once } from 'node:events';
import { readFile } from 'node:fs/promises';
import { createServer, type RequestListener } from 'node:http';
import type { AddressInfo } from 'node:net';
import { resolve } from 'node:path';
import { getRequestListener } from '@hono/node-server';
import type { Plugin, PreviewServer, ViteDevServer } from 'vite';
import { type Answer, StandIn } from './stand-in.ts';

const name = 'stand-in';
const ownPaths = /^\/(v1|stats|api\/v0)\//;
const pagePaths = /^\/(index\.html)?(\?|$)/;

const listenerOf = (answer: Answer): RequestListener => getRequestListener(answer, { overrideGlobalObjects: false });

export function standInServer(): Plugin<StandIn> {
  const standIn = new StandIn();
  let siteTag = '';
  const withSiteTag = (html: string) => html.replace('<head>', `<head>${siteTag}`);

  /** The site listens where the app does: on this machine alone, unless `--host` says otherwise. */
  async function mount({ middlewares, httpServer }: ViteDevServer | PreviewServer, host?: string | boolean) {
    if (!httpServer) return;
    const api = listenerOf((request) => standIn.answerApi(request));
    middlewares.use((request, response, next) => (ownPaths.test(request.url ?? '') ? api(request, response) : next()));

    const site = createServer(listenerOf((request) => standIn.answerSite(request))).unref();
    await once(site.listen({ port: 0, host: host === true ? undefined : host || 'localhost' }), 'listening');
    siteTag = `<meta name="site-port" content="${(site.address() as AddressInfo).port}">`;
    httpServer.once('close', () => {
      site.close().closeAllConnections();
      void standIn.close();
    });
  }

  return {
    name,
    apply: 'serve',
    api: standIn,
    transformIndexHtml: withSiteTag,
    configureServer: (server) => mount(server, server.config.server.host),
    async configurePreviewServer(server) {
      await mount(server, server.config.preview.host);
      const page = resolve(server.config.root, server.config.build.outDir, 'index.html');
      server.middlewares.use((request, response, next) => {
        if (!pagePaths.test(request.url ?? '')) return next();
        const headers = { 'Content-Type': 'text/html; charset=utf-8', 'Cache-Control': 'no-cache' };
        readFile(page, 'utf8').then((html) => response.writeHead(200, headers).end(withSiteTag(html)), next);
      });
    },
  };
}

/** The stand-in that a running server carries. */
export const standInOf = (server: ViteDevServer | PreviewServer): StandIn =>
  server.config.plugins.find((plugin) => plugin.name === name)!.api;
